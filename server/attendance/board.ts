/*
 * Answers who is missing, late or in the field on a day, and what colleagues may learn about a
 * missing person. The central query picks the employees with fewer clock-ins than slots; the code
 * after it discounts slots that aren't over yet or have been explained. The same check on a single
 * person decides whether his clock-ins and leave may be shown, so a change to who counts as
 * missing also changes who can be asked about. Nothing is written here.
 */
import { and, asc, eq, gt, gte, inArray, lt, lte, notInArray, type SQL, sql } from 'drizzle-orm'
import type { board, MissingRow, NotedRow } from '../../wire/attendance/board'
import { fieldWork } from '../../wire/attendance/clock-ins'
import { type Slot, slots, windowOf } from '../../wire/attendance/times'
import { inMainUnit } from '../families/people/staff-rows'
import { staff, timesAway } from '../families/people/staff.schema'
import { staffUnits, units } from '../families/people/units.schema'
import { leaveRequests as leave } from '../families/road/leave.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { present } from '../office/people'
import { records, users } from '../office/schema'
import { chineseDate, timestamp } from '../office/time'
import { clockInsOf } from './clock-ins'
import { isAttendanceDay } from './days'
import { explainedOn } from './explanations'
import { clockInRecords as clockIns } from './schema'
import { timesIn } from './times'

/**
 * Somebody without a main unit gets an empty unit name, because the joins to the units are left
 * joins.
 */
const person = { yhm: users.yhm, xm: users.xm, bmmc: sql<string>`coalesce(${units.bmmc}, '')` }
/**
 * Noon is read as local time and stays within the day. A bare date would be read as midnight UTC,
 * which is still the day before in zones behind it.
 */
const asChineseDate = (day: string) => chineseDate(new Date(`${day}T12:00`))

/**
 * Who had to clock in on a day and didn't, among the employees under a condition. A clock-in is missing once its
 * slot is over, unless a passed explanation makes up for it. Leave doesn't: the board shows it beside the name.
 */
function missingOn(db: Database, day: string, condition?: SQL): MissingRow[] {
  if (!isAttendanceDay(db, day)) return []
  // A subquery tied to the person of the outer row, used once for the codes of his clock-ins and
  // once for their number.
  const his = (value: SQL) =>
    sql<string>`(select ${value} from ${clockIns} where ${and(eq(clockIns.riqi, day), eq(clockIns.yhm, users.yhm))})`
  // Away from the day of departure up to the day before the return: gone on the 4th and back on
  // the 11th means the 4th to the 10th.
  const away = db
    .select({ yhm: timesAway.yhm })
    .from(timesAway)
    .where(and(lte(timesAway.lgrq, day), gt(timesAway.back, day)))
  // The entry date is stored as 2026年03月04日, so the day is put into the same form. With months and
  // days padded to two digits, comparing the texts compares the dates.
  const wasEmployed = and(lte(staff.rzsj, asChineseDate(day)), present(day), notInArray(users.yhm, away))
  const incomplete = db
    .select({ ...person, bmid: units.bmid, signed: his(sql`coalesce(group_concat(${clockIns.lx}), '')`) })
    .from(staff)
    .innerJoin(users, eq(users.yhm, staff.yhm))
    .leftJoin(staffUnits, inMainUnit)
    .leftJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(and(eq(staff.sfkq, '考勤'), wasEmployed, lt(his(sql`count(*)`), slots.length), condition))
    .orderBy(asc(staff.ygsx), asc(staff.yhm))
    // As bare values: there may be thousands, and making each a record would take longer than finding it.
    .values() as [yhm: number, xm: string, bmmc: string, bmid: number | null, signed: string][]

  const now = timestamp()
  const explained = explainedOn(db, day)
  // Working times depend on the unit, so the slots that are over are worked out once per unit;
  // null stands for people without one.
  const overIn = new Map<number | null, Slot[]>()
  return incomplete.flatMap(([id, xm, bmmc, bmid, signed]) => {
    // Bare values bring the yhm as a number, while the explanations are looked up by text.
    const yhm = String(id)
    if (!overIn.has(bmid)) {
      const times = timesIn(db, bmid?.toString())
      // Compared as text, where the longer of two equal beginnings is greater: a slot that closes
      // at 12:00 is over at 12:00:00 but not at 11:59:59.
      overIn.set(
        bmid,
        slots.filter((lx) => now >= `${day} ${windowOf(times, lx).closes}`),
      )
    }
    // With the morning and midday over and only sw signed, one slot is left; an explanation for zw
    // brings it to 0 and the person drops out.
    const countx = overIn.get(bmid)!.filter((lx) => !signed.includes(lx) && !explained.get(yhm)?.includes(lx)).length
    return countx ? { yhm, xm, bmmc, countx, dkbz: signed ? 1 : 0 } : []
  })
}

