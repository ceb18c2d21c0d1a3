import { asks, day, matching, month, type Outcome } from '../operation'

/** The days of a month: "01" to "28" for "2026-02". */
export function daysOf(month: string): string[] {
  const [year, number] = month.split('-').map(Number)
  return Array.from({ length: new Date(year, number, 0).getDate() }, (_, index) => String(index + 1).padStart(2, '0'))
}

/** 0 for a Sunday, up to 6 for a Saturday */
export const weekdayOf = (day: string) => new Date(day).getUTCDay()

/** The days on which attendance is taken. */
export const attendanceDays = {
  /** "ok" for an attendance day */
  pdsftskq: asks({ riqi: day }).gives<'ok' | 'no'>(),
  getkqts: asks({ tj1: month }).gives<{ riqixs: string }[]>(),
  /** `tj2`: all attendance days of the month, as in "01，02，05" */
  setkqts: asks({ tj1: month, tj2: matching(/^(\d\d(，\d\d){0,30})?$/) }).gives<Outcome>(),
}
