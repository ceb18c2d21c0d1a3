/*
 * Keeps two lists for each column: who holds it, and who may grant it. An administrator replaces
 * all columns of one employee, a granter replaces the holders of a column distributed to him, and
 * a distributor decides who may grant which. Both lists run on the same helper over different
 * tables, and the columns shown come from the catalogue, in its order. Writes to the holders end
 * with keepAnAdministrator, which must see the new state to judge it.
 */
import { eq } from 'drizzle-orm'
import type { ColumnRecord, columnGrants } from '../../wire/admin/rights'
import * as Column from '../../wire/office/columns'
import { entriesOf, sections, tabNames, tabs } from '../../wire/office/entries'
import { columnAdministrators } from '../families/people/columns.schema'
import { type Grants, grants } from '../families/people/grants'
import { notOfHisMaking } from '../families/people/own-power'
import { keysOf } from '../families/people/staff-keys'
import { staffOptions } from '../families/people/staff-rows'
import { staff } from '../families/people/staff.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { byName, named } from '../office/people'
import { allColumns, holdsColumn } from '../office/rights'
import { columnRights } from '../office/schema'
import { keepAnAdministrator } from './last-administrator'

/** Every column in the order of the tab homes. The blanks that space a title out would hide it from a search. */
const catalogue: ColumnRecord[] = tabs.flatMap((tab) =>
  sections[tab].flatMap((section) =>
    section.entries.flatMap(({ lmid, title }) => {
      // An empty section title drops out, so a name has two parts or three, like 系统：驾驶员 and
      // 查询：人事：组织架构.
      const names = [tabNames[tab], section.title, title].filter(Boolean).map((name) => name.replace(/\s/g, ''))
      // For an entry without a column the empty array makes flatMap leave it out.
      return lmid ? { lmid: String(lmid), lmmc: names.at(-1)!, mcms: names.join('：') } : []
    }),
  ),
)

/** The columns whose holders decide on records, or on who does. The costs keep their settings on another tab. */
const withSay = new Set(
  [
    ...[...entriesOf('sp'), ...entriesOf('xt')].map(({ lmid }) => lmid),
    Column.costBranchSettings,
    Column.costReviewerSettings,
    Column.costClerkSettings,
  ].map(String),
)

const isColumn = (_: Database, lmid: string) => allColumns.includes(lmid)
const holders = grants(columnRights, isColumn)
const granters = grants(columnAdministrators, isColumn)

function columnsOf(db: Database, granted: Grants, yhm: string) {
  const his = granted.keysOf(db, yhm)
  // Filtering the catalogue gives its order, whatever the order of the stored rows.
  return catalogue.filter(({ lmid }) => his.includes(lmid))
}

const administrator = { column: Column.administrators }
const granter = { column: Column.columnGranters }
const distributor = { column: Column.columnDistributors }

/** Whether the caller may grant the column: it must have been distributed to him. */
const mayGrant = ({ lmid }: { lmid: string }, { db, caller }: Call) =>
  holdsColumn(db, caller.yhm, granter.column) && granters.holds(db, caller.yhm, lmid)

function grantedBy({ db, caller }: Call, gjz = '') {
  // The search text loses its blanks as the titles did, or it could miss them. An empty text is
  // part of every name and finds all.
  const found = columnsOf(db, granters, caller.yhm).filter(({ mcms }) => mcms.includes(gjz.replace(/\s/g, '')))
  return holders.counted(db, found, ({ lmid }) => lmid)
}

export const rightAnswers: Answered<typeof columnGrants> = {
  getqxlmbyyhm: { may: administrator, read: ({ yhm }, { db }) => columnsOf(db, holders, yhm) },
  getalllm: { may: administrator, read: () => catalogue },
  setyhmlmqx: {
    may: administrator,
    log: '设置员工权限',
    write({ yhm, yhmstr }, { db }) {
      // The table admits any user, but only an employee has a staff record, so a customer is
      // refused here.
      if (!db.select({ yhm: staff.yhm }).from(staff).where(eq(staff.yhm, yhm)).get()) refuse()
      // All keys are checked before the delete below, and one unknown column refuses the whole
      // set.
      const rows = keysOf(yhmstr).map((lmid) => ({ yhm, lmid: isColumn(db, lmid) ? lmid : refuse() }))
      db.delete(columnRights).where(eq(columnRights.yhm, yhm)).run()
      // An empty list just clears his columns. The insert is skipped because drizzle throws when
      // it gets no values.
      if (rows.length) db.insert(columnRights).values(rows).run()
      keepAnAdministrator(db)
      return 'cg'
    },
  },

  getalllmbyfpyhm: { may: granter, read: (_, call) => grantedBy(call) },
  getalllmbyfpyhmgjz: { may: granter, read: ({ gjz }, call) => grantedBy(call, gjz) },
  getqxyhbylmidyhm: { may: mayGrant, read: ({ lmid }, { db }) => holders.peopleOf(db, lmid) },
  allygcxuniorderxmyhmlmid: { may: mayGrant, read: ({ gjz }, { db }) => staffOptions(db, named(gjz)).sort(byName) },
  setlmyhmqx: {
    may: mayGrant,
    log: '设置栏目权限',
    write({ lmid, yhmstr }, call) {
      const { db } = call
      // Must run before setPeople, which replaces the very holders that are passed here.
      if (withSay.has(lmid)) notOfHisMaking(call, keysOf(yhmstr), holders.peopleOf(db, lmid))
      const number = holders.setPeople(db, lmid, yhmstr)
      keepAnAdministrator(db)
      return number
    },
  },

  getalllmfp: { may: distributor, read: (_, { db }) => granters.counted(db, catalogue, ({ lmid }) => lmid) },
  getqxyhbylmidfp: { may: distributor, read: ({ lmid }, { db }) => granters.peopleOf(db, lmid) },
  setlmyhmqxfp: {
    may: distributor,
    log: '分配栏目',
    // Writes the granters only, so whoever was granted the column keeps it when its distribution
    // ends.
    write: ({ lmid, yhmstr }, { db }) => granters.setPeople(db, lmid, yhmstr),
  },
}
