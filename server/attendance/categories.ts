/*
 * Keeps the attendance categories and the employees responsible for them. The categories
 * themselves go through the general catalogue, which is handed setPersons for the part it doesn't
 * know. Responsible employees arrive as one text of ids separated by commas, are stored as ordered
 * rows, and are joined into the same kind of text for the list.
 */
import { asc, eq, sql } from 'drizzle-orm'
import type { StaffOption } from '../../wire/admin/staff'
import type { categories } from '../../wire/attendance/categories'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { inMainUnit } from '../families/people/staff-rows'
import { staff } from '../families/people/staff.schema'
import { attendanceCategories, staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { users } from '../office/schema'
import { categoryPersons } from './schema'

const column = Column.attendanceCategories
const { rows, add, update, remove } = catalogue(attendanceCategories, { name: '考勤类别', column, after: setPersons })

/** A category has at least one responsible employee. One who has left stays until he is taken off. */
function setPersons(ggid: string, { fzr }: { fzr: string }, { db }: Call) {
  // The list is replaced as a whole, so whoever is absent from the new text is taken off.
  db.delete(categoryPersons).where(eq(categoryPersons.ggid, ggid)).run()
  // The set drops repeated ids and keeps their first places: 7,3,7 stores 7 at 0 and 3 at 1. Even
  // an empty text splits into one entry, so at least one employee is looked up.
  for (const [sx, id] of [...new Set(fzr.split(','))].entries()) {
    // An id that belongs to no employee refuses the change.
    const { yhm } = db.select({ yhm: staff.yhm }).from(staff).where(eq(staff.yhm, id)).get() ?? refuse()
    db.insert(categoryPersons).values({ ggid, yhm, sx }).onConflictDoNothing().run()
  }
}

/**
 * Sets no condition on employment, so somebody who has left is still returned.
 */
function personsOf(db: Database, ggid: string): StaffOption[] {
  return db
    .select({ yhm: users.yhm, xm: users.xm, bmmc: sql<string>`coalesce(${units.bmmc}, '')` })
    .from(categoryPersons)
    .innerJoin(users, eq(users.yhm, categoryPersons.yhm))
    .leftJoin(staffUnits, inMainUnit)
    .leftJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(eq(categoryPersons.ggid, ggid))
    .orderBy(asc(categoryPersons.sx))
    .all()
}

export const categoryAnswers: Answered<typeof categories> = {
  // Who sets the times of the units gives them their categories too.
  lbcx: { may: { column: [column, Column.workingTimes] }, read: (_, { db }) => rows(db) },
  lbcxfzr: {
    may: { column },
    read: (_, { db }) =>
      rows(db).map((row) => {
        // One query gives both texts, so ids and names stand in the same order.
        const persons = personsOf(db, row.ggid)
        return { ...row, fzr: persons.map(({ yhm }) => yhm).join(), xm: persons.map(({ xm }) => xm).join('、') }
      }),
  },
  getlbfzr: { may: { column }, read: ({ ggid }, { db }) => personsOf(db, ggid) },
  lbadd: add,
  lbupdate: update,
  lbdelete: remove,
}
