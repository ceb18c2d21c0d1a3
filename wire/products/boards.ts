import { getApprovers, setApprovers } from '../admin/approver-sets'
import { asks, matching } from '../operation'

/** The panels of the settlement-day board, each with its first and last day, counted from today. */
export const settlementSpans = [
  { title: '今天', first: 0, last: 0 },
  { title: '1-10天', first: 1, last: 10 },
  { title: '11-20天', first: 11, last: 20 },
  { title: '21-30天', first: 21, last: 30 },
]

export const settlementDays = {
  /** One part for each of the `settlementSpans`, joined by ";". A part has a line for each product: day and name. */
  qsrbdcx: asks({}).gives<string>(),
  /** Who is reminded of settlement days */
  gettxr: getApprovers,
  settxr: setApprovers,
}

export const openDays = {
  /** The days of the month on which some product opens */
  getkfr: asks({}).gives<{ jbxx_kfrint: number }[]>(),
  getkfrcpxx: asks({ kfr: matching(/^([1-9]|[12]\d|3[01])$/) }).gives<{ jbxx_cpmc: string }[]>(),
}
