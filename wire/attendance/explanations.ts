import type { ApproverOption } from '../admin/staff'
import { pictureOrNone } from '../attachments/pictures'
import { actor, asks, day, key, month, oneOf, type Outcome, text, written } from '../operation'
import { daysOf, type RecordRow } from '../requests/request'
import type { Slot } from './times'

/** What can have been missed on a day, with the slots that it stands for. */
export const missedSlots = {
  上班补签: ['sw'],
  中午补签: ['zw'],
  下班补签: ['xw'],
  '上班补签+中午补签': ['sw', 'zw'],
  '上班补签+下班补签': ['sw', 'xw'],
  '中午补签+下班补签': ['zw', 'xw'],
  全天3次补签: ['sw', 'zw', 'xw'],
} satisfies Record<string, Slot[]>
export type Missed = keyof typeof missedSlots
export const missedKinds = Object.keys(missedSlots) as Missed[]

/** The ways of an explanation by their codes */
export const approvalRoutes = { '0': '->经理->主管领导', '1': '->主管领导' } as const

/** The explanation of missed clock-ins, as every list of the kind returns it. */
export interface Explanation extends RecordRow {
  /** First and last day, and what was missed on each */
  ksrq: string
  jsrq: string
  lx: Missed
  lx1: Missed
  sm: string
  /** Photo in the folder `kqbqfj`, or the empty text */
  zpfj: string
  /** Name of its route */
  splx: string
  /** The manager: id or "0", name, "0" while he has yet to pass it on, and his decision in words */
  spr: string
  sprxm: string
  sp: string
  spzt: string
  /** The same of the leader in charge */
  spr2: string
  spr2xm: string
  sp2: string
  sp2zt: string
}

/** How many days one explanation can cover: more would be a slip of the wheel. */
const longestSpan = 31

/** What is wrong with an explanation, in the words that its user is told. The server refuses the same. */
export function faultOfExplanation(form: Pick<Explanation, 'sm' | 'ksrq' | 'jsrq'>): string | undefined {
  if (!form.sm.trim()) return '请填写说明'
  if (daysOf(form) > longestSpan) return `一次最多说明${longestSpan}天，请核对开始和结束日期`
}

export const explanations = {
  bmsprcx: asks({ yhm: key }).gives<ApproverOption[]>(),
  bqyhmwspcx: asks({ yhm: key, riqi: month }).gives<Explanation[]>(),
  bqyhmsptgcx: asks({ yhm: key, riqi: month }).gives<Explanation[]>(),
  bqyhmspthcx: asks({ yhm: key, riqi: month }).gives<Explanation[]>(),
  bqtj: asks({
    sqr: actor,
    ksrq: day,
    jsrq: day,
    lx: oneOf(...missedKinds),
    lx1: oneOf(...missedKinds),
    sm: written,
    splx: oneOf('0', '1'),
    splxmc: text,
    spr: key,
    bjfj: pictureOrNone,
  }).gives<Outcome>(),
  bqsprwspcx: asks({ yhm: key }).gives<Explanation[]>(),
  bqsprsptgcx: asks({ yhm: key, riqi: month }).gives<Explanation[]>(),
  bqsprspthcx: asks({ yhm: key, riqi: month }).gives<Explanation[]>(),
  bqsptg: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  bqsptg1: asks({ id: key, dlyhm: actor, spr: key }).gives<Outcome>(),
  bqspth: asks({ dlyhm: actor, id: key, yj: written }).gives<Outcome>(),
}
