/*
 * Answers questions about employees and changes nothing: birthdays, names, staff lists, a user's
 * columns and approval counts, nearly all by handing the input to a helper and at most sorting or
 * joining what comes back.
 */
import { and, eq } from 'drizzle-orm'
import type { ygglx } from '../../wire/admin/staff'
import * as Column from '../../wire/office/columns'
import { celebrating } from '../families/people/birthdays'
import { staffOptions, staffRows } from '../families/people/staff-rows'
import type { Answered } from '../office/operations'
import { byName, named, present } from '../office/people'
import { columnsOf } from '../office/rights'
import { users } from '../office/schema'

export const staff: Answered<typeof ygglx> = {
  yhmjtsr: { may: 'staff', read: (_, { db }) => celebrating(db).join('、') },
  userxmcx: {
    may: 'staff',
    // The rows are sorted after the query, so a limit put into the query would cut the list before
    // it is in order.
    read: ({ gjz }, { db }) =>
      db
        .select({ yhm: users.yhm, xm: users.xm })
        .from(users)
        .where(and(eq(users.yhlx, 'yg'), present(), named(gjz)))
        .all()
        .sort(byName),
  },
  allygcxuniorderxm: { may: 'staff', read: ({ gjz }, { db }) => staffOptions(db, named(gjz)).sort(byName) },
  allygcxuni: {
    may: { column: [Column.administrators, Column.staffKeepers, Column.attendanceQuery] },
    // Unlike allygcxunibmwu, this list is not narrowed to the caller's own units.
    read: ({ ipdk, gjz }, { db }) => staffRows(db, and(present(), named(gjz)), ipdk),
  },
  getyhmlmqx: { may: { anyUser: 'yhm' }, read: ({ yhm }, { db }) => columnsOf(db, yhm) },
  getyhmlmqxgr: { may: { anyUser: 'yhm' }, read: ({ yhm }, { db }) => columnsOf(db, yhm) },
  dspcountcx: { may: { anyUser: 'yhm' }, read: ({ yhm }, { office }) => office.counts.approvals(yhm) },
  dspyhmcountcx: { may: { anyUser: 'yhm' }, read: ({ yhm }, { office }) => office.counts.own(yhm) },
}
