/*
 * Runs a purchase from draft to signature and answers the operations around it. Batches collect
 * the items and send the request, the road moves it from station to station, and the lists show it
 * to whoever has a part in it. Who buys is not fixed at submission: the category's person in
 * charge is looked up again when the manager passes it. The category catalogue is kept here too,
 * since approval depends on it.
 */
import { and, eq, or, sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import type { cgglx, PurchaseCategory, PurchaseRequest } from '../../wire/requests/purchases'
import { catalogue } from '../families/catalogues/catalogue'
import { chosen, holdersOf, managersOrSupervisorsOf } from '../families/people/approvers'
import { staffOptions, unitOf } from '../families/people/staff-rows'
import { batchesOf } from '../families/road/batches'
import { listsOf } from '../families/road/lists'
import { firstStep, ownStep, Road, step } from '../families/road/road'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { isPresent, nameOf } from '../office/people'
import { records, users } from '../office/schema'
import { purchaseCategories, purchases } from './purchases.schema'

/**
 * A purchase: a manager decides, the person in charge of its category buys or designates somebody who does, and the
 * applicant signs for the goods.
 */
const road = new Road(
  'purchase',
  purchases,
  {
    draft: {},
    approval: { duty: 'decide', lx: 'cgsp' },
    returned: { duty: 'answer', lx: 'cgxx', says: '已退回' },
    withdrawn: {},
    purchaser: {
      duty: 'do',
      lx: 'cgwcxx',
      anyHolder: true,
      left: { purchaser: '原采购人已离职，转您办理', returned: '采购人已离职，请重新提交' },
    },
    designated: {
      duty: 'do',
      lx: 'zdcgwcxx',
      left: { purchaser: '指定的采购人已离职', returned: '采购人已离职，请重新提交' },
    },
    bought: { duty: 'answer', lx: 'cgxx', says: '采购完成，请回签' },
    signed: {},
  },
  'returned',
)
/**
 * Follows the road's stations, so a misspelt station given to `boughtBy` does not compile.
 */
type Station = keyof typeof road.stations

/**
 * A request that was returned or withdrawn can be sent again, and then starts anew at 'approval'.
 */
const batches = batchesOf(road, {
  name: '采购',
  mlstr: 'cgfj',
  blank: { sm: '', bz: '' },
  first: 'approval',
  returned: ['returned', 'withdrawn'],
  query: { column: Column.purchaseQuery, at: ['bought', 'signed'] },
})

/**
 * Read from the category at the time of the query, so a change of the person in charge shows at
 * once.
 */
const inCharge = sql`(select fzr from ${purchaseCategories} where ggid = ${purchases.lbid})`

/**
 * `qdrxm` names the person at the purchaser's station and, before there is one, the category's
 * person in charge. `cgfs` is not stored but derived from `cgfsbz`: a note there means that
 * somebody was designated.
 */
const lists = listsOf(road, {
  ...batches.columns,
  sm: purchases.sm,
  bz: purchases.bz,
  lbid: sql<string>`cast(${purchases.lbid} as text)`,
  sprxm: road.person('approval'),
  qdrxm: sql<string>`coalesce(nullif(${road.person('purchaser')}, ''), ${nameOf(inCharge)})`,
  cgfs: sql<PurchaseRequest['cgfs']>`iif(${purchases.cgfsbz} = '', '自行采购', '指定采购')`,
  cgfsbz: purchases.cgfsbz,
  thyy: road.advice(),
})

/** What the purchaser has bought or had bought, and what stands at the station now */
const boughtBy = (now: Station) =>
  lists.his(({ yhm }) =>
    and(
      or(lists.handledBy(yhm, 'purchaser', 'passed'), lists.handledBy(yhm, 'purchaser', 'handed')),
      eq(records.state, now),
    ),
  )

/**
 * The month is that of the pass at whichever of the two stations did the buying. Goods bought in
 * February and signed for in March stay in February.
 */
const boughtIn = lists.passedIn(['purchaser', 'designated'])

/**
 * Serves both the choice offered and the check in `qdwcfhtg`, so the two cannot differ. The caller
 * is left out because designating himself would hand the request back to him.
 */
const designable = ({ db, caller }: Call) =>
  holdersOf(db, Column.designatedPurchasers).filter(({ yhm }) => yhm !== caller.yhm)

const categories = catalogue(purchaseCategories, {
  name: '采购类别',
  column: Column.purchaseCategories,
  // The staff options are narrowed to the one person sent, so somebody who is not offered gives an
  // empty list and the answer 'wcgr'.
  more: ({ fzr }: { fzr: string }, { db }) => ({ fzr: chosen(staffOptions(db, eq(users.yhm, fzr)), fzr, 'wcgr') }),
})

export const purchaseAnswers: Answered<typeof cgglx> = {
  sxcx: {
    may: batches.mayRead,
    // Items are stored under `mc` and `je` but answered as `sx` and `sxje`.
    read: ({ pc }, call) => batches.items(call, pc).map(({ ggid, mc, je }) => ({ ggid, sx: mc, sxje: je })),
  },
  sxadd: batches.addItem,
  sxupdate: batches.changeItem,
  sxdelete: batches.removeItem,

  yhmwspcx: lists.own('approval'),
  yhmsptgcx: lists.own('purchaser', 'designated'),
  yhmspthcx: lists.own('returned', 'withdrawn'),
  yhmspwhqcx: lists.own('bought'),
  yhmsphqcx: lists.own('signed'),
  bmzgsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOrSupervisorsOf(db, yhm) },
  cgrcx: { may: 'staff', read: (_, { db }) => categoriesOf(db).filter(({ fzr }) => isPresent(db, fzr)) },
  sqtj: firstStep('提交采购申请', Column.purchaseApplicants, submit),
  sqxgtj: step('重新提交采购申请', submit),
  chehui: ownStep('撤回采购申请', ({ id }, call) =>
    road.withdraw(call, id, { from: 'approval', to: 'withdrawn', read: 'ykan' }, '申请人撤回'),
  ),
  deletesj: batches.remove,
  yhmhq: step('回签采购', ({ id }, call) => road.pass(call, id, { from: 'bought', to: 'signed' })),

  sprwspcx: lists.waiting('approval'),
  sprsptgcx: lists.handled('approval', 'passed', ['purchaser', 'designated', 'bought', 'signed']),
  sptg: step('通过采购申请', ({ id, round }, call) =>
    road.pass(call, id, { from: 'approval', to: 'purchaser', next: ({ lbid }) => purchaserOf(call.db, lbid), round }),
  ),
  spth: step('退回采购申请', ({ id, yj }, call) => road.sendBack(call, id, { from: 'approval', to: 'returned' }, yj)),

  qdrwspcx: lists.waiting('purchaser'),
  zdqdrwspcx: lists.handled('purchaser', 'handed', 'designated'),
  qdrsptgcx: boughtBy('bought'),
  hqtgcx: boughtBy('signed'),
  qdwctg: step('完成采购', ({ id }, call) => road.pass(call, id, { from: 'purchaser', to: 'bought' })),
  zdcgrcx: { may: 'staff', read: (_, call) => designable(call) },
  qdwcfhtg: step('指定采购人', ({ id, yj, cgr }, call) => {
    // Comes before the note is written, so a refused hand-over stops here and leaves `cgfsbz` as
    // it was.
    road.handOn(call, id, { from: 'purchaser', to: 'designated', next: () => chosen(designable(call), cgr, 'wcgr') })
    call.db.update(purchases).set({ cgfsbz: yj }).where(eq(purchases.id, id)).run()
  }),

  cgrwspcx: lists.waiting('designated'),
  cgrsptgcx: lists.handled('designated', 'passed', 'bought'),
  cgrhqtgcx: lists.handled('designated', 'passed', 'signed'),
  zdcgqdwctg: step('完成指定采购', ({ id }, call) => road.pass(call, id, { from: 'designated', to: 'bought' })),

  cxsptgcx: lists.query(Column.purchaseQuery, 'bought', boughtIn),
  cxhqtgcx: lists.query(Column.purchaseQuery, 'signed', boughtIn),

  lbcx: { may: { column: Column.purchaseCategories }, read: (_, { db }) => categoriesOf(db) },
  lbadd: categories.add,
  lbupdate: categories.update,
  lbdelete: categories.remove,
}

