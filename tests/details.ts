import { type Details, formOf } from '../wire/personal/details'
import { zsstrOf } from '../wire/personal/review'
import type { Client } from './office'

/** The employee's record, as he reads it himself. */
export const ownProfile = async (who: Client) => (await who.call('xt/ygglx', 'ygcxuni', { yhm: who.yhm }))[0]

/** Submits the employee's details and certificates as they are in force, but for the changes. */
export async function submitDetails(who: Client, changes: Partial<Details & { yhm: string; zsstr: string }> = {}) {
  const zsstr = zsstrOf(await who.call('xt/zsglx', 'cxbyyhm', { yhm: who.yhm }))
  const form = { yhm: who.yhm, ...formOf(await ownProfile(who)), zsstr }
  return who.call('xt/ygglx', 'grxxupdate', Object.assign(form, changes))
}
