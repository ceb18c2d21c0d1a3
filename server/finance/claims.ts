/*
 * Answers the operations on expense claims, from filing to the applicant's signature. The road
 * holds the stations and who stands at each, batches keeps a claim's items, and lists turns both
 * into what people read. A claim of one level goes from "first" straight to "approved"; one of two
 * levels passes "final" in between. Both ways end in approve, which hands the claim to the payment
 * approver named at submission. After that it runs through "cashier" and "paid" to "signed", and
 * expensesOf gives its items together with the categories that the cashier has set.
 */
import { and, eq, type SQL, sql } from 'drizzle-orm'
import type { ApproverOption } from '../../wire/admin/staff'
import { type bxglx, type bxlbglx, type claimApprovers, faultOfPayment, voucherFolder } from '../../wire/finance/claims'
import * as Column from '../../wire/office/columns'
import type { Received } from '../../wire/operation'
import { catalogue } from '../families/catalogues/catalogue'
import { approverSet, approversOf } from '../families/people/approver-sets'
import { chosen, holdersOf, leadersFor } from '../families/people/approvers'
import { attach, pictureNames } from '../families/pictures/pictures'
import { batchesOf, batchOf, batchTotal } from '../families/road/batches'
import { batchItems } from '../families/road/batches.schema'
import { listsOf, within } from '../families/road/lists'
import { ownStep, Road, step } from '../families/road/road'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { isPresent } from '../office/people'
import { records } from '../office/schema'
import { today } from '../office/time'
import { claims, expenseCategories, filedExpenses } from './claims.schema'

const cashierLeft = '出纳人已离职，请核实是否已付款，再另选出纳人'

/**
 * A claim for expenses: one or two approvers decide, a third approves the payment, the cashier pays, and the
 * applicant signs for it. What the final approver objects to, the first one returns to the applicant.
 */
const road = new Road(
  'claim',
  claims,
  {
    draft: {},
    first: { duty: 'decide', lx: 'bxsp' },
    final: {
      duty: 'decide',
      lx: 'bxzssp',
      left: { first: '终审人已离职，请另选终审人', returned: '审批人已离职，请重新提交' },
    },
    objected: { duty: 'decide', lx: 'bxsp', says: '终审退回', personOf: 'first' },
    returned: { duty: 'answer', lx: 'bxxx', says: '已退回' },
    approved: {
      duty: 'decide',
      lx: 'bxfksp',
      anyHolder: true,
      left: { approved: '原付款审批人已离职，转您审批', returned: '付款审批人已离职，请重新提交' },
    },
    // Never back to the applicant, who could delete what may have been paid already.
    cashier: { duty: 'do', lx: 'bxcnxx', left: { unpaid: cashierLeft } },
    unpaid: { duty: 'decide', lx: 'bxfksp', anyHolder: true, personOf: 'approved', left: { unpaid: cashierLeft } },
    paid: { duty: 'answer', lx: 'bxxx', says: '已付款，请回签' },
    signed: {},
  },
  'returned',
)
type Station = Exclude<keyof typeof road.stations, 'draft'>

/**
 * Payment has been approved at these stations, though at "cashier" the money is still to be paid.
 */
const payable: Station[] = ['cashier', 'paid', 'signed']
/**
 * The approvers are done with the claim at these stations. "unpaid" belongs here too: the claim
 * has lost its cashier, not its approval.
 */
const passed: Station[] = ['approved', 'unpaid', ...payable]

const batches = batchesOf(road, {
  name: '报销',
  mlstr: 'bxfj',
  blank: { bxsm: '', splx: '一级审批' },
  first: 'first',
  returned: ['returned'],
  query: { column: Column.claimQuery, at: passed },
  namesakes: true,
})

/**
 * A record has one advice field for whoever wrote last, so the state tells whose words they are.
 * At "returned" they appear as thyy1 and thyy2 is empty; at "objected" it is the other way round.
 */
const adviceAt = (station: Station): SQL<string> => sql`iif(${records.state} = ${station}, ${records.thyj}, '')`

/**
 * The last three columns are read off the state, each turning one station later than the one
 * before. At "cashier" sffk is '1', sfcn '0' and sfhq '否'; at "paid" sfcn becomes '1' as well; at
 * "signed" sfhq becomes '是'.
 */
const lists = listsOf(road, {
  ...batches.columns,
  bxsm: claims.bxsm,
  bxje: batchTotal,
  splx: claims.splx,
  spr1xm: road.person('first'),
  // Back with the first approver, a claim has yet to get another final one.
  spr2xm: sql<string>`iif(${records.state} = 'first', '', ${road.person('final')})`,
  fkspr: sql<string>`cast(${claims.fkspr} as text)`,
  thyy1: adviceAt('returned'),
  thyy2: adviceAt('objected'),
  fkfs: claims.fkfs,
  fkrq: claims.fkrq,
  fkfjstr: pictureNames('bxfkfj'),
  sffk: road.byState<'0' | '1'>({ cashier: '1', paid: '1', signed: '1' }, '0'),
  sfcn: road.byState<'0' | '1'>({ paid: '1', signed: '1' }, '0'),
  sfhq: road.byState<'是' | '否'>({ signed: '是' }, '否'),
})

