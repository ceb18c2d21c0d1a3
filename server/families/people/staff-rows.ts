import { and, asc, eq, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import type { StaffOption, StaffRow } from '../../../wire/admin/staff'
import type { Database } from '../../office/database'
import { present } from '../../office/people'
import { users } from '../../office/schema'
import { staff } from './staff.schema'
import { posts, staffUnits, units } from './units.schema'

/** Condition that joins a user's main unit */
export const inMainUnit = and(eq(staffUnits.yhm, users.yhm), eq(staffUnits.main, true))

/** Column: the name of the main unit of the employee whom another column names, or the empty text. */
export const unitOf = (yhm: SQLWrapper): SQL<string> => sql`coalesce((
  select unit.bmmc from ${staffUnits} member join ${units} unit on unit.bmid = member.bmid
  where member.yhm = ${yhm} and member.main
), '')`

/** Present employees as a picker offers them, under a condition on `users` and `staffUnits`. */
export function staffOptions(db: Database, condition?: SQL): StaffOption[] {
  return db
    .select({ yhm: users.yhm, xm: users.xm, bmmc: units.bmmc })
    .from(users)
    .innerJoin(staffUnits, inMainUnit)
    .innerJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(and(present(), condition))
    .all()
}

/** The rows of a staff list, under a condition on `users`, `staff`, and the main unit and its post. */
export function staffRows(db: Database, condition?: SQL, ipdk?: string, order = asc(staff.ygsx)): StaffRow[] {
  return db
    .select({
      id: users.yhm,
      yhm: users.yhm,
      xm: users.xm,
      ssbm: units.bmid,
      bmmc: units.bmmc,
      xb: staff.xb,
      sjh: staff.sjh,
      ygzp: portraitAddress(ipdk),
      sfkq: staff.sfkq,
      gwmc: sql<string>`coalesce(${posts.gwmc}, '')`,
      fgwmcstr: otherPosts,
    })
    .from(users)
    .innerJoin(staff, eq(staff.yhm, users.yhm))
    .innerJoin(staffUnits, inMainUnit)
    .innerJoin(units, eq(units.bmid, staffUnits.bmid))
    .leftJoin(posts, eq(posts.gwid, staffUnits.gwid))
    .where(condition)
    .orderBy(order, asc(users.yhm))
    .all()
}

/** Column: where the phone finds an employee's portrait. It names no scheme, so that the app's own holds. */
export const portraitAddress = (ipdk?: string): SQL<string> =>
  sql`iif(${staff.ygzp} = '', '', ${ipdk ? `//${ipdk}/ygzp/` : '/ygzp/'} || ${staff.ygzp} || '.jpg')`

/** Column: the posts that an employee holds beside that in his main unit, each with its unit. */
export const otherPosts: SQL<string> = sql`coalesce((
  select group_concat(unit.bmmc || '-' || post.gwmc, '、')
  from ${staffUnits} other join ${posts} post on post.gwid = other.gwid join ${units} unit on unit.bmid = other.bmid
  where other.yhm = ${users.yhm} and not other.main
), '')`
