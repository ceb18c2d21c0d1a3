/*
 * Answers the operations on seal requests and on the categories of seals. A road holds the states
 * approver, keeper, completed and returned, and the steps move a request along it, while the lists
 * read the same road to show each person his part. Filing checks the form, the category and both
 * chosen people before anything is stored. The category catalogue and the set of keepers serve the
 * offers to staff as well as these checks, so what is offered and what is accepted agree.
 */
import { sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { faultOfSealUse, type yzglx, type yzlbglx } from '../../wire/requests/seals'
import { catalogue } from '../families/catalogues/catalogue'
import { chosen, holdersOf, leadersFor } from '../families/people/approvers'
import { pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import { firstStep, ownStep, Road, step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { isPresent, nameOf } from '../office/people'
import { sealCategories, sealRequests as seals } from './seals.schema'

/** Seal use: a leader in charge decides, then a keeper of the seals stamps, or hands the request to another one. */
const road = new Road(
  'seal',
  seals,
  {
    approver: { duty: 'decide', lx: 'yzsp' },
    keeper: {
      duty: 'do',
      lx: 'yzqdxx',
      anyHolder: true,
      left: { keeper: '原保管人已离职，转您办理', returned: '保管人已离职，请重新提交' },
    },
    completed: { duty: 'see', lx: 'yzxx', says: '已完成' },
    returned: { duty: 'see', lx: 'yzxx', says: '已退回' },
  },
  'returned',
)

/**
 * Columns of every row in the lists. For qdrxm the keeper recorded on the road comes first; when
 * that is an empty text, nullif turns it into null and coalesce falls back to the keeper named in
 * the form. A request still with its approver therefore shows a keeper too.
 */
const lists = listsOf(road, {
  ggid: seals.id,
  sysm: seals.sysm,
  syxs: seals.syxs,
  yzlbmc: sql<string>`(select mc from ${sealCategories} where ggid = ${seals.yzlb})`,
  fjstr: pictureNames('yzfj'),
  sprxm: road.person('approver'),
  qdrxm: sql<string>`coalesce(nullif(${road.person('keeper')}, ''), ${nameOf(seals.qdr)})`,
  thyy: road.advice(),
})

const categories = catalogue(sealCategories, { name: '印章类别', column: Column.sealCategories })

/**
 * Looked up anew at each call, so a change in who holds the column takes effect at once for
 * offers, filing and handing on.
 */
const keepers = (db: Database) => holdersOf(db, Column.sealKeepers)

/**
 * The lists follow the road's states: own shows the applicant's requests, waiting what someone
 * must act on, handled what he has passed. The query yzqdtgcx goes by the time of the keeper's
 * step, so a use filed in one year and stamped in the next belongs to the next.
 */
export const sealUses: Answered<typeof yzglx> = {
  yhmwspcx: lists.own('approver'),
  yhmsptgcx: lists.own('keeper'),
  yhmspthcx: lists.own('returned'),
  yhmspokcx: lists.own('completed'),
  sprwspcx: lists.waiting('approver'),
  sprsptgcx: lists.handled('approver', 'passed'),
  qdrwspcx: lists.waiting('keeper'),
  qdrsptgcx: lists.handled('keeper', 'passed'),
  yzqdtgcx: lists.query(Column.sealQuery, 'completed', lists.passedIn('keeper')),
  yzlbcx: { may: 'staff', read: (_, { db }) => categories.rows(db) },
  qdrcx: { may: 'staff', read: (_, { db }) => keepers(db) },

  sqtj: firstStep('提交印章申请', Column.sealApplicants, (form, call) => {
    const { sm, fj, spr, qdr, syxs, yzlb } = form
    const { db, caller } = call
    // The form may name a category that does not exist, such as 999; it is refused here, before
    // the insert.
    if (faultOfSealUse(form) || !categories.rows(db).some(({ ggid }) => ggid === yzlb)) refuse()
    const next = chosen(leadersFor(db, caller.yhm, 'yz'), spr)
    road.file(
      call,
      { to: 'approver', next, pictures: { mlstr: 'yzfj', subFolder: caller.yhm, fjstr: fj } },
      { sysm: sm, syxs, yzlb, qdr: chosen(keepers(db), qdr) },
    )
  }),
  chehui: ownStep('撤回印章申请', ({ ggid }, call) =>
    road.withdraw(call, ggid, { from: 'approver', to: 'returned', read: 'ykan' }, '申请人撤回'),
  ),
  deletesj: ownStep('删除印章申请', ({ ggid }, call) => road.remove(call, ggid, 'returned')),
  sp1tg: step('通过印章申请', ({ id }, call) =>
    road.pass(call, id, {
      from: 'approver',
      to: 'keeper',
      // Time passes between filing and approval, so the keeper's presence is checked again.
      // Refusing inside next stops the pass, and the request stays with the approver under the
      // reply lz.
      next: ({ qdr }) => (isPresent(call.db, qdr) ? qdr : refuse('lz')),
    }),
  ),
  spth: step('退回印章申请', ({ id, yj }, call) => road.sendBack(call, id, { from: 'approver', to: 'returned' }, yj)),
  sp2tg: step('完成印章使用', ({ id }, call) => road.pass(call, id, { from: 'keeper', to: 'completed' })),
  zdwcr: step('更改印章完成人', ({ id, spr }, call) =>
    road.handOn(call, id, { from: 'keeper', to: 'keeper', next: chosen(keepers(call.db), spr) }),
  ),
}

/**
 * Reading here needs the column, whereas yzlbcx gives the same rows to all staff for the form.
 */
export const sealCatalogue: Answered<typeof yzlbglx> = {
  cx: { may: { column: Column.sealCategories }, read: (_, { db }) => categories.rows(db) },
  add: categories.add,
  update: categories.update,
  delete: categories.remove,
}
