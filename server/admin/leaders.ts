/*
 * Answers two settings: who leads for a kind of request, and which units an employee supervises.
 * The first is guarded by a column that depends on the kind, the second by one fixed column. Both
 * writes pass through the rules on a caller's own power before they take effect.
 */
import { and, count, eq, inArray } from 'drizzle-orm'
import type { leadersInCharge, supervision } from '../../wire/admin/leaders'
import * as Column from '../../wire/office/columns'
import { appointBy, approversOf } from '../families/people/approver-sets'
import { supervisedUnits } from '../families/people/approvers.schema'
import { decideFor, notOfHisMaking, notOnHimself } from '../families/people/own-power'
import { presentStaff } from '../families/people/staff-keys'
import { staffRows } from '../families/people/staff-rows'
import { existingUnits, unitRefs } from '../families/people/units'
import { units } from '../families/people/units.schema'
import type { Answered, Call } from '../office/operations'
import { named, present } from '../office/people'
import { holdsColumn } from '../office/rights'
import { supervisedBy } from './placements'

/** Each kind of request has a column of its own for its leaders. */
const columns = {
  qj: Column.leaveLeaderSettings,
  bq: Column.explanationLeaderSettings,
  jb: Column.overtimeLeaderSettings,
  bx: Column.claimLeaderSettings,
  yz: Column.sealLeaderSettings,
}
/**
 * The right follows from the form: with `lx` "qj" the caller needs the column for leave leaders,
 * and holding the one for seals doesn't help him.
 */
const keepsKind = ({ lx }: { lx: keyof typeof columns }, { db, caller }: Call) =>
  holdsColumn(db, caller.yhm, columns[lx])

export const leaderAnswers: Answered<typeof leadersInCharge> = {
  getzgld: { may: keepsKind, read: ({ lx }, { db }) => approversOf(db, lx) },
  setzgld: {
    may: keepsKind,
    log: '设置主管领导',
    write({ lx, yhmstr }, call) {
      appointBy(call, lx, yhmstr)
      return 'cg'
    },
  },
}

const may = { column: Column.supervisionSettings }

export const supervisionAnswers: Answered<typeof supervision> = {
  allygcxunizg: {
    may,
    read({ ipdk, gjz }, { db }) {
      const { yhm } = supervisedUnits
      const counted = db.select({ yhm, units: count() }).from(supervisedUnits).groupBy(yhm).all()
      // Who supervises nothing has no row to count, so he is missing here and gets 0 below.
      const counts = new Map(counted.map(({ yhm, units }) => [yhm, units]))
      const rows = staffRows(db, and(present(), named(gjz)), ipdk)
      return rows.map((row) => Object.assign(row, { yhmzgcount: counts.get(row.yhm) ?? 0 }))
    },
  },
  zgbmcx: {
    may,
    read: ({ yhm }, { db }) => unitRefs(db, inArray(units.bmid, supervisedBy(db, yhm))),
  },
  updatezgbm: {
    may,
    log: '设置主管部门',
    write({ bm, yhm }, call) {
      const { db } = call
      presentStaff(db, yhm)
      notOnHimself(call, yhm)
      // The old units must be read before the delete below, or each unit sent would look newly
      // added.
      const [before, after] = [supervisedBy(db, yhm), existingUnits(db, bm)]
      // The power rules look at additions alone: going from units A and B to B and C, `added` is
      // just C, and dropping A isn't put to `decideFor`.
      const added = after.filter((bmid) => !before.includes(bmid))
      if (decideFor(call, added)) notOfHisMaking(call, [yhm])
      const rows = after.map((bmid) => ({ yhm, bmid }))
      db.delete(supervisedUnits).where(eq(supervisedUnits.yhm, yhm)).run()
      // The list sent replaces the old one entirely. An empty list clears it, and is kept from the
      // insert because Drizzle throws on no values.
      if (rows.length) db.insert(supervisedUnits).values(rows).run()
      return 'cg'
    },
  },
}