/** Condition: a paid claim counts in the month of its payment, and in no other. */
const paidIn = (riqi: string) => sql`${records.id} in (select id from ${claims} where ${within(claims.fkrq, riqi)})`

/** What the cashier paid in a month, and what stands at the station now */
const paidBy = (now: Station) => ({
  may: { user: 'yhm' } as const,
  // The plus sign before the state leaves its value alone but keeps SQLite from using an index on
  // it, so the search starts from another condition. The last condition limits the list to claims
  // that the caller himself had as cashier.
  read: ({ yhm, riqi }: { yhm: string; riqi: string }, call: Call) =>
    lists.show(call, and(paidIn(riqi), sql`+${records.state} = ${now}`, eq(road.personId('cashier'), yhm))),
})

const others = (people: ApproverOption[], { caller }: Call) =>
  people.filter(({ yhm }) => yhm !== caller.yhm).map(({ yhm, xm }) => ({ yhm, xm }))
/** Two levels are two people: the first approver is not offered to himself. */
const finalApprovers = (call: Call) => others(approversOf(call.db, 'cwbx'), call)
/**
 * Whoever submits a claim cannot name himself, as submit checks his choice against this same list.
 */
const paymentApprovers = (call: Call) => others(holdersOf(call.db, Column.claimPaymentApprovers), call)
/**
 * Both the offer in cnrcx and the check in fktg use this list, so what is offered and what is
 * accepted stay the same.
 */
const cashiers = ({ db }: Call) => holdersOf(db, Column.cashiers)

const categories = catalogue(expenseCategories, { name: '报销类别', column: Column.expenseCategories })

export const claimAnswers: Answered<typeof bxglx> = {
  bxsxcx: { may: batches.mayRead, read: ({ pc }, call) => expensesOf(call, pc) },
  bxsxxgcx: { may: batches.mayRead, read: ({ pc }, call) => expensesOf(call, pc) },
  bxsxadd: batches.addItem,
  bxsxupdate: batches.changeItem,
  bxsxdelete: batches.removeItem,

  yhmwspcx: lists.own('first'),
  yhmsptgcx: lists.own('final', 'objected'),
  yhmspthcx: lists.own('returned'),
  yhmspokcx: lists.own('approved', 'unpaid', 'cashier'),
  yhmspwhqcx: lists.own('paid'),
  yhmsphqcx: lists.own('signed'),
  fksprcx: { may: 'staff', read: (_, call) => paymentApprovers(call) },
  bxsqtj: step('提交报销申请', submit),
  bxsqxgtj: step('重新提交报销申请', submit),
  deletesj: batches.remove,
  yhmhq: ownStep('回签报销', ({ pc }, call) => road.pass(call, pc, { from: 'paid', to: 'signed' })),

  spr1wspcx: lists.waiting('first'),
  spr1sptgcx: lists.handled('first', 'passed', 'final'),
  spr1zstgcx: lists.handled('first', 'passed', passed),
  spr2spthcx: lists.waiting('objected'),
  spr2cx: { may: 'staff', read: (_, call) => finalApprovers(call) },
  sp12tg: step('通过报销申请', ({ id, round }, call) => {
    // The applicant set the level when he submitted. Without this check a claim of two levels
    // could reach the payment approver with no final decision.
    if (road.held(call, id, 'first').splx !== '一级审批') refuse()
    approve(call, id, 'first', round)
  }),
  sp1tg: step('通过报销申请并转终审', ({ id, spr, round }, call) => {
    // The reverse of the check in sp12tg: a claim of one level has no final approver to go to.
    if (road.held(call, id, 'first').splx !== '二级审批') refuse()
    road.pass(call, id, { from: 'first', to: 'final', next: chosen(finalApprovers(call), spr, 'wspr'), round })
  }),
  sp1th: step('退回报销申请', ({ id, yj }, call) =>
    road.sendBack(call, id, { from: ['first', 'objected'], to: 'returned' }, yj),
  ),

  spr2wspcx: lists.waiting('final'),
  spr2sptgcx: lists.handled('final', 'passed', passed),
  sp2tg: step('终审通过报销申请', ({ id, round }, call) => approve(call, id, 'final', round)),
  sp2th: step('终审退回报销申请', ({ id, yj }, call) => road.sendBack(call, id, { from: 'final', to: 'objected' }, yj)),

  fkwspcx: lists.waiting('approved', 'unpaid'),
  fkyspcx: lists.handled(['approved', 'unpaid'], 'passed', payable),
  cnrcx: { may: 'staff', read: (_, call) => cashiers(call) },
  fktg: step('批准报销付款', ({ id, cnr }, call) =>
    road.pass(call, id, {
      from: ['approved', 'unpaid'],
      to: 'cashier',
      // Given as a function, so the choice is not checked until road.pass calls it.
      next: () => chosen(cashiers(call), cnr, 'wcnr'),
    }),
  ),

  cnwspcx: lists.waiting('cashier'),
  cnyspcx: paidBy('paid'),
  cnysphqcx: paidBy('signed'),
  bxsxlbupdate: step('设置报销事项类别', ({ id, lb }, call) => {
    const { db } = call
    // The id is that of an item, so its claim is looked up first; that claim has to be with the
    // caller as cashier.
    road.held(call, batchOf(db, id), 'cashier')
    // The category must be a row of the catalogue, since expensesOf joins on it and would show
    // none for an unknown one.
    if (!categories.rows(db).some(({ ggid }) => ggid === lb)) refuse()
    // An item has one category at most: choosing a second time overwrites the first and adds no
    // row.
    db.insert(filedExpenses)
      .values({ item: Number(id), lb })
      .onConflictDoUpdate({ target: filedExpenses.item, set: { lb } })
      .run()
  }),
  fkfjxg: ownStep('报销付款', pay),

  cxcnwspcx: lists.query(Column.claimQuery, ['approved', 'unpaid', 'cashier']),
  cxcnyspcx: lists.query(Column.claimQuery, 'paid', paidIn),
  cxcnysphqcx: lists.query(Column.claimQuery, 'signed', paidIn),
}

