import type { ApproverOption } from '../admin/staff'
import { picture, pictureOrNone } from '../attachments/pictures'
import { actor, asks, key, month, oneOf, type Outcome, text, typedNumber, written } from '../operation'
import { daysOf, faultOfSpan, type RecordRow, requestTime } from './request'

export const leaveTypes = ['病假', '事假', '公出', '公假'] as const

/** Leave, as every list of the kind returns it. */
export interface LeaveRequest extends RecordRow {
  qjlx: (typeof leaveTypes)[number]
  ksrq: string
  jsrq: string
  /** Days and hours, as typed */
  qjts: string
  qjxs: string
  /** Reason */
  qjsm: string
  sprxm: string
  spzt: string
  spr2xm: string
  sp2zt: string
  /** Picture of the sick note in the folder `qjfj`, or the empty text */
  bjfj: string
}

/** What is wrong with a leave form, in the words that its user is told. The server refuses the same. */
export function faultOfLeave(form: Pick<LeaveRequest, 'qjts' | 'qjxs' | 'qjsm' | 'ksrq' | 'jsrq'>): string | undefined {
  if (!typedNumber.accepts(form.qjts)) return form.qjts ? '请假天数不是有效的数字' : '请填写请假天数'
  if (!typedNumber.accepts(form.qjxs)) return form.qjxs ? '请假时数不是有效的数字' : '请填写请假时数'
  if (!form.qjsm.trim()) return '请填写请假说明'
  if (!Number(form.qjts) && !Number(form.qjxs)) return '请假天数和时数不能都为0'
  if (form.jsrq <= form.ksrq) return faultOfSpan(form) ?? '结束日期须晚于开始日期'
  if (Number(form.qjts) > daysOf(form)) return '请假天数多于起止日期内的天数，请核对日期'
  // Weekends and holidays may lie between. But a slip of the wheel must not excuse somebody for months or years.
  const longest = 2 * (Number(form.qjts) + Number(form.qjxs) / 8) + 14
  if (daysOf(form) > longest) return '起止日期内的天数远多于请假天数，请核对日期'
}

export const qjglx = {
  bmsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  yhmwspcx: asks({ yhm: key, riqi: month }).gives<LeaveRequest[]>(),
  yhmsptgcx: asks({ yhm: key, riqi: month }).gives<LeaveRequest[]>(),
  yhmspthcx: asks({ yhm: key, riqi: month }).gives<LeaveRequest[]>(),
  qjtj: asks({
    sqr: actor,
    ksrq: requestTime,
    jsrq: requestTime,
    qjsm: written,
    /** Route: to a department approver (`spr`) or to a leader in charge (`zgspr`); the other one is 0 */
    splx: oneOf('0', '1'),
    splxmc: text,
    qjlx: oneOf(...leaveTypes),
    spr: key,
    zgspr: key,
    qjxs: typedNumber,
    qjts: typedNumber,
    bjfj: pictureOrNone,
  }).gives<Outcome>(),
  qjtjfj: asks({ sqr: actor, id: key, bjfj: picture }).gives<Outcome>(),
  sprwspcx: asks({ yhm: key }).gives<LeaveRequest[]>(),
  sprsptgcx: asks({ yhm: key, riqi: month }).gives<LeaveRequest[]>(),
  sprspthcx: asks({ yhm: key, riqi: month }).gives<LeaveRequest[]>(),
  sptg: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  spth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),
  xmsptgcx: asks({ xm: text, riqi: month }).gives<LeaveRequest[]>(),
}
