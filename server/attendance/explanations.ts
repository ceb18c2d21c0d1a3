/*
 * Employees explain missed clock-ins here, and each explanation travels a road of two levels,
 * department and leader. The road built by twoLevels supplies the approving and returning steps as
 * well as the lists. Filing checks the form, puts the span in order and stores it in the table of
 * missed clock-ins, tied by id to the general record. explainedOn reads the passed ones back as
 * slots of a single day.
 */
import { and, eq, gte, lte } from 'drizzle-orm'
import { approvalRoutes, type explanations, faultOfExplanation, missedSlots } from '../../wire/attendance/explanations'
import { type Slot, slots } from '../../wire/attendance/times'
import * as Column from '../../wire/office/columns'
import { managersOf } from '../families/people/approvers'
import { pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import { firstStep } from '../families/road/road'
import { twoLevels } from '../families/road/two-levels'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { records } from '../office/schema'
import { missedClockIns as missed } from './schema'

const { road, start, passOn, pass, sendBack } = twoLevels('explanation', missed, {
  name: '未打卡说明',
  leaders: 'bq',
  approval: 'kqbqsp',
  news: 'kqbqxx',
})

const lists = listsOf(road, {
  ksrq: missed.ksrq,
  jsrq: missed.jsrq,
  lx: missed.lx,
  lx1: missed.lx1,
  sm: missed.sm,
  zpfj: pictureNames('kqbqfj'),
  splx: missed.splx,
  spr: road.personId('department'),
  sprxm: road.person('department'),
  sp: road.byState({ department: '0' }, '1'),
  spzt: road.status('department'),
  spr2: road.personId('leader'),
  spr2xm: road.person('leader', '主管领导'),
  sp2: road.byState({ department: '0', leader: '0' }, '1'),
  sp2zt: road.status('leader', '未审批'),
})

export const explanationAnswers: Answered<typeof explanations> = {
  bmsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOf(db, yhm) },
  bqyhmwspcx: lists.own('department', 'leader'),
  bqyhmsptgcx: lists.own('passed'),
  bqyhmspthcx: lists.own('returned'),
  bqsprwspcx: lists.waiting('department', 'leader'),
  bqsprsptgcx: lists.handled(['department', 'leader'], 'passed'),
  bqsprspthcx: lists.handled(['department', 'leader'], 'returned'),

  bqtj: firstStep('提交未打卡说明', Column.explainers, ({ ksrq, jsrq, lx, lx1, sm, splx, spr, bjfj }, call) => {
    if (faultOfExplanation({ ksrq, jsrq, sm })) refuse()
    // Two days that were named the other way round mean the same span.
    const span = ksrq <= jsrq ? { ksrq, jsrq, lx, lx1 } : { ksrq: jsrq, jsrq: ksrq, lx: lx1, lx1: lx }
    // A splx of '0' begins at the department; any other skips that level and begins at the leader.
    const first = start(call, splx === '0' ? 'department' : 'leader', spr)
    // The folder is named after the caller himself, not after anything in the form.
    const pictures = { mlstr: 'kqbqfj' as const, subFolder: call.caller.yhm, fjstr: bjfj }
    // The month comes from the ordered span, so 2026-04-02 to 2026-03-30 is filed under 2026-03.
    road.file(call, { ...first, riqi: span.ksrq.slice(0, 7), pictures }, { ...span, sm, splx: approvalRoutes[splx] })
  }),
  bqsptg1: passOn,
  bqsptg: pass,
  bqspth: sendBack,
}

/** The slots of a day that passed explanations make up for, by person: those named at a span's ends, all between. */
export function explainedOn(db: Database, day: string): Map<string, Slot[]> {
  // SQLite does not reorder a CROSS JOIN: it starts from the spans, whose index leads with jsrq,
  // and then looks up each record by id.
  const passed = db
    .select({ yhm: records.sqr, ksrq: missed.ksrq, jsrq: missed.jsrq, lx: missed.lx, lx1: missed.lx1 })
    .from(missed)
    .crossJoin(records)
    .where(and(gte(missed.jsrq, day), lte(missed.ksrq, day), eq(records.id, missed.id), eq(records.state, 'passed')))
    .all()
  const explained = new Map<string, Slot[]>()
  for (const { yhm, ksrq, jsrq, lx, lx1 } of passed) {
    // A one-day span is first and last day at once, so the slots of lx and lx1 both count. A day
    // between the ends gets an empty list here, which the next line takes as all slots.
    const atEnds = [...(day === ksrq ? missedSlots[lx] : []), ...(day === jsrq ? missedSlots[lx1] : [])]
    // Several explanations of one person are appended, so a slot that two of them name stands
    // twice.
    explained.set(yhm, [...(explained.get(yhm) ?? []), ...(atEnds.length ? atEnds : slots)])
  }
  return explained
}
