import type { Sender } from './connection'

/** What a signed-in phone asks every 15 seconds. */
export const poll = ({ yhm, key }: Sender): [endpoint: string, fields: Record<string, string>][] => [
  ['xt/ygglx', { czbz: 'dspcountcx', yhm }],
  ['xt/ygglx', { czbz: 'dspyhmcountcx', yhm }],
  ['xt/yhx', { czbz: 'loginyhmxxts', dlyhm: key }],
  ['xt/yhx', { czbz: 'ygyjdl', dlyhm: key }],
  ['xt/yhx', { czbz: 'yhmdbsycount', dlyhm: key }],
]
