import { and, desc, eq, inArray } from 'drizzle-orm'
import type { jbglx } from '../../wire/requests/overtime'
import { monthOf } from '../../wire/requests/request'
import { leadersFor, managersOf } from '../admin/approvers'
import { isStored, type PictureUse } from '../attachments/pictures'
import { Approval, chosen } from '../families/approval'
import type { Database } from '../office/database'
import { type Answered, refuse } from '../office/operations'
import { present } from '../office/people'
import { users } from '../office/schema'
import { overtimeRequests as overtime } from './schema'

const approval = new Approval(overtime, { sp: 'jbsp', xx: 'jbxx' })

/** A department decides first, then a leader in charge. A manager's own request begins with the leader. */
const department = 1
const leader = 2

const decisions = approval.decisions('加班申请', leader)

const lists = approval.lists((db, condition) =>
  db
    .select({
      id: overtime.id,
      sqr: overtime.sqr,
      sqrxm: users.xm,
      ksrq: overtime.ksrq,
      jsrq: overtime.jsrq,
      jbxs: overtime.jbxs,
      jbsm: overtime.jbsm,
      zpfj: overtime.zpfj,
      jbrxmstr: overtime.jbrxmstr,
      spr1xm: approval.approver(department, '部门审批'),
      sp1zt: approval.status(department, '无需'),
      spr2xm: approval.approver(leader, '主管领导'),
      sp2zt: approval.status(leader, '未审批'),
      sp1: approval.undecided(department),
      thyj: overtime.thyj,
    })
    .from(overtime)
    .innerJoin(users, eq(users.yhm, overtime.sqr))
    .where(condition)
    .orderBy(desc(overtime.id))
    .all(),
)

export const overtimes: Answered<typeof jbglx> = {
  bmsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOf(db, yhm) },
  yhmwspcx: lists.own('pending'),
  yhmsptgcx: lists.own('passed'),
  yhmspthcx: lists.own('returned'),
  sprwspcx: lists.waiting,
  sprsptgcx: lists.decided('passed'),
  sprspthcx: lists.decided('returned'),
  xmsptgcx: lists.query(1106),
  jbtj: {
    may: 'staff',
    log: '提交加班申请',
    write({ yglx, spr, zgspr, ksrq, jsrq, xs, sm, jbyhmstr, bjfj }, { db, caller: { yhm } }) {
      const isManager = yglx === '部门经理'
      const approver = isManager ? chosen(leadersFor(db, yhm, 'jb'), zgspr) : chosen(managersOf(db, yhm), spr)
      if (bjfj && !isStored(db, 'jbfj', yhm, bjfj)) refuse()
      const { id } = db
        .insert(overtime)
        .values({
          sqr: yhm,
          riqi: monthOf(ksrq),
          ksrq,
          jsrq,
          jbxs: xs,
          jbsm: sm,
          zpfj: bjfj,
          jbyhmstr,
          jbrxmstr: namesOf(db, jbyhmstr.split(',')),
        })
        .returning({ id: overtime.id })
        .get()
      approval.ask(db, id, approver, isManager ? leader : department)
      return 'cg'
    },
  },
  sptg: decisions.pass,
  sptg1: {
    may: 'staff',
    log: '通过加班申请并转主管领导',
    write({ id, spr }, { db, caller: { yhm } }) {
      approval.passOn(db, { id, yhm, level: department }, chosen(leadersFor(db, yhm, 'jb'), spr))
      return 'cg'
    },
  },
  spth: decisions.sendBack,
}

export const overtimePictures: PictureUse = { mlstr: 'jbfj', isFiled: approval.namesPicture(overtime.zpfj) }

/** The names of present employees, in the order given. */
function namesOf(db: Database, ids: string[]): string {
  const people = db
    .select({ yhm: users.yhm, xm: users.xm })
    .from(users)
    .where(and(inArray(users.yhm, ids), eq(users.yhlx, 'yg'), present()))
    .all()
  const names = new Map(people.map(({ yhm, xm }) => [yhm, xm]))
  return ids.map((yhm) => names.get(yhm) ?? refuse()).join('、')
}
