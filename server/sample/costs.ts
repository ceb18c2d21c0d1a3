/*
 * Sets up the cost accounts of the branch companies, the people who handle them and the column
 * rights that two of their roles need. Branches are found by unit name, so the units must be
 * inserted first. The same approver, payer and clerk serve each branch, while the head differs.
 */
import { eq } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { appoint } from '../families/people/approver-sets'
import { units } from '../families/people/units.schema'
import { costBranches } from '../finance/costs.schema'
import type { Database } from '../office/database'
import { columnRights } from '../office/schema'

/** Login names of those who see to the costs of every branch company */
export const costPeople = { clerk: 'lvfang', reviewer: 'xuerui', approver: 'qianwei', payer: 'hejing' }

export const sampleBranches = [
  { mc: '杭州分公司', head: 'songjianping', zh: '1202021209900456781', khh: '工商银行杭州西湖支行' },
  { mc: '宁波分公司', head: 'shangguanyunfei', zh: '33150198367900001234', khh: '建设银行宁波鄞州支行' },
]

/** The branch companies with their accounts and people, who hold the columns of their screens. */
export function addCostSettings(db: Database, idOf: (dlm: string) => string) {
  const { clerk, reviewer, approver, payer } = costPeople
  for (const { mc, head, zh, khh } of sampleBranches) {
    // The name must match a unit's bmmc exactly; without a match the destructuring throws.
    const { bmid } = db.select().from(units).where(eq(units.bmmc, mc)).get()!
    const people = { fzr: idOf(head), fkspr: idOf(approver), fkr: idOf(payer), lrr: idOf(clerk) }
    // The branch takes the key of its unit as its own, so the two can be matched without another
    // column.
    db.insert(costBranches)
      .values({ ggid: bmid, zh, khh, skrxm: `沐禾实业发展有限公司${mc}`, ...people })
      .run()
    db.insert(columnRights)
      .values({ yhm: people.fzr, lmid: String(Column.branchHeads) })
      .run()
  }
  // The order counts in this joined list: the reviewer stands before the approver.
  appoint(db, 'cb', [reviewer, approver].map(idOf).join())
  db.insert(columnRights)
    .values({ yhm: idOf(reviewer), lmid: String(Column.costReviewers) })
    .run()
}
