import { and, count, eq, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import type { Database } from '../../office/database'
import { refuse } from '../../office/refusals'
import { present } from '../../office/people'
import { users } from '../../office/schema'

/** The keys of a `keyList` in their order, each once. */
export const keysOf = (list: string): string[] => (list ? [...new Set(list.split(','))] : [])

/** Condition: the column holds one of the keys, which may be more than a statement has parameters. */
export const amongKeys = (column: SQLWrapper, keys: string[]): SQL =>
  sql`${column} in (select value from json_each(${JSON.stringify(keys.map(Number))}))`

/** The people of a `keyList`, who must all be present employees. */
export function presentStaff(db: Database, list: string): string[] {
  const people = keysOf(list)
  const found = db
    .select({ count: count() })
    .from(users)
    .where(and(amongKeys(users.yhm, people), eq(users.yhlx, 'yg'), present()))
    .get()
  return found?.count === people.length ? people : refuse()
}
