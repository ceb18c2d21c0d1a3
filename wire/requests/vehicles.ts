import { type Added, type Changed, type DictionaryRow, entryFields, type Removed } from '../admin/catalogue'
import type { ApproverOption, StaffOption } from '../admin/staff'
import { actor, asks, key, keyList, keyOrNone, month, oneOf, optional, type Outcome, text, written } from '../operation'
import { daysOf, type RecordRow, requestTime } from './request'

/** A booking of a car with its driver, as every list of the kind returns it. */
export interface VehicleBooking extends Omit<RecordRow, 'thyj'> {
  ksrq: string
  jsrq: string
  /** What the car is wanted for, and what kind of car */
  sysm: string
  clyq: string
  sprxm: string
  /** Names of the car and the driver, empty until they are given */
  clmc: string
  jsyxm: string
  /** Return advice, or the empty text */
  thyy: string
}

/** Whether a car or a driver is given to new trips */
export const serviceStates = ['可用', '停用'] as const
export type ServiceState = (typeof serviceStates)[number]

export const otherState = (zt: ServiceState): ServiceState => (zt === '可用' ? '停用' : '可用')

export interface CarRow extends DictionaryRow {
  zt: ServiceState
  /** Explanation, with "#123000#" for each line break */
  sm: string
}

export interface DriverRow extends ApproverOption {
  zt: ServiceState
}

/** For how many days a car and its driver can be booked: more would be a slip of the wheel. */
const longestTrip = 31

/** What is wrong with a booking form, in the words that its user is told. The server refuses the same. */
export function faultOfBooking(form: Record<'ksrq' | 'jsrq' | 'sysm' | 'clyq' | 'spr', string>): string | undefined {
  if (!form.sysm.trim()) return '请填写使用说明'
  if (!form.clyq.trim()) return '请填写车辆说明'
  if (!form.spr) return '请选择审批人'
  if (form.jsrq <= form.ksrq) return '结束日期须晚于开始日期'
  if (daysOf(form) > longestTrip) return `一次用车最多${longestTrip}天，请核对结束日期`
}

const waiting = asks({ yhm: key }).gives<VehicleBooking[]>()
const ofMonth = asks({ yhm: key, riqi: month }).gives<VehicleBooking[]>()
const everybodys = asks({ riqi: month }).gives<VehicleBooking[]>()

/** The state to switch to, so that a switch sent twice does not flip back; without it, the other one. */
const zt = optional(oneOf(...serviceStates))

/** Bookings, cars and drivers. */
export const clglx = {
  // The applicant
  yhmwspcx: ofMonth,
  yhmsptgcx: ofMonth,
  yhmspthcx: ofMonth,
  yhmspydcx: ofMonth,
  sprcx: asks({}).gives<ApproverOption[]>(),
  /** "dy7": the trip begins neither today nor within the next seven days */
  clsytj: asks({
    sqr: actor,
    ksrq: requestTime,
    jsrq: requestTime,
    sysm: written,
    clyq: written,
    spr: key,
  }).gives<Outcome<'dy7'>>(),

  // The approver
  sprwspcx: waiting,
  sprsptgcx: ofMonth,
  sprspthcx: ofMonth,
  sprspydcx: ofMonth,
  /** The cars and the drivers that are in service, and free for the whole time of the booking */
  clsprcx: asks({ id: key }).gives<Pick<CarRow, 'ggid' | 'mc'>[]>(),
  jsysprcx: asks({ id: key }).gives<ApproverOption[]>(),
  /** The trips from today to the seventh day after it: "1" by car, "2" by driver */
  clsycx7: asks({ lx: oneOf('1', '2') }).gives<VehicleBooking[]>(),
  /** "clzy", "sjzy": the car, or the driver, is free no longer */
  sptg: asks({ id: key, dlyhm: actor, cl: key, sj: key }).gives<Outcome<'clzy' | 'sjzy'>>(),
  spth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),

  // The driver
  jsywydcx: waiting,
  jsyyydcx: ofMonth,
  spydtg: asks({ dlyhm: actor, id: key }).gives<Outcome>(),

  // The query
  sptgcx: everybodys,
  spydcx: everybodys,

  // Cars
  cx: asks({}).gives<CarRow[]>(),
  add: asks({ ...entryFields, sm: text, id: keyOrNone }).gives<Added>(),
  update: asks({ ...entryFields, sm: text, id: key }).gives<Changed>(),
  delete: asks({ id: key, dlyhm: actor }).gives<Removed>(),
  clszzt: asks({ id: key, dlyhm: actor, zt }).gives<Outcome>(),

  // Drivers
  getcljsy: asks({}).gives<StaffOption[]>(),
  setcljsy: asks({ dlyhm: actor, yhmstr: keyList }).gives<Outcome>(),
  jsycx: asks({}).gives<DriverRow[]>(),
  jsyszzt: asks({ yhm: key, dlyhm: actor, zt }).gives<Outcome>(),
}
