/*
 * Customers are accounts in `users` with a number and an optional category added.
 */
import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key, ownKey } from '../../office/columns'
import { users } from '../../office/schema'

export const customerCategories = sqliteTable('customer_categories', {
  ggid: ownKey().primaryKey(),
  mc: text().notNull().unique(),
  sx: integer().notNull().default(0),
})

/**
 * Sharing the account's key allows one row per account at most, and it goes when the account is
 * deleted.
 */
export const customers = sqliteTable('customers', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  /** Customer number */
  khbh: text().notNull().unique(),
  jblb: key().references(() => customerCategories.ggid),
})
