/*
 * Accepts clock-ins and looks them up by person and day. The server's clock gives the date, the
 * time and the lateness; the form gives the slot, the position and, in the field, the note. A
 * clock-in passes the checks for repetition, attendance day, slot times and position in this
 * order, and the first that fails ends it with its own code, so that nothing is stored.
 */
import { and, asc, eq, sql } from 'drizzle-orm'
import { type clockIns, officeWork, type SignInRecord } from '../../wire/attendance/clock-ins'
import { near, reach } from '../../wire/attendance/places'
import { windowOf } from '../../wire/attendance/times'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import { type Database, prepared } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { timestamp, today } from '../office/time'
import { isAttendanceDay } from './days'
import { positionsOf } from './places'
import { clockInRecords as records } from './schema'
import { timesOf } from './times'

export type ClockInForm = Received<typeof clockIns.add>

/** For how long a slot that is over still takes the clock-in of somebody who was writing its note, in milliseconds */
const grace = 10 * 60_000
/**
 * Stands at the head of a stored note; the late flag is kept beside it in its own column.
 */
const lateMark = '迟到-'

const ofPersonAndDay = prepared((db) => {
  const { lx, wz, dz, jd, wd, gzsx, qtgz } = records
  return db
    .select({ lx, rqsjstr: sql<string>`${records.riqi} || ' ' || ${records.sj}`, wz, dz, jd, wd, gzsx, qtgz })
    .from(records)
    .where(and(eq(records.riqi, sql.placeholder('riqi')), eq(records.yhm, sql.placeholder('yhm'))))
    .orderBy(asc(records.sj))
})

export const clockInsOf = (db: Database, yhm: string, riqi: string): SignInRecord[] =>
  ofPersonAndDay(db).all({ yhm, riqi })

/** Stores a clock-in and returns its time. Whether it counts, and is late, is not the phone's to say. */
export function clockIn(db: Database, form: ClockInForm, now = new Date()): string {
  const { yhm, lx } = form
  const [riqi, sj] = timestamp(now).split(' ')
  // Comes before the checks of day and time, so that a repeat sent hours later hears ydk and not
  // that the slot is over.
  if (clockInsOf(db, yhm, riqi).some((record) => record.lx === lx)) refuse('ydk')
  if (!isAttendanceDay(db, riqi)) refuse('fkqr')

  const { opens, due, closes } = windowOf(timesOf(db, yhm), lx)
  // Seconds are cut off, so with 08:30 as the due time 08:30:59 is still punctual and 08:31:00 is
  // late.
  const minute = sj.slice(0, 5)
  if (minute < opens) refuse('wks')
  // Moves the present back instead of the closing time forward: 12:09:59 becomes 11:59:59 and
  // passes, 12:10:00 becomes 12:00:00 and is refused.
  if (timestamp(new Date(now.getTime() - grace)) >= `${riqi} ${closes}`) refuse('yjs')

  const late = minute > due
  const isAtOffice = form.gzsx === officeWork.sw || form.gzsx === officeWork.xw
  const settled = isAtOffice ? atCommonPosition(db, form, late) : inTheField(form, late)
  // The order of the spreads matters: settled values replace those of the form, and the server's
  // date, time and lateness replace both.
  db.insert(records)
    .values({ ...form, ...settled, riqi, sj, late })
    .run()
  return `${riqi} ${sj}`
}

function atCommonPosition(db: Database, form: ClockInForm, late: boolean) {
  // The position named by the form must be one of the office's own, coordinate for coordinate, or
  // being near it counts for nothing.
  const position = positionsOf(db).find(({ jd, wd }) => jd === form.dzjd && wd === form.dzwd)
  if (!position || !near(form, position, reach.common)) refuse('fww')
  // Taken from the slot, so an evening clock-in sent as 上班 is stored as 下班.
  const gzsx = officeWork[form.lx]
  const lateNote = lateMark + (form.lx === 'sw' ? '上午上班' : '下午上班')
  return { wz: position.mc, dz: position.dz, gzsx, qtgz: late ? lateNote : gzsx }
}

function inTheField(form: ClockInForm, late: boolean) {
  const { wz, dz, dzjd, dzwd, qtgz } = form
  // Place name and address are tested together: one of them is enough, but blanks are not.
  if (!qtgz || !(wz + dz).trim()) refuse()
  // Measured from the place that the form names, as field work has no list of positions.
  if (!near(form, { jd: dzjd, wd: dzwd }, reach.field)) refuse('fww')
  // A note that already begins with the mark is left alone, so it is never marked twice.
  return { qtgz: late && !qtgz.startsWith(lateMark) ? lateMark + qtgz : qtgz }
}

const may = { user: 'yhm', orColumn: Column.attendanceQuery } as const

export const clockInAnswers: Answered<typeof clockIns> = {
  gettime: { may: 'staff', read: ({ rq }) => timestamp().slice(rq ? 0 : 11) },
  getuserbyyhm: { may, read: ({ yhm }, { db }) => [timesOf(db, yhm)] },
  getkqbyyhm: { may, read: ({ yhm }, { db }) => clockInsOf(db, yhm, today()) },
  getkqbyyhmriqi: { may, read: ({ yhm, riqi }, { db }) => clockInsOf(db, yhm, riqi) },
  add: {
    may: { user: 'yhm' },
    log: '考勤打卡',
    write: (form, { db }) => clockIn(db, form),
  },
}
