import { and, desc, eq } from 'drizzle-orm'
import type { qjglx } from '../../wire/requests/leave'
import { monthOf } from '../../wire/requests/request'
import { leadersFor, managersOf } from '../admin/approvers'
import { isStored, type PictureUse } from '../attachments/pictures'
import { Approval, chosen } from '../families/approval'
import { type Answered, refuse } from '../office/operations'
import { users } from '../office/schema'
import { leaveRequests as leave } from './schema'

const approval = new Approval(leave, { sp: 'qjsp', xx: 'qjxx' })

const decisions = approval.decisions('请假申请')

const lists = approval.lists((db, condition) =>
  db
    .select({
      id: leave.id,
      sqr: leave.sqr,
      sqrxm: users.xm,
      qjlx: leave.qjlx,
      ksrq: leave.ksrq,
      jsrq: leave.jsrq,
      qjts: leave.qjts,
      qjxs: leave.qjxs,
      qjsm: leave.qjsm,
      sprxm: approval.approver(1),
      spzt: approval.status(1),
      spr2xm: approval.approver(2),
      sp2zt: approval.status(2),
      bjfj: leave.bjfj,
      thyj: leave.thyj,
    })
    .from(leave)
    .innerJoin(users, eq(users.yhm, leave.sqr))
    .where(condition)
    .orderBy(desc(leave.id))
    .all(),
)

/** Leave: one approver, a manager or a leader in charge, decides. */
export const leaves: Answered<typeof qjglx> = {
  bmsprcx: { may: { user: 'yhm' }, read: ({ yhm }, { db }) => managersOf(db, yhm) },
  yhmwspcx: lists.own('pending'),
  yhmsptgcx: lists.own('passed'),
  yhmspthcx: lists.own('returned'),
  sprwspcx: lists.waiting,
  sprsptgcx: lists.decided('passed'),
  sprspthcx: lists.decided('returned'),
  xmsptgcx: lists.query(1109),
  qjtj: {
    may: 'staff',
    log: '提交请假申请',
    write({ splx, spr, zgspr, ksrq, jsrq, qjlx, qjts, qjxs, qjsm, bjfj }, { db, caller: { yhm } }) {
      const offered = splx === '0' ? managersOf(db, yhm) : leadersFor(db, yhm, 'qj')
      const approver = chosen(offered, splx === '0' ? spr : zgspr)
      if (bjfj && !isStored(db, 'qjfj', yhm, bjfj)) refuse()
      const { id } = db
        .insert(leave)
        .values({ sqr: yhm, riqi: monthOf(ksrq), ksrq, jsrq, qjlx, qjts, qjxs, qjsm, bjfj })
        .returning({ id: leave.id })
        .get()
      approval.ask(db, id, approver)
      return 'cg'
    },
  },
  qjtjfj: {
    may: 'staff',
    log: '补交病假附件',
    write({ id, bjfj }, { db, caller: { yhm } }) {
      if (!isStored(db, 'qjfj', yhm, bjfj)) refuse()
      const mine = and(eq(leave.id, id), eq(leave.sqr, yhm), eq(leave.qjlx, '病假'))
      if (!db.update(leave).set({ bjfj }).where(mine).run().changes) refuse()
      return 'cg'
    },
  },
  sptg: decisions.pass,
  spth: decisions.sendBack,
}

export const leavePictures: PictureUse = { mlstr: 'qjfj', isFiled: approval.namesPicture(leave.bjfj) }
