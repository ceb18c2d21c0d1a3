/*
 * Lets staff apply to see a product for a span of days and one approver decide on it. `road` holds
 * the states of a request and the moves between them, `lists` reads the requests back by state and
 * by person, and `accessAnswers` ties both to the calls of the screens. A request is filed at
 * `approver`, from where it goes to `passed`, `returned` or `withdrawn`; deletion is asked for
 * from `withdrawn`.
 */
import { sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type { accessRequests } from '../../wire/products/access'
import { faultOfSpan } from '../../wire/requests/request'
import { chosen, holdersOf } from '../families/people/approvers'
import { productRefs } from '../families/products/products'
import { products } from '../families/products/schema'
import { accessKind, isReviewedProduct } from '../families/products/sight'
import { accessRequests as requests } from '../families/products/sight.schema'
import { listsOf } from '../families/road/lists'
import { firstStep, ownStep, Road, step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { holdsColumn } from '../office/rights'

/** Access to a product: one approver decides. What a passed request opens, and when, is said in `sight`. */
const road = new Road(
  accessKind,
  requests,
  {
    approver: { duty: 'decide', lx: 'wdsqsp' },
    passed: { duty: 'see', lx: 'wdsqxx', says: '已通过' },
    returned: { duty: 'see', lx: 'wdsqxx', says: '已退回' },
    withdrawn: {},
  },
  'returned',
)

/**
 * A request stores the product's number but not its name, so the subquery fetches the name at each
 * reading and a renamed product appears under its present one.
 */
const lists = listsOf(road, {
  cpid: requests.cpid,
  jbxx_cpmc: sql<string>`(select jbxx_cpmc from ${products} product where product.cpid = ${requests.cpid})`,
  ksrq: requests.ksrq,
  jsrq: requests.jsrq,
  nr: requests.nr,
  sprxm: road.person('approver'),
  spzt: road.status('approver'),
})

/**
 * Leaves out the applicant, so that nobody is offered himself as approver. The screen's choice and
 * the check on filing both come from here and must stay the same set.
 */
const approversFor = (db: Database, applicant: string) =>
  holdersOf(db, Column.accessApprovers).filter(({ yhm }) => yhm !== applicant)

export const accessAnswers: Answered<typeof accessRequests> = {
  sqyhmwspcx: lists.own('approver'),
  sqyhmsptgcx: lists.own('passed'),
  sqyhmspthcx: lists.own('returned'),
  sqyhmspdtjcx: lists.own('withdrawn'),
  sqsprwspcx: lists.waiting('approver'),
  sqsprsptgcx: lists.handled('approver', 'passed'),
  sqsprspthcx: lists.handled('approver', 'returned'),
  sqsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => approversFor(db, yhm) },
  // Who may apply no longer still opens the screen, for the answers to what he has asked.
  getcpmccx: {
    may: 'staff',
    read: (_, { db, caller }) => (holdsColumn(db, caller.yhm, Column.accessApplicants) ? productRefs(db) : []),
  },

  sqtj: firstStep('提交产品要素申请', Column.accessApplicants, (form, call) => {
    const { cpid, ksrq, jsrq, nr, spr } = form
    const { db, caller } = call
    // The form may name a product or span the screen would not offer, so both are checked before
    // anything is filed.
    if (faultOfSpan(form) || !isReviewedProduct(db, cpid)) refuse()
    const next = chosen(approversFor(db, caller.yhm), spr)
    // The request is filed under the month in which its span starts: a `ksrq` of 2030-12-25 gives
    // 2030-12.
    road.file(call, { riqi: ksrq.slice(0, 7), to: 'approver', next }, { cpid, ksrq, jsrq, nr })
  }),
  sqch: ownStep('撤回产品要素申请', ({ id }, call) =>
    road.withdraw(call, id, { from: 'approver', to: 'withdrawn', read: 'yk' }),
  ),
  sqdelete: step('删除产品要素申请', ({ id }, call) => road.remove(call, id, 'withdrawn')),
  sqsptg: step('通过产品要素申请', ({ id }, call) => road.pass(call, id, { from: 'approver', to: 'passed' })),
  sqspth: step('退回产品要素申请', ({ id, yj }, call) =>
    road.sendBack(call, id, { from: 'approver', to: 'returned' }, yj),
  ),
}
