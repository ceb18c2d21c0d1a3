import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { Missed } from '../../wire/attendance/explanations'
import { slots } from '../../wire/attendance/times'
import { staff } from '../families/people/staff.schema'
import { attendanceCategories } from '../families/people/units.schema'
import { recordKey } from '../families/road/road'
import { key, ownKey } from '../office/columns'

export const clockInRecords = sqliteTable(
  'clock_ins',
  {
    id: ownKey().primaryKey(),
    /** Day and time by the office's clock: "2026-03-09", "07:58:12" */
    riqi: text().notNull(),
    sj: text().notNull(),
    yhm: key()
      .notNull()
      .references(() => staff.yhm),
    lx: text({ enum: slots }).notNull(),
    late: integer({ mode: 'boolean' }).notNull(),
    /** Work item and note */
    gzsx: text().notNull(),
    qtgz: text().notNull(),
    /** Name, address and point of the place, kept as they were */
    wz: text().notNull(),
    dz: text().notNull(),
    dzjd: text().notNull(),
    dzwd: text().notNull(),
    /** Where the phone was */
    jd: text().notNull(),
    wd: text().notNull(),
  },
  // The day comes first: the board and a morning's writes keep to one end of the index.
  (t) => [uniqueIndex('clock_ins_of_day').on(t.riqi, t.yhm, t.lx)],
)

/** The months whose attendance days somebody has set. */
export const attendanceMonths = sqliteTable('attendance_months', {
  /** "2026-03" */
  month: text().primaryKey(),
  /** "02", "03" …, in their order */
  days: text({ mode: 'json' }).$type<string[]>().notNull(),
})

export const commonPositions = sqliteTable(
  'common_positions',
  {
    id: ownKey().primaryKey(),
    mc: text().notNull(),
    dz: text().notNull(),
    jd: text().notNull(),
    wd: text().notNull(),
  },
  (t) => [uniqueIndex('positions_by_name').on(t.mc, t.dz), uniqueIndex('positions_by_point').on(t.jd, t.wd)],
)

/** Who is responsible for each attendance category. */
export const categoryPersons = sqliteTable(
  'attendance_category_persons',
  {
    ggid: key()
      .notNull()
      .references(() => attendanceCategories.ggid, { onDelete: 'cascade' }),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** Place in the list */
    sx: integer().notNull(),
  },
  (t) => [primaryKey({ columns: [t.ggid, t.yhm] })],
)

/** Explanations of missed clock-ins. */
export const missedClockIns = sqliteTable(
  'missed_clock_ins',
  {
    id: recordKey(),
    /** First and last day, and what was missed on each */
    ksrq: text().notNull(),
    jsrq: text().notNull(),
    lx: text().$type<Missed>().notNull(),
    lx1: text().$type<Missed>().notNull(),
    sm: text().notNull(),
    /** Name of its route */
    splx: text().notNull(),
  },
  (t) => [index('missed_clock_ins_by_span').on(t.jsrq, t.ksrq)],
)
