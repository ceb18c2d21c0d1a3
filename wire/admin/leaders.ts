import { actor, asks, key, keyList, type Outcome, text } from '../operation'
import { setApprovers } from './approver-sets'
import { leaderKind } from './organisation'
import { ipdk, type StaffOption, type StaffRow } from './staff'
import type { UnitRef } from './units'

/** The leaders in charge of each kind of request. */
export const leadersInCharge = {
  getzgld: asks({ lx: leaderKind }).gives<StaffOption[]>(),
  setzgld: asks({ ...setApprovers.fields, lx: leaderKind }).gives<Outcome<'zj'>>(),
}

/** The units that each employee supervises. */
export const supervision = {
  /** The staff list, with the number of each one's units */
  allygcxunizg: asks({ ipdk, gjz: text }).gives<(StaffRow & { yhmzgcount: number })[]>(),
  zgbmcx: asks({ yhm: key }).gives<UnitRef[]>(),
  /** `bm` is his whole new set. */
  updatezgbm: asks({ bm: keyList, dlyhm: actor, yhm: key }).gives<Outcome<'bz' | 'zj'>>(),
}
