/*
 * Decides which days of a month are attendance days, and lets them be looked up and set. Days are
 * kept per month as two-digit texts such as 09, and a saved month replaces the default of weekdays
 * entirely. The clock-ins and the board both ask isAttendanceDay, so a change here affects them at
 * once.
 */
import { eq, sql } from 'drizzle-orm'
import { type attendanceDays, daysOf, weekdayOf } from '../../wire/attendance/days'
import * as Column from '../../wire/office/columns'
import { type Database, prepared } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { attendanceMonths } from './schema'

const savedMonth = prepared((db) =>
  db
    .select()
    .from(attendanceMonths)
    .where(eq(attendanceMonths.month, sql.placeholder('month'))),
)

/** A month that nobody has set counts from Monday to Friday, so that forgetting it stops nobody's clock-in. */
function attendanceDaysOf(db: Database, month: string): string[] {
  const isWeekday = (day: string) => ![0, 6].includes(weekdayOf(`${month}-${day}`))
  // A month saved without days yields an empty list, not null, and so keeps its meaning of no
  // attendance at all.
  return savedMonth(db).get({ month })?.days ?? daysOf(month).filter(isWeekday)
}

/**
 * Splits 2026-03-09 into the month 2026-03 and the day 09.
 */
export const isAttendanceDay = (db: Database, day: string) =>
  attendanceDaysOf(db, day.slice(0, 7)).includes(day.slice(8))

const may = { column: Column.workingDays }

export const dayAnswers: Answered<typeof attendanceDays> = {
  pdsftskq: { may: 'staff', read: ({ riqi }, { db }) => (isAttendanceDay(db, riqi) ? 'ok' : 'no') },
  getkqts: { may, read: ({ tj1 }, { db }) => attendanceDaysOf(db, tj1).map((day) => ({ riqixs: `${tj1}-${day}` })) },
  setkqts: {
    may,
    log: '设置考勤天数',
    write({ tj1: month, tj2 }, { db }) {
      // Splitting an empty text would give one empty day and a refusal below, so it is turned into
      // no days.
      const chosen = new Set(tj2 ? tj2.split('，') : [])
      const days = daysOf(month).filter((day) => chosen.has(day))
      // A day the month lacks, such as 31 in April, is filtered out above, which leaves fewer days
      // than were chosen.
      if (days.length < chosen.size) refuse()
      db.insert(attendanceMonths)
        .values({ month, days })
        .onConflictDoUpdate({ target: attendanceMonths.month, set: { days } })
        .run()
      return 'cg'
    },
  },
}
