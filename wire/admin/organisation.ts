import { asks, key } from '../operation'

/** A post that a person holds, with its duties; "#123000#" stands for each line break. */
export interface PostDuties {
  bmmc: string
  gwmc: string
  gwzz: string
}

/** Posts of units and their duties. */
export const gwglx = {
  grgwzzcxqb: asks({ dlyhm: key }).gives<PostDuties[] | 'sb'>(),
}
