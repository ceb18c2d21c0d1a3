import { gt, isNull, or, sql } from 'drizzle-orm'
import { users } from './schema'
import { today } from './time'

/** Who has not left the company. */
export const present = () => or(isNull(users.lgrq), gt(users.lgrq, today()))

/** Whose name holds the keyword; an empty keyword fits everybody. */
export const named = (gjz: string) => sql`instr(${users.xm}, ${gjz.trim()}) > 0`

const chinese = new Intl.Collator('zh-CN')

/** Sorts people by the sound of their names, as in a telephone book. */
export const byName = (a: { xm: string }, b: { xm: string }) => chinese.compare(a.xm, b.xm)
