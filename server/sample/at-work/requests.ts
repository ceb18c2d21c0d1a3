/*
 * Submits sample leave and overtime requests and decides some of them, so that passed, returned
 * and waiting ones exist side by side. Dates are counted in days from today, which keeps the
 * sample current whenever it is filled. A decision looks up its request in the approver's waiting
 * list straight after the submission.
 */
import { at, type Work } from './workplace'

export const leaveAndOvertime: Work = async ({ as }) => {
  const manager = as('lizhiqiang')
  const leader = as('gumingyuan')
  // Takes the last row of the approver's waiting list as the request just sent, so it must run
  // before anything else is submitted to that approver. An empty list makes it throw.
  const newest = async (endpoint: 'rs/qjglx' | 'rs/jbglx', approver = manager) => {
    const waiting = await approver.call(endpoint, 'sprwspcx', { yhm: approver.yhm })
    return { id: waiting.at(-1)!.id, dlyhm: approver.key }
  }

  for (const [dlm, qjlx, start, qjts, qjsm, end] of [
    ['wangfang', '病假', -6, 2, '感冒发烧，医生建议休息两天', 'passed'],
    ['wangfang', '事假', 3, 3, '回老家参加表妹婚礼', 'returned'],
    ['liuyang', '公出', 0, 1, '赴上海参加行业研讨会', 'passed'],
    ['wangfang', '公假', 12, 5, '休年假，工作已交接给张伟', 'waits'],
    ['zhangwei', '事假', 2, 1, '孩子开家长会', 'waits'],
    ['yuchijiawen', '病假', 1, 1, '拔智齿', 'waits'],
  ] as const) {
    const applicant = as(dlm)
    // The last day counts as a day of leave: start -6 with 2 days runs from 08:30 six days ago to
    // 17:30 five days ago. Only sick leave that has already begun carries a picture.
    await applicant.call('rs/qjglx', 'qjtj', {
      sqr: applicant.key,
      ksrq: at(start, '08:30'),
      jsrq: at(start + qjts - 1, '17:30'),
      qjlx,
      qjts,
      qjxs: 0,
      qjsm,
      splx: '0',
      splxmc: '->经理',
      spr: manager.yhm,
      zgspr: 0,
      bjfj: qjlx === '病假' && start < 0 ? applicant.store('qjfj') : '',
    })
    if (end === 'passed') await manager.call('rs/qjglx', 'sptg', await newest('rs/qjglx'))
    if (end === 'returned') {
      await manager.call('rs/qjglx', 'spth', { ...(await newest('rs/qjglx')), yj: '这周有项目路演，请改期' })
    }
  }

  // The last number counts the approvals given: 0 leaves the request with the manager, 1 passes it
  // on to the leader, 2 completes it.
  for (const [dlm, day, sm, steps] of [
    ['wangfang', -4, '准备投委会材料', 2],
    ['zhangwei', -2, '完成尽职调查报告', 1],
    ['wangfang', -1, '整理季度投后数据', 0],
  ] as const) {
    const applicant = as(dlm)
    await applicant.call('rs/jbglx', 'jbtj', {
      sqr: applicant.key,
      ksrq: at(day, '18:00'),
      jsrq: at(day, '21:00'),
      xs: 3,
      sm,
      bjfj: '',
      yglx: '部门员工',
      spr: manager.yhm,
      zgspr: 0,
      jbyhmstr: `${applicant.yhm},${as('liuyang').yhm}`,
    })
    if (steps > 0) await manager.call('rs/jbglx', 'sptg1', { ...(await newest('rs/jbglx')), spr: leader.yhm })
    // The leader's own list is asked here, since the manager's approval has just named the leader
    // as the next approver.
    if (steps > 1) await leader.call('rs/jbglx', 'sptg', await newest('rs/jbglx', leader))
  }
}
