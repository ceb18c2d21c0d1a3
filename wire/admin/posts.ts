import { actor, asks, key, keyOrNone, type Outcome, text, wholeNumber } from '../operation'
import { name, type Removed } from './catalogue'
import type { Saved } from './units'

/** A post of a unit. */
export interface PostRecord {
  gwid: string
  gwmc: string
  gwsx: number
  /** Duties, with "#123000#" for each line break */
  gwzz: string
}

/** The posts of each unit, and their duties. */
export const unitPosts = {
  bmgwcx: asks({ id: key }).gives<PostRecord[]>(),
  /** Adds a post to the unit `sjid`, or changes the post `id` there. */
  addupdateuni: asks({ mc: name, sx: wholeNumber, sjid: key, id: keyOrNone, yhm: actor }).gives<Saved>(),
  delete: asks({ gwid: key, yhm: actor }).gives<Removed>(),
  gwzzcx: asks({ gwid: key }).gives<[Pick<PostRecord, 'gwzz'>] | 'sb'>(),
  gxgwzz: asks({ dlyhm: actor, gwid: key, gwzz: text }).gives<Outcome>(),
}
