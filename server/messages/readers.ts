// Who is to read what, and who has. Whatever changes `readers` keeps the numbers in `unread` in step.

import { and, eq, type SQL, sql } from 'drizzle-orm'
import type { ViewLogRow } from '../../wire/office/view-log'
import { customerCategories, customers } from '../families/people/customers.schema'
import { staffUnits } from '../families/people/units.schema'
import type { PendingList } from '../office/counts'
import type { Database } from '../office/database'
import { refuse } from '../office/refusals'
import { records, users } from '../office/schema'
import { timestamp } from '../office/time'
import { reachedBy } from './audience'
import { manyRows } from './many-rows'
import { unitNames } from './recipients'
import { readers, unread } from './schema'

/** Type codes of the entries behind which notices and documents wait for their readers */
export type UnreadCode = 'tzxx' | 'gwxx'

export const unreadMessages: PendingList = {
  lx: unread.lx,
  number: unread.number,
  table: unread,
  waits: (yhm) => eq(unread.yhm, yhm),
}

/** Makes all whom the record's audience means its readers. Who has a row with it already keeps that. */
export function publish(db: Database, record: string, lx: UnreadCode) {
  db.run(sql`insert into ${readers} (record, yhm) select ${Number(record)}, yhm from (${reachedBy(record)}) where true
    on conflict do update set former = false`)
  db.run(sql`insert into ${unread} (yhm, lx, number) select yhm, ${lx}, 1 from ${readers} where ${unopened(record)}
    on conflict do update set number = number + 1`)
}

/** Takes a published record from its readers. When each of them read it stays known. */
export function recall(db: Database, record: string, lx: UnreadCode) {
  countDown(db, lx, sql`${unread.yhm} in (select yhm from ${readers} where ${unopened(record)})`)
  db.delete(readers).where(unopened(record)).run()
  db.update(readers).set({ former: true }).where(eq(readers.record, record)).run()
}

/** A reader opens the record. Returns the time if it is his first, and else "yd". */
export function open(db: Database, record: string, yhm: string, lx: UnreadCode): string {
  const his = and(eq(readers.record, record), eq(readers.yhm, yhm), eq(readers.former, false))
  const reader = db.select().from(readers).where(his).get() ?? refuse()
  if (reader.ckrq) return 'yd'
  const ckrq = timestamp().slice(0, 16)
  db.transaction(() => {
    db.update(readers).set({ ckrq }).where(his).run()
    countDown(db, lx, eq(unread.yhm, yhm))
  })
  return ckrq
}

const unopened = (record: string) => and(eq(readers.record, record), eq(readers.ckrq, ''))

function countDown(db: Database, lx: UnreadCode, people: SQL) {
  db.update(unread)
    .set({ number: sql`${unread.number} - 1` })
    .where(and(people, eq(unread.lx, lx)))
    .run()
}

/** The records of a kind that a person reads, each with its `ckrq`, under a condition on `records` and `readers`. */
export function readingsOf(db: Database, yhm: string, kind: string, condition?: SQL): Map<string, string> {
  const published = and(eq(records.kind, kind), eq(records.state, 'published'))
  const his = and(eq(readers.record, records.id), eq(readers.yhm, yhm), eq(readers.former, false))
  // The cross join keeps the order: one look into the readers for each published record.
  const rows = db
    .select({ id: records.id, ckrq: readers.ckrq })
    .from(records)
    .crossJoin(readers)
    .where(and(published, his, condition))
    .all()
  return new Map(rows.map(({ id, ckrq }) => [id, ckrq]))
}

/** Who has yet to read the record, then who has read it; each with his main unit or his level. */
export function viewLog(db: Database, record: string): ViewLogRow[] {
  const names = unitNames(db)
  const level = sql`select mc from ${customers} join ${customerCategories} on ggid = jblb where yhm = person.yhm`
  const rows = manyRows<[xm: string, ckrq: string, bmid: number | null, level: string | null]>(
    db,
    sql`person.xm, ckrq, place.bmid, iif(place.bmid is null, (${level}), null)`,
    sql`${readers} join ${users} person using (yhm)
      left join ${staffUnits} place on place.yhm = person.yhm and place.main = 1
      where record = ${Number(record)}`,
  )
  const log = rows.map(([xm, ckrq, bmid, level]): ViewLogRow => {
    return { ckjgx: ckrq ? '已查看' : '未查看', bmmc: names.get(String(bmid)) ?? level ?? '', xm, ckrq }
  })
  return [...log.filter(({ ckrq }) => !ckrq), ...log.filter(({ ckrq }) => ckrq)]
}
