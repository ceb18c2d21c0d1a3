import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key } from '../office/columns'
import { users } from '../office/schema'

/** The tree of units: the group at the top, its companies, branch companies and departments. */
export const units = sqliteTable(
  'units',
  {
    bmid: key().primaryKey(),
    bmmc: text().notNull(),
    /** Order among the units of the same parent */
    bmsx: integer().notNull().default(0),
    bmlx: text({ enum: ['集团', '集团下公司', '公司下部门', '公司下分公司', '分公司下部门'] }).notNull(),
    /** Parent unit */
    sjid: key(),
  },
  (t) => [index('units_of_parent').on(t.sjid)],
)

export const posts = sqliteTable(
  'posts',
  {
    gwid: key().primaryKey(),
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    gwmc: text().notNull(),
    gwsx: integer().notNull().default(0),
    /** Duties, with "#123000#" for each line break */
    gwzz: text().notNull().default(''),
  },
  (t) => [index('posts_of_unit').on(t.bmid)],
)

/** An employee's personal record. */
export const staff = sqliteTable('staff', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  xb: text({ enum: ['男', '女'] }).notNull(),
  sjh: text().notNull().default(''),
  /** Birthday, "1990-03-09" */
  csrq: text().notNull().default(''),
})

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
  (t) => [primaryKey({ columns: [t.yhm, t.bmid] }), index('staff_of_unit').on(t.bmid)],
)

/** The managers of a unit, who decide on requests of its staff. */
export const unitManagers = sqliteTable(
  'unit_managers',
  {
    bmid: key()
      .notNull()
      .references(() => units.bmid),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
  },
  (t) => [primaryKey({ columns: [t.bmid, t.yhm] }), index('units_of_manager').on(t.yhm)],
)

/** The units that a leader supervises. */
export const supervisedUnits = sqliteTable(
  'supervised_units',
  {
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    bmid: key()
      .notNull()
      .references(() => units.bmid),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.bmid] }), index('supervisors_of_unit').on(t.bmid)],
)

/** The leaders in charge who may be asked to approve requests of a kind. */
export const leaders = sqliteTable(
  'leaders',
  {
    /** Leave, missed clock-in, overtime, reimbursement, seal use */
    lx: text({ enum: ['qj', 'bq', 'jb', 'bx', 'yz'] }).notNull(),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** Place in the list */
    sx: integer().notNull(),
  },
  (t) => [primaryKey({ columns: [t.lx, t.yhm] })],
)

export const customerCategories = sqliteTable('customer_categories', {
  ggid: key().primaryKey(),
  mc: text().notNull().unique(),
  sx: integer().notNull().default(0),
})

export const customers = sqliteTable('customers', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  /** Customer number */
  khbh: text().notNull().unique(),
  jblb: key().references(() => customerCategories.ggid),
})

/** The entries of the tab homes that each user may see. */
export const columnRights = sqliteTable(
  'column_rights',
  {
    yhm: key()
      .notNull()
      .references(() => users.yhm, { onDelete: 'cascade' }),
    lmid: key().notNull(),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.lmid] }), index('holders_of_column').on(t.lmid)],
)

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
