import { and, eq, inArray, isNull } from 'drizzle-orm'
import { entriesOf, tabs } from '../../wire/office/entries'
import type { Database } from './database'
import { columnRights, turns } from './schema'

/** Every column that can be granted, in the order of the tab homes. */
export const allColumns = tabs.flatMap(entriesOf).flatMap(({ lmid }) => (lmid ? [String(lmid)] : []))

/** The columns that a user holds. */
export function columnsOf(db: Database, yhm: string) {
  return db.select({ lmid: columnRights.lmid }).from(columnRights).where(eq(columnRights.yhm, yhm)).all()
}

export function holdsColumn(db: Database, yhm: string, lmid: number | number[]): boolean {
  const wanted = [lmid].flat().map(String)
  return !!db
    .select({ lmid: columnRights.lmid })
    .from(columnRights)
    .where(and(eq(columnRights.yhm, yhm), inArray(columnRights.lmid, wanted)))
    .get()
}

/** Whether a turn waits for the user on the screen of one of the columns. */
export function hasTurnBehind(db: Database, yhm: string, columns: number[]): boolean {
  const codes = tabs.flatMap(entriesOf).flatMap(({ lmid, lx }) => (lmid && lx && columns.includes(lmid) ? lx : []))
  return !!db
    .select({ lx: turns.lx })
    .from(turns)
    .where(and(eq(turns.yhm, yhm), isNull(turns.outcome), inArray(turns.lx, codes)))
    .get()
}
