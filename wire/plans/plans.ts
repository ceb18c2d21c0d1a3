import type { ApproverOption } from '../admin/staff'
import type { UnitRef } from '../admin/units'
import { actor, asks, key, linesUpTo, month, oneOf, optional, type Outcome, text, written, year } from '../operation'
import { asSeen, type RecordRow, type Resendable } from '../requests/request'
import { type Level, periods, type PlanKind, planKinds } from './kinds'
import type { PlanPeriod } from './periods'

export const contentTypes = ['文字', '图片', '文字和图片'] as const
export const grades = ['优秀', '良好', '合格', '不合格'] as const
export type Grade = (typeof grades)[number]

/** How many characters a plan may have, and its summary */
export const longestPlan = 5000

type Flag = '0' | '1'

/** A plan as every list returns it. Its days are written "2026-03-09", and are empty until they have come. */
export interface PlanRecord extends RecordRow, Resendable, PlanPeriod {
  /** The same as `id`: the actions call it so */
  jhbh: string
  /** Author */
  yhm: string
  yhmxm: string
  /** The department or company, where it is written for one */
  bmid?: string
  bmmc?: string
  /** Year and month in which its period begins */
  nian: number
  yue: number
  nrlx: (typeof contentTypes)[number]
  nr: string
  /** Its pictures, joined by ",", and how many they are */
  fjstr: string
  wjcount: number
  /** Sent to an approver, and when last */
  tj: Flag
  tjrq: string
  /** Passed, by whom and when */
  sp: Flag
  sprxm: string
  sprq: string
  /** Why it was returned, while it stands so */
  thyy: string
  /** Summed up: in words ("1") or in pictures ("2"), and when */
  zjtj: Flag
  zjlx: '' | '1' | '2'
  zjnr: string
  fjzjstr: string
  zjrq: string
  /** Graded, how and when. The flag is empty where nobody is left to grade the summary. */
  pjtj: Flag | ''
  pjnr: Grade | ''
  pjrq: string
}

/** A company for which the user writes plans, with their approver: "0" when it has none. */
export interface CompanyApproverRow {
  bmid: string
  bmmc: string
  gsjhspr: string
  gsjhsprxm: string
}

/** What is missing in a plan, in the words that its author is told. The server refuses the same. */
export function faultOfPlan({ nrlx, wznr, fjstr, spr }: Record<'nrlx' | 'wznr' | 'fjstr' | 'spr', string>) {
  if (nrlx === '文字' && !wznr) return '请填写内容'
  if (nrlx !== '文字' && !fjstr) return '请选择附件'
  if (!spr) return '请选择审批人'
}

const planText = linesUpTo(longestPlan)
const onPlan = { jhbh: key, dlyhm: actor }
const waiting = asks({ yhm: key }).gives<PlanRecord[]>()

/** What the author does. On the wire these codes have the kind's prefix in front. */
function authorsOperations({ period }: PlanKind) {
  const riqi = periods[period].within === 'month' ? month : year
  const own = asks({ riqi, yhm: key }).gives<PlanRecord[]>()
  /**
   * "cz": he has a plan for that unit and period already; "wbm": he doesn't write for that unit; "wspr": the
   * approver is not among those offered
   */
  const sending = asks({
    yhm: actor,
    riqi,
    zc: oneOf<string>(...periods[period].parts),
    wznr: planText,
    fjstr: text,
    nrlx: oneOf(...contentTypes),
    spr: key,
    jhbh: key,
    bmid: optional(key),
  }).gives<Outcome<'cz' | 'wbm' | 'wspr'>>()
  return {
    /** His plans that wait for the approver, were passed, were returned, and his drafts */
    dshcx: own,
    shtgcx: own,
    shthcx: own,
    dtjcx: own,
    /** Sends a new plan, and a draft */
    tj: sending,
    xg: sending,
    /** Makes a draft of a plan that waits. "yk": the approver has seen it already */
    ch: asks(onPlan).gives<Outcome<'yk'>>(),
    /** Makes a draft of a returned plan */
    zrdtj: asks(onPlan).gives<Outcome>(),
    delete: asks(onPlan).gives<Outcome>(),
  }
}

