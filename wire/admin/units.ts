import { actor, asks, key, keyOrNone, oneOf, type Outcome, text, wholeNumber } from '../operation'
import { name, type Removed } from './catalogue'
import type { TreeNode } from './organisation'

/** A unit to choose. */
export interface UnitRef {
  bmid: string
  bmmc: string
  /** The names from its company down to itself, joined by "/" */
  bmlj: string
}

/** Company of the group, department of a company, branch company, department of a branch company */
export const unitKinds = ['集团下公司', '公司下部门', '公司下分公司', '分公司下部门'] as const
export type UnitKind = (typeof unitKinds)[number]

/** A unit among those of the same parent. */
export interface UnitRow {
  bmid: string
  bmmc: string
  bmsx: number
  bmlx: UnitKind
  /** How many sub-units it has */
  xjbmidcount: number
}

/** What saving a unit or a post answers: the key of a new one, "cg" for a change, "cm" when the name is taken */
export type Saved = Outcome<'cm'> | `${number}`

/** The group as the one root, or "no" when there is nothing below it */
export type Chart = TreeNode[] | 'no'
/** No chart has a search: the whole tree comes back, whatever the keyword. */
const wholeChart = asks({ gjz: text }).gives<Chart>()

/** The tree of units. */
export const unitTree = {
  /** The sub-units of a unit */
  sjbmcxuni: asks({ id: key }).gives<UnitRow[]>(),
  /** Adds a unit below `sjid`, or changes the unit `bmid` there. No unit moves to another parent. */
  addupdateuni: asks({
    mc: name,
    sx: wholeNumber,
    sjid: key,
    bmid: keyOrNone,
    yhm: actor,
    bmlx: oneOf(...unitKinds),
  }).gives<Saved>(),
  delete: asks({ bmid: key, yhm: actor }).gives<Removed>(),
  /** The units without sub-units whose names hold the keyword */
  lastbmcx: asks({ gjz: text }).gives<UnitRef[]>(),
  /** A unit as the one root, with all below it */
  bmtree: asks({ id: key }).gives<TreeNode[]>(),
  /** All units: for who keeps their posts, and for customers */
  bmtreegjz: wholeChart,
  bmtreegjzgw: wholeChart,
  /** All units with their staff */
  bmtreegjzyg: wholeChart,
  /** The units whose duties the caller writes, with those above them */
  bmtreegjzgwzz: asks({ yhm: key }).gives<Chart>(),
}
