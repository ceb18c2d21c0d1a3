import { sql } from 'drizzle-orm'
import {
  type AnySQLiteColumn,
  check,
  index,
  integer,
  primaryKey,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { key, ownKey } from '../../office/columns'
import { catalogueColumns } from '../catalogues/catalogue'
import { staff } from './staff.schema'

export const attendanceCategories = sqliteTable('attendance_categories', catalogueColumns())

/** The tree of units: the group at the top, its companies, branch companies and departments. */
export const units = sqliteTable(
  'units',
  {
    bmid: ownKey().primaryKey(),
    bmmc: text().notNull(),
    /** Order among the units of the same parent */
    bmsx: integer().notNull().default(0),
    bmlx: text({ enum: ['集团', '集团下公司', '公司下部门', '公司下分公司', '分公司下部门'] }).notNull(),
    /** Parent unit */
    sjid: key().references((): AnySQLiteColumn => units.bmid),
    /** Working times, "08:00", or the empty text: start and end of the morning */
    swsj8: text().notNull().default(''),
    swsj12: text().notNull().default(''),
    /** Opening of the noon clock-in, then start and end of the afternoon */
    zwsj12: text().notNull().default(''),
    xwsj13: text().notNull().default(''),
    xwsj17: text().notNull().default(''),
    kqlbid: key().references(() => attendanceCategories.ggid),
    /** Who answers for a company's plans, and who approves them */
    gsjhfzr: key().references(() => staff.yhm, { onDelete: 'set null' }),
    gsjhspr: key().references(() => staff.yhm, { onDelete: 'set null' }),
  },
  (t) => [
    uniqueIndex('units_of_parent').on(t.sjid, t.bmmc),
    // Each unit is younger than its parent, so that a walk up the tree always ends.
    check('parent_is_older', sql`sjid < bmid`),
  ],
)

export const posts = sqliteTable(
  'posts',
  {
    gwid: ownKey().primaryKey(),
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    gwmc: text().notNull(),
    gwsx: integer().notNull().default(0),
    /** Duties, with "#123000#" for each line break */
    gwzz: text().notNull().default(''),
  },
  (t) => [uniqueIndex('posts_of_unit').on(t.bmid, t.gwmc)],
)

/** The units in which an employee works, one of them the main one, and the post held there. */
export const staffUnits = sqliteTable(
  'staff_units',
  {
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    main: integer({ mode: 'boolean' }).notNull(),
    gwid: key().references(() => posts.gwid),
  },
  (t) => [
    primaryKey({ columns: [t.yhm, t.bmid] }),
    uniqueIndex('main_unit_of_staff')
      .on(t.yhm)
      .where(sql`main = 1`),
    index('staff_of_unit').on(t.bmid),
  ],
)