/** The fields of an `AskedPeriod` */
const periodFields = ({ period }: PlanKind) => ({
  riqi: period === 'week' || period === 'month' ? month : year,
  zc: optional(oneOf<string>(...periods[period].parts)),
})

/** What follows the sending, alike for every kind */
function laterOperations(kind: PlanKind) {
  const dated = asks({ yhm: key, ...periodFields(kind) }).gives<PlanRecord[]>()
  return {
    // The author sums up a passed plan, once: in words or in pictures.
    zjtj: asks({ ...onPlan, zjnr: planText }).gives<Outcome>(),
    zjtjtu: asks({ ...onPlan, fjstr: text }).gives<Outcome>(),

    // The approver: what waits for his decision and what he passed, what waits for his grade and what he graded
    sprwspcx: waiting,
    sprsptgcx: dated,
    sprwpjcx: waiting,
    sprspytgcx: dated,
    sptg: asks({ ...onPlan, ...asSeen }).gives<Outcome<'ygx'>>(),
    spth: asks({ ...onPlan, yj: written }).gives<Outcome>(),
    pjtj: asks({ ...onPlan, pjnr: oneOf(...grades) }).gives<Outcome>(),
  }
}

/** What the levels differ in: whom and what an author is offered, and how everybody's passed plans are searched. */
function levelOperations(kind: PlanKind) {
  const bmsprcx = asks({ yhm: key }).gives<ApproverOption[]>()
  const allsptgcx = asks({ xm: text, ...periodFields(kind) }).gives<PlanRecord[]>()
  return {
    gr: { bmsprcx, allsptgcx },
    bm: {
      jhbmcx: asks({ yhm: key }).gives<UnitRef[]>(),
      bmsprcx: asks({ bmid: key, yhm: key }).gives<ApproverOption[]>(),
      allsptgbmcx: asks({ bmmc: text, ...periodFields(kind) }).gives<PlanRecord[]>(),
    },
    gs: { bmsprcx: asks({ yhm: key }).gives<CompanyApproverRow[]>(), allsptgcx },
    jt: { bmsprcx, allsptgcx },
  }
}

export type AuthorsOperations = ReturnType<typeof authorsOperations>
export type LaterOperations = ReturnType<typeof laterOperations>
export type LevelOperations = ReturnType<typeof levelOperations>

/** The compiler knows the author's codes under either prefix, so that one screen can call those of any kind. */
type Prefixed<T> = { [Code in keyof T & string as `${PlanKind['prefix']}${Code}`]: T[Code] }

export type PlanEndpoints = {
  [Kind in PlanKind as Kind['endpoint']]: Prefixed<AuthorsOperations> & LaterOperations & LevelOperations[Kind['level']]
}

/** Puts together what there is at each kind's endpoint: its operations here, their answers on the server. */
export function forEveryKind<Endpoints extends Record<keyof PlanEndpoints, object>>(
  partsOf: (kind: PlanKind) => { authors: object; later: object; levels: Record<Level, object> },
) {
  const endpoints = planKinds.map((kind) => {
    const { authors, later, levels } = partsOf(kind)
    const prefixed = Object.entries(authors).map(([code, value]) => [kind.prefix + code, value])
    return [kind.endpoint, { ...Object.fromEntries(prefixed), ...later, ...levels[kind.level] }]
  })
  return Object.fromEntries(endpoints) as Endpoints
}

export const planEndpoints = /* @__PURE__ */ forEveryKind<PlanEndpoints>((kind) => ({
  authors: authorsOperations(kind),
  later: laterOperations(kind),
  levels: levelOperations(kind),
}))
