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
import { key, ownKey } from '../office/columns'
import { users } from '../office/schema'
import { catalogueColumns } from './catalogue'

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

/**
 * What employees keep up to date themselves, subject to review. Dates read "1990年03月09日"; the empty
 * text stands for whatever is not known yet.
 */
const ownDetails = {
  csrq: text().notNull().default(''),
  /** The birthday that is celebrated, "03月09日" */
  zssr: text().notNull().default(''),
  /** Ethnic group */
  mz: text().notNull().default(''),
  /** Married */
  hf: text({ enum: ['', '是', '否'] })
    .notNull()
    .default(''),
  /** Height in centimetres, weight in kilograms */
  sg: text().notNull().default(''),
  tz: text().notNull().default(''),
  /** Places of registration and of residence */
  hkszd: text().notNull().default(''),
  xjzd: text().notNull().default(''),
  /** Identity card number */
  sfzh: text().notNull().default(''),
  sjh: text().notNull().default(''),
  /** Emergency contact and his telephone */
  yjlxr: text().notNull().default(''),
  yjdh: text().notNull().default(''),
  /** Class and date of the driving licence */
  jpdj: text().notNull().default(''),
  jprq: text().notNull().default(''),
  /** Skill with office software */
  bgrj: text({ enum: ['', '熟练', '一般', '不会'] })
    .notNull()
    .default(''),
  /** Level of education, then degree, subject and school */
  xlcc: text({ enum: ['', '研究生', '本科', '专科', '其它'] })
    .notNull()
    .default(''),
  xl: text({ enum: ['', '研究生', '一本', '二本', '自考本科', '大专', '大专以下'] })
    .notNull()
    .default(''),
  zy: text().notNull().default(''),
  byxx: text().notNull().default(''),
  /** Admitted through the national entrance examination */
  sftz: text({ enum: ['', '是', '否'] })
    .notNull()
    .default(''),
}

/** An employee's personal record. */
export const staff = sqliteTable('staff', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  /** Staff number */
  yggh: text().notNull().default(''),
  xb: text({ enum: ['男', '女'] }).notNull(),
  /** Order among all employees, and within the unit */
  ygsx: integer().notNull().default(0),
  ygsxbm: integer().notNull().default(0),
  /** Whether the employee has to clock in */
  sfkq: text({ enum: ['考勤', '不考勤'] })
    .notNull()
    .default('考勤'),
  /** Dates of entry and of confirmation after probation, "2020年03月09日" */
  rzsj: text().notNull().default(''),
  zzrq: text().notNull().default(''),
  /** Remark, with "#123000#" for each line break */
  bz: text().notNull().default(''),
  /** Name of the portrait's file, without ".jpg" */
  ygzp: text().notNull().default(''),
  ...ownDetails,
})

/** The details that each employee submitted last, and what became of them. */
export const submittedDetails = sqliteTable(
  'submitted_details',
  {
    yhm: key()
      .primaryKey()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    ...ownDetails,
    /** "0" waits for review, "1" passed, "2" returned */
    sfsp: text({ enum: ['0', '1', '2'] })
      .notNull()
      .default('0'),
    /** Counts the employee's submissions */
    round: integer().notNull().default(1),
    /** He left his telephone number as it was. */
    keepsNumber: integer({ mode: 'boolean' }).notNull().default(false),
    /** He has seen the result. */
    seen: integer({ mode: 'boolean' }).notNull().default(false),
    /** Times of submission and of review, "2026-03-09 08:30" */
    xgtjrq: text().notNull(),
    shtjrq: text().notNull().default(''),
    /** Advice given with a return */
    shyj: text().notNull().default(''),
  },
  (t) => [index('submitted_details_by_state').on(t.sfsp)],
)

/** The kinds of certificates that employees can hold. */
export const certificates = sqliteTable('certificates', {
  ggid: ownKey().primaryKey(),
  mc: text().notNull().unique(),
  sx: integer().notNull().default(0),
})

const heldCertificate = {
  zsid: key()
    .notNull()
    .references(() => certificates.ggid),
  /** "2020年03月09日" */
  riqi: text().notNull(),
}

export const staffCertificates = sqliteTable(
  'staff_certificates',
  {
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    ...heldCertificate,
  },
  (t) => [primaryKey({ columns: [t.yhm, t.zsid] }), index('holders_of_certificate').on(t.zsid)],
)

/** The certificates that belong to submitted details. */
export const submittedCertificates = sqliteTable(
  'submitted_certificates',
  {
    yhm: key()
      .notNull()
      .references(() => submittedDetails.yhm, { onDelete: 'cascade' }),
    ...heldCertificate,
  },
  (t) => [primaryKey({ columns: [t.yhm, t.zsid] }), index('submitters_of_certificate').on(t.zsid)],
)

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

/** The posts that an employee has held. Names are kept as they were, whatever becomes of the post. */
export const postHistory = sqliteTable(
  'post_history',
  {
    id: ownKey().primaryKey(),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    gwbmmc: text().notNull(),
    gwmc: text().notNull(),
    /** First and last day, "2026-03-09"; no last day while the post is held */
    ksrq: text().notNull(),
    jsrq: text(),
  },
  (t) => [index('posts_of_staff').on(t.yhm)],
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
    /**
     * Leave, missed clock-in, overtime, reimbursement, seal use; then the approvers of reimbursements,
     * of group plans and of costs, whose sets are kept apart.
     */
    lx: text({ enum: ['qj', 'bq', 'jb', 'bx', 'yz', 'cwbx', 'jtjh', 'cb'] }).notNull(),
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** Place in the list */
    sx: integer().notNull(),
  },
  (t) => [primaryKey({ columns: [t.lx, t.yhm] })],
)

export const customerCategories = sqliteTable('customer_categories', {
  ggid: ownKey().primaryKey(),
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
