import { asks, text } from '../operation'

/** A unit to choose. */
export interface UnitRef {
  bmid: string
  bmmc: string
  /** The names from its company down to itself, joined by "/" */
  bmlj: string
}

/** The tree of units. */
export const unitTree = {
  /** The units without sub-units whose names hold the keyword */
  lastbmcx: asks({ gjz: text }).gives<UnitRef[]>(),
}
