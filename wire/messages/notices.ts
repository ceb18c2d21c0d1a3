import type { StaffOption } from '../admin/staff'
import { asks, key, linesUpTo, month, oneOf, optional, type Outcome } from '../operation'
import { customerAudience, staffKeys } from './audience'
import { flow, type NoticeRecord, type ReaderRow, submissionFields, type Submitted } from './flow'

/** A notice is its text, or its pictures. */
export const contentTypes = ['文字', '图片'] as const

/** How many characters its text may have */
export const longestNotice = 10_000

/** The numbers of the sets of employees that each author keeps */
export const savedSets = ['1', '2', '3'] as const
export type SavedSet = (typeof savedSets)[number]

/** What is wrong with the content of a notice, in the words that its author is told. The server refuses the same. */
export function faultOfNotice(form: Record<'hdzt' | 'nrlx' | 'hdnr' | 'fjstr', string>): string | undefined {
  if (!form.hdzt.trim()) return '请填写主题'
  if (form.nrlx === '文字' && !form.hdnr.trim()) return '请填写内容'
  if (form.nrlx === '图片' && !form.fjstr) return '请选择通知图片'
}

const notice = { ...submissionFields, hdnr: linesUpTo(longestNotice), nrlx: oneOf(...contentTypes) }
const ticked = optional(oneOf<string>('true', 'false'))
const members = optional(staffKeys)
const own = { yhm: key, lx: oneOf('yg', 'kh') }
const savedSet = { yhm: key, lx: oneOf(...savedSets) }

/** How many notices the list holds in all months together */
type Counted<Name extends string> = NoticeRecord & Partial<Record<Name, number>>

export const tzx = {
  ...flow,
  ...customerAudience,

  // The author
  alltzdspcxyhm: asks(own).gives<NoticeRecord[]>(),
  alltzspthcxyhm: asks(own).gives<NoticeRecord[]>(),
  alltzfbcxyhm: asks({ riqi: month, ...own }).gives<Counted<'allcountyg' | 'allcountkh'>[]>(),
  /** To the staff. The members of the sets that are ticked join its audience. */
  tztjfbm: asks({
    ...notice,
    lx: oneOf('yg', 'khyg'),
    mrxz1: ticked,
    mrxz1str: members,
    mrxz2: ticked,
    mrxz2str: members,
    mrxz3: ticked,
    mrxz3str: members,
  }).gives<Submitted>(),
  /** To customers */
  tztj: asks({ ...notice, lx: oneOf('kh') }).gives<Submitted>(),
  gettzyhmmr: asks(savedSet).gives<(StaffOption & { ssbm: string })[]>(),
  tztjygmr: asks({ ...savedSet, xzyhstr: staffKeys }).gives<Outcome<'wckr'>>(),

  // The approver
  alltzfbcxspyhm: asks({ riqi: month, yhm: key }).gives<Counted<'allcountkhyg'>[]>(),

  // A reader: what he has not opened, and what was published or first opened in a month
  alltzfbcxbyyhmwck: asks({ yhm: key }).gives<ReaderRow[]>(),
  alltzfbcxbyyhm: asks({ riqi: month, yhm: key }).gives<ReaderRow[]>(),

  // Everybody's: pending, returned, published
  alltzdspcx: asks({}).gives<NoticeRecord[]>(),
  alltzspthcx: asks({}).gives<NoticeRecord[]>(),
  alltzfbcx: asks({ riqi: month }).gives<NoticeRecord[]>(),
}
