import { and, count, eq, inArray, type SQL, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { type AudienceKind, audiences, type GroupName, type RecipientSelection } from '../../wire/messages/audience'
import { customerCategories, customers } from '../families/people/customers.schema'
import { amongKeys, keysOf } from '../families/people/staff-keys'
import { staff } from '../families/people/staff.schema'
import { groupUnit } from '../families/people/units'
import { staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import { present } from '../office/people'
import { refuse } from '../office/refusals'
import { records, users } from '../office/schema'
import { rowsOf } from './many-rows'
import { customerOptions, levelOptions, placedStaff, unitOptions } from './recipients'
import { audienceLevels, audiencePeople, audienceUnits, type savedRecipients } from './schema'

/** What the keys of each group stand for */
const sorts = {
  companies: 'units',
  companyUnits: 'units',
  branchDepartments: 'units',
  units: 'units',
  staff: 'staff',
  employees: 'staff',
  levels: 'levels',
  customers: 'customers',
} as const satisfies Record<GroupName, string>

/** Gives a record the audience that a form names, in place of the one that it had. It must name somebody. */
export function address(db: Database, record: string, kind: AudienceKind, selection: RecipientSelection) {
  const { wholeGroup, groups } = audiences[kind]
  const keys = (sort: (typeof sorts)[GroupName]) =>
    groups.flatMap(([group, field]) => (sorts[group] === sort ? keysOf(selection[field]) : []))
  const whole = wholeGroup && selection.xzjtstr === '1' ? [groupUnit.bmid] : []
  const chosenUnits = existing(db, units.bmid, [...whole, ...keys('units')])
  const levels = existing(db, customerCategories.ggid, keys('levels'))
  const people = [
    ...staffPairs(db, keys('staff')),
    ...existing(db, customers.yhm, keys('customers')).map((yhm) => [yhm, 0]),
  ]
  if (!chosenUnits.length && !levels.length && !people.length) refuse()

  for (const table of [audienceUnits, audienceLevels, audiencePeople]) {
    db.delete(table).where(eq(table.record, record)).run()
  }
  const id = Number(record)
  db.run(sql`insert into ${audienceUnits} (record, bmid) select ${id}, value from ${rowsOf(chosenUnits)}`)
  db.run(sql`insert into ${audienceLevels} (record, jblb) select ${id}, value from ${rowsOf(levels)}`)
  db.run(sql`insert or ignore into ${audiencePeople} (record, yhm, bmid)
    select ${id}, value ->> 0, value ->> 1 from ${rowsOf(people)}`)
}

/** The employees of keys like "103-1017" or "1017", each as his id and the unit, 0 for none. All must exist. */
export function staffPairs(db: Database, keys: string[]): number[][] {
  const pairs = keys.map((key) => key.split('-').reverse())
  const ids = pairs.map(([yhm]) => yhm)
  existing(db, staff.yhm, ids)
  return pairs.map(([yhm, bmid = 0]) => [Number(yhm), Number(bmid)])
}

/** The keys, each once. The column must hold them all. */
function existing(db: Database, column: SQLiteColumn, keys: string[]): number[] {
  const wanted = [...new Set(keys)]
  const found = db.select({ count: count() }).from(column.table).where(amongKeys(column, wanted)).get()!
  return found.count === wanted.length ? wanted.map(Number) : refuse('wckr')
}

/** Query: the ids of all whom a record's audience means now. A unit means the present staff in it and below it. */
export const reachedBy = (record: string): SQL => sql`
  with recursive below(bmid) as (
    select bmid from ${audienceUnits} where record = ${Number(record)}
    union select unit.bmid from ${units} unit join below on unit.sjid = below.bmid
  )
  select yhm from ${users} where ${present()} and yhm in (
    select yhm from ${staffUnits} where bmid in below
    union all select yhm from ${audiencePeople} where record = ${Number(record)}
    union all select yhm from ${customers} join ${audienceLevels} using (jblb) where record = ${Number(record)}
  )`

/** Condition on `records`: the audience names the employee, a unit of his, or one above it. */
export const reaches = (yhm: string): SQL => sql`(
  exists (select 1 from ${audiencePeople} where record = ${records.id} and yhm = ${Number(yhm)})
  or exists (select 1 from ${audienceUnits} where record = ${records.id} and bmid in (
    with recursive above(bmid) as (
      select bmid from ${staffUnits} where yhm = ${Number(yhm)}
      union select unit.sjid from ${units} unit join above using (bmid)
    )
    select bmid from above
  ))
)`

/** The units of a record's audience, under a condition on `units`. */
export function unitsIn(db: Database, record: string, condition: SQL) {
  const chosen = db.select({ bmid: audienceUnits.bmid }).from(audienceUnits).where(eq(audienceUnits.record, record))
  return unitOptions(db, and(condition, inArray(units.bmid, chosen))).map(({ bmid, bmmc }) => ({ bmid, bmmc }))
}

export function levelsIn(db: Database, record: string) {
  const chosen = db.select({ jblb: audienceLevels.jblb }).from(audienceLevels).where(eq(audienceLevels.record, record))
  return levelOptions(db, inArray(customerCategories.ggid, chosen))
}

export function customersIn(db: Database, record: string) {
  const chosen = db.select({ yhm: audiencePeople.yhm }).from(audiencePeople).where(eq(audiencePeople.record, record))
  return customerOptions(db, inArray(users.yhm, chosen))
}

export const staffIn = (db: Database, record: string) =>
  chosenStaff(db, audiencePeople, eq(audiencePeople.record, record))

/** The present employees among rows of chosen people. Who has moved since he was chosen stands under his main unit. */
export function chosenStaff(db: Database, table: typeof audiencePeople | typeof savedRecipients, condition?: SQL) {
  const placeOf = (unit: SQL) => sql`(select bmid from ${staffUnits} place where place.yhm = ${table.yhm} and ${unit})`
  const unit = sql`coalesce(${placeOf(sql`place.bmid = ${table.bmid}`)}, ${placeOf(sql`place.main`)})`
  const chosen = sql`select ${table.yhm}, ${unit} from ${table} where ${condition}`
  return placedStaff(db, sql`(${staffUnits.yhm}, ${staffUnits.bmid}) in (${chosen})`)
}
