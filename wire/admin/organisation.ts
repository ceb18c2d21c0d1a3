import { asks, key, oneOf } from '../operation'
import type { StaffOption } from './staff'

/** The kinds of requests that go to leaders in charge: leave, missed clock-in, overtime, reimbursement, seal use */
export const leaderKind = oneOf('qj', 'bq', 'jb', 'bx', 'yz')
export type LeaderKind = NonNullable<typeof leaderKind.values>

/** A post that a person holds, with its duties; "#123000#" stands for each line break. */
export interface PostDuties {
  bmmc: string
  gwmc: string
  gwzz: string
}

/** A unit, or a person in it, in a tree of units. */
export interface TreeNode {
  /** "yh" for a person */
  lx: string
  /** Unit key, or two characters and the person's user id; unique in the tree */
  id: string
  name: string
  children?: TreeNode[]
}

/** Posts of units and their duties. */
export const gwglx = {
  grgwzzcxqb: asks({ dlyhm: key }).gives<PostDuties[] | 'sb'>(),
}

/** Leaders in charge and other sets of approvers. */
export const zgbmx = {
  /** The leaders in charge whom the user may ask to approve a request of the kind */
  getzgldyhm: asks({ yhm: key, lx: leaderKind }).gives<StaffOption[]>(),
}
