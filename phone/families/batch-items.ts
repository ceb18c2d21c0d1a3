import type { ExpenseItem } from '../../wire/finance/claims'
import type { Sent } from '../../wire/operation'
import type { Item, saveItem } from '../../wire/requests/batch'
import { call, read } from '../app/backend'
import { login } from '../app/login-state'

interface BatchKind {
  title: string
  /** What an item's number is called */
  measure: string
  /** The numbers are money, which adds up, and the same thing may have been paid for twice. */
  isMoney: boolean
  editor: 'pages/gr/cw-bxsx' | 'pages/gr/rs-cgsx'
  /** The items of a record; with the empty `pc`, those that the user has not sent yet */
  items: (pc: string) => Promise<Item[]>
  save: (fields: Sent<typeof saveItem>) => Promise<string>
  remove: (ggid: string) => Promise<string>
}

const expense = ({ ggid, bxsx, bxsxje }: ExpenseItem): Item => ({ ggid, mc: bxsx, je: bxsxje })

const claim: BatchKind = {
  title: '报销事项',
  measure: '金额',
  isMoney: true,
  editor: 'pages/gr/cw-bxsx',
  items: async (pc) => (await read('cw/bxglx', 'bxsxcx', { pc, sqr: login.g_yhm })).map(expense),
  save: (fields) => call('cw/bxglx', fields.id ? 'bxsxupdate' : 'bxsxadd', fields),
  remove: (ggid) => call('cw/bxglx', 'bxsxdelete', { ggid, dlyhm: login.g_jmyhm }),
}

/** The items of a claim with the categories under which the cashier has filed them */
const filedClaim: BatchKind = {
  ...claim,
  items: async (pc) => (await read('cw/bxglx', 'bxsxxgcx', { pc })).map((row) => ({ ...expense(row), lbmc: row.lbmc })),
}

const purchase: BatchKind = {
  title: '采购事项',
  measure: '数量',
  isMoney: false,
  editor: 'pages/gr/rs-cgsx',
  async items(pc) {
    const rows = await read('rs/cgglx', 'sxcx', { pc, sqr: login.g_yhm })
    return rows.map(({ ggid, sx, sxje }) => ({ ggid, mc: sx, je: sxje }))
  },
  save: (fields) => call('rs/cgglx', fields.id ? 'sxupdate' : 'sxadd', fields),
  remove: (ggid) => call('rs/cgglx', 'sxdelete', { ggid, dlyhm: login.g_jmyhm }),
}

export const batchKinds = { claim, filedClaim, purchase }
export type BatchKindName = keyof typeof batchKinds

export const itemText = ({ mc, je, lbmc }: Item) => [mc, je, lbmc].filter(Boolean).join('-')
