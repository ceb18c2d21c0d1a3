/*
 * Builds the sample organisation: units, posts, employees, approvers, certificates and customers.
 * Keys are computed from the people tables when the module loads, so rows can refer to one another
 * before anything is inserted, and other code can look people up by login name. Units and posts
 * are identified by slash-separated paths, from which parent, kind and place are derived.
 * fillSample then writes it all in an order where rows come after those they depend on.
 */
import { eq } from 'drizzle-orm'
import { leaders, supervisedUnits, unitManagers } from '../families/people/approvers.schema'
import { columnAdministrators } from '../families/people/columns.schema'
import { customerCategories, customers } from '../families/people/customers.schema'
import { certificates, postHistory, staff, staffCertificates } from '../families/people/staff.schema'
import { groupUnit } from '../families/people/units'
import { posts, staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Office } from '../office/office'
import { hashPassword } from '../office/passwords'
import { allColumns } from '../office/rights'
import { columnRights, users } from '../office/schema'
import { addAttendance } from './attendance'
import { addBatchCategories } from './batches'
import { addCostSettings } from './costs'
import { detailsOf } from './details'
import { addDocumentCategories } from './documents'
import { duties } from './duties'
import * as people from './people'
import { everyday, roles } from './roles'
import { addSealsAndVehicles } from './seals-and-vehicles'

export interface SamplePerson {
  /**
   * The user key that database rows refer to; it is derived from the person's place in the tables,
   * not stored there.
   */
  yhm: string
  /**
   * The login name, by which the sample's tables and code refer to people.
   */
  dlm: string
  xm: string
  /** What the person is, in words */
  role: string
}

/** Everybody's password in the sample */
export const samplePassword = 'muhe2026'

/**
 * Flattens the employees by unit into one numbered list. The first gets index 0 and key 1001, so
 * inserting a row early in the table shifts the keys, and the made-up details, of everybody after
 * it.
 */
const employees = Object.entries(people.employees)
  .flatMap(([unit, rows]) => rows.map(([dlm, xm, xb, gwmc, ...held]) => ({ dlm, xm, xb, unit, gwmc, roles: held })))
  .map((row, index) => ({ ...row, index, yhm: String(1001 + index), role: `${nameOf(row.unit)} ${row.gwmc}` }))

/**
 * Customers count from 2001, which keeps their keys apart from those of up to 1000 employees.
 */
const clients = Object.entries(people.customers)
  .flatMap(([category, rows]) => rows.map(([dlm, xm]) => ({ dlm, xm, role: category })))
  .map((row, index) => ({ ...row, yhm: String(2001 + index) }))

/** Somebody of the sample, by login name. */
export function person(dlm: string): SamplePerson {
  // Employees are searched before customers, so login names must be unique across both. An unknown
  // name throws here.
  const { yhm, xm, role } = [...employees, ...clients].find((one) => one.dlm === dlm)!
  return { yhm, dlm, xm, role }
}

/** People worth signing in as. */
export const sample = {
  employee: person('wangfang'),
  /** Manages the employee's unit. */
  manager: person('lizhiqiang'),
  /** Supervises the employee's unit and manages its company. */
  leader: person('gumingyuan'),
  president: person('ouyangwenjing'),
  /** Approves the plans of the companies and of the group. */
  chairman: person('simachangfeng'),
  hr: person('sunlihua'),
  cashier: person('hejing'),
  accountant: person('lvfang'),
  driver: person('zhengdayong'),
  sealKeeper: person('wuxiulan'),
  purchaser: person('fenghaiyan'),
  clerk: person('linxiao'),
  productManager: person('zhulin'),
  /** The first approver of products, and their final reviewer; both decide on access to them too. */
  productApprover: person('yangfan'),
  productReviewer: person('qinling'),
  administrator: person('xuwenbin'),
  customer: person('yuanhang'),
}

/** Fills an empty office with the sample organisation, and returns who is worth signing in as. */
export async function fillSample(office: Office): Promise<SamplePerson[]> {
  // Hashed once for everybody, and beforehand, because the callback below is synchronous and
  // cannot await.
  const mm = await hashPassword(samplePassword)
  office.record(sample.administrator, '建立样例集团', {}, () => {
    // Units come first: the employees, approvers, cost settings and attendance below all refer to
    // them or update them.
    addUnits(office.db)
    for (const employee of employees) addEmployee(office.db, employee, mm)
    addApprovers(office.db)
    addCostSettings(office.db, (dlm) => person(dlm).yhm)
    addBatchCategories(office.db, (dlm) => person(dlm).yhm)
    addAttendance(office.db, [person('zhaohuimin'), sample.hr])
    addCertificates(office.db)
    addCustomers(office.db, mm)
    addDocumentCategories(office.db)
    addSealsAndVehicles(
      office.db,
      employees.filter(({ roles }) => roles.includes('driver')),
    )
  })
  return Object.values(sample)
}

