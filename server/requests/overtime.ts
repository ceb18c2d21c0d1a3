/*
 * Files overtime requests for a crew and hands their two decisions to the shared two-level road.
 * The submission picks the first station: the department for most staff, or directly the leader
 * for a caller who may skip his manager. The crew is checked against the staff and stored as keys
 * and names, so the lists can show the names without looking them up again.
 */
import { and, eq, inArray } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { faultOfOvertime, type jbglx } from '../../wire/requests/overtime'
import { monthOf } from '../../wire/requests/request'
import { managersOf, maySkipManager } from '../families/people/approvers'
import { pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import { step } from '../families/road/road'
import { twoLevels } from '../families/road/two-levels'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { byName, present } from '../office/people'
import { users } from '../office/schema'
import { overtimeRequests as overtime } from './schema'

/** Overtime: the department decides first, then a leader in charge. A manager's own request begins with the leader. */
const { road, start, passOn, pass, sendBack } = twoLevels('overtime', overtime, {
  name: '加班申请',
  leaders: 'jb',
  approval: 'jbsp',
  news: 'jbxx',
})

/**
 * The second argument of `person` and `status` is the text shown when that level has nobody to
 * name or no state of its own. A request still at the department thus shows '未审批' for the leader.
 */
const lists = listsOf(road, {
  ksrq: overtime.ksrq,
  jsrq: overtime.jsrq,
  jbxs: overtime.jbxs,
  jbsm: overtime.jbsm,
  zpfj: pictureNames('jbfj'),
  jbrxmstr: overtime.jbrxmstr,
  spr1xm: road.person('department', '部门审批'),
  sp1zt: road.status('department', '无需'),
  spr2xm: road.person('leader', '主管领导'),
  sp2zt: road.status('leader', '未审批'),
  sp1: road.byState({ department: '0' }, '1'),
})

/** How many people one request can name */
const largestCrew = 1000

export const overtimes: Answered<typeof jbglx> = {
  bmsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOf(db, yhm) },
  yhmwspcx: lists.own('department', 'leader'),
  yhmsptgcx: lists.own('passed'),
  yhmspthcx: lists.own('returned'),
  sprwspcx: lists.waiting('department', 'leader'),
  sprsptgcx: lists.handled(['department', 'leader'], 'passed'),
  sprspthcx: lists.handled(['department', 'leader'], 'returned'),
  xmsptgcx: lists.query(Column.overtimeQuery, 'passed', lists.begunIn),

  jbtj: step('提交加班申请', (form, call) => {
    const { yglx, spr, zgspr, ksrq, jsrq, xs, sm, jbyhmstr, bjfj } = form
    const { db, caller } = call
    if (faultOfOvertime(form)) refuse()
    // `yglx` comes from the form, so the claim is checked against the caller. Without this line
    // anybody could avoid the department by sending '部门经理'.
    if (yglx === '部门经理' && !maySkipManager(db, caller.yhm)) refuse('fjl')
    // `zgspr` is read when the leader comes first and `spr` when the department does. The other
    // field is ignored.
    const first = yglx === '部门经理' ? start(call, 'leader', zgspr) : start(call, 'department', spr)
    // `xs` and `sm` of the form are stored as `jbxs` and `jbsm`.
    road.file(
      call,
      { ...first, riqi: monthOf(ksrq), pictures: { mlstr: 'jbfj', subFolder: caller.yhm, fjstr: bjfj } },
      { ksrq, jsrq, jbxs: xs, jbsm: sm, ...crewOf(db, jbyhmstr.split(',')) },
    )
  }),
  sptg1: passOn,
  sptg: pass,
  spth: sendBack,
}

/** Keys and names of present employees, each named once, in the order of the staff list. */
function crewOf(db: Database, ids: string[]) {
  // Checked before the query, which binds one parameter for each id.
  if (ids.length > largestCrew) refuse()
  const people = db
    .select({ yhm: users.yhm, xm: users.xm })
    .from(users)
    .where(and(inArray(users.yhm, ids), eq(users.yhlx, 'yg'), present()))
    .all()
    .sort(byName)
  // The query gives one row per person found, so a key that is unknown, has left or is named twice
  // makes the result shorter than the input. Two equal ids give 1 row for 2 entries and are
  // refused.
  if (people.length < ids.length) refuse()
  // Both strings come from the same sorted rows, so the nth name belongs to the nth key.
  return { jbyhmstr: people.map(({ yhm }) => yhm).join(), jbrxmstr: people.map(({ xm }) => xm).join('、') }
}
