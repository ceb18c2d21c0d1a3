import { and, asc, eq, inArray, ne } from 'drizzle-orm'
import type { ApproverOption, StaffOption } from '../../../wire/admin/staff'
import * as Column from '../../../wire/office/columns'
import type { Database } from '../../office/database'
import { refuse } from '../../office/refusals'
import { present } from '../../office/people'
import { columnRights, users } from '../../office/schema'
import { approversOf } from './approver-sets'
import { type leaders, supervisedUnits, unitManagers } from './approvers.schema'
import { staff } from './staff.schema'
import { levelsAbove, levelsFrom, unitsOver } from './units'

/** The person chosen in a form, who must be one of those offered. */
export function chosen(offered: ApproverOption[], yhm: string, refusal = 'sb'): string {
  return offered.some((person) => person.yhm === yhm) ? yhm : refuse(refusal)
}

/**
 * People whom no screen appoints (cashiers, seal keepers …): the present holders of the column on which they act.
 * Forms propose the first, so administrators, who tend to hold every column, come last.
 */
export function holdersOf(db: Database, lmid: number): ApproverOption[] {
  const administrators = db
    .select({ yhm: columnRights.yhm })
    .from(columnRights)
    .where(eq(columnRights.lmid, String(Column.administrators)))
  return db
    .select({ yhm: users.yhm, xm: users.xm })
    .from(columnRights)
    .innerJoin(staff, eq(staff.yhm, columnRights.yhm))
    .innerJoin(users, eq(users.yhm, columnRights.yhm))
    .where(and(eq(columnRights.lmid, String(lmid)), present()))
    .orderBy(inArray(users.yhm, administrators), asc(staff.ygsx), asc(users.yhm))
    .all()
}

/** Whether a request may begin with a leader in charge: that of a manager, or of somebody who has none to ask. */
export function maySkipManager(db: Database, yhm: string): boolean {
  return !!db.select().from(unitManagers).where(eq(unitManagers.yhm, yhm)).get() || !managersOf(db, yhm).length
}

/**
 * The managers of the user's units, those of the main unit first. When there is none but the user himself,
 * the managers of the next units above stand in.
 */
export function managersOf(db: Database, yhm: string): ApproverOption[] {
  return nearest(db, unitManagers, levelsAbove(db, yhm), yhm)
}

/**
 * Who decides on what has no way through a leader in charge: the user's managers, and where he has none, who
 * supervises his units. The staff forms appoint managers of the lowest units only, so most of those have none.
 */
export function managersOrSupervisorsOf(db: Database, yhm: string): ApproverOption[] {
  const managers = managersOf(db, yhm)
  return managers.length ? managers : nearest(db, supervisedUnits, levelsAbove(db, yhm), yhm)
}

/** Who stands above a unit, but for one person: who supervises it, then the managers of the next unit above. */
export function superiorsOf(db: Database, bmid: string, except: string): ApproverOption[] {
  const levels = levelsFrom(db, [bmid])
  return eachOnce([
    ...nearest(db, supervisedUnits, levels, except),
    ...nearest(db, unitManagers, levels.slice(1), except),
  ])
}

const eachOnce = (people: ApproverOption[]) => [...new Map(people.map((person) => [person.yhm, person])).values()]

/** Who manages, or supervises, the units of the first level at which there is anybody but one person. */
function nearest(db: Database, tie: typeof unitManagers | typeof supervisedUnits, levels: string[][], except: string) {
  for (const level of levels) {
    const people = level.flatMap((bmid) =>
      db
        .select({ yhm: users.yhm, xm: users.xm })
        .from(tie)
        .innerJoin(staff, eq(staff.yhm, tie.yhm))
        .innerJoin(users, eq(users.yhm, tie.yhm))
        .where(and(eq(tie.bmid, bmid), ne(users.yhm, except), present()))
        .orderBy(asc(staff.ygsx), asc(users.yhm))
        .all(),
    )
    if (people.length) return eachOnce(people)
  }
  return []
}

/**
 * The leaders in charge whom the user may ask to approve a request of the kind: first who supervises one of
 * the user's units or a unit above it, then the others as they were set.
 */
export function leadersFor(db: Database, yhm: string, lx: typeof leaders.$inferSelect.lx): StaffOption[] {
  const above = inArray(supervisedUnits.bmid, unitsOver(db, yhm))
  const supervising = new Set(
    db
      .select()
      .from(supervisedUnits)
      .where(above)
      .all()
      .map(({ yhm }) => yhm),
  )
  return approversOf(db, lx)
    .filter((leader) => leader.yhm !== yhm)
    .sort((a, b) => Number(supervising.has(b.yhm)) - Number(supervising.has(a.yhm)))
}