/** Keys of the units by path, and of their posts by path and name. Parents stand before their children. */
const unitKeys = keysOf(
  Object.keys(people.employees).flatMap((path) => {
    // Each path also yields its ancestors: a/b/c gives a, a/b and a/b/c, so a parent gets a key
    // even if no employee is listed directly in it.
    const names = path.split('/')
    return names.map((_, depth) => names.slice(0, depth + 1).join('/'))
  }),
  Number(groupUnit.bmid) + 1,
)
/**
 * The unit is part of the name, so equal posts in two units get two keys, while colleagues with
 * the same post in one unit share one.
 */
const postKeys = keysOf([
  ...employees.map(({ unit, gwmc }) => `${unit}/${gwmc}`),
  ...people.secondPosts.map(([, unit, gwmc]) => `${unit}/${gwmc}`),
])

function addUnits(db: Database) {
  const times = { swsj8: '08:30', swsj12: '12:00', zwsj12: '12:40', xwsj13: '13:30', xwsj17: '17:30' }
  db.insert(units).values(groupUnit).run()
  // Parents stand before children in unitKeys, so a unit's parent is already inserted when the
  // unit refers to it. A path without a parent hangs under the group and carries the working
  // times.
  for (const [path, bmid] of Object.entries(unitKeys)) {
    const company = parentOf(path)
    const unit = { bmid, bmmc: nameOf(path), bmsx: placeOf(path, unitKeys), bmlx: kindOf(path) }
    db.insert(units)
      .values(company ? { ...unit, sjid: unitKeys[company] } : { ...unit, sjid: groupUnit.bmid, ...times })
      .run()
  }
  for (const [path, gwid] of Object.entries(postKeys)) {
    const gwmc = nameOf(path)
    // A post's path is its unit's path plus the post name, so removing the last part finds the
    // unit. Post names therefore must not contain a slash.
    const post = { gwid, bmid: unitKeys[parentOf(path)], gwmc, gwsx: placeOf(path, postKeys) }
    db.insert(posts)
      .values({ ...post, gwzz: duties[gwmc]?.join('#123000#') })
      .run()
  }
}

/**
 * The kind follows from depth: one part is a company and three parts a department of a branch.
 * With two parts the ending decides, so a/杭州分公司 is a branch and other names are departments.
 */
function kindOf(path: string): typeof units.$inferSelect.bmlx {
  const depth = path.split('/').length
  if (depth === 1) return '集团下公司'
  if (depth === 3) return '分公司下部门'
  return path.endsWith('分公司') ? '公司下分公司' : '公司下部门'
}

function addEmployee(db: Database, { yhm, dlm, xm, xb, index, ...work }: (typeof employees)[number], mm: string) {
  // Spreads the years of entry over 2012 to 2023: index 0 gives 2012, index 11 gives 2023, and
  // index 12 starts again at 2012.
  const year = 2012 + (index % 12)
  // Someone without an entry in departures gets undefined here, so no leaving date is given.
  db.insert(users).values({ yhm, dlm, mm, xm, yhlx: 'yg', lgrq: people.departures[dlm] }).run()
  db.insert(staff)
    .values({
      yhm,
      xb,
      yggh: `MH${yhm}`,
      ygsx: index + 1,
      ygsxbm: index + 1,
      sfkq: work.roles.includes('leader') ? '不考勤' : '考勤',
      rzsj: `${year}年03月01日`,
      zzrq: `${year}年06月01日`,
      ...detailsOf(dlm, xb, index),
    })
    .run()

  const further = people.secondPosts.filter(([holder]) => holder === dlm).map(([, unit, gwmc]) => ({ unit, gwmc }))
  // The employee's own post comes first, then any second ones; each adds both a membership and a
  // line of post history.
  for (const { unit, gwmc } of [work, ...further]) {
    // What makes a post the main one is its unit, so a second post is marked as secondary only
    // when it lies in another unit.
    const post = { bmid: unitKeys[unit], gwid: postKeys[`${unit}/${gwmc}`], main: unit === work.unit }
    db.insert(staffUnits)
      .values({ yhm, ...post })
      .run()
    const held = { ksrq: `${year}-03-01`, jsrq: people.departures[dlm] }
    db.insert(postHistory)
      .values({ yhm, gwbmmc: nameOf(unit), gwmc, ...held })
      .run()
  }
  if (work.roles.includes('manager')) {
    db.insert(unitManagers).values({ yhm, bmid: unitKeys[work.unit] }).run()
  }

  // Roles may share columns with each other or with the everyday ones; the set keeps each right
  // from being inserted twice.
  const columns = new Set([everyday, ...work.roles.map((role) => roles[role])].flat())
  db.insert(columnRights)
    .values([...columns].map((lmid) => ({ yhm, lmid: String(lmid) })))
    .run()
  if (work.roles.includes('administrator')) {
    db.insert(columnAdministrators)
      .values(allColumns.map((lmid) => ({ yhm, lmid })))
      .run()
  }
}

