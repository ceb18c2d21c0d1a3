import { index, primaryKey, sqliteTable } from 'drizzle-orm/sqlite-core'
import { key } from '../../office/columns'
import { users } from '../../office/schema'

/** The columns that an administrator may grant to others. */
export const columnAdministrators = sqliteTable(
  'column_administrators',
  {
    yhm: key()
      .notNull()
      .references(() => users.yhm, { onDelete: 'cascade' }),
    lmid: key().notNull(),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.lmid] }), index('administrators_of_column').on(t.lmid)],
)
