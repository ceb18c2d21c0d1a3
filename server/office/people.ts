import { and, eq, gt, isNull, or, type Placeholder, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import type { Database } from './database'
import { users } from './schema'
import { today } from './time'

/** Who has not left the company. */
export const present = (day: string | Placeholder = today()) => or(isNull(users.lgrq), gt(users.lgrq, day))

export function isPresent(db: Database, yhm: string): boolean {
  return !!db
    .select({ yhm: users.yhm })
    .from(users)
    .where(and(eq(users.yhm, yhm), present()))
    .get()
}

/** Column: the name of the user whom another column names, or the empty text. */
export const nameOf = (yhm: SQLWrapper): SQL<string> =>
  sql`coalesce((select person.xm from ${users} person where person.yhm = ${yhm}), '')`

/** Whose name holds the keyword; an empty keyword fits everybody. */
export const named = (gjz: string) => sql`instr(${users.xm}, ${gjz.trim()}) > 0`

const chinese = new Intl.Collator('zh-CN')

/** Sorts people by the sound of their names, as in a telephone book. */
export const byName = (a: { xm: string }, b: { xm: string }) => chinese.compare(a.xm, b.xm)
