import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key, ownKey } from '../../office/columns'
import { users } from '../../office/schema'

/**
 * What employees keep up to date themselves, subject to review. Dates read "1990年03月09日"; the empty
 * text stands for whatever is not known yet.
 */
export const ownDetails = {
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

/** The kinds of certificates that employees can hold. */
export const certificates = sqliteTable('certificates', {
  ggid: ownKey().primaryKey(),
  mc: text().notNull().unique(),
  sx: integer().notNull().default(0),
})

export const heldCertificate = {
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

/** The times between an employee's departure and his return. */
export const timesAway = sqliteTable(
  'times_away',
  {
    yhm: key()
      .notNull()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    /** The day on which he left, and that on which he was back: "2026-03-09" */
    lgrq: text().notNull(),
    back: text().notNull(),
  },
  (t) => [index('times_away_of_staff').on(t.yhm)],
)