/**
 * Used for the first submission and for sending again. Just the latter brings a `pc`.
 */
function submit(form: Received<typeof cgglx.sqtj> & { pc?: string }, call: Call) {
  const { sm, bz, spr, cgr, lbid } = form
  // Called for its check alone: a manager or supervisor who is not offered to the caller ends the
  // submission with 'wspr'.
  chosen(managersOrSupervisorsOf(call.db, call.caller.yhm), spr, 'wspr')
  // The purchaser the applicant saw must still be the category's. If the category was given to
  // somebody else meanwhile, the answer is 'wcgr' and he has to choose again.
  if (purchaserOf(call.db, lbid) !== cgr) refuse('wcgr')
  // `cgfsbz` is cleared so that a request sent again does not keep a designation from an earlier
  // round.
  batches.send(call, form, { sm, bz, lbid, cgfsbz: '' })
}

/** Who buys for a category now. */
function purchaserOf(db: Database, lbid: string | null): string {
  // A null or unknown `lbid` matches no category and is refused below, like a category whose
  // person has left.
  const fzr = categories.rows(db).find(({ ggid }) => ggid === lbid)?.fzr
  return fzr && isPresent(db, fzr) ? fzr : refuse('wcgr')
}

/**
 * Includes categories whose person in charge has left. `lbcx` shows them so that a successor can
 * be appointed, while `cgrcx` filters them out for applicants. Equal `sx` values are put in order
 * by `ggid`.
 */
function categoriesOf(db: Database): PurchaseCategory[] {
  const { ggid, mc, sx, fzr } = purchaseCategories
  return db
    .select({ ggid, mc, sx, fzr, xm: users.xm, bmmc: unitOf(fzr) })
    .from(purchaseCategories)
    .innerJoin(users, eq(users.yhm, fzr))
    .orderBy(sx, ggid)
    .all()
}
