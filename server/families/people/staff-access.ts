import { and, eq, inArray } from 'drizzle-orm'
import * as Column from '../../../wire/office/columns'
import type { Database } from '../../office/database'
import { holdsColumn } from '../../office/rights'
import { unitsBelow } from './units'
import { staffUnits } from './units.schema'

/** The columns of HR, which reach everybody's personal file, and those of managers, which reach their own units. */
const keeping = { everybody: [Column.administrators, Column.staffKeepers], ownUnits: [Column.unitAdministrators] }
const reading = {
  everybody: [...keeping.everybody, Column.presentStaffQuery, Column.departedStaffQuery],
  ownUnits: [...keeping.ownUnits, Column.unitStaffQuery],
}

/** Whether a user may read the personal file of an employee: his whole record, and the pictures that belong to it. */
export const readsFileOf = (db: Database, user: string, owner: string) =>
  user === owner || reaches(db, user, owner, reading)

/** Whether a user administers the personal file of an employee. */
export const keepsFileOf = (db: Database, user: string, owner: string) => reaches(db, user, owner, keeping)

function reaches(db: Database, user: string, owner: string, columns: typeof keeping): boolean {
  if (holdsColumn(db, user, columns.everybody)) return true
  const inOwnUnit = and(eq(staffUnits.yhm, owner), inArray(staffUnits.bmid, unitsBelow(user)))
  return holdsColumn(db, user, columns.ownUnits) && !!db.select().from(staffUnits).where(inOwnUnit).get()
}
