import { eq } from 'drizzle-orm'
import { Road } from '../families/road/road'
import type { Database } from '../office/database'
import { refuse } from '../office/refusals'
import { costBranches, costRecords } from './costs.schema'

const replace = (role: string) => `${role}已离职，请先在“公司设置”中更换`
const payerLeft = `${replace('付款人')}，并核实是否已付款`

/**
 * Costs: the clerk submits them, a reviewer of his choice passes them, then the branch company's head, payment
 * approver and payer have their turns, and the clerk signs the payment back.
 */
const stations = {
  draft: { duty: 'answer', lx: 'cbxx', says: '待提交' },
  returned: { duty: 'answer', lx: 'cbxx', says: '已退回' },
  review: { duty: 'decide', lx: 'cbsp' },
  approval: { duty: 'decide', lx: 'fgscbxx', left: { review: replace('负责人'), returned: replace('负责人') } },
  paymentApproval: {
    duty: 'decide',
    lx: 'cbfksp',
    left: { approval: replace('付款审批人'), returned: replace('付款审批人') },
  },
  // Never back to the clerk, who could delete what may have been paid already.
  payment: { duty: 'do', lx: 'cbfkxx', left: { paymentApproval: payerLeft, approval: payerLeft, review: payerLeft } },
  signBack: { duty: 'answer', lx: 'cbfkhqxx', says: '已付款' },
  signedBack: {},
} as const

export type Stage = keyof typeof stations

export type Role = 'lrr' | 'fzr' | 'fkspr' | 'fkr'

/** Who of a branch company's people has the record at each station */
export const roleAt: Partial<Record<Stage, Role>> = {
  draft: 'lrr',
  returned: 'lrr',
  approval: 'fzr',
  paymentApproval: 'fkspr',
  payment: 'fkr',
  signBack: 'lrr',
}

export const road = new Road('cost', costRecords, stations, 'returned', (db, { fgsid }, at) => {
  const role = at ? roleAt[at] : 'lrr'
  return role ? branchOf(db, fgsid)[role] : null
})

/** Where the clerk may change a record, and where one stands once the head, or the payer, is done with it */
export const withClerk: Stage[] = ['draft', 'returned']
export const paid: Stage[] = ['signBack', 'signedBack']
export const approved: Stage[] = ['paymentApproval', 'payment', ...paid]

export const branchOf = (db: Database, ggid: string) =>
  db.select().from(costBranches).where(eq(costBranches.ggid, ggid)).get() ?? refuse()
