/*
 * Answers calls about employees' accounts: listing them, reading one file, adding, changing,
 * moving and removing them, and ending their employment. Each entry names in `may` who is let in,
 * then reads or writes. The group-wide and unit-level forms share their work: both ways of adding
 * end in takeOn, both ways of changing in change, and the staff row is updated through revise. An
 * account spans several tables, so order matters: the account-bounds checks run before the first
 * write, the administrator check after it.
 */
import { and, asc, eq, inArray } from 'drizzle-orm'
import type { ownUnits, staffAccounts } from '../../wire/admin/staff-accounts'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import { accountMakers } from '../families/people/approvers.schema'
import { followPosts } from '../families/people/post-history'
import { keepsFileOf } from '../families/people/staff-access'
import { staffRows } from '../families/people/staff-rows'
import { staff } from '../families/people/staff.schema'
import { lowestUnits, unitRefs, unitsBelow } from '../families/people/units'
import { posts, staffUnits, units } from '../families/people/units.schema'
import { pictures } from '../families/pictures/schema'
import { returnLeftBehind } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call, WaitingCall } from '../office/operations'
import { refuse } from '../office/refusals'
import { named, present } from '../office/people'
import { holdsColumn } from '../office/rights'
import { users } from '../office/schema'
import { today } from '../office/time'
import { boundAdding, boundChanging, boundRemoving, wholeGroup } from './account-bounds'
import { addAccount, removeAccount, renameAccount, resetPassword } from './accounts'
import { keepAnAdministrator } from './last-administrator'
import { appointManager, givePosts, isInCharge, managedBy, place, placementsOf, transfer } from './placements'

type AccountForm = Received<typeof staffAccounts.add>

const administrator = { column: Column.administrators }
const unitAdministrator = { column: Column.unitAdministrators }
/**
 * Judges by the employee named in the input, so it fits only calls whose input calls that employee
 * yhm; delete has to translate its dyhm first.
 */
const keeper = ({ yhm }: { yhm: string }, { db, caller }: Call) => keepsFileOf(db, caller.yhm, yhm)

export const staffAccountAnswers: Answered<typeof staffAccounts> = {
  allygcxunibmwu: {
    may: unitAdministrator,
    read({ ipdk, gjz }, { db, caller }) {
      const inHisUnits = inArray(staffUnits.bmid, unitsBelow(caller.yhm))
      // A subquery rather than a join: an employee placed in two of these units still matches
      // once.
      const hisPeople = inArray(users.yhm, db.select({ yhm: staffUnits.yhm }).from(staffUnits).where(inHisUnits))
      return staffRows(db, and(hisPeople, present(), named(gjz)), ipdk, asc(staff.ygsxbm))
    },
  },
  ygyhmcx: {
    may: keeper,
    read({ yhm }, { db, caller }) {
      const { yggh, xb, sjh, ygsx, ygsxbm, rzsj, zzrq, bz } = staff
      const account = db
        .select({ dlm: users.dlm, xm: users.xm, yggh, xb, sjh, ygsx, ygsxbm, rzsj, zzrq, bz })
        .from(staff)
        .innerJoin(users, eq(users.yhm, staff.yhm))
        .where(eq(staff.yhm, yhm))
        .get()
      if (!account) return []
      // The form of a unit's administrator has no place for these.
      const withheld = !holdsColumn(db, caller.yhm, wholeGroup) && { zzrq: '', bz: '' }
      // One row for each placement found, with the account repeated in each; without a placement
      // the answer is empty although the account exists. The spread order counts: the blanks of
      // withheld must come after account to cover its values, and a false withheld spreads to
      // nothing.
      return placementsOf(db, yhm, true).map((main) => ({ ...account, ...withheld, ...main, ssbm: main.bmid }))
    },
  },
  ygfbmcx: { may: keeper, read: ({ yhm }, { db }) => placementsOf(db, yhm, false) },
  bmjlcx: { may: keeper, read: ({ yhm }, { db }) => unitRefs(db, inArray(units.bmid, managedBy(db, yhm))) },
  bmgwcx: {
    may: administrator,
    read: ({ bmid }, { db }) =>
      db
        .select({ gwid: posts.gwid, gwmc: posts.gwmc })
        .from(posts)
        .where(eq(posts.bmid, bmid))
        .orderBy(asc(posts.gwsx), asc(posts.gwid))
        .all(),
  },

  add: { may: { column: wholeGroup }, run: takeOn },
  addbmyg: { may: unitAdministrator, run: takeOn },
  update: {
    may: { column: wholeGroup },
    log: '修改员工',
    write: (form, call) => change(form, call, { ygsx: Number(form.sx), zzrq: form.zzrq, bz: form.bz }),
  },
  updatebmyg: {
    may: keeper,
    log: '修改部门员工',
    // The zzrq and bz that ygyhmcx blanks for some callers are not passed on here, so sending the
    // form back can't wipe them.
    write: (form, call) => change(form, call, { ygsxbm: Number(form.sx) }),
  },
  delete: {
    may: ({ dyhm }, call) => keeper({ yhm: dyhm }, call),
    log: '删除员工',
    write({ dyhm }, call) {
      boundRemoving(call, dyhm)
      if (isInCharge(call.db, dyhm)) refuse('sy')
      removeAccount(call, 'yg', dyhm)
      // Looks at what is left, so it has to follow the removal.
      keepAnAdministrator(call.db)
      // The pictures of his file and his portrait are served no longer.
      call.db
        .delete(pictures)
        .where(and(eq(pictures.mlstr, 'ygfj'), eq(pictures.subFolder, dyhm)))
        .run()
      // These rows name him in yhm, those above in subFolder, so one condition can't serve both.
      call.db
        .delete(pictures)
        .where(and(eq(pictures.mlstr, 'ygzp'), eq(pictures.yhm, dyhm)))
        .run()
      return 'cg'
    },
  },

  ygbmtz: {
    may: administrator,
    log: '调整员工部门',
    write(form, { db }) {
      if (!db.select().from(staff).where(eq(staff.yhm, form.yhm)).get()) refuse()
      transfer(db, form.yhm, form)
      return 'cg'
    },
  },
  yggwupdate: {
    may: administrator,
    log: '设置员工岗位',
    write(form, { db }) {
      givePosts(db, form.yhm, form)
      return 'cg'
    },
  },
  qxkq: {
    may: administrator,
    log: '取消考勤',
    write({ yhm }, { db }) {
      revise(db, yhm, { sfkq: '不考勤' })
      return 'qxcg'
    },
  },
  cjkq: {
    may: administrator,
    log: '参加考勤',
    write({ yhm }, { db }) {
      revise(db, yhm, { sfkq: '考勤' })
      return 'cg'
    },
  },
  hfmm: { may: administrator, run: ({ yhm }, call) => resetPassword(call, { yhlx: 'yg', log: '恢复员工密码' }, yhm) },
  yglz: {
    may: administrator,
    log: '设置员工离职',
    write({ yhm, rq }, { office, db }) {
      // An account that isn't an employee's, or that present() already rules out, matches no row
      // and is refused below.
      const leaving = and(eq(users.yhm, yhm), eq(users.yhlx, 'yg'), present())
      if (!db.update(users).set({ lgrq: rq }).where(leaving).run().changes) refuse()
      keepAnAdministrator(db)
      followPosts(db, yhm)
      // A leaving date of today or earlier ends his sessions at once; tomorrow's date leaves them
      // open.
      if (rq <= today()) office.sessions.end(yhm)
      returnLeftBehind(office)
      return 'cg'
    },
  },
}

