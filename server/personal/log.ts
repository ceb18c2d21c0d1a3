import { and, count, desc, gte, lt, type SQL, sql } from 'drizzle-orm'
import { setImmediate as othersTurn } from 'node:timers/promises'
import * as Column from '../../wire/office/columns'
import type { cxggx, LogRow } from '../../wire/personal/log'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { operationLog as log } from '../office/schema'

/** How many lines are searched before other requests have their turn: a few milliseconds' work */
const atOnce = 10_000
const longestPage = 100

const action = sql<string>`iif(${log.about} = '', ${log.cz}, ${log.cz} || '：' || ${log.about})`

/** Condition: the line holds the keyword. Only one with the colon can reach from one of its parts into the next. */
function holding(gjz: string): SQL | undefined {
  if (gjz.includes('：')) return sql`instr(${log.xm} || '：' || ${action}, ${gjz})`
  if (gjz) return sql`(instr(${log.xm}, ${gjz}) or instr(${log.cz}, ${gjz}) or instr(${log.about}, ${gjz}))`
}

/** Conditions for the lines of a day that hold the keyword, stretch by stretch from its end. */
async function* stretches(db: Database, { gjz, riqi }: { gjz: string; riqi: string }) {
  const between = (from: string, before: string) => and(gte(log.rqsj, from), lt(log.rqsj, before))
  for (let before = `${riqi}~`; before > riqi; await othersTurn()) {
    const rest = db.select({ rqsj: log.rqsj }).from(log).where(between(riqi, before)).orderBy(desc(log.rqsj))
    const from = rest.limit(1).offset(atOnce).get()?.rqsj ?? riqi
    yield and(between(from, before), holding(gjz.trim()))
    before = from
  }
}

const countOf = (db: Database, stretch?: SQL) => db.select({ lines: count() }).from(log).where(stretch).get()!.lines

const may = { column: Column.logQuery }

export const logQuery: Answered<typeof cxggx> = {
  rizhiallcx: {
    may,
    async run(search, { db }) {
      let lines = 0
      for await (const stretch of stretches(db, search)) lines += countOf(db, stretch)
      return lines
    },
  },
  rizhicx: {
    may,
    async run(search, { db }) {
      const size = Math.min(Number(search.size), longestPage)
      let toSkip = Number(search.jsy) - size
      const rows: LogRow[] = []
      if (toSkip < 0) return rows
      for await (const stretch of stretches(db, search)) {
        const lines = toSkip ? countOf(db, stretch) : Infinity
        if (lines > toSkip) {
          const newestFirst = db
            .select({ id: sql<string>`cast(${log.id} as text)`, xm: log.xm, cz: action, rqsj: log.rqsj })
            .from(log)
            .where(stretch)
            .orderBy(desc(log.rqsj), desc(log.id))
          rows.push(
            ...newestFirst
              .limit(size - rows.length)
              .offset(toSkip)
              .all(),
          )
        }
        if (rows.length === size) break
        toSkip = Math.max(0, toSkip - lines)
      }
      return rows
    },
  },
}
