import { and, count, eq, inArray, ne, not, or, type SQL, sql } from 'drizzle-orm'
import type { ColumnRecord, columnGrants } from '../../wire/admin/rights'
import * as Column from '../../wire/office/columns'
import { sections, tabNames, tabs } from '../../wire/office/entries'
import { amongKeys, keysOf, presentStaff } from '../families/people/staff-keys'
import { staffOptions } from '../families/people/staff-rows'
import { staff } from '../families/people/staff.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { byName, named, present } from '../office/people'
import { allColumns, holdsColumn } from '../office/rights'
import { columnRights, users } from '../office/schema'
import { keepAnAdministrator } from './last-administrator'
import { columnAdministrators } from './schema'

/** Every column in the order of the tab homes. The blanks that space a title out would hide it from a search. */
const catalogue: ColumnRecord[] = tabs.flatMap((tab) =>
  sections[tab].flatMap((section) =>
    section.entries.flatMap(({ lmid, title }) => {
      const names = [tabNames[tab], section.title, title].filter(Boolean).map((name) => name.replace(/\s/g, ''))
      return lmid ? { lmid: String(lmid), lmmc: names.at(-1)!, mcms: names.join('：') } : []
    }),
  ),
)

const known = (lmid: string) => (allColumns.includes(lmid) ? lmid : refuse())

/**
 * People and columns, as the holders and as those who may grant. Whoever has left keeps his rows for the day when he
 * is taken back, and is neither shown nor counted.
 */
function register(table: typeof columnRights | typeof columnAdministrators) {
  const usersWhere = (db: Database, condition?: SQL) => db.select({ yhm: users.yhm }).from(users).where(condition)
  const counts = (db: Database, condition?: SQL) => {
    const rows = db.select({ lmid: table.lmid, people: count() }).from(table).where(condition).groupBy(table.lmid).all()
    return new Map(rows.map(({ lmid, people }) => [lmid, people]))
  }

  return {
    columnsOf(db: Database, yhm: string) {
      const his = new Set(
        db
          .select()
          .from(table)
          .where(eq(table.yhm, yhm))
          .all()
          .map(({ lmid }) => lmid),
      )
      return catalogue.filter(({ lmid }) => his.has(lmid))
    },
    counted(db: Database, columns: ColumnRecord[]) {
      // To count all rows needs the index alone, and the absent are few.
      const absent = usersWhere(db, or(not(present()!), ne(users.yhlx, 'yg')))
      const [all, uncounted] = [counts(db), counts(db, inArray(table.yhm, absent))]
      return columns.map((column) => ({
        ...column,
        yhmcount: (all.get(column.lmid) ?? 0) - (uncounted.get(column.lmid) ?? 0),
      }))
    },
    peopleOf(db: Database, lmid: string) {
      const listed = db.select({ yhm: table.yhm }).from(table).where(eq(table.lmid, lmid))
      return staffOptions(db, inArray(users.yhm, listed)).sort(byName)
    },
    /** Returns how many there are now. */
    setPeople(db: Database, lmid: string, yhmstr: string): `${number}` {
      const people = presentStaff(db, yhmstr)
      const shown = usersWhere(db, and(present(), eq(users.yhlx, 'yg')))
      db.delete(table)
        .where(and(eq(table.lmid, known(lmid)), inArray(table.yhm, shown)))
        .run()
      const rows = sql`select ${users.yhm}, ${Number(lmid)} from ${users} where ${amongKeys(users.yhm, people)}`
      db.insert(table).select(rows).run()
      return `${people.length}`
    },
  }
}

const holders = register(columnRights)
const granters = register(columnAdministrators)

const administrator = { column: Column.administrators }
const granter = { column: Column.columnGranters }
const distributor = { column: Column.columnDistributors }

/** Whether the caller may grant the column: it must have been distributed to him. */
const grants = ({ lmid }: { lmid: string }, { db, caller }: Call) =>
  holdsColumn(db, caller.yhm, granter.column) && granters.columnsOf(db, caller.yhm).some((his) => his.lmid === lmid)

function grantedBy({ db, caller }: Call, gjz = '') {
  const found = granters.columnsOf(db, caller.yhm).filter(({ mcms }) => mcms.includes(gjz.replace(/\s/g, '')))
  return holders.counted(db, found)
}

export const rightAnswers: Answered<typeof columnGrants> = {
  getqxlmbyyhm: { may: administrator, read: ({ yhm }, { db }) => holders.columnsOf(db, yhm) },
  getalllm: { may: administrator, read: () => catalogue },
  setyhmlmqx: {
    may: administrator,
    log: '设置员工权限',
    write({ yhm, yhmstr }, { db }) {
      if (!db.select({ yhm: staff.yhm }).from(staff).where(eq(staff.yhm, yhm)).get()) refuse()
      const rows = keysOf(yhmstr).map((lmid) => ({ yhm, lmid: known(lmid) }))
      db.delete(columnRights).where(eq(columnRights.yhm, yhm)).run()
      if (rows.length) db.insert(columnRights).values(rows).run()
      keepAnAdministrator(db)
      return 'cg'
    },
  },

  getalllmbyfpyhm: { may: granter, read: (_, call) => grantedBy(call) },
  getalllmbyfpyhmgjz: { may: granter, read: ({ gjz }, call) => grantedBy(call, gjz) },
  getqxyhbylmidyhm: { may: grants, read: ({ lmid }, { db }) => holders.peopleOf(db, lmid) },
  allygcxuniorderxmyhmlmid: { may: grants, read: ({ gjz }, { db }) => staffOptions(db, named(gjz)).sort(byName) },
  setlmyhmqx: {
    may: grants,
    log: '设置栏目权限',
    write({ lmid, yhmstr }, { db }) {
      const number = holders.setPeople(db, lmid, yhmstr)
      keepAnAdministrator(db)
      return number
    },
  },

  getalllmfp: { may: distributor, read: (_, { db }) => granters.counted(db, catalogue) },
  getqxyhbylmidfp: { may: distributor, read: ({ lmid }, { db }) => granters.peopleOf(db, lmid) },
  setlmyhmqxfp: {
    may: distributor,
    log: '分配栏目',
    write: ({ lmid, yhmstr }, { db }) => granters.setPeople(db, lmid, yhmstr),
  },
}
