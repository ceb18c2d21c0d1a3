/*
 * Keeps each branch company's account and people, and makes its open cost records follow when
 * these change. Adding and deleting go straight to the table, while every change to an existing
 * branch company, its clerk included, goes through change. That function checks the people as they
 * will stand afterwards, saves the settings, and then walks the open records to recall them, hand
 * them over or leave them. It relies on roleAt for who holds a record at a station and on
 * decidersFrom for who still has to decide.
 */
import { and, asc, eq, inArray, isNull, ne, notInArray, type SQL } from 'drizzle-orm'
import { accountLine, type costSettings as operations } from '../../wire/finance/costs'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import { approverSet } from '../families/people/approver-sets'
import { notOfHisMaking, notOnHimself } from '../families/people/own-power'
import { presentStaff } from '../families/people/staff-keys'
import { unitOf } from '../families/people/staff-rows'
import { unitRefs } from '../families/people/units'
import { units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse, unlessInUse } from '../office/refusals'
import { isPresent, nameOf } from '../office/people'
import { records } from '../office/schema'
import { branchOf, road, type Role, roleAt, type Stage } from './cost-road'
import { costBranches as branches, costRecords } from './costs.schema'

type Branch = typeof branches.$inferSelect

/** Who of them has yet to decide on a record at each station */
const decidersFrom: Partial<Record<Stage, Role[]>> = {
  draft: ['fzr', 'fkspr'],
  returned: ['fzr', 'fkspr'],
  review: ['fzr', 'fkspr'],
  approval: ['fzr', 'fkspr'],
  paymentApproval: ['fkspr'],
}

/** What the head is told of a record that he has passed for another account, by where it stands */
const recallFrom: Partial<Record<Stage, string>> = {
  paymentApproval: '收款账户已变更，请核对后重新审批',
  payment: '收款账户已变更，请先向付款人核实是否已付款，再重新审批',
}

/** The branch companies under a condition in their order, each with its name and its settings. */
export function branchesWhere(db: Database, condition?: SQL) {
  // Without a condition all branch companies come back. The joins that give people's names and
  // units are subqueries per column, so a post that is vacant does not drop the row.
  return db
    .select({
      ggid: branches.ggid,
      mc: units.bmmc,
      sx: units.bmsx,
      zh: branches.zh,
      khh: branches.khh,
      skrxm: branches.skrxm,
      fzr: branches.fzr,
      fkspr: branches.fkspr,
      fkr: branches.fkr,
      lrr: branches.lrr,
      xm: nameOf(branches.fzr),
      bmmc: unitOf(branches.fzr),
      fksprxm: nameOf(branches.fkspr),
      fksprbmmc: unitOf(branches.fkspr),
      fkrxm: nameOf(branches.fkr),
      fkrbmmc: unitOf(branches.fkr),
      lrrxm: nameOf(branches.lrr),
      lrrbmmc: unitOf(branches.lrr),
    })
    .from(branches)
    .innerJoin(units, eq(units.bmid, branches.ggid))
    .where(condition)
    .orderBy(asc(units.bmsx), asc(units.bmid))
    .all()
}

/**
 * Somebody who has left is refused with "lz" before his row is looked up.
 */
const employee = (db: Database, yhm: string) => (isPresent(db, yhm) ? presentStaff(db, yhm)[0] : refuse('lz'))

/**
 * The clerk is not among these settings, so an update made with them leaves him as he is. Trimming
 * keeps a stray space from counting as a new account in change, which would recall records.
 */
function settingsOf(db: Database, { zh, khh, skrxm, fzr, fkspr, fkr }: Received<typeof operations.fgsadd>) {
  const people = { fzr: employee(db, fzr), fkspr: employee(db, fkspr), fkr: employee(db, fkr) }
  return { zh: zh.trim(), khh: khh.trim(), skrxm: skrxm.trim(), ...people }
}

/** The head's pass fixes the account. Who sets it must be somebody else, or he could pay himself: "fzr". */
const notHisOwnPass = (call: Call, { fzr }: { fzr: string }) => notOnHimself(call, fzr, 'fzr')

