import { index, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { users } from '../office/schema'

export const purchaseCategories = sqliteTable('purchase_categories', {
  ...catalogueColumns(),
  /** The person in charge, who buys its goods */
  fzr: key()
    .notNull()
    .references(() => users.yhm),
})

export const purchases = sqliteTable(
  'purchases',
  {
    id: recordKey(),
    sm: text().notNull(),
    bz: text().notNull(),
    /** A draft has no category yet. */
    lbid: key().references(() => purchaseCategories.ggid),
    /** The note with which the purchaser handed it on */
    cgfsbz: text().notNull().default(''),
  },
  (t) => [index('purchases_of_category').on(t.lbid)],
)