/**
 * Runs after the employees and units are in place, since it links the two and updates unit rows.
 */
function addApprovers(db: Database) {
  for (const [path, dlm] of Object.entries(people.companyManagers)) {
    // A path that is not among the units stands for the group itself.
    const bmid = unitKeys[path] ?? groupUnit.bmid
    const { yhm } = person(dlm)
    db.insert(unitManagers).values({ bmid, yhm }).run()
    // The manager becomes gsjhfzr of the company, while gsjhspr is the same person for every
    // company and the group.
    db.update(units)
      .set({ gsjhfzr: yhm, gsjhspr: person('simachangfeng').yhm })
      .where(eq(units.bmid, bmid))
      .run()
  }
  for (const [dlm, paths] of Object.entries(people.supervisors)) {
    const { yhm } = person(dlm)
    for (const path of paths) db.insert(supervisedUnits).values({ yhm, bmid: unitKeys[path] }).run()
  }
  // Each row starts with its kind, lx, followed by login names; their order is kept in sx, from 0.
  for (const [lx, ...dlms] of people.leadersInCharge) {
    for (const [sx, dlm] of dlms.entries())
      db.insert(leaders)
        .values({ lx, yhm: person(dlm).yhm, sx })
        .run()
  }
}

function addCertificates(db: Database) {
  for (const [index, [mc, holders]] of Object.entries(people.certificateHolders).entries()) {
    // The key is the certificate's place in the table, from 1, and is set explicitly so that the
    // holders' rows can use it.
    const ggid = String(index + 1)
    db.insert(certificates)
      .values({ ggid, mc, sx: index + 1 })
      .run()
    for (const dlm of holders) {
      db.insert(staffCertificates)
        .values({ yhm: person(dlm).yhm, zsid: ggid, riqi: '2019年10月20日' })
        .run()
    }
  }
}

function addCustomers(db: Database, mm: string) {
  // The category keys are numerals counting from 1, so they serve as the sort order as well.
  const categories = keysOf(Object.keys(people.customers))
  for (const [mc, ggid] of Object.entries(categories)) {
    db.insert(customerCategories)
      .values({ ggid, mc, sx: Number(ggid) })
      .run()
  }
  for (const { yhm, dlm, xm, role } of clients) {
    db.insert(users).values({ yhm, dlm, mm, xm, yhlx: 'kh' }).run()
    // A customer's role is the name of the category he was listed under, which leads back to its
    // key.
    db.insert(customers).values({ yhm, khbh: yhm, jblb: categories[role] }).run()
  }
}

function nameOf(path: string): string {
  return path.split('/').at(-1)!
}

function parentOf(path: string): string {
  return path.split('/').slice(0, -1).join('/')
}

/** The place of a path among those with the same parent, from 1. */
function placeOf(path: string, paths: object): number {
  // Top-level paths all have the empty string as parent and so count as siblings. Given a, a/b,
  // a/c and d, a/c is in place 2 and so is d.
  const siblings = Object.keys(paths).filter((other) => parentOf(other) === parentOf(path))
  return siblings.indexOf(path) + 1
}

/** Gives each name a key, counting up from the first. */
function keysOf(names: string[], first = 1): Record<string, string> {
  // Repeated names are dropped before counting, so they leave no gaps: x, y, x from 5 gives x the
  // key '5' and y '6'.
  return Object.fromEntries([...new Set(names)].map((name, index) => [name, String(first + index)]))
}
