import { index, primaryKey, type SQLiteColumn, sqliteTable } from 'drizzle-orm/sqlite-core'
import { key } from '../../office/columns'
import { users } from '../../office/schema'

/** A table for `grants`: who holds which of the objects with this key. A grant goes with its object and its holder. */
export const grantTable = (name: string, object: () => SQLiteColumn) =>
  sqliteTable(
    name,
    {
      yhm: key()
        .notNull()
        .references(() => users.yhm, { onDelete: 'cascade' }),
      /** Key of the object */
      lmid: key().notNull().references(object, { onDelete: 'cascade' }),
    },
    (t) => [primaryKey({ columns: [t.yhm, t.lmid] }), index(`${name}_of_object`).on(t.lmid)],
  )
