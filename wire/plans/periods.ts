import { periods, type PlanKind } from './kinds'

/** What a plan is written for: a month ("2026-03") or a year ("2026"), and one of its parts */
export interface PlanPeriod {
  riqi: string
  zc: string
}

/** The period in which a day ("2026-03-09") lies. */
export function periodOn({ period }: PlanKind, day: string): PlanPeriod {
  const { within, parts } = periods[period]
  const [, month, date] = day.split('-').map(Number)
  return within === 'month'
    ? { riqi: day.slice(0, 7), zc: parts[Math.floor((date - 1) / 7)] }
    : { riqi: day.slice(0, 4), zc: parts[Math.floor(((month - 1) * parts.length) / 12)] }
}

/** The month in which a period begins: "2026-04". */
export function firstMonthOf({ period }: PlanKind, { riqi, zc }: PlanPeriod): string {
  const { within, parts }: { within: string; parts: readonly string[] } = periods[period]
  if (within === 'month') return riqi
  return `${riqi}-${String((parts.indexOf(zc) * 12) / parts.length + 1).padStart(2, '0')}`
}

/** A period as the approver's lists and the query ask for it: a month by its own name ("2026-03"), without `zc`. */
export type AskedPeriod = { riqi: string; zc?: string }

export const meantBy = (kind: PlanKind, { riqi, zc = '' }: AskedPeriod): PlanPeriod =>
  kind.period === 'month' ? { riqi: riqi.slice(0, 4), zc: String(Number(riqi.slice(5))) } : { riqi, zc }
