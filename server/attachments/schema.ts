import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { PictureFolder } from '../../wire/attachments/pictures'
import { key } from '../office/columns'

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
