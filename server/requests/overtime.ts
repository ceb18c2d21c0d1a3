import { and, eq, inArray } from 'drizzle-orm'
import { faultOfOvertime, type jbglx } from '../../wire/requests/overtime'
import { monthOf } from '../../wire/requests/request'
import { chosen, leadersFor, managersOf, maySkipManager } from '../families/approvers'
import { pictureNames } from '../families/pictures'
import { Road, step } from '../families/road'
import { listsOf } from '../families/road-lists'
import type { Database } from '../office/database'
import { type Answered, refuse } from '../office/operations'
import { present } from '../office/people'
import { users } from '../office/schema'
import { overtimeRequests as overtime } from './schema'

/** Overtime: the department decides first, then a leader in charge. A manager's own request begins with the leader. */
const road = new Road(
  'overtime',
  overtime,
  {
    department: { duty: 'decide', lx: 'jbsp' },
    leader: { duty: 'decide', lx: 'jbsp' },
    passed: { duty: 'see', lx: 'jbxx', says: '已通过' },
    returned: { duty: 'see', lx: 'jbxx', says: '已退回' },
  },
  'returned',
)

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
  xmsptgcx: lists.query(1106, 'passed', { byStart: true }),

  jbtj: step('提交加班申请', (form, call) => {
    const { yglx, spr, zgspr, ksrq, jsrq, xs, sm, jbyhmstr, bjfj } = form
    const { db, caller } = call
    if (faultOfOvertime(form) || bjfj.includes(',')) refuse()
    if (yglx === '部门经理' && !maySkipManager(db, caller.yhm)) refuse('fjl')
    const start =
      yglx === '部门经理'
        ? { to: 'leader' as const, next: chosen(leadersFor(db, caller.yhm, 'jb'), zgspr) }
        : { to: 'department' as const, next: chosen(managersOf(db, caller.yhm), spr) }
    road.file(
      call,
      { ...start, riqi: monthOf(ksrq), pictures: { mlstr: 'jbfj', subFolder: caller.yhm, fjstr: bjfj } },
      { ksrq, jsrq, jbxs: xs, jbsm: sm, jbyhmstr, jbrxmstr: namesOf(db, jbyhmstr.split(',')) },
    )
  }),
  sptg1: step('通过加班申请并转主管领导', ({ id, spr }, call) => {
    const next = chosen(leadersFor(call.db, call.caller.yhm, 'jb'), spr)
    road.pass(call, id, { from: 'department', to: 'leader', next })
  }),
  sptg: step('通过加班申请', ({ id }, call) => road.pass(call, id, { from: 'leader', to: 'passed' })),
  spth: step('退回加班申请', ({ id, yj }, call) =>
    road.sendBack(call, id, { from: ['department', 'leader'], to: 'returned' }, yj),
  ),
}

/** The names of present employees, each named once, in the order given. */
function namesOf(db: Database, ids: string[]): string {
  if (ids.length > largestCrew || new Set(ids).size < ids.length) refuse()
  const people = db
    .select({ yhm: users.yhm, xm: users.xm })
    .from(users)
    .where(and(inArray(users.yhm, ids), eq(users.yhlx, 'yg'), present()))
    .all()
  const names = new Map(people.map(({ yhm, xm }) => [yhm, xm]))
  return ids.map((yhm) => names.get(yhm) ?? refuse()).join('、')
}
