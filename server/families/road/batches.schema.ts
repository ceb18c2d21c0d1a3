import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key } from '../../office/columns'
import { records } from '../../office/schema'

/** The items of claims and purchases, in the order of their keys. */
export const batchItems = sqliteTable(
  'batch_items',
  {
    /** The database gives none a second time, so a repeated deletion can't hit the next item. */
    ggid: integer().primaryKey({ autoIncrement: true }),
    record: key()
      .notNull()
      .references(() => records.id, { onDelete: 'cascade' }),
    mc: text().notNull(),
    /** Cents, or hundredths of a quantity */
    hundredths: integer().notNull(),
  },
  (t) => [index('items_of_record').on(t.record)],
)
