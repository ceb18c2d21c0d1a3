import { type SQL, sql } from 'drizzle-orm'
import { type SQLiteTable, unionAll } from 'drizzle-orm/sqlite-core'
import { sections, type Tab, tabNames } from '../../wire/office/entries'
import type { CountRow, TodoRow } from '../../wire/office/account'
import { pendingLists } from '../modules'
import type { Database } from './database'

/** The user of whom a condition speaks: an id, or a place to be filled in a prepared query. */
export type Who = string | SQL

/** A list of items that wait for a user, counted under a type code. */
export interface PendingList {
  lx: string
  table: SQLiteTable
  waits: (yhm: Who) => SQL | undefined
}

interface Kind {
  /** Tab that holds the items, and the screen on it */
  tab: Tab
  src: string
  title: string
}

const kinds = new Map<string, Kind>()
for (const [tab, list] of Object.entries(sections) as [Tab, typeof sections.gr][]) {
  for (const { lx, title, src } of list.flatMap((section) => section.entries)) {
    if (lx) kinds.set(lx, { tab, src, title })
  }
}

/** How many items wait for a user, in one query for each group of tabs. */
export class Counts {
  private readonly asApprover: (yhm: string) => CountRow[]
  private readonly asUser: (yhm: string) => CountRow[]

  constructor(db: Database) {
    const onApprovalsTab = ({ lx }: PendingList) => kinds.get(lx)?.tab === 'sp'
    this.asApprover = counting(db, pendingLists.filter(onApprovalsTab))
    this.asUser = counting(db, pendingLists.filter((list) => !onApprovalsTab(list)))
  }

  /** Items that wait for the user's decision. */
  approvals(yhm: string): CountRow[] {
    return this.asApprover(yhm)
  }

  /** Items for the user to look at or act on in any other role. */
  own(yhm: string): CountRow[] {
    return this.asUser(yhm)
  }

  total(yhm: string): number {
    return [...this.approvals(yhm), ...this.own(yhm)].reduce((sum, row) => sum + row.spcount, 0)
  }

  todo(yhm: string): TodoRow[] {
    return [...this.approvals(yhm), ...this.own(yhm)].flatMap(({ lx, spcount }) => {
      const kind = kinds.get(lx)
      if (!kind) return []
      const { tab, src, title } = kind
      const mc = `${tabNames[tab]}：${title.replaceAll(' ', '')}`
      return [{ yhm, lx, spcount, mc, ym: `pages/${tab}/${src}`, ymtab: `${tab}/${tab}` }]
    })
  }
}

function counting(db: Database, lists: PendingList[]): (yhm: string) => CountRow[] {
  const yhm = sql`${sql.placeholder('yhm')}`
  const queries = lists.map(({ lx, table, waits }) =>
    db
      .select({ lx: sql<string>`${sql.raw(`'${lx}'`)}`.as('lx'), spcount: sql<number>`count(*)`.as('spcount') })
      .from(table)
      .where(waits(yhm)),
  )
  if (!queries.length) return () => []
  const [first, second, ...rest] = queries
  const query = (second ? unionAll(first, second, ...rest) : first).prepare()
  return (yhm) => query.all({ yhm }).filter((row) => row.spcount > 0)
}
