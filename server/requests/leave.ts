/*
 * Takes a leave request from its form to a single decision and answers the lists that show it on
 * the way. A submission is checked, its approver is looked up among the people offered to the
 * applicant, and the road files it at 'approval', from where it moves to 'passed' or 'returned'.
 * The lists read those same stations, for the applicant through `own` and for the approver through
 * `waiting` and `handled`.
 */
import { sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import { faultOfLeave, type qjglx } from '../../wire/requests/leave'
import { monthOf } from '../../wire/requests/request'
import { chosen, leadersFor, managersOf } from '../families/people/approvers'
import { attach, attached, pictureNames } from '../families/pictures/pictures'
import { leaveRequests as leave } from '../families/road/leave.schema'
import { listsOf } from '../families/road/lists'
import { Road, step } from '../families/road/road'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'

/** Leave: one approver, a manager or a leader in charge, decides. */
const road = new Road(
  'leave',
  leave,
  {
    approval: { duty: 'decide', lx: 'qjsp' },
    passed: { duty: 'see', lx: 'qjxx', says: '已通过' },
    returned: { duty: 'see', lx: 'qjxx', says: '已退回' },
  },
  'returned',
)

/**
 * Leave has one approver, so the columns for a second one are constantly empty.
 */
const lists = listsOf(road, {
  qjlx: leave.qjlx,
  ksrq: leave.ksrq,
  jsrq: leave.jsrq,
  qjts: leave.qjts,
  qjxs: leave.qjxs,
  qjsm: leave.qjsm,
  sprxm: road.person('approval'),
  spzt: road.status('approval'),
  spr2xm: sql<string>`''`,
  sp2zt: sql<string>`''`,
  bjfj: pictureNames('qjfj'),
})

export const leaves: Answered<typeof qjglx> = {
  bmsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOf(db, yhm) },
  yhmwspcx: lists.own('approval'),
  yhmsptgcx: lists.own('passed'),
  yhmspthcx: lists.own('returned'),
  sprwspcx: lists.waiting('approval'),
  sprsptgcx: lists.handled('approval', 'passed'),
  sprspthcx: lists.handled('approval', 'returned'),
  xmsptgcx: lists.query(Column.leaveQuery, 'passed', lists.begunIn),

  qjtj: step('提交请假申请', (form, call) => {
    const { splx, spr, zgspr, ksrq, jsrq, qjlx, qjts, qjxs, qjsm, bjfj } = form
    const { db, caller } = call
    if (faultOfLeave(form)) refuse()
    // `splx` decides both who is offered and which field names the approver. With '1' the leaders
    // are offered and `zgspr` is read, so whatever stands in `spr` has no effect.
    const offered = splx === '0' ? managersOf(db, caller.yhm) : leadersFor(db, caller.yhm, 'qj')
    const next = chosen(offered, splx === '0' ? spr : zgspr)
    const pictures = { mlstr: 'qjfj' as const, subFolder: caller.yhm, fjstr: bjfj }
    // The request belongs to the month in which the leave starts: one from 30 March to 1 April is
    // filed under March.
    road.file(call, { riqi: monthOf(ksrq), to: 'approval', next, pictures }, { ksrq, jsrq, qjlx, qjts, qjxs, qjsm })
  }),
  qjtjfj: step('补交病假附件', ({ id, bjfj }, { db, caller }) => {
    const request = road.get(db, id)
    // An id without a request gives undefined here, which never equals the caller, so it is
    // refused like somebody else's request.
    if (request?.sqr !== caller.yhm || request.qjlx !== '病假') refuse()
    // A note that was decided on stays.
    if (attached(db, id, 'qjfj').length && request.state !== 'approval') refuse()
    // Reached when there is no note yet, whatever the state, or while the request still waits for
    // approval.
    attach(db, id, { mlstr: 'qjfj', subFolder: caller.yhm, fjstr: bjfj })
  }),
  sptg: step('通过请假申请', ({ id }, call) => road.pass(call, id, { from: 'approval', to: 'passed' })),
  spth: step('退回请假申请', ({ id, yj }, call) => road.sendBack(call, id, { from: 'approval', to: 'returned' }, yj)),
}