/** The clock-ins of a day under a condition, the earliest first. */
function notedOn(db: Database, day: string, condition: SQL): NotedRow[] {
  const { id, gzsx, qtgz } = clockIns
  return db
    .select({ id, ...person, gzsx, qtgz, sj: sql<string>`substr(${clockIns.sj}, 1, 5)` })
    .from(clockIns)
    .innerJoin(users, eq(users.yhm, clockIns.yhm))
    .leftJoin(staffUnits, inMainUnit)
    .leftJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(and(eq(clockIns.riqi, day), condition))
    .orderBy(asc(clockIns.sj), asc(id))
    .all()
}

/** The passed leave of a person that touches a day. */
function leaveOn(db: Database, day: string, yhm: string) {
  // Leave times read like 2026年03月07日 18:00. The tilde sorts after the blank before the time, so a
  // start at any hour of the day lies below it, and an end on that day is not less than the bare
  // date.
  const date = asChineseDate(day)
  const hisPassed = and(eq(records.sqr, yhm), eq(records.kind, 'leave'), eq(records.state, 'passed'))
  return db
    .select({ qjlx: leave.qjlx, ksrq: leave.ksrq, jsrq: leave.jsrq })
    .from(records)
    .innerJoin(leave, eq(leave.id, records.id))
    .where(and(hisPassed, lt(leave.ksrq, `${date}~`), gte(leave.jsrq, date)))
    .orderBy(asc(leave.ksrq))
    .all()
}

/** Colleagues learn more of somebody's day only while the board lists him as missing. */
const ofMissing = ({ riqi, yhm }: { riqi: string; yhm: string }, { db }: Call) =>
  missingOn(db, riqi, eq(staff.yhm, yhm)).length > 0

export const boardAnswers: Answered<typeof board> = {
  qbdkcx: {
    may: 'staff',
    // Returns bare ids, enough to count the day's clock-ins without naming anybody.
    read: ({ riqi }, { db }) =>
      db
        .select({ id: clockIns.id })
        .from(clockIns)
        .where(eq(clockIns.riqi, riqi))
        .values()
        .map(([id]) => id as number),
  },
  wdkcx: { may: 'staff', read: ({ riqi }, { db }) => missingOn(db, riqi) },
  cddkcx: { may: 'staff', read: ({ riqi }, { db }) => notedOn(db, riqi, eq(clockIns.late, true)) },
  qtdkcx: {
    may: 'staff',
    // Takes the note off each row before it goes out to the staff.
    read: ({ riqi }, { db }) =>
      notedOn(db, riqi, inArray(clockIns.gzsx, [...fieldWork])).map(({ qtgz, ...row }) => row),
  },
  ydkcx: {
    may: ofMissing,
    // Cuts 08:00 out of a text like 2026-03-02 08:00:00.
    read: ({ riqi, yhm }, { db }) =>
      clockInsOf(db, yhm, riqi).map(({ gzsx, rqsjstr }) => ({ gzsx, sj: rqsjstr.slice(11, 16) })),
  },
  wdkqjcx: { may: ofMissing, read: ({ riqi, yhm }, { db }) => leaveOn(db, riqi, yhm) },
}
