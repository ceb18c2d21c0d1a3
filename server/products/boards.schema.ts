import { integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { products } from '../families/products/schema'
import { key } from '../office/columns'

/** The reminders that have been sent. A settlement day that is moved gets its own. */
export const settlementReminders = sqliteTable(
  'settlement_reminders',
  {
    cpid: key()
      .notNull()
      .references(() => products.cpid),
    day: text().notNull(),
    /** How many days before that it was due */
    ahead: integer().notNull(),
  },
  (t) => [primaryKey({ columns: [t.cpid, t.day, t.ahead] })],
)
