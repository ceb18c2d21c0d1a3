import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { leaveTypes } from '../../wire/requests/leave'
import { recordKey } from '../families/road'

export const leaveRequests = sqliteTable('leave_requests', {
  id: recordKey(),
  ksrq: text().notNull(),
  jsrq: text().notNull(),
  qjlx: text({ enum: leaveTypes }).notNull(),
  qjts: text().notNull(),
  qjxs: text().notNull(),
  qjsm: text().notNull(),
})

export const overtimeRequests = sqliteTable('overtime_requests', {
  id: recordKey(),
  ksrq: text().notNull(),
  jsrq: text().notNull(),
  jbxs: text().notNull(),
  jbsm: text().notNull(),
  /** Who works the overtime: user ids, and the names that they had */
  jbyhmstr: text().notNull(),
  jbrxmstr: text().notNull(),
})