const newPayer = '付款人已更换，请先向原付款人核实是否已付款'

/**
 * The branch company must be in the table already, as its name is read from there; fgsadd
 * therefore calls this after inserting.
 */
function logAccount({ office, db }: Call, ggid: string, account: string) {
  const [{ mc }] = branchesWhere(db, eq(branches.ggid, ggid))
  office.concerned.tell(`${mc}，${account}`)
}

/**
 * Changes a branch company's settings. Whoever is new takes over what waited for his predecessor, and a new account
 * takes what is passed and unpaid back to the head; but nobody is to decide on costs that he enters or has submitted
 * ("br").
 */
function change(call: Call, before: Branch, changes: Partial<Branch>) {
  const { db } = call
  // The checks look at the settings as they will be, not at the changes alone. So a new clerk is
  // refused as well when he is already the head or the payment approver.
  const branch = { ...before, ...changes }
  if (branch.lrr === branch.fzr || branch.lrr === branch.fkspr) refuse('br')
  // Posts that really change hands; naming the same person again is no appointment. A clerk who is
  // removed counts as a change too, but his null is dropped before the check.
  const appointed = (['lrr', 'fzr', 'fkspr'] as const).filter((role) => branch[role] !== before[role])
  notOfHisMaking(
    call,
    appointed.flatMap((role) => branch[role] ?? []),
  )
  const hasNewAccount = accountLine(branch) !== accountLine(before)
  // The rule covers both ways to the same end: setting a new account for the present head, and
  // appointing a new head to the present account.
  if (hasNewAccount || appointed.includes('fzr')) notHisOwnPass(call, branch)
  // Saved before the walk: the road finds a branch company's people through this table, and from
  // here on it finds the new ones.
  db.update(branches).set(changes).where(eq(branches.ggid, branch.ggid)).run()
  if (hasNewAccount) logAccount(call, branch.ggid, `由“${accountLine(before)}”改为“${accountLine(branch)}”`)

  // Everything not signed back yet, drafts included, since those too are in the hands of a clerk
  // who may be replaced.
  const open = db
    .select({ id: records.id, state: records.state, sqr: records.sqr })
    .from(costRecords)
    .innerJoin(records, eq(records.id, costRecords.id))
    .where(and(eq(costRecords.fgsid, branch.ggid), ne(records.state, 'signedBack')))
    .all() as { id: string; state: Stage; sqr: string }[]
  for (const { id, state, sqr } of open) {
    // Set when the account is new and the head has already passed the record, that is at
    // "paymentApproval" and "payment". Earlier stations need no recall, as his decision is still
    // to come.
    const says = hasNewAccount && recallFrom[state]
    const role = roleAt[state]
    // For the clerk's stations the holder is whoever submitted the record, who need not be the
    // clerk in the settings; for the others it is the person before the change.
    const holder = role === 'lrr' ? sqr : role && before[role]
    const successor = role && branch[role]
    // At a station of the clerk the new clerk takes the record over and becomes its applicant;
    // elsewhere the applicant stays who he was.
    const applicant = (role === 'lrr' && successor) || sqr
    // A recalled record is judged as if it stood at "approval", where it is about to go. At
    // "payment" nobody has yet to decide, but after a recall both head and payment approver do,
    // and neither may be the applicant.
    if (decidersFrom[says ? 'approval' : state]?.some((decider) => branch[decider] === applicant)) refuse('br')
    // The recall comes first, as it gives the record to the new head whoever else has changed.
    // Next, records without a new holder are left alone, "review" among them, which has no role. A
    // new payer gets the record with a warning, since his predecessor may have paid; any other
    // successor simply takes over.
    if (says) road.takeDetour(db, id, { to: 'approval', next: branch.fzr, says }, 'recalled')
    else if (!successor || successor === holder) continue
    else if (state === 'payment') road.takeDetour(db, id, { to: state, next: successor, says: newPayer }, 'recalled')
    else road.reassign(call, id, successor)
  }
  return 'cg' as const
}

const keepsBranches = { column: Column.costBranchSettings }
const keepsClerks = { column: Column.costClerkSettings }
const reviewers = approverSet('cb', Column.costReviewerSettings, '成本审核人')

