// Left to itself the database gives the key of its youngest row again once that is deleted, and a phone that still
// shows the old row would change or delete the new one. Tables that add and delete through these two don't.

import { eq, getTableName, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { Database } from '../../office/database'
import { refuse, unlessInUse } from '../../office/refusals'
import { retiredKeys } from './keys.schema'

/** A key that no row of the column's table has ever had. */
export function freshKey(db: Database, column: SQLiteColumn): `${number}` {
  const retired = db
    .select()
    .from(retiredKeys)
    .where(eq(retiredKeys.source, getTableName(column.table)))
    .get()
  const held = db.get<{ highest: number | null }>(sql`select max(${column}) highest from ${column.table}`)
  return `${Math.max(retired?.highest ?? 0, held.highest ?? 0) + 1}`
}

/** Deletes the row with the key for good. Refuses when there is none, and with "sy" when it is in use. */
export function deleteForGood(db: Database, column: SQLiteColumn, key: string) {
  if (!unlessInUse(() => db.delete(column.table).where(eq(column, key)).run()).changes) refuse()
  db.insert(retiredKeys)
    .values({ source: getTableName(column.table), highest: Number(key) })
    .onConflictDoUpdate({ target: retiredKeys.source, set: { highest: sql`max(highest, excluded.highest)` } })
    .run()
}
