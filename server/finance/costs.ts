/*
 * Answers the operations that begin cost records and move them from the clerk through review,
 * approval, payment approval and payment to the signing back, or back again. Each change is a
 * `step` that leaves the move to `road`, naming the stage a record must be in, the one it goes to
 * and who has it next. Those people come from the settings of the branch company at the time of
 * the move, and `refuse` ends a step with an answer code.
 */
import { and, eq, exists } from 'drizzle-orm'
import { accountLine, type CostAccount, type costRecords as operations } from '../../wire/finance/costs'
import { approversOf } from '../families/people/approver-sets'
import { chosen } from '../families/people/approvers'
import { keysOf } from '../families/people/staff-keys'
import { attach, attached } from '../families/pictures/pictures'
import { step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { isPresent } from '../office/people'
import { documentsOfRecord } from './cost-documents'
import { costLists } from './cost-lists'
import { branchOf, road, type Stage, withClerk } from './cost-road'
import { branchesWhere } from './cost-settings'
import { costBranches, costRecords } from './costs.schema'

const ofClerk = (yhm: string) => eq(costBranches.lrr, yhm)

/** The clerk's branch companies that have a record in the month. */
function begunBy({ db, caller }: Call, riqi: string) {
  const ofMonth = and(eq(costRecords.fgsid, costBranches.ggid), eq(costRecords.riqi, riqi))
  const hasRecord = exists(db.select({ id: costRecords.id }).from(costRecords).where(ofMonth))
  return branchesWhere(db, and(ofClerk(caller.yhm), hasRecord)).map(({ ggid, mc }) => ({ fgsid: ggid, mc }))
}

/** One of the branch company's people, who must not have left. */
function personOf(db: Database, fgsid: string, role: 'fzr' | 'fkspr' | 'fkr'): string {
  // Looked up at the moment of the move, so a person appointed since the last step gets the
  // record.
  const yhm = branchOf(db, fgsid)[role]
  return isPresent(db, yhm) ? yhm : refuse('lz')
}

const passTo = (role: 'fzr' | 'fkspr' | 'fkr', call: Call, id: string, from: Stage, to: Stage, round?: string) =>
  road.pass(call, id, { from, to, next: ({ fgsid }) => personOf(call.db, fgsid, role), round })

/** The account of a branch company or a passed record, which must be the one that the caller saw: "bg". */
function asSeen({ zh, khh, skrxm }: Record<keyof CostAccount, string | null>, zhxx?: string) {
  // A caller who sends no `zhxx` isn't checked. The code can answer after a move was made, and
  // that move doesn't stand.
  const account = { zh, khh, skrxm } as CostAccount
  return zhxx === undefined || zhxx === accountLine(account) ? account : refuse('bg')
}

export const costs: Answered<typeof operations> = {
  ...costLists,
  cxfj: documentsOfRecord,
  fjxgcx: documentsOfRecord,
  cbcx: { may: 'staff', read: ({ riqi }, call) => begunBy(call, riqi) },
  cbfgscxyhm: {
    may: { user: 'yhm' },
    read: ({ yhm }, { db }) => branchesWhere(db, ofClerk(yhm)).map(({ ggid, mc, sx }) => ({ ggid, mc, sx })),
  },

  cbtjfgs: step('建立成本记录', ({ riqi, xxstr }, call) => {
    const begun = new Set(begunBy(call, riqi).map(({ fgsid }) => fgsid))
    for (const fgsid of keysOf(xxstr)) {
      // Checked before the skip below, so a foreign branch company is refused even among valid
      // ones.
      if (branchOf(call.db, fgsid).lrr !== call.caller.yhm) refuse()
      // Passing over what exists keeps to the one record a month that the unique index allows.
      if (!begun.has(fgsid)) road.file(call, { riqi, to: 'draft' }, { fgsid, riqi })
    }
  }),
  tjsh: step('提交成本记录', ({ ggid, spr }, call) => {
    const { db } = call
    const { fgsid } = road.send(call, ggid, { from: withClerk, to: 'review', next: chosen(approversOf(db, 'cb'), spr) })
    if (!attached(db, ggid, 'cbfj').length) refuse()
    // Nobody is to spend his time on a record that can't get through.
    for (const role of ['fzr', 'fkspr', 'fkr'] as const) personOf(db, fgsid, role)
  }),
  chtj: step('撤回成本记录', ({ ggid }, call) => {
    const { state, thyj } = road.ownedBy(call, ggid)
    // The clerk has it already, so there is nothing to withdraw.
    if (withClerk.includes(state)) refuse()
    // What has gone on, or has come back from the head, was seen as well.
    if (state !== 'review' || thyj) refuse('yk')
    // Answers "yk" too if the reviewer has read the record while it was still in review.
    road.withdraw(call, ggid, { from: 'review', to: 'draft', read: 'yk' })
  }),
  cbdelete: step('删除成本记录', ({ ggid }, call) => road.remove(call, ggid, withClerk)),

  shtg: step('复核通过成本记录', ({ ggid, round }, call) => passTo('fzr', call, ggid, 'review', 'approval', round)),
  shth: step('复核退回成本记录', ({ ggid, yj }, call) =>
    road.sendBack(call, ggid, { from: 'review', to: 'returned' }, yj),
  ),
  hqtg: step('审批通过成本记录', ({ ggid, round, zhxx }, call) => {
    const { fgsid } = passTo('fkspr', call, ggid, 'approval', 'paymentApproval', round)
    const account = asSeen(branchOf(call.db, fgsid), zhxx)
    // From here on the record has its own copy, and the payment steps compare with that instead of
    // the settings.
    call.db.update(costRecords).set(account).where(eq(costRecords.id, ggid)).run()
  }),
  hqth: step('审批退回成本记录', ({ ggid, yj }, call) =>
    road.sendBack(call, ggid, { from: 'approval', to: 'review' }, yj),
  ),
  fkshtg: step('通过成本付款审批', ({ ggid, zhxx }, call) =>
    asSeen(passTo('fkr', call, ggid, 'paymentApproval', 'payment'), zhxx),
  ),
  fktg: step('成本付款', ({ ggid, fjstr, zhxx }, call) => {
    // Only the payer's successful pass lets the voucher be attached, and a voucher that is refused
    // leaves the record unpaid.
    asSeen(road.pass(call, ggid, { from: 'payment', to: 'signBack' }), zhxx)
    attach(call.db, ggid, { mlstr: 'cbfkfj', subFolder: '1', fjstr })
  }),
  hqtj: step('回签成本付款', ({ ggid }, call) => road.pass(call, ggid, { from: 'signBack', to: 'signedBack' })),
}