export const ownUnitAnswers: Answered<typeof ownUnits> = {
  lastbmcxyhm: {
    may: unitAdministrator,
    read: ({ gjz }, { db, caller }) => lowestUnits(db, gjz, inArray(units.bmid, unitsBelow(caller.yhm))),
  },
}

const detailsOf = ({ yggh, xb, sjh, rzrq }: AccountForm) => ({ yggh: yggh.trim(), xb, sjh: sjh.trim(), rzsj: rzrq })

/**
 * The rows of a new employee need his key, so they are written in the callback that receives it
 * from addAccount. Both order numbers start from the same sx: 5 gives ygsx 5 and ygsxbm 5. Later,
 * update changes only the first and updatebmyg only the second.
 */
function takeOn(form: AccountForm, call: WaitingCall) {
  const { db, caller } = call
  boundAdding(call, form)
  return addAccount(call, { yhlx: 'yg', log: '新增员工' }, form, (yhm) => {
    db.insert(staff)
      .values({ yhm, ...detailsOf(form), ygsx: Number(form.sx), ygsxbm: Number(form.sx) })
      .run()
    db.insert(accountMakers).values({ yhm, maker: caller.yhm }).run()
    place(db, yhm, form)
    appointManager(db, yhm, form.bmjl)
  })
}

/**
 * What differs between the two forms comes in as more, spread last so that it wins over detailsOf.
 */
function change(form: AccountForm & { yhm: string }, call: Call, more: Partial<typeof staff.$inferInsert>) {
  const { db } = call
  boundChanging(call, form)
  renameAccount(call, 'yg', form)
  revise(db, form.yhm, { ...detailsOf(form), ...more })
  place(db, form.yhm, form)
  appointManager(db, form.yhm, form.bmjl)
  return 'cg' as const
}

/**
 * SQLite counts the rows matched, not the values altered: setting 考勤 where it already stands
 * passes, and only a key without a staff row is refused.
 */
function revise(db: Database, yhm: string, values: Partial<typeof staff.$inferInsert>) {
  if (!db.update(staff).set(values).where(eq(staff.yhm, yhm)).run().changes) refuse()
}
