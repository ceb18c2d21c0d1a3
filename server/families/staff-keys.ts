import { and, count, eq, inArray } from 'drizzle-orm'
import type { Database } from '../office/database'
import { refuse } from '../office/operations'
import { present } from '../office/people'
import { users } from '../office/schema'

/** The keys of a `keyList` in their order, each once. */
export const keysOf = (list: string): string[] => (list ? [...new Set(list.split(',').map((key) => String(+key)))] : [])

/** The people of a `keyList`, who must all be present employees. */
export function presentStaff(db: Database, list: string): string[] {
  const people = keysOf(list)
  const found = db
    .select({ count: count() })
    .from(users)
    .where(and(inArray(users.yhm, people), eq(users.yhlx, 'yg'), present()))
    .get()
  return found?.count === people.length ? people : refuse()
}
