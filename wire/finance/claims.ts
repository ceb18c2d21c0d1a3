import { getApprovers, setApprovers } from '../admin/approver-sets'
import { catalogueOf } from '../admin/catalogue'
import type { ApproverOption } from '../admin/staff'
import { actor, asks, day, key, keyOrNone, month, oneOf, optional, type Outcome, text, written } from '../operation'
import { batchFields, type BatchRow, type NotSent, removeBatch, removeItem, saveItem } from '../requests/batch'
import { asSeen } from '../requests/request'

export const approvalTypes = ['一级审批', '二级审批'] as const
export const paymentMethods = ['银行转账', '现金'] as const

/** The vouchers of all claims lie in this sub-folder of `bxfkfj`. */
export const voucherFolder = '2019'

/** A claim for expenses, as every list of the kind returns it. Its invoices lie in the folder `bxfj`. */
export interface ReimbursementRequest extends BatchRow {
  bxsm: string
  /** The sum of its items */
  bxje: string
  splx: (typeof approvalTypes)[number]
  spr1xm: string
  /** Empty until the claim has gone to a final approver */
  spr2xm: string
  /** Payment approver */
  fkspr: string
  /** The first approver's advice to the applicant, and the final approver's to the first */
  thyy1: string
  thyy2: string
  /** Method, day and vouchers of the payment; empty until it is made */
  fkfs: string
  fkrq: string
  fkfjstr: string
  /** Whether the payment is approved, made, and signed for */
  sffk: '0' | '1'
  sfcn: '0' | '1'
  sfhq: '是' | '否'
}

export interface ExpenseItem {
  ggid: string
  bxsx: string
  bxsxje: string
}

/** What is wrong with a payment, in the words that the cashier is told. The server refuses the same. */
export function faultOfPayment(
  items: { lbmc?: string }[],
  { fkfs, fkrq, fjstr }: Record<'fkfs' | 'fkrq' | 'fjstr', string>,
  today: string,
) {
  if (items.some(({ lbmc }) => !lbmc)) return '请设置报销类别'
  if (fkfs !== '现金' && !fjstr) return '请上传付款凭证'
  if (fkrq > today) return '付款日期不能晚于今天'
}

const claimFields = {
  sqr: actor,
  bxsm: written,
  /** The total that the phone shows. The server adds the items up by itself. */
  bxje: optional(text),
  fj: text,
  splx: oneOf(...approvalTypes),
  spr: key,
  fkspr: key,
}
/** "wfkspr": the payment approver is not among those offered any more */
type Submitted = Outcome<NotSent | 'wfkspr'>

const waiting = asks({ yhm: key }).gives<ReimbursementRequest[]>()
const ofMonth = asks({ yhm: key, riqi: month }).gives<ReimbursementRequest[]>()
const ofEverybody = asks({ riqi: month }).gives<ReimbursementRequest[]>()
const people = asks({}).gives<ApproverOption[]>()
const sendBack = asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>()

export const bxglx = {
  // Items; `bxsxxgcx` lists them with their categories
  bxsxcx: asks(batchFields).gives<ExpenseItem[]>(),
  bxsxxgcx: asks({ pc: keyOrNone }).gives<(ExpenseItem & { lbmc: string })[]>(),
  bxsxadd: saveItem,
  bxsxupdate: saveItem,
  bxsxdelete: removeItem,

  // The applicant
  yhmwspcx: ofMonth,
  yhmsptgcx: ofMonth,
  yhmspthcx: ofMonth,
  yhmspokcx: ofMonth,
  yhmspwhqcx: ofMonth,
  yhmsphqcx: ofMonth,
  fksprcx: people,
  bxsqtj: asks(claimFields).gives<Submitted>(),
  bxsqxgtj: asks({ pc: key, ...claimFields }).gives<Submitted>(),
  deletesj: removeBatch,
  yhmhq: asks({ yhm: key, pc: key }).gives<Outcome>(),

  // The first approver: `sp12tg` passes a claim of one level, `sp1tg` one of two on to a final approver
  spr1wspcx: waiting,
  spr1sptgcx: ofMonth,
  spr1zstgcx: ofMonth,
  spr2spthcx: ofMonth,
  spr2cx: people,
  sp12tg: asks({ id: key, dlyhm: actor, ...asSeen }).gives<Outcome<'wfkspr' | 'ygx'>>(),
  sp1tg: asks({ id: key, dlyhm: actor, spr: key, ...asSeen }).gives<Outcome<'wspr' | 'ygx'>>(),
  sp1th: sendBack,

  // The final approver
  spr2wspcx: waiting,
  spr2sptgcx: ofMonth,
  sp2tg: asks({ id: key, dlyhm: actor, ...asSeen }).gives<Outcome<'wfkspr' | 'ygx'>>(),
  sp2th: sendBack,

  // The payment approver; "wcnr": the cashier is not among those offered any more
  fkwspcx: waiting,
  fkyspcx: ofMonth,
  cnrcx: people,
  fktg: asks({ id: key, cnr: key, dlyhm: actor }).gives<Outcome<'wcnr'>>(),

  // The cashier
  cnwspcx: waiting,
  cnyspcx: ofMonth,
  cnysphqcx: ofMonth,
  bxsxlbupdate: asks({ id: key, lb: key, dlyhm: actor }).gives<Outcome>(),
  fkfjxg: asks({ yhm: key, fkrq: day, fjstr: text, fkfs: oneOf(...paymentMethods), pc: key }).gives<Outcome>(),

  // The query
  cxcnwspcx: asks({}).gives<ReimbursementRequest[]>(),
  cxcnyspcx: ofEverybody,
  cxcnysphqcx: ofEverybody,
}

/** The categories under which the cashier files expenses. */
export const bxlbglx = catalogueOf()

/** The final approvers of claims, one of the sets of approvers. */
export const claimApprovers = { getcwbxspr: getApprovers, setcwbxspr: setApprovers }
