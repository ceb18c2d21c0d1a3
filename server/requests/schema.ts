import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { recordKey } from '../families/road/road'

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