const isBranchCompany = eq(units.bmlx, '公司下分公司')
/**
 * Not run by itself: the callers put it as a subquery into their own conditions.
 */
const keysWhere = (db: Database, condition?: SQL) => db.select({ ggid: branches.ggid }).from(branches).where(condition)

export const costSettings: Answered<typeof operations> = {
  fgscx: {
    may: keepsBranches,
    // The clerk's fields are taken out, as he is kept under a column of his own through the lrr
    // operations.
    read: (_, { db }) => branchesWhere(db).map(({ lrr, lrrxm, lrrbmmc, ...branch }) => branch),
  },
  bffgscx: {
    may: keepsBranches,
    // Offers the branch companies among the units that have no settings yet.
    read: (_, { db }) => unitRefs(db, and(isBranchCompany, notInArray(units.bmid, keysWhere(db)))),
  },
  fgsadd: {
    may: keepsBranches,
    log: '添加成本分公司',
    write(form, call) {
      const { db } = call
      // The id comes from the form, so it must belong to a unit that is a branch company.
      if (!unitRefs(db, and(isBranchCompany, eq(units.bmid, form.ggid))).length) refuse()
      notOfHisMaking(call, [form.fzr, form.fkspr])
      notHisOwnPass(call, form)
      const adding = db.insert(branches).values({ ggid: form.ggid, ...settingsOf(db, form) })
      // An existing branch company is not overwritten: the insert then changes no row, and zero
      // changes are refused with "cm".
      if (!adding.onConflictDoNothing().run().changes) refuse('cm')
      logAccount(call, form.ggid, accountLine(form))
      return 'cg'
    },
  },
  fgsupdate: {
    may: keepsBranches,
    log: '修改成本分公司',
    write: (form, call) => change(call, branchOf(call.db, form.ggid), settingsOf(call.db, form)),
  },
  fgsdelete: {
    may: keepsBranches,
    log: '删除成本分公司',
    // Deleting a branch company that is not there changes no row and is refused as well.
    write: ({ ggid }, { db }) =>
      unlessInUse(() => db.delete(branches).where(eq(branches.ggid, ggid)).run()).changes ? 'cg' : refuse(),
  },

  lrrcx: {
    may: keepsClerks,
    // A branch company without a clerk gives an empty array, which flatMap drops; bflrrcx lists
    // those instead.
    read: (_, { db }) =>
      branchesWhere(db).flatMap(({ ggid, mc, sx, lrr, lrrxm, lrrbmmc }) =>
        lrr ? { ggid, mc, sx, yhm: lrr, xm: lrrxm, bmmc: lrrbmmc } : [],
      ),
  },
  bflrrcx: {
    may: keepsClerks,
    read: (_, { db }) => unitRefs(db, inArray(units.bmid, keysWhere(db, isNull(branches.lrr)))),
  },
  lrzadd: {
    may: keepsClerks,
    log: '添加成本录入人',
    write({ ggid, fzr }, call) {
      const branch = branchOf(call.db, ggid)
      // The form's fzr is the clerk here, not the head. Where there is one already, "cm" is the
      // answer, and lrzupdate is the way to replace him.
      return branch.lrr ? refuse('cm') : change(call, branch, { lrr: employee(call.db, fzr) })
    },
  },
  lrzupdate: {
    may: keepsClerks,
    log: '修改成本录入人',
    write: ({ ggid, fzr }, call) => change(call, branchOf(call.db, ggid), { lrr: employee(call.db, fzr) }),
  },
  // He begins no further records, and keeps those that he has until a successor is named.
  lrrdelete: {
    may: keepsClerks,
    log: '删除成本录入人',
    write({ ggid }, call) {
      const branch = branchOf(call.db, ggid)
      // With null there is no successor, so the walk in change passes over his drafts and returned
      // records, and they stay with him.
      return branch.lrr ? change(call, branch, { lrr: null }) : refuse()
    },
  },

  // A clerk chooses among them, also one who has his work without the column.
  getcbspr: { ...reviewers.get, may: 'staff' },
  setcbspr: reviewers.set,
}
