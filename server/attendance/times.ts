/*
 * Finds the working times that hold for a unit or an employee, and lets those of the units
 * directly below the group be listed and changed. A lookup climbs from the unit through sjid to
 * the top and hands the times it met to holdingTimes, nearest unit first. An employee's lookup
 * starts at his main unit.
 */
import { and, asc, eq, sql } from 'drizzle-orm'
import { faultOfTimes, holdingTimes, type unitTimes, type WorkTimes } from '../../wire/attendance/times'
import * as Column from '../../wire/office/columns'
import { groupUnit } from '../families/people/units'
import { attendanceCategories, staffUnits, units } from '../families/people/units.schema'
import { type Database, prepared } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'

const ownTimes = {
  swsj8: units.swsj8,
  swsj12: units.swsj12,
  zwsj12: units.zwsj12,
  xwsj13: units.xwsj13,
  xwsj17: units.xwsj17,
}

const unitByKey = prepared((db) =>
  db
    .select({ sjid: units.sjid, ...ownTimes })
    .from(units)
    .where(eq(units.bmid, sql.placeholder('bmid'))),
)

const mainUnit = prepared((db) =>
  db
    .select({ bmid: staffUnits.bmid })
    .from(staffUnits)
    .where(and(eq(staffUnits.yhm, sql.placeholder('yhm')), sql`${staffUnits.main} = 1`)),
)

/** The working times that hold in a unit. */
export function timesIn(db: Database, bmid?: string | null): WorkTimes {
  // A bmid that is given must belong to an existing unit, and the chain of sjid must come to an
  // end. Without a bmid the loop does not run, and holdingTimes is called with nothing.
  const upward: WorkTimes[] = []
  while (bmid) {
    const unit = unitByKey(db).get({ bmid })!
    upward.push(unit)
    bmid = unit.sjid
  }
  return holdingTimes(...upward)
}

/** An employee keeps the times of his main unit. */
export const timesOf = (db: Database, yhm: string) => timesIn(db, mainUnit(db).get({ yhm })?.bmid)

const may = { column: Column.workingTimes }
const belowGroup = eq(units.sjid, groupUnit.bmid)

export const unitTimeAnswers: Answered<typeof unitTimes> = {
  ejbmcxuni: {
    may,
    // A unit without a category stays in the list through the left join, with '0' as kqlbid, the
    // same value that updatekqsj takes for none.
    read: (_, { db }) =>
      db
        .select({
          bmid: units.bmid,
          bmmc: units.bmmc,
          ...ownTimes,
          kqlbid: sql<string>`cast(coalesce(${units.kqlbid}, 0) as text)`,
          kqlbmc: sql<string>`coalesce(${attendanceCategories.mc}, '')`,
        })
        .from(units)
        .leftJoin(attendanceCategories, eq(attendanceCategories.ggid, units.kqlbid))
        .where(belowGroup)
        .orderBy(asc(units.bmsx), asc(units.bmid))
        .all(),
  },
  updatekqsj: {
    may,
    log: '修改考勤时间',
    // yhm is split off because the remaining fields go into set() as they are.
    write({ bmid, kqlbid, yhm: _, ...times }, { db }) {
      const category = db.select().from(attendanceCategories).where(eq(attendanceCategories.ggid, kqlbid)).get()
      // An unknown category is an error unless it is '0', which is stored as null.
      if (faultOfTimes(times) || (!category && kqlbid !== '0')) refuse()
      const changing = db
        .update(units)
        .set({ ...times, kqlbid: category?.ggid ?? null })
        .where(and(eq(units.bmid, bmid), belowGroup))
      // No changed row means that the unit is unknown or does not lie directly below the group.
      return changing.run().changes ? 'cg' : refuse()
    },
  },
}
