import { and, asc, eq, inArray, sql } from 'drizzle-orm'
import type { Database } from '../../office/database'
import { present } from '../../office/people'
import { users } from '../../office/schema'
import { chineseDate } from '../../office/time'
import { staff } from './staff.schema'

/** The birthday that an employee has named, or else the day of his birth */
const birthday = sql`iif(${staff.zssr} = '', substr(${staff.csrq}, 6), ${staff.zssr})`

/** The names of the present employees who celebrate on a day. In a year without 29 February, that is on the 28th. */
export function celebrating(db: Database, day = new Date()): string[] {
  const days = [chineseDate(day).slice(5)]
  if (days[0] === '02月28日' && new Date(day.getFullYear(), 1, 29).getMonth() !== 1) days.push('02月29日')
  return db
    .select({ xm: users.xm })
    .from(staff)
    .crossJoin(users)
    .where(and(inArray(birthday, days), eq(users.yhm, staff.yhm), present()))
    .orderBy(asc(staff.yhm))
    .all()
    .map(({ xm }) => xm)
}
