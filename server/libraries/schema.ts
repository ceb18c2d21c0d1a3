import { index, integer, type SQLiteColumn, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { grantTable } from '../families/people/grants.schema'
import { products } from '../families/products/schema'
import { key } from '../office/columns'
import { users } from '../office/schema'

/** Every file that was ever found in a folder's directory. One that is missing keeps its row for its return. */
const fileTable = (name: string, folder: () => SQLiteColumn) =>
  sqliteTable(
    name,
    {
      wjid: key().primaryKey(),
      ssggid: key().notNull().references(folder),
      /** Its name in the directory */
      wjmc: text().notNull(),
      /** A random name for its address */
      wj: text().notNull().unique(),
      sx: integer().notNull().default(0),
    },
    (t) => [uniqueIndex(`${name}_of_folder`).on(t.ssggid, t.wjmc)],
  )

/** Who opened which file. The name stays when an account is deleted. */
const openingTable = (name: string, file: () => SQLiteColumn) =>
  sqliteTable(
    name,
    {
      id: integer().primaryKey(),
      wjid: key().notNull().references(file, { onDelete: 'cascade' }),
      yhm: key().references(() => users.yhm, { onDelete: 'set null' }),
      xm: text().notNull(),
      /** Day and time, "2026-03-09 08:30:00" */
      riqi: text().notNull(),
    },
    (t) => [index(`${name}_of_file`).on(t.wjid)],
  )

export type FileTable = ReturnType<typeof fileTable>
export type OpeningTable = ReturnType<typeof openingTable>

export const hrFolders = sqliteTable('hr_folders', catalogueColumns())
export const hrFolderGrants = grantTable('hr_folder_grants', () => hrFolders.ggid)
export const hrFiles = fileTable('hr_files', () => hrFolders.ggid)
export const hrOpenings = openingTable('hr_openings', () => hrFiles.wjid)

/** The products that have a folder in the archive */
export const productFolders = sqliteTable('product_folders', {
  ggid: key()
    .primaryKey()
    .references(() => products.cpid),
  sx: integer().notNull(),
})
export const productFolderGrants = grantTable('product_folder_grants', () => productFolders.ggid)

/** The folders in a product's folder. Another product may have one of the same name. */
export const archiveFolders = sqliteTable(
  'archive_folders',
  {
    ...catalogueColumns(),
    mc: text().notNull(),
    ssggid: key()
      .notNull()
      .references(() => productFolders.ggid),
  },
  (t) => [uniqueIndex('archive_folders_of_product').on(t.ssggid, t.mc)],
)
export const archiveFolderGrants = grantTable('archive_folder_grants', () => archiveFolders.ggid)

export const archiveFiles = fileTable('archive_files', () => archiveFolders.ggid)
export const archiveFileGrants = grantTable('archive_file_grants', () => archiveFiles.wjid)
export const archiveOpenings = openingTable('archive_openings', () => archiveFiles.wjid)
