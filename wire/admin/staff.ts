import type { CountRow } from '../office/account'
import { asks, key, matching, optional, text } from '../operation'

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

/** An employee in a staff list. */
export interface StaffRow extends StaffOption {
  /** The same as `yhm` */
  id: string
  /** Key of the main unit */
  ssbm: string
  xb: '男' | '女'
  sjh: string
  /** Address of the portrait, or the empty text */
  ygzp: string
  sfkq: '考勤' | '不考勤'
  /** Post in the main unit, and the other posts as one text */
  gwmc: string
  fgwmcstr: string
}

/** Address and port under which the phone reaches the office, for the addresses of portraits */
export const ipdk = optional(matching(/^[\w.:[\]-]{1,260}$/))

/** A column (栏目) that the user holds: the `lmid` of the tab homes' entries that he may see. */
export interface ColumnRight {
  lmid: string
}

/** Staff and customer accounts, their rights and their pending counts. */
export const ygglx = {
  /** Names of the employees whose birthday is today, or the empty text */
  yhmjtsr: asks({}).gives<string>(),
  /** Employees whose names hold the keyword */
  userxmcx: asks({ gjz: text }).gives<Omit<StaffOption, 'bmmc'>[]>(),
  /** The same with their units, for a picker */
  allygcxuniorderxm: asks({ ipdk, gjz: text }).gives<StaffOption[]>(),
  /** The same for a staff list, in the order that the administration has set */
  allygcxuni: asks({ ipdk, gjz: text }).gives<StaffRow[]>(),
  /** The columns that the user holds; the personal tab asks by the second name */
  getyhmlmqx: asks({ yhm: key }).gives<ColumnRight[]>(),
  getyhmlmqxgr: asks({ yhm: key }).gives<ColumnRight[]>(),
  /** What waits for the user as approver */
  dspcountcx: asks({ yhm: key }).gives<CountRow[]>(),
  /** What waits for the user in any other role */
  dspyhmcountcx: asks({ yhm: key }).gives<CountRow[]>(),
}
