// Whoever keeps accounts or appoints approvers can't turn that to his own ends. These bounds hold for all but the
// administrators, who can give themselves every right and everybody a new password.

import { and, eq } from 'drizzle-orm'
import * as Column from '../../../wire/office/columns'
import type { Call } from '../../office/operations'
import { refuse } from '../../office/refusals'
import { holdsColumn } from '../../office/rights'
import { accountMakers } from './approvers.schema'
import { columnAdministrators } from './columns.schema'
import { amongKeys } from './staff-keys'
import { unitsOver } from './units'

const isAdministrator = ({ db, caller }: Call) => holdsColumn(db, caller.yhm, Column.administrators)

/** He leaves his own account to somebody else: "bz". */
export function notOnHimself(call: Call, yhm: string, refusal = 'bz') {
  if (yhm === call.caller.yhm && !isAdministrator(call)) refuse(refusal)
}

/** He neither shuts out nor lets in an administrator, or who can make one by handing out that column: "gl". */
export function notOnAdministrator(call: Call, yhm: string) {
  const { db } = call
  const grantsIt = and(eq(columnAdministrators.yhm, yhm), eq(columnAdministrators.lmid, String(Column.administrators)))
  const isOne =
    holdsColumn(db, yhm, [Column.administrators, Column.columnDistributors]) ||
    !!db.select().from(columnAdministrators).where(grantsIt).get()
  if (isOne && !isAdministrator(call)) refuse('gl')
}

/** Whether the heads of one of the units decide for the caller, or may come to. */
export const decideFor = ({ db, caller }: Call, units: string[]) =>
  unitsOver(db, caller.yhm).some((bmid) => units.includes(bmid))

/** He doesn't change who manages a unit that decides for him: "bm". */
export function notOverHimself(call: Call, units: string[]) {
  if (decideFor(call, units) && !isAdministrator(call)) refuse('bm')
}

/**
 * He gives no say over his own records to an account that he made: he was told its password, and may be the only
 * person behind it. That is refused with "zj", unless it has the say `already`.
 */
export function notOfHisMaking(call: Call, people: string[], already: { yhm: string }[] = []) {
  const { db, caller } = call
  const had = new Set(already.map(({ yhm }) => yhm))
  const added = people.filter((yhm) => !had.has(yhm))
  const his = and(eq(accountMakers.maker, caller.yhm), amongKeys(accountMakers.yhm, added))
  if (db.select().from(accountMakers).where(his).get() && !isAdministrator(call)) refuse('zj')
}
