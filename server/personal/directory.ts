/*
 * Searches employees, lists those with a leaving day, takes an employee back and gathers the
 * birthdays of the coming week. A search turns its form into one SQL condition, which staffRows
 * makes into rows; units, posts and certificates enter it as subqueries on the employee. `ygzg` is
 * the only one that writes, and it has to read the leaving day before clearing it.
 */
import { and, desc, eq, inArray, isNotNull, type SQL, sql, type SQLWrapper } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type { directory as operations, StaffConditions } from '../../wire/personal/directory'
import { celebrating } from '../families/people/birthdays'
import { notOnAdministrator } from '../families/people/own-power'
import { followPosts } from '../families/people/post-history'
import { staffRows } from '../families/people/staff-rows'
import { certificates, staff, staffCertificates, timesAway } from '../families/people/staff.schema'
import { posts, staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { isPresent, present } from '../office/people'
import { holdsColumn } from '../office/rights'
import { users } from '../office/schema'
import { chineseDate, today } from '../office/time'
import { inUnitsOf, worksWhere } from './record'

/** A condition on a part of a text, made into one on employees. An empty part is no condition. */
function holding(text: SQLWrapper, part: string, ofStaff = (fits: SQL) => fits): SQL | undefined {
  // `instr` takes '%' and '_' as plain characters, where `like` would let them match anything. For
  // blanks alone the function returns undefined, which `and` leaves out.
  if (part.trim()) return ofStaff(sql`instr(lower(${text}), lower(${part.trim()})) > 0`)
}

/** The keys of the units that fit and of all below them: a company's name finds all its people. */
const unitsFrom = (fits: SQL) => sql`(
  with recursive found(bmid) as (
    select bmid from ${units} where ${fits}
    union select below.bmid from ${units} below join found on below.sjid = found.bmid
  )
  select bmid from found
)`

/** Condition: present employees who meet all conditions, by any of their units, posts and certificates. */
function meeting(db: Database, { xm, xb, bm, sjh, gw, xlcc, zs, zy }: StaffConditions) {
  const postsWhere = (fits: SQL) => db.select({ gwid: posts.gwid }).from(posts).where(fits)
  // Yields keys for `inArray` rather than joined rows, so an employee with two fitting
  // certificates is still found once.
  const holdersWhere = (fits: SQL) =>
    db
      .select({ yhm: staffCertificates.yhm })
      .from(staffCertificates)
      .innerJoin(certificates, eq(certificates.ggid, staffCertificates.zsid))
      .where(fits)
  return and(
    present(),
    xb === '全部' ? undefined : eq(staff.xb, xb),
    xlcc === '全部' ? undefined : eq(staff.xlcc, xlcc),
    holding(users.xm, xm),
    holding(staff.sjh, sjh),
    holding(staff.zy, zy),
    holding(units.bmmc, bm, (fits) => worksWhere(db, inArray(staffUnits.bmid, unitsFrom(fits)))),
    holding(posts.gwmc, gw, (fits) => worksWhere(db, inArray(staffUnits.gwid, postsWhere(fits)))),
    holding(certificates.mc, zs, (fits) => inArray(users.yhm, holdersWhere(fits))),
  )
}

export const directory: Answered<typeof operations> = {
  ygxxtjcx: {
    may: { column: Column.presentStaffQuery },
    read: (form, { db }) => staffRows(db, meeting(db, form), form.ipdk),
  },
  bmygxxtjcx: {
    // The form carries the yhm whose units are listed, so it has to be the caller's own; otherwise
    // the column would open the units of any other user.
    may: ({ yhm }, { db, caller }) => yhm === caller.yhm && holdsColumn(db, yhm, Column.unitStaffQuery),
    read: (form, { db }) => staffRows(db, and(inUnitsOf(db, form.yhm), meeting(db, form)), form.ipdk),
  },
  lgygcx: {
    may: { column: Column.departedStaffQuery },
    read({ ipdk }, { db }) {
      // Any leaving day counts, also one still to come, so those about to leave are listed too.
      const leaves = isNotNull(users.lgrq)
      const days = db.select({ yhm: users.yhm, lgrq: users.lgrq }).from(users).where(leaves).all()
      const dayOf = new Map(days.map(({ yhm, lgrq }) => [yhm, lgrq!]))
      // The day is put onto each row by key. It is there for all of them, since both queries use
      // the condition `leaves`.
      return staffRows(db, leaves, ipdk, desc(users.lgrq)).map((row) => ({ ...row, lgrq: dayOf.get(row.yhm)! }))
    },
  },
  ygzg: {
    may: { column: Column.departedStaffQuery },
    log: '在岗设置',
    write({ yhm }, call) {
      const { office, db, caller } = call
      // Who is about to leave doesn't call that off himself.
      if (yhm === caller.yhm) refuse()
      notOnAdministrator(call, yhm)
      // The phone on which he was signed in when he left may be in other hands by now.
      if (!isPresent(db, yhm)) office.sessions.end(yhm)
      // Only accounts of the type 'yg' can be taken back. For a customer the query below finds no
      // row, and `refuse` ends the call before anything is written.
      const employee = and(eq(users.yhm, yhm), eq(users.yhlx, 'yg'))
      const { lgrq } = db.select({ lgrq: users.lgrq }).from(users).where(employee).get() ?? refuse()
      // Days in the form 2026-03-09 compare correctly as text. Only a day before today makes a
      // time away; if it is today or still to come, he was never gone and the day is just cleared.
      if (lgrq && lgrq < today()) db.insert(timesAway).values({ yhm, lgrq, back: today() }).run()
      db.update(users).set({ lgrq: null }).where(employee).run()
      // Gives him a new entry from today in the history of posts, beside the one that ended when
      // he left.
      followPosts(db, yhm)
      return 'cg'
    },
  },
  ygsr: {
    may: { column: Column.birthdayBoard },
    read(_, { db }) {
      // Eight days: `first` is today and `week` the seven after it. `setDate` carries over the end
      // of a month or year, and `slice(5)` cuts '2027年02月28日' to '02月28日'. A ';' in a name becomes
      // a wide one, since ';' separates the parts of the reply.
      const [first, ...week] = Array.from({ length: 8 }, (_, ahead) => {
        const day = new Date()
        day.setDate(day.getDate() + ahead)
        return { day: chineseDate(day).slice(5), names: celebrating(db, day).join('、').replaceAll(';', '；') }
      })
      const lines = week.filter(({ names }) => names).map(({ day, names }) => `${day}：${names}`)
      // Both separators are there even without birthdays, as in ';唐丽;01月01日：唐丽'. Tomorrow appears
      // twice, alone and as the first day of the week.
      return [first.names, week[0].names, lines.join('\n')].join(';')
    },
  },
}
