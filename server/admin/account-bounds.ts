// The bounds of who keeps accounts. Where he keeps those of his own units only, what goes beyond is refused with "fw".

import { eq, inArray } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { entriesOf } from '../../wire/office/entries'
import { notOnAdministrator, notOnHimself, notOverHimself } from '../families/people/own-power'
import { keysOf } from '../families/people/staff-keys'
import { unitsBelow } from '../families/people/units'
import { staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { columnsOf, holdsColumn } from '../office/rights'
import { users } from '../office/schema'
import { managedBy, type Workplaces, workplacesOf } from './placements'

/** The columns whose holders keep the accounts of the whole group */
export const wholeGroup = [Column.administrators, Column.staffKeepers]

const administration = new Set(entriesOf('xt').map(({ lmid }) => String(lmid)))

/** He takes people on, and makes managers, in his own units. */
export function boundAdding(call: Call, form: Workplaces & { bmjl: string }) {
  keepWithin(call, [...workplacesOf(form), ...keysOf(form.bmjl)])
  notOverHimself(call, keysOf(form.bmjl))
}

/**
 * He may send his people to any unit. He takes nobody away from another's unit, changes no other unit's
 * managers, and leaves the names of those alone who may do more than he.
 */
export function boundChanging(call: Call, form: Workplaces & { yhm: string; dlm: string; xm: string; bmjl: string }) {
  const { db } = call
  const { yhm, dlm, xm } = form
  notOnHimself(call, yhm)
  const before = unitsOf(db, yhm)
  const after = workplacesOf(form)
  const left = before.filter(({ bmid, main }) => (main ? bmid !== after[0] : !after.includes(bmid)))
  const [managed, managing] = [managedBy(db, yhm), keysOf(form.bmjl)]
  const withOtherManagers = [...without(managed, managing), ...without(managing, managed)]
  keepWithin(call, [...keys(left), ...withOtherManagers])
  notOverHimself(call, withOtherManagers)

  const account = db.select().from(users).where(eq(users.yhm, yhm)).get() ?? refuse()
  if (account.dlm !== dlm.trim()) notOnAdministrator(call, yhm)
  if (account.dlm !== dlm.trim() || account.xm !== xm.trim()) spareHigher(call, yhm)
}

/** He deletes only those who work in his units alone, and may do no more than he. */
export function boundRemoving(call: Call, yhm: string) {
  notOnHimself(call, yhm)
  notOnAdministrator(call, yhm)
  keepWithin(call, keys(unitsOf(call.db, yhm)))
  spareHigher(call, yhm)
}

function keepWithin({ db, caller }: Call, touched: string[]) {
  if (without(touched, reachOf(db, caller.yhm)).length && !holdsColumn(db, caller.yhm, wholeGroup)) refuse('fw')
}

/** Higher is who leads other units, or administers something that the caller doesn't. */
function spareHigher(call: Call, yhm: string) {
  const { db, caller } = call
  if (holdsColumn(db, caller.yhm, wholeGroup)) return
  keepWithin(call, reachOf(db, yhm))
  const powers = columnsOf(db, yhm).filter(({ lmid }) => administration.has(lmid))
  if (powers.some(({ lmid }) => !holdsColumn(db, caller.yhm, Number(lmid)))) refuse('fw')
}

const unitsOf = (db: Database, yhm: string) => db.select().from(staffUnits).where(eq(staffUnits.yhm, yhm)).all()

const reachOf = (db: Database, yhm: string) =>
  keys(
    db
      .select({ bmid: units.bmid })
      .from(units)
      .where(inArray(units.bmid, unitsBelow(yhm)))
      .all(),
  )

const keys = (rows: { bmid: string }[]) => rows.map(({ bmid }) => bmid)
const without = (some: string[], others: string[]) => some.filter((key) => !others.includes(key))
