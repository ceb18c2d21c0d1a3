import { attachmentSets } from '../attachments/sets'
import type { CountRow } from '../office/account'
import { asks, key, text } from '../operation'

/** A person to choose as approver, driver, cashier … */
export interface ApproverOption {
  yhm: string
  xm: string
}

/** A person to choose among all staff. */
export interface StaffOption extends ApproverOption {
  /** Main unit */
  bmmc: string
}

/** A column (栏目) that the user holds: the `lmid` of the tab homes' entries that he may see. */
export interface ColumnRight {
  lmid: string
}

/** Staff and customer accounts, their rights and their pending counts. */
export const ygglx = {
  ...attachmentSets,
  /** Names of the employees whose birthday is today, or the empty text */
  yhmjtsr: asks({}).gives<string>(),
  /** Employees whose names hold the keyword */
  userxmcx: asks({ gjz: text }).gives<Omit<StaffOption, 'bmmc'>[]>(),
  /** The columns that the user holds; the personal tab asks by the second name */
  getyhmlmqx: asks({ yhm: key }).gives<ColumnRight[]>(),
  getyhmlmqxgr: asks({ yhm: key }).gives<ColumnRight[]>(),
  /** What waits for the user as approver */
  dspcountcx: asks({ yhm: key }).gives<CountRow[]>(),
  /** What waits for the user in any other role */
  dspyhmcountcx: asks({ yhm: key }).gives<CountRow[]>(),
}
