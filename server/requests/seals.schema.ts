import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { formsOfUse } from '../../wire/requests/seals'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { users } from '../office/schema'

export const sealCategories = sqliteTable('seal_categories', catalogueColumns())

export const sealRequests = sqliteTable('seal_requests', {
  id: recordKey(),
  sysm: text().notNull(),
  syxs: text({ enum: formsOfUse }).notNull(),
  yzlb: key()
    .notNull()
    .references(() => sealCategories.ggid),
  /** The keeper whom the applicant named, or to whom the request was handed last */
  qdr: key()
    .notNull()
    .references(() => users.yhm),
})
