/*
 * Answers two lookups: the units of an employee with his post in each, joined from three tables,
 * and the approvers offered to him, which leadersFor finds.
 */
import { asc, desc, eq } from 'drizzle-orm'
import type { gwglx, zgbmx } from '../../wire/admin/organisation'
import { leadersFor } from '../families/people/approvers'
import { posts, staffUnits, units } from '../families/people/units.schema'
import type { Answered } from '../office/operations'

export const organisation: Answered<typeof gwglx> = {
  grgwzzcxqb: {
    may: { user: 'dlyhm' },
    // The inner join drops a unit in which he has no post. True sorts above false, so desc puts
    // the main unit first.
    read: ({ dlyhm }, { db }) =>
      db
        .select({ bmmc: units.bmmc, gwmc: posts.gwmc, gwzz: posts.gwzz })
        .from(staffUnits)
        .innerJoin(posts, eq(posts.gwid, staffUnits.gwid))
        .innerJoin(units, eq(units.bmid, staffUnits.bmid))
        .where(eq(staffUnits.yhm, dlyhm))
        .orderBy(desc(staffUnits.main), asc(units.bmid))
        .all(),
  },
}

export const approverSets: Answered<typeof zgbmx> = {
  getzgldyhm: { may: { user: 'yhm' }, read: ({ yhm, lx }, { db }) => leadersFor(db, yhm, lx) },
}
