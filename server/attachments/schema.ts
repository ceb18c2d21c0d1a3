import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { staff } from '../families/people/staff.schema'
import { key, ownKey } from '../office/columns'

/** The titled sets of pictures in an employee's file. */
export const attachmentSets = sqliteTable(
  'attachment_sets',
  {
    btid: ownKey().primaryKey(),
    /** Owner */
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** Title */
    bt: text().notNull(),
    /** Order among the owner's sets */
    sx: integer().notNull().default(0),
  },
  (t) => [uniqueIndex('attachment_sets_of_owner').on(t.yhm, t.bt)],
)

/** The pictures of each set, in the order of their keys. */
export const setPictures = sqliteTable(
  'set_pictures',
  {
    id: ownKey().primaryKey(),
    btid: key()
      .notNull()
      .references(() => attachmentSets.btid, { onDelete: 'cascade' }),
    /** Name of the stored file */
    fj: text().notNull().unique(),
  },
  (t) => [index('pictures_of_set').on(t.btid)],
)
