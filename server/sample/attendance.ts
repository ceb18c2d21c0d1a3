/*
 * Inserts the places for clocking in and two attendance categories, each with its responsible
 * persons in order. The first category is then assigned to the companies directly under the group,
 * so the units must already be in the database.
 */
import { eq } from 'drizzle-orm'
import type { Place } from '../../wire/attendance/places'
import { categoryPersons, commonPositions } from '../attendance/schema'
import { attendanceCategories, units } from '../families/people/units.schema'
import type { Database } from '../office/database'

/** Where the staff of the sample clock in */
export const samplePositions: Place[] = [
  { mc: '沐禾大厦', dz: '杭州市上城区富春路188号', jd: '120.210100', wd: '30.245900' },
  { mc: '宁波分公司', dz: '宁波市鄞州区宁穿路1811号', jd: '121.622500', wd: '29.866300' },
  { mc: '生态农业基地', dz: '杭州市余杭区径山镇漕桥村', jd: '119.868200', wd: '30.377400' },
]

/** The common positions, and the attendance categories with the persons responsible for them. */
export function addAttendance(db: Database, responsible: { yhm: string }[]) {
  db.insert(commonPositions).values(samplePositions).run()
  for (const [index, mc] of ['行政班', '外勤班'].entries()) {
    const { ggid } = db
      .insert(attendanceCategories)
      .values({ mc, sx: index + 1 })
      .returning()
      .get()
    // The first category gets everybody and the second all but the first person: of two people,
    // 行政班 has both and 外勤班 only the second. At least two are needed, as an insert without rows
    // throws.
    const persons = responsible.slice(index).map(({ yhm }, sx) => ({ ggid, yhm, sx }))
    db.insert(categoryPersons).values(persons).run()
    if (!index) db.update(units).set({ kqlbid: ggid }).where(eq(units.bmlx, '集团下公司')).run()
  }
}
