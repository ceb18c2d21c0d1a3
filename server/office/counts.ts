import { and, eq, isNull, type SQL, sql } from 'drizzle-orm'
import { type SQLiteColumn, type SQLiteTable, unionAll } from 'drizzle-orm/sqlite-core'
import type { CountRow, TodoRow } from '../../wire/office/account'
import { sections, type Tab, tabNames, tabs } from '../../wire/office/entries'
import type { Database } from './database'
import { turns } from './schema'

/** Items that wait for users otherwise than by their turn, counted under a type code. */
export interface PendingList {
  /** The code, or the column that holds it */
  lx: string | SQLiteColumn
  table: SQLiteTable
  /** Where the items are too many to be counted at every poll: the column that holds their number, a row for each code */
  number?: SQLiteColumn
  /** Condition for the items of a user, who is filled in as the query runs */
  waits: (yhm: SQL) => SQL | undefined
}

interface Kind {
  /** Tab that holds the items, and the screen on it */
  tab: Tab
  src: string
  title: string
  lmid?: number
}

const kinds = new Map<string, Kind>()
for (const tab of tabs) {
  for (const section of sections[tab]) {
    // The entries of plans are called alike at every level.
    const level = section.title.match(/(.+)计划$/)?.[1] ?? ''
    for (const { lx, title, src, lmid } of section.entries)
      if (lx) kinds.set(lx, { tab, src, lmid, title: level + title })
  }
}

/** Title of the entry behind which the items of a type code wait. */
export const titleOf = (lx: string) => kinds.get(lx)?.title.replaceAll(' ', '') ?? ''

/** Column of that entry, where it has one. */
export const columnOf = (lx: string) => kinds.get(lx)?.lmid

/** How many items wait for a user: his open turns, and the lists of modules that count their own. */
export class Counts {
  private readonly query: { all(values: { yhm: string }): CountRow[] }

  constructor(db: Database, pendingLists: PendingList[]) {
    const yhm = sql`${sql.placeholder('yhm')}`
    const spcount = sql<number>`count(*)`.as('spcount')
    const openTurns = db
      .select({ lx: turns.lx, spcount })
      .from(turns)
      .where(and(eq(turns.yhm, yhm), isNull(turns.outcome)))
      .groupBy(turns.lx)
    const lists = pendingLists.map(({ lx, table, number, waits }) =>
      db
        .select({ lx: sql<string>`${lx}`.as('lx'), spcount: number ? sql<number>`${number}`.as('spcount') : spcount })
        .from(table)
        .where(waits(yhm)),
    )
    const [first, ...rest] = lists
    this.query = (first ? unionAll(openTurns, first, ...rest) : openTurns).prepare()
  }

  /** Items that wait for the user's decision. */
  approvals(yhm: string): CountRow[] {
    return this.all(yhm).filter(({ lx }) => kinds.get(lx)?.tab === 'sp')
  }

  /** Items for the user to look at or act on in any other role. */
  own(yhm: string): CountRow[] {
    return this.all(yhm).filter(({ lx }) => kinds.get(lx)?.tab !== 'sp')
  }

  total(yhm: string): number {
    return this.all(yhm).reduce((sum, row) => sum + row.spcount, 0)
  }

  todo(yhm: string): TodoRow[] {
    return this.all(yhm).flatMap(({ lx, spcount }) => {
      const kind = kinds.get(lx)
      if (!kind) return []
      const { tab, src } = kind
      const mc = `${tabNames[tab]}：${titleOf(lx)}`
      return [{ yhm, lx, spcount, mc, ym: `pages/${tab}/${src}`, ymtab: `${tab}/${tab}` }]
    })
  }

  private all(yhm: string): CountRow[] {
    return this.query.all({ yhm }).filter((row) => row.spcount > 0)
  }
}
