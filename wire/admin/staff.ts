import type { CountRow } from '../office/account'
import { asks, key } from '../operation'

/** A column, that is an entry of a tab home, which the user may see. */
export interface ColumnRight {
  lmid: string
}

/** Staff and customer accounts, their rights and their pending counts. */
export const ygglx = {
  /** Names of the employees whose birthday is today, or the empty text */
  yhmjtsr: asks({}).gives<string>(),
  getyhmlmqx: asks({ yhm: key }).gives<ColumnRight[]>(),
  getyhmlmqxgr: asks({ yhm: key }).gives<ColumnRight[]>(),
  /** What waits for the user as approver */
  dspcountcx: asks({ yhm: key }).gives<CountRow[]>(),
  /** What waits for the user in any other role */
  dspyhmcountcx: asks({ yhm: key }).gives<CountRow[]>(),
}
