import { actor, asks, day, key, keyList, matching, oneOf, type Outcome, text, wholeNumber } from '../operation'
import { recordDateOrNone } from '../personal/details'
import type { WithPassword } from './accounts'
import { name } from './catalogue'
import { ipdk, type StaffRow } from './staff'
import type { UnitRef } from './units'

export const sexes = ['男', '女'] as const

/** A unit in which an employee works, and his post there: empty texts when he holds none. */
export interface Placement extends UnitRef {
  gwid: string
  gwmc: string
}

/** An employee's account, with his main unit. */
export interface StaffAccount extends Placement {
  /** Staff number and login name */
  yggh: string
  dlm: string
  xm: string
  xb: (typeof sexes)[number]
  sjh: string
  /** Order among all employees, and within the unit */
  ygsx: number
  ygsxbm: number
  /** Dates of entry and of confirmation after probation, "2020年03月09日" or the empty text */
  rzsj: string
  zzrq: string
  /** Remark, with "#123000#" for each line break */
  bz: string
  /** The same as `bmid` */
  ssbm: string
}

/** What is wrong with the form of an account, in the words that its user is told. The server refuses the same. */
export function faultOfAccount(form: Record<'yggh' | 'dlm' | 'sx' | 'xm' | 'sjh', string>): string | undefined {
  if (!form.yggh.trim()) return '请填写员工工号'
  if (!form.dlm.trim()) return '请填写登录名'
  if (!form.sx.trim()) return '请填写顺序'
  if (!form.xm.trim()) return '请填写姓名'
  if (!form.sjh.trim()) return '请填写手机号'
  if (!wholeNumber.accepts(form.sx)) return '顺序须为整数'
}

/** The post key that stands for no post */
export const noPost = '-1'

/** The main unit, and the other units in which the employee works */
const workplaces = { ssbm: key, fbm: keyList }

const account = {
  yggh: name,
  dlm: name,
  sx: wholeNumber,
  xm: name,
  xb: oneOf(...sexes),
  sjh: name,
  rzrq: recordDateOrNone,
  ...workplaces,
  /** The units that he manages */
  bmjl: keyList,
  dlyhm: actor,
}

const onEmployee = { yhm: key, dlyhm: actor }

/**
 * The accounts of employees, a part of the staff endpoint. Refusals: "cm" the login name is taken, "bd" a unit or
 * post is no longer as the form knew it, "fw" it goes beyond the units of a unit's administrator, "gly" no
 * administrator would be left. Only an administrator may: "bz" act on his own account, "gl" on an administrator's, "bm"
 * change the managers who decide for him.
 */
export const staffAccounts = {
  /** The employees of the caller's own units */
  allygcxunibmwu: asks({ ipdk, gjz: text, yhm: key }).gives<StaffRow[]>(),
  ygyhmcx: asks({ yhm: key }).gives<StaffAccount[]>(),
  /** An employee's other units, and those that he manages */
  ygfbmcx: asks({ yhm: key }).gives<Placement[]>(),
  bmjlcx: asks({ yhm: key }).gives<UnitRef[]>(),
  /** The posts of a unit */
  bmgwcx: asks({ bmid: key }).gives<Pick<Placement, 'gwid' | 'gwmc'>[]>(),

  add: asks(account).gives<WithPassword<'cm' | 'bd' | 'bm'>>(),
  update: asks({ ...account, yhm: key, zzrq: recordDateOrNone, bz: text }).gives<
    Outcome<'cm' | 'bd' | 'bz' | 'gl' | 'bm'>
  >(),
  /** The same by a unit's administrator */
  addbmyg: asks(account).gives<WithPassword<'cm' | 'bd' | 'fw' | 'bm'>>(),
  updatebmyg: asks({ ...account, yhm: key }).gives<Outcome<'cm' | 'bd' | 'fw' | 'bz' | 'gl' | 'bm'>>(),
  delete: asks({ dyhm: key, yhm: actor }).gives<Outcome<'sy' | 'fw' | 'gly' | 'bz' | 'gl'>>(),

  ygbmtz: asks({ ...onEmployee, ...workplaces }).gives<Outcome<'bd'>>(),
  yggwupdate: asks({
    ...onEmployee,
    /** The post in the main unit */
    zgw: matching(/^(\d{1,15}|-1)$/),
    /** Other units, each with "-" and its post: "12-7,15--1". A unit that is left out keeps its post. */
    fbmgw: matching(/^(\d{1,15}-(\d{1,15}|-1)(,\d{1,15}-(\d{1,15}|-1))*)?$/),
  }).gives<Outcome<'bd'>>(),
  /** Takes the employee off attendance, and puts him on again */
  qxkq: asks(onEmployee).gives<'qxcg' | 'sb'>(),
  cjkq: asks(onEmployee).gives<Outcome>(),
  /** Gives him a new password */
  hfmm: asks(onEmployee).gives<WithPassword>(),
  /** He leaves the company: `rq` is the first day on which he can't sign in. */
  yglz: asks({ ...onEmployee, rq: day }).gives<Outcome<'gly'>>(),
}

/** A part of the endpoint of units. */
export const ownUnits = {
  /** The caller's own units without sub-units whose names hold the keyword */
  lastbmcxyhm: asks({ gjz: text, yhm: key }).gives<UnitRef[]>(),
}
