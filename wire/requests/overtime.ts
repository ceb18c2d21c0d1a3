import type { ApproverOption } from '../admin/staff'
import { pictureOrNone } from '../attachments/pictures'
import { actor, asks, key, keyList, month, oneOf, type Outcome, text, typedNumber, written } from '../operation'
import { faultOfSpan, type RecordRow, requestTime } from './request'

export const applicantRoles = ['部门员工', '部门经理'] as const

/** Overtime of a group of staff, as every list of the kind returns it. */
export interface OvertimeRequest extends RecordRow {
  ksrq: string
  jsrq: string
  /** Hours, as typed */
  jbxs: string
  /** Reason */
  jbsm: string
  /** Photo in the folder `jbfj`, or the empty text */
  zpfj: string
  /** Names of the employees who work the overtime */
  jbrxmstr: string
  spr1xm: string
  sp1zt: string
  spr2xm: string
  sp2zt: string
  /** "0" while the first level has not decided: its pass names the leader who decides next */
  sp1: string
}

/** What is wrong with an overtime form, in the words that its user is told. The server refuses the same. */
export function faultOfOvertime(form: Record<'xs' | 'sm' | 'ksrq' | 'jsrq', string>): string | undefined {
  if (!typedNumber.accepts(form.xs)) return form.xs ? '加班小时不是有效的数字' : '请填写加班小时'
  if (!form.sm.trim()) return '请填写加班说明'
  if (!Number(form.xs)) return '加班小时不能为0'
  return faultOfSpan(form)
}

export const jbglx = {
  bmsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  yhmwspcx: asks({ yhm: key, riqi: month }).gives<OvertimeRequest[]>(),
  yhmsptgcx: asks({ yhm: key, riqi: month }).gives<OvertimeRequest[]>(),
  yhmspthcx: asks({ yhm: key, riqi: month }).gives<OvertimeRequest[]>(),
  jbtj: asks({
    sqr: actor,
    ksrq: requestTime,
    jsrq: requestTime,
    sm: written,
    /** Staff ask a department approver (`spr`), managers a leader in charge (`zgspr`); the other one is 0 */
    yglx: oneOf(...applicantRoles),
    spr: key,
    zgspr: key,
    xs: typedNumber,
    jbyhmstr: keyList,
    bjfj: pictureOrNone,
    // "fjl": the applicant is no manager, and has one to ask.
  }).gives<Outcome<'fjl'>>(),
  sprwspcx: asks({ yhm: key }).gives<OvertimeRequest[]>(),
  sprsptgcx: asks({ yhm: key, riqi: month }).gives<OvertimeRequest[]>(),
  sprspthcx: asks({ yhm: key, riqi: month }).gives<OvertimeRequest[]>(),
  sptg: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  sptg1: asks({ id: key, dlyhm: actor, spr: key }).gives<Outcome>(),
  spth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),
  xmsptgcx: asks({ xm: text, riqi: month }).gives<OvertimeRequest[]>(),
}
