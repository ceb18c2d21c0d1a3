import { index, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { leaveTypes } from '../../wire/requests/leave'
import { requestColumns } from '../families/approval'

export const leaveRequests = sqliteTable(
  'leave_requests',
  {
    ...requestColumns(),
    ksrq: text().notNull(),
    jsrq: text().notNull(),
    qjlx: text({ enum: leaveTypes }).notNull(),
    qjts: text().notNull(),
    qjxs: text().notNull(),
    qjsm: text().notNull(),
    /** Picture of the sick note, or the empty text */
    bjfj: text().notNull(),
  },
  (t) => [index('leave_of_applicant').on(t.sqr, t.riqi), index('leave_of_month').on(t.riqi)],
)

export const overtimeRequests = sqliteTable(
  'overtime_requests',
  {
    ...requestColumns(),
    ksrq: text().notNull(),
    jsrq: text().notNull(),
    jbxs: text().notNull(),
    jbsm: text().notNull(),
    /** Photo, or the empty text */
    zpfj: text().notNull(),
    /** Who works the overtime: user ids, and the names that they had */
    jbyhmstr: text().notNull(),
    jbrxmstr: text().notNull(),
  },
  (t) => [index('overtime_of_applicant').on(t.sqr, t.riqi), index('overtime_of_month').on(t.riqi)],
)
