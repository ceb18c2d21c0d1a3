import type { Explanation } from '../../wire/attendance/explanations'

/** The days of an explanation, and what was missed on the first and the last, as rows and details say it. */
export const daysText = ({ ksrq, jsrq }: Explanation) => `${ksrq}至${jsrq}`
export const missedText = ({ lx, lx1 }: Explanation) => `${lx}-${lx1}`
