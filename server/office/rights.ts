import { and, eq, inArray } from 'drizzle-orm'
import { entriesOf, tabs } from '../../wire/office/entries'
import type { Database } from './database'
import { columnRights } from './schema'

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
