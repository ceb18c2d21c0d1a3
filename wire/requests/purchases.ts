import { type Added, type Changed, type DictionaryRow, entryFields, type Removed } from '../admin/catalogue'
import type { ApproverOption } from '../admin/staff'
import { actor, asks, key, keyOrNone, month, type Outcome, remark, text, written } from '../operation'
import { batchFields, type BatchRow, type NotSent, removeBatch, removeItem, saveItem } from './batch'
import { asSeen } from './request'

/** A request for goods, as every list of the kind returns it. Its pictures lie in the folder `cgfj`. */
export interface PurchaseRequest extends BatchRow {
  sm: string
  bz: string
  /** Category */
  lbid: string
  sprxm: string
  /** The purchaser: who is in charge of the category */
  qdrxm: string
  /** Whether he buys himself, and else the note with which he handed the purchase on */
  cgfs: '自行采购' | '指定采购'
  cgfsbz: string
  /** Why it came back */
  thyy: string
}

export interface PurchaseItem {
  ggid: string
  sx: string
  /** Quantity */
  sxje: string
}

/** A category with the person in charge, who buys its goods. */
export interface PurchaseCategory extends DictionaryRow {
  fzr: string
  xm: string
  bmmc: string
}

const purchaseFields = { sqr: actor, sm: written, fj: text, bz: remark, spr: key, cgr: key, lbid: key }
/** "wcgr": the category is gone, or `cgr` is not there to buy for it any more */
type Submitted = Outcome<NotSent | 'wcgr'>

const waiting = asks({ yhm: key }).gives<PurchaseRequest[]>()
const ofMonth = asks({ yhm: key, riqi: month }).gives<PurchaseRequest[]>()
const ofEverybody = asks({ riqi: month }).gives<PurchaseRequest[]>()
const done = asks({ id: key, dlyhm: actor }).gives<Outcome>()

export const cgglx = {
  // Items
  sxcx: asks(batchFields).gives<PurchaseItem[]>(),
  sxadd: saveItem,
  sxupdate: saveItem,
  sxdelete: removeItem,

  // The applicant; "ykan": the approver has read the request
  yhmwspcx: ofMonth,
  yhmsptgcx: ofMonth,
  yhmspthcx: ofMonth,
  yhmspwhqcx: ofMonth,
  yhmsphqcx: ofMonth,
  bmzgsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  /** The categories that have somebody to buy for them */
  cgrcx: asks({}).gives<PurchaseCategory[]>(),
  sqtj: asks(purchaseFields).gives<Submitted>(),
  sqxgtj: asks({ pc: key, ...purchaseFields }).gives<Submitted>(),
  chehui: asks({ id: key, yhm: key }).gives<Outcome<'ykan'>>(),
  deletesj: removeBatch,
  yhmhq: done,

  // The approver
  sprwspcx: waiting,
  sprsptgcx: ofMonth,
  sptg: asks({ id: key, dlyhm: actor, ...asSeen }).gives<Outcome<'wcgr' | 'ygx'>>(),
  spth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),

  // The purchaser, who buys or hands the purchase on with a note
  qdrwspcx: waiting,
  zdqdrwspcx: waiting,
  qdrsptgcx: ofMonth,
  hqtgcx: ofMonth,
  qdwctg: done,
  zdcgrcx: asks({}).gives<ApproverOption[]>(),
  qdwcfhtg: asks({ id: key, dlyhm: actor, yj: written, cgr: key }).gives<Outcome<'wcgr'>>(),

  // The designated purchaser
  cgrwspcx: waiting,
  cgrsptgcx: ofMonth,
  cgrhqtgcx: ofMonth,
  zdcgqdwctg: done,

  // The query
  cxsptgcx: ofEverybody,
  cxhqtgcx: ofEverybody,

  // Categories; "wcgr": the person in charge has left
  lbcx: asks({}).gives<PurchaseCategory[]>(),
  lbadd: asks({ ...entryFields, ggid: keyOrNone, fzr: key }).gives<Added | 'wcgr'>(),
  lbupdate: asks({ ...entryFields, ggid: key, fzr: key }).gives<Changed | 'wcgr'>(),
  lbdelete: asks({ ggid: key, dlyhm: actor }).gives<Removed>(),
}
