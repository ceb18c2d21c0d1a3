import { and, asc, between, desc, eq } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { type openDays, type settlementDays, settlementSpans } from '../../wire/products/boards'
import { approverSet, approversOf } from '../families/people/approver-sets'
import { isReviewed } from '../families/products/products'
import { products } from '../families/products/schema'
import type { Database } from '../office/database'
import { type Office, theOffice } from '../office/office'
import type { Answered } from '../office/operations'
import { messages } from '../office/schema'
import { today } from '../office/time'
import { settlementReminders as reminders } from './boards.schema'

/** So many days before a settlement day comes the first reminder; the second comes on the day. */
const daysAhead = 10
/** So long after it a reminder is still made up for. Products that are entered with an older day cause none. */
const daysLate = 30

function inDays(days: number): string {
  const day = new Date()
  day.setDate(day.getDate() + days)
  return today(day)
}

/** The products that are settled from one day to another, both counted from today. */
function settled(db: Database, first: number, last: number) {
  return db
    .select({ cpid: products.cpid, name: products.jbxx_cpmc, day: products.cpht_qssj })
    .from(products)
    .where(and(isReviewed, between(products.cpht_qssj, inDays(first), inDays(last))))
    .orderBy(asc(products.cpht_qssj), asc(products.cpid))
    .all()
}

const recipients = approverSet('qsr', Column.reminderSettings, '清算日提醒人')

export const settlementAnswers: Answered<typeof settlementDays> = {
  qsrbdcx: {
    may: { column: Column.settlementBoard },
    read: (_, { db }) =>
      settlementSpans
        .map(({ first, last }) =>
          settled(db, first, last)
            .map(({ day, name }) => `${day} ${name.replaceAll(';', '；').replaceAll('\n', ' ')}`)
            .join('\n'),
        )
        .join(';'),
  },
  gettxr: recipients.get,
  settxr: recipients.set,
}

/**
 * Reminds the recipients of each settlement day, ten days before it and on the day. What fell due while the office
 * was shut, or while there was nobody to remind, is made up for: by one message, if both did.
 */
export function remindOfSettlements(office: Office) {
  const { db } = office
  const people = approversOf(db, 'qsr')
  if (!people.length) return
  const now = today()
  for (const { cpid, name, day } of settled(db, -daysLate, daysAhead)) {
    const ahead = day > now ? daysAhead : 0
    const thisOne = and(eq(reminders.cpid, cpid), eq(reminders.day, day), eq(reminders.ahead, ahead))
    if (db.select().from(reminders).where(thisOne).get()) continue
    // A message waits until the phone asks, so "today" alone may be untrue by then.
    const when = day > now ? `将于${day}清算` : day === now ? `今天（${day}）清算` : `已于${day}到清算日`
    const nr = `清算日提醒：${name}${when}`
    office.record(theOffice, '发送清算日提醒', { cpid }, () => {
      db.insert(reminders).values({ cpid, day, ahead }).run()
      for (const { yhm } of people) db.insert(messages).values({ yhm, nr }).run()
    })
  }
}

/** The products with their open days. Those are typed freely: "15", but also "每3个月的15日". */
function opening(db: Database) {
  return db
    .select({ jbxx_cpmc: products.jbxx_cpmc, typed: products.jbxx_kfr })
    .from(products)
    .where(isReviewed)
    .orderBy(desc(products.cpid))
    .all()
    .map(({ jbxx_cpmc, typed }) => ({ jbxx_cpmc, day: Number(/(?<![\d.-])\d+(?![\d.个月])/.exec(typed)?.[0]) }))
    .filter(({ day }) => day >= 1 && day <= 31)
}

export const openDayAnswers: Answered<typeof openDays> = {
  getkfr: {
    may: { column: Column.openDayBoard },
    read: (_, { db }) => [...new Set(opening(db).map(({ day }) => day))].map((jbxx_kfrint) => ({ jbxx_kfrint })),
  },
  getkfrcpxx: {
    may: { column: Column.openDayBoard },
    read: ({ kfr }, { db }) => opening(db).flatMap(({ jbxx_cpmc, day }) => (day === Number(kfr) ? { jbxx_cpmc } : [])),
  },
}
