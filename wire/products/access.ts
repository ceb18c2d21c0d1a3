import type { ApproverOption } from '../admin/staff'
import { actor, asks, dated, key, month, oneOf, type Outcome, written } from '../operation'
import type { RecordRow } from '../requests/request'
import { type ProductRef, type Section, sections } from './fields'

/** What can be asked for, in the order in which the form offers it. The text is all that says which sections. */
export const contents = ['基本+合同+账户', '基本+合同', '基本+账户', '合同+账户', '基本', '合同', '账户'] as const
export type Content = (typeof contents)[number]

const words: Record<Section, string> = { elements: '基本', contract: '合同', account: '账户' }

/** The sections that any of the contents names */
export const sectionsIn = (...named: Content[]) =>
  sections.filter((section) => named.some((content) => content.includes(words[section])))

/** The one content that names all that these do */
export const sumOf = (named: Content[]) =>
  sectionsIn(...named)
    .map((section) => words[section])
    .join('+') as Content

/** A request to see sections of a product for some hours, as every list of the kind returns it. */
export interface AccessRequest extends RecordRow, ProductRef {
  /** The first and the last hour of the window, which lasts to the end of that hour: "2026-03-09 08:00" */
  ksrq: string
  jsrq: string
  nr: Content
  sprxm: string
  spzt: string
}

const hour = dated(/^\d{4}-\d{2}-\d{2} ([01]\d|2[0-3]):00$/)
const ofMonth = asks({ yhm: key, riqi: month }).gives<AccessRequest[]>()

export const accessRequests = {
  // The applicant
  sqyhmwspcx: ofMonth,
  sqyhmsptgcx: ofMonth,
  sqyhmspthcx: ofMonth,
  /** What he has withdrawn */
  sqyhmspdtjcx: ofMonth,
  sqsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  getcpmccx: asks({}).gives<ProductRef[]>(),
  sqtj: asks({ sqr: actor, ksrq: hour, jsrq: hour, cpid: key, nr: oneOf(...contents), spr: key }).gives<Outcome>(),
  /** "yk": the approver has seen it already */
  sqch: asks({ id: key, yhm: key }).gives<Outcome<'yk'>>(),
  sqdelete: asks({ id: key, dlyhm: actor }).gives<Outcome>(),

  // The approver
  sqsprwspcx: asks({ yhm: key }).gives<AccessRequest[]>(),
  sqsprsptgcx: ofMonth,
  sqsprspthcx: ofMonth,
  sqsptg: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  sqspth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),
}
