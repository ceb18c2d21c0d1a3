import { and, asc, eq } from 'drizzle-orm'
import type { getApprovers, setApprovers } from '../../../wire/admin/approver-sets'
import type { StaffOption } from '../../../wire/admin/staff'
import type { Database } from '../../office/database'
import type { Answered, Call } from '../../office/operations'
import { present } from '../../office/people'
import { users } from '../../office/schema'
import { leaders } from './approvers.schema'
import { notOfHisMaking } from './own-power'
import { keysOf, presentStaff } from './staff-keys'
import { inMainUnit } from './staff-rows'
import { staffUnits, units } from './units.schema'

type Kind = typeof leaders.$inferSelect.lx

/** The present employees in a set of approvers, in the order in which they were set. */
export function approversOf(db: Database, lx: Kind): StaffOption[] {
  return db
    .select({ yhm: users.yhm, xm: users.xm, bmmc: units.bmmc })
    .from(leaders)
    .innerJoin(users, eq(users.yhm, leaders.yhm))
    .innerJoin(staffUnits, inMainUnit)
    .innerJoin(units, eq(units.bmid, staffUnits.bmid))
    .where(and(eq(leaders.lx, lx), present()))
    .orderBy(asc(leaders.sx))
    .all()
}

/** Replaces a set of approvers. */
export function appoint(db: Database, lx: Kind, yhmstr: string) {
  const people = presentStaff(db, yhmstr)
  db.delete(leaders).where(eq(leaders.lx, lx)).run()
  if (people.length)
    db.insert(leaders)
      .values(people.map((yhm, sx) => ({ lx, yhm, sx })))
      .run()
}

/** The same by a caller, who adds no account that he made himself. */
export function appointBy(call: Call, lx: Kind, yhmstr: string) {
  notOfHisMaking(call, keysOf(yhmstr), approversOf(call.db, lx))
  appoint(call.db, lx, yhmstr)
}

/** How the holders of a column keep a set of approvers; `name` is what the operation log calls it. */
export function approverSet(
  lx: Kind,
  column: number,
  name: string,
): Answered<{ get: typeof getApprovers; set: typeof setApprovers }> {
  return {
    get: { may: { column }, read: (_, { db }) => approversOf(db, lx) },
    set: {
      may: { column },
      log: `设置${name}`,
      write({ yhmstr }, call) {
        appointBy(call, lx, yhmstr)
        return 'cg'
      },
    },
  }
}
