import { eq } from 'drizzle-orm'
import { Road } from '../families/road/road'
import type { Database } from '../office/database'
import { refuse } from '../office/refusals'
import { costBranches, costRecords } from './costs.schema'

/**
 * Costs: the clerk submits them, a reviewer of his choice passes them, then the branch company's head, payment
 * approver and payer have their turns, and the clerk signs the payment back.
 */
const stations = {
  draft: { duty: 'answer', lx: 'cbxx', says: '待提交' },
  returned: { duty: 'answer', lx: 'cbxx', says: '已退回' },
  review: { duty: 'decide', lx: 'cbsp' },
  approval: { duty: 'decide', lx: 'fgscbxx' },
  paymentApproval: { duty: 'decide', lx: 'cbfksp' },
  payment: { duty: 'do', lx: 'cbfkxx' },
  signBack: { duty: 'answer', lx: 'cbfkhqxx', says: '已付款' },
  signedBack: {},
} as const

export type Stage = keyof typeof stations

export const road = new Road('cost', costRecords, stations, 'returned', (db, { fgsid }) => branchOf(db, fgsid).lrr)

/** Where the clerk may change a record, and where one stands once the head, or the payer, is done with it */
export const withClerk: Stage[] = ['draft', 'returned']
export const paid: Stage[] = ['signBack', 'signedBack']
export const approved: Stage[] = ['paymentApproval', 'payment', ...paid]

export const branchOf = (db: Database, ggid: string) =>
  db.select().from(costBranches).where(eq(costBranches.ggid, ggid)).get() ?? refuse()
