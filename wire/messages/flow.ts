// Notices and official documents go the same way: from the author past an approver to their readers.

import type { ApproverOption } from '../admin/staff'
import type { ViewLogRow } from '../office/view-log'
import { actor, asks, key, keyOrNone, oneOf, optional, type Outcome, text, upTo, written } from '../operation'
import type { RecordRow } from '../requests/request'
import { selectionFields, staffAudience } from './audience'

export type FlowEndpoint = 'xx/tzx' | 'xx/gwx'

/** A notice or a document, as every list returns it. */
export interface NoticeRecord extends RecordRow {
  /** The same as `id` */
  hdbh: string
  /** Subject of a notice, name of a document */
  hdzt: string
  /** The text of a notice, with "#123000#" for each line break. A document has none. */
  hdnr: string
  /** Of a notice: whether its text or its pictures are meant. Of a document: the name of its category. */
  nrlx: string
  /** The pictures, joined by ",", and their number */
  fjstr: string
  wjcount: number
  /** The author, and the day on which he submitted it: "2026年03月09日" */
  fqr: string
  fqrxm: string
  fqrq: string
  /** The day of its publication, empty until then */
  fbrqxs: string
  /** The kind of its audience */
  lx: 'khyg' | 'yg' | 'kh'
}

/** The same in the list of a reader */
export interface ReaderRow extends NoticeRecord {
  /** When he first opened it, "2026-03-09 08:30"; empty until then */
  ckrq: string
}

/** A record as its form takes it back. `nrlx` of a document is the key of its category here. */
export type Draft = Pick<NoticeRecord, 'hdzt' | 'hdnr' | 'nrlx' | 'fjstr' | 'wjcount'> & { spr: string }

/** How many characters a subject or a name may have */
export const longestTitle = 100

/** What every form has that publishes something */
export const publicationFields = { hdzt: upTo(longestTitle), fjstr: text, ...selectionFields }

/** With "xg" a submission takes the place of the returned record `addorxghdbh`. */
export const submissionFields = {
  fqr: actor,
  ...publicationFields,
  spr: key,
  addorxg: optional(oneOf('add', 'xg')),
  addorxghdbh: optional(keyOrNone),
}

/**
 * What a form names and the office has not, or no longer: "wckr" somebody of its audience, "wfj" a picture, "wlb"
 * its category, "wspr" its approver. "xgcw": the record to be replaced is no returned one of the author.
 */
export type Submitted = Outcome<'wckr' | 'wfj' | 'wlb' | 'wspr' | 'xgcw'>

const onRecord = { hdbh: key, yhm: key }

/** What both endpoints answer alike */
export const flow = {
  // The author
  sprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  /** "ykan": the approver has seen it already */
  chehui: asks(onRecord).gives<Outcome<'ykan'>>(),
  fbdelete: asks(onRecord).gives<Outcome>(),
  thzhuanfbcx: asks({ hdbh: key }).gives<Draft[]>(),
  ...staffAudience,
  ckqkcx: asks({ hdbh: key }).gives<ViewLogRow[]>(),

  // The approver
  alltzdfbcxyhmdsp: asks({ yhm: key }).gives<NoticeRecord[]>(),
  tzsptg: asks(onRecord).gives<Outcome>(),
  tzspth: asks({ ...onRecord, yj: written }).gives<Outcome>(),

  /** A reader opens it. The answer is the `ckrq` of this first time; "yd" after that, "sb" for who is no reader. */
  yhmcktz: asks(onRecord).gives<string>(),
}
