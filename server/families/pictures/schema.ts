import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { PictureFolder } from '../../../wire/attachments/pictures'
import { key, ownKey } from '../../office/columns'
import { records } from '../../office/schema'

/** One of a record's lists of pictures: called as its folder is, or, as a second one from there, "jhfj:summary". */
export type PictureList = PictureFolder | `${PictureFolder}:${string}`

/** Every stored picture. Only a file that has its row here is served. */
export const pictures = sqliteTable('pictures', {
  /** Name of the file */
  fj: text().primaryKey(),
  mlstr: text().$type<PictureFolder>().notNull(),
  /** A user's id, a month …, depending on the folder */
  subFolder: text().notNull(),
  /** Who stored it */
  yhm: key().notNull(),
  /** When, "2026-03-09 08:30:00" */
  rqsj: text().notNull(),
})

/** The pictures that each record names, in the order of their keys. Such a picture can't be deleted. */
export const recordPictures = sqliteTable(
  'record_pictures',
  {
    id: ownKey().primaryKey(),
    record: key()
      .notNull()
      .references(() => records.id, { onDelete: 'cascade' }),
    /** Tells a record's lists apart: its invoices from its vouchers */
    mlstr: text().$type<PictureList>().notNull(),
    fj: text()
      .notNull()
      .references(() => pictures.fj),
  },
  (t) => [uniqueIndex('pictures_of_record').on(t.record, t.mlstr, t.fj), index('records_of_picture').on(t.fj)],
)
