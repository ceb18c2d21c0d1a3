import { dated, optional, wholeNumber } from '../operation'

/** Start or end of a request: "2026年03月09日 08:30". */
export const requestTime = dated(/^\d{4}年\d{2}月\d{2}日 ([01]\d|2[0-3]):[0-5]\d$/)

/** The month in which a request time lies: "2026-03". */
export const monthOf = (time: string) => `${time.slice(0, 4)}-${time.slice(5, 7)}`

/** What every list of a kind of record returns of it, beside the kind's own fields. */
export interface RecordRow {
  id: string
  /** Applicant: his pictures lie in the folder of his id */
  sqr: string
  sqrxm: string
  /** Return advice, empty unless the record was returned */
  thyj: string
  /** Why the office has brought it to the reader (somebody has left …); empty for everybody else */
  detour: string
}

/** The row of a record that its applicant can change and send again */
export interface Resendable {
  /** How often it was sent */
  round: number
}

/** With a pass, the `round` of the row that the approver saw: "ygx" when the record was sent again since. */
export const asSeen = { round: optional(wholeNumber) }

/** What is wrong with the span of a request, in the words of its form. Such times compare as texts. */
export function faultOfSpan({ ksrq, jsrq }: { ksrq: string; jsrq: string }): string | undefined {
  if (jsrq < ksrq) return '结束日期不能早于开始日期'
}

/** How many days of the calendar a span touches, whichever of its ends comes first. They are days or request times. */
export function daysOf({ ksrq, jsrq }: { ksrq: string; jsrq: string }): number {
  const [first, last] = [ksrq, jsrq].map((end) => Date.parse(end.match(/\d+/g)!.slice(0, 3).join('-')))
  return Math.abs(last - first) / (24 * 60 * 60 * 1000) + 1
}
