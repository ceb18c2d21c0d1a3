import { and, asc, eq, inArray, type SQL, sql } from 'drizzle-orm'
import { type CustomerOption, type LevelOption, type recipientLists, staffKey } from '../../wire/messages/audience'
import * as Column from '../../wire/office/columns'
import { customerCategories, customers } from '../families/people/customers.schema'
import { unitsInOrder } from '../families/people/units'
import { staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { byName, named, present } from '../office/people'
import { users } from '../office/schema'
import { manyRows } from './many-rows'

/** Conditions on `units` for the groups that offer some kinds of them */
export const unitsOf = {
  group: eq(units.bmlx, '集团'),
  companies: eq(units.bmlx, '集团下公司'),
  companyUnits: inArray(units.bmlx, ['公司下分公司', '公司下部门']),
  branchDepartments: eq(units.bmlx, '分公司下部门'),
}

/** What each unit is called, in the order of the tree: by its name, or by its path where another has that name. */
export function unitNames(db: Database): Map<string, string> {
  const all = unitsInOrder(db)
  const bearers = new Map<string, number>()
  for (const { bmmc } of all) bearers.set(bmmc, (bearers.get(bmmc) ?? 0) + 1)
  return new Map(all.map(({ bmid, bmmc, bmlj }) => [bmid, bearers.get(bmmc) === 1 ? bmmc : bmlj]))
}

/** Units under a condition on `units`, each with the name of the one above it. */
export function unitOptions(db: Database, condition?: SQL, gjz = '') {
  const names = unitNames(db)
  const rows = db.select({ bmid: units.bmid, sjid: units.sjid }).from(units).where(condition).all()
  const parents = new Map(rows.map(({ bmid, sjid }) => [bmid, sjid ?? '']))
  return [...names]
    .filter(([bmid, bmmc]) => parents.has(bmid) && bmmc.includes(gjz.trim()))
    .map(([bmid, bmmc]) => ({ bmid, bmmc, sjmc: names.get(parents.get(bmid)!) ?? '' }))
}

/** Present employees, once under each of their units, under a condition on `users` and `staffUnits`. */
export function placedStaff(db: Database, condition?: SQL) {
  const names = unitNames(db)
  const rows = manyRows<[bmid: number, yhm: number, xm: string]>(
    db,
    sql`${staffUnits.bmid}, ${users.yhm}, ${users.xm}`,
    sql`${users} join ${staffUnits} using (yhm) where ${and(present(), condition)}`,
  )
  return rows
    .map(([bmid, yhm, xm]) => ({ ssbm: String(bmid), yhm: String(yhm), xm, bmmc: names.get(String(bmid))! }))
    .sort(byName)
}

/** Under a condition on `customerCategories` */
export function levelOptions(db: Database, condition?: SQL): LevelOption[] {
  return db
    .select({ jblb: customerCategories.ggid, jbmc: customerCategories.mc })
    .from(customerCategories)
    .where(condition)
    .orderBy(asc(customerCategories.sx), asc(customerCategories.ggid))
    .all()
}

/** Under a condition on `users` */
export function customerOptions(db: Database, condition?: SQL): CustomerOption[] {
  return db
    .select({ yhm: users.yhm, xm: users.xm, jbmc: customerCategories.mc })
    .from(customers)
    .innerJoin(users, eq(users.yhm, customers.yhm))
    .leftJoin(customerCategories, eq(customerCategories.ggid, customers.jblb))
    .where(condition)
    .all()
    .map((customer) => ({ ...customer, jbmc: customer.jbmc ?? '' }))
    .sort(byName)
}

const toStaff = {
  column: [Column.staffNoticeAuthors, Column.noticeKeepers, Column.documentAuthors, Column.documentKeepers],
}
const toCustomers = { column: [Column.customerNoticeAuthors, Column.documentKeepers] }

type Search = { gjz?: string }

const unitList = (condition?: SQL) => ({
  may: toStaff,
  read: ({ gjz }: Search, { db }: Call) => unitOptions(db, condition, gjz).map(({ bmid, bmmc }) => ({ bmid, bmmc })),
})
const staffList = {
  may: toStaff,
  read: ({ gjz = '' }: Search, { db }: Call) =>
    placedStaff(db, named(gjz)).map(({ ssbm, yhm, xm, bmmc }) => ({ yhm: staffKey(ssbm, yhm), xm, bmmc })),
}
const levelList = {
  may: toCustomers,
  read: ({ gjz = '' }: Search, { db }: Call) => levelOptions(db).filter(({ jbmc }) => jbmc.includes(gjz.trim())),
}

export const recipientAnswers: Answered<typeof recipientLists> = {
  allygbmcx: unitList(),
  allygbmcxgjz: unitList(),
  allfgsbmcx: unitList(unitsOf.branchDepartments),
  allgscx: {
    may: toStaff,
    read: ({ gjz }, { db }) =>
      unitOptions(db, unitsOf.companies, gjz).map(({ bmid, bmmc }) => ({ jblb: bmid, jbmc: bmmc })),
  },
  allfgsgsbmcx: {
    may: toStaff,
    read: ({ gjz }, { db }) =>
      unitOptions(db, unitsOf.companyUnits, gjz).map(({ bmid, bmmc, sjmc }) => ({ yhm: bmid, xm: bmmc, jbmc: sjmc })),
  },
  allygcxuniorderxmfbm: staffList,
  // Every author may write to the whole group, and so to each of its people.
  allygcxuniorderxmfbmyhm: staffList,
  allygbmcxkh: levelList,
  allygbmcxgjzkh: levelList,
  allygcxuniorderxmkh: { may: toCustomers, read: ({ gjz = '' }, { db }) => customerOptions(db, named(gjz)) },
}