export const expenseCategoryAnswers: Answered<typeof bxlbglx> = {
  cx: { may: 'staff', read: (_, { db }) => categories.rows(db) },
  add: categories.add,
  update: categories.update,
  delete: categories.remove,
}

/**
 * Keeps the same set, 'cwbx', that finalApprovers reads. Whoever is put in here is offered as
 * final approver.
 */
const finalApproverSet = approverSet('cwbx', Column.claimApproverSettings, '报销审批人')
export const claimApproverAnswers: Answered<typeof claimApprovers> = {
  getcwbxspr: finalApproverSet.get,
  setcwbxspr: finalApproverSet.set,
}

/**
 * Serves the first submission and the one after a return; the optional pc names a claim that
 * exists already.
 */
function submit(form: Received<typeof bxglx.bxsqtj> & { pc?: string }, call: Call) {
  const { bxsm, splx, spr, fkspr } = form
  // Called for its check alone: the first approver travels on inside the form that batches.send
  // receives.
  chosen(leadersFor(call.db, call.caller.yhm, 'bx'), spr, 'wspr')
  // The payment approver is settled now and stored with the claim, long before his turn; approve
  // reads him from there.
  batches.send(call, form, { bxsm, splx, fkspr: chosen(paymentApprovers(call), fkspr, 'wfkspr') })
}

/** Ends the approval: the claim goes to its payment approver. */
function approve(call: Call, id: string, from: Station, round?: string) {
  // The station comes from the caller: sp12tg approves from "first", sp2tg from "final".
  const { fkspr } = road.held(call, id, from)
  // He was chosen at submission and may have left since, so his presence is checked again before
  // the claim goes to him.
  if (!fkspr || !isPresent(call.db, fkspr)) refuse('wfkspr')
  road.pass(call, id, { from, to: 'approved', next: fkspr, round })
}

function pay(form: Received<typeof bxglx.fkfjxg>, call: Call) {
  const { pc, fkfs, fkrq, fjstr } = form
  const { db } = call
  road.pass(call, pc, { from: 'cashier', to: 'paid' })
  // The expenses are read afresh with their categories, so the payment is judged by what is stored
  // and not by what the form says of them.
  if (faultOfPayment(expensesOf(call, pc), form, today())) refuse()
  // The payment date stored here is what paidIn goes by, so it decides in which month the
  // cashier's lists show the claim.
  db.update(claims).set({ fkfs, fkrq }).where(eq(claims.id, pc)).run()
  // Stored under 'bxfkfj', the key from which the lists take fkfjstr, and so apart from the
  // applicant's own pictures under 'bxfj'.
  attach(db, pc, { mlstr: 'bxfkfj', subFolder: voucherFolder, fjstr })
}

function expensesOf(call: Call, pc: string) {
  // The inner joins leave out items without a category, so this result serves for looking up names
  // and not as the list of items.
  const filed = call.db
    .select({ item: filedExpenses.item, lbmc: expenseCategories.mc })
    .from(batchItems)
    .innerJoin(filedExpenses, eq(filedExpenses.item, batchItems.ggid))
    .innerJoin(expenseCategories, eq(expenseCategories.ggid, filedExpenses.lb))
    .where(eq(batchItems.record, pc))
    .all()
  // Item numbers become strings because batches.items gives its ids as strings; a number as key
  // would never match.
  const names = new Map(filed.map(({ item, lbmc }) => [String(item), lbmc]))
  const items = batches.items(call, pc)
  // Runs over all items, so one that has no category yet still appears, with an empty lbmc.
  return items.map(({ ggid, mc, je }) => ({ ggid, bxsx: mc, bxsxje: je, lbmc: names.get(ggid) ?? '' }))
}
