import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** The highest key that was ever deleted from a table. */
export const retiredKeys = sqliteTable('retired_keys', {
  /** Name of the table */
  source: text().primaryKey(),
  highest: integer().notNull(),
})
