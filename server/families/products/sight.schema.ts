import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { contents } from '../../../wire/products/access'
import { key } from '../../office/columns'
import { grantTable } from '../people/grants.schema'
import { recordKey } from '../road/road'
import { products } from './schema'

/** Who may read the whole record of a product, at any time */
export const viewingRights = grantTable('viewing_rights', () => products.cpid)

/** Once passed, a request opens sections of a product to its applicant. */
export const accessRequests = sqliteTable('access_requests', {
  id: recordKey(),
  cpid: key()
    .notNull()
    .references(() => products.cpid),
  /** The first and the last hour in which it does: "2026-03-09 08:00" */
  ksrq: text().notNull(),
  jsrq: text().notNull(),
  nr: text({ enum: contents }).notNull(),
})
