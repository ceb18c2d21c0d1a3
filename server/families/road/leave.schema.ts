import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { leaveTypes } from '../../../wire/requests/leave'
import { recordKey } from './road'

/** Requests for leave. The attendance board reads them too. */
export const leaveRequests = sqliteTable('leave_requests', {
  id: recordKey(),
  ksrq: text().notNull(),
  jsrq: text().notNull(),
  qjlx: text({ enum: leaveTypes }).notNull(),
  qjts: text().notNull(),
  qjxs: text().notNull(),
  qjsm: text().notNull(),
})
