import { catalogueOf, type DictionaryRow } from '../admin/catalogue'
import { actor, asks, key, oneOf, optional, type Outcome, text } from '../operation'
import { selectionFields } from './audience'
import { flow, type NoticeRecord, publicationFields, type ReaderRow, submissionFields, type Submitted } from './flow'

/** What is wrong with a document, in the words that its author is told. The server refuses the same. */
export function faultOfDocument(form: Record<'hdzt' | 'lbid' | 'fjstr', string>, noPictures = '请选择附件') {
  if (!form.hdzt.trim()) return '请填写名称'
  if (!form.lbid) return '请选择类别'
  if (!form.fjstr) return noPictures
}

/** How many documents a list holds in all categories together */
export interface Total {
  allcount: number
}

const lx = optional(oneOf('yg'))

/** Documents that pass an approver. */
export const gwx = {
  ...flow,

  // The author
  alltzdspcxyhm: asks({ yhm: key, lx }).gives<NoticeRecord[]>(),
  alltzspthcxyhm: asks({ yhm: key, lx }).gives<NoticeRecord[]>(),
  alltzfbcxyhm: asks({ lbid: key, yhm: key, lx }).gives<(NoticeRecord & Total)[]>(),
  alltzfbcxyhmcount: asks({ yhm: key }).gives<Total[]>(),
  /** `nrlx` is the key of the category. */
  tztjfbm: asks({ ...submissionFields, hdnr: optional(text), nrlx: key, lx }).gives<Submitted>(),
  /** Gives a published document other readers. */
  tzxgyhmbm: asks({ ...selectionFields, xghdbh: key, yhm: key }).gives<Outcome<'wckr'>>(),

  // The approver
  alltzfbcxspyhm: asks({ lbid: key, yhm: key }).gives<(NoticeRecord & Total)[]>(),
  alltzfbcxspyhmcount: asks({ yhm: key }).gives<Total[]>(),

  // A reader
  alltzfbcxbyyhm: asks({ lbid: key, yhm: key }).gives<ReaderRow[]>(),
}

export interface DocumentCategory extends DictionaryRow {
  /** How often a right to read was granted in it: once with each document that is published there */
  qxcount: number
}

export const gwlbx = {
  ...catalogueOf<DocumentCategory>(),
  /** Those that hold something for a reader, first where he has something unread */
  cxbyyhm: asks({ yhm: key }).gives<(DocumentCategory & { unread: number })[]>(),
}

/** A document that was published at once, without an approver. */
export interface StoreDocument {
  /** The same as `gwid` */
  id: string
  gwid: string
  gwmc: string
  /** Its category */
  lbid: string
  lbmc: string
  /** Who published it, and when: "2026年03月09日" */
  fbr: string
  fbrxm: string
  fbrq: string
  fjstr: string
  fjcount: number
}

/** The store of such documents. Its keepers see all, others those that are addressed to them. */
export const gwwjx = {
  allgwfbcx: asks({ lbid: key }).gives<StoreDocument[]>(),
  /** By a part of the name */
  allmcgwfbcx: asks({ mc: text }).gives<StoreDocument[]>(),
  gwtj: asks({ fbr: actor, ...publicationFields, lbid: key }).gives<Submitted>(),
  fbdelete: asks({ gwid: key, yhm: key }).gives<Outcome>(),
}
