import { and, count, eq, inArray, ne, not, or, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { StaffOption } from '../../../wire/admin/staff'
import type { Database } from '../../office/database'
import { byName, present } from '../../office/people'
import { refuse } from '../../office/refusals'
import { users } from '../../office/schema'
import { amongKeys, presentStaff } from './staff-keys'
import { staffOptions } from './staff-rows'

const usersWhere = (db: Database, condition?: SQL) => db.select({ yhm: users.yhm }).from(users).where(condition)

/**
 * Objects that are granted to employees: columns, library folders, products. The table is a `grantTable`, or has its
 * two columns. Whoever has left keeps his rows for the day when he is taken back, and is neither shown nor counted.
 */
export function grants(
  table: SQLiteTable & Record<'yhm' | 'lmid', SQLiteColumn>,
  /** Which objects can be granted: the column of their keys, or a question */
  objects: SQLiteColumn | ((db: Database, lmid: string) => boolean),
) {
  const exists = (db: Database, lmid: string) =>
    typeof objects === 'function'
      ? objects(db, lmid)
      : !!db.select({ objects }).from(objects.table).where(eq(objects, lmid)).get()

  function counts(db: Database, condition?: SQL) {
    const rows = db.select({ lmid: table.lmid, people: count() }).from(table).where(condition).groupBy(table.lmid).all()
    return new Map(rows.map(({ lmid, people }) => [lmid as string, people]))
  }

  return {
    holds: (db: Database, yhm: string, lmid: string): boolean =>
      !!db
        .select({ yhm: table.yhm })
        .from(table)
        .where(and(eq(table.yhm, yhm), eq(table.lmid, lmid)))
        .get(),

    /** Condition: the user holds the object whose key stands in the column. */
    heldBy: (yhm: string, object: SQLWrapper): SQL =>
      sql`${object} in (select ${table.lmid} from ${table} where ${eq(table.yhm, yhm)})`,

    /** The keys of all that the user holds */
    keysOf: (db: Database, yhm: string): string[] =>
      db
        .select({ lmid: table.lmid })
        .from(table)
        .where(eq(table.yhm, yhm))
        .all()
        .map(({ lmid }) => lmid as string),

    /** The rows of a `GrantList`: each object with the number of its holders. */
    counted<Row>(db: Database, rows: Row[], keyOf: (row: Row) => string): (Row & { yhmcount: number })[] {
      // To count all rows needs the index alone, and the absent are few.
      const absent = usersWhere(db, or(not(present()!), ne(users.yhlx, 'yg')))
      const all = counts(db, amongKeys(table.lmid, rows.map(keyOf)))
      const uncounted = counts(db, inArray(table.yhm, absent))
      return rows.map((row) => ({ ...row, yhmcount: (all.get(keyOf(row)) ?? 0) - (uncounted.get(keyOf(row)) ?? 0) }))
    },

    peopleOf(db: Database, lmid: string): StaffOption[] {
      const listed = db.select({ yhm: table.yhm }).from(table).where(eq(table.lmid, lmid))
      return staffOptions(db, inArray(users.yhm, listed)).sort(byName)
    },

    /** Makes the people of a `keyList` the whole set of an object's holders, and returns how many they are. */
    setPeople(db: Database, lmid: string, yhmstr: string): `${number}` {
      if (!exists(db, lmid)) refuse()
      const people = presentStaff(db, yhmstr)
      const shown = usersWhere(db, and(present(), eq(users.yhlx, 'yg')))
      db.delete(table)
        .where(and(eq(table.lmid, lmid), inArray(table.yhm, shown)))
        .run()
      const rows = sql`select ${users.yhm}, ${Number(lmid)} from ${users} where ${amongKeys(users.yhm, people)}`
      db.insert(table).select(rows).run()
      return `${people.length}`
    },
  }
}

export type Grants = ReturnType<typeof grants>
