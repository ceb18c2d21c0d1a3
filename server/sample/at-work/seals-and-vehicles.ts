/*
 * Sends sample requests for the use of seals and for vehicles, and takes each as far as the last
 * word of its row says. Both functions follow one pattern: the applicant submits, the approver
 * finds the request in the waiting list, and it is returned or passed on to a second person. That
 * second person is the seal keeper in one case and the driver in the other.
 */
import { at, type Work } from './workplace'

export const sealUse: Work = async ({ as }) => {
  const leader = as('gumingyuan')
  const keeper = as('wuxiulan')
  const categories = await keeper.call('cw/yzglx', 'yzlbcx', {})

  // The number after the purpose is a position in the categories just fetched, and the one after
  // the use says how many papers to attach.
  for (const [dlm, sm, category, syxs, papers, end] of [
    ['wangfang', '远航贸易增资协议，一式四份', 1, '用印', 3, 'completed'],
    ['zhulin', '到托管银行办理产品账户开户', 3, '外带', 1, 'completed'],
    ['wangfang', '在职及收入证明', 0, '用印', 0, 'returned'],
    ['wangfang', '到市场监督管理局办理被投企业股权变更登记', 0, '外带', 2, 'passed'],
    ['wangfang', '诚信建设项目保密协议', 1, '用印', 1, 'waits'],
    ['zhangwei', '审计询证函', 2, '用印', 2, 'waits'],
  ] as const) {
    const applicant = as(dlm)
    // The names of the stored papers are joined with commas; with 0 papers fj is an empty string.
    await applicant.call('cw/yzglx', 'sqtj', {
      sqr: applicant.key,
      sm,
      syxs,
      yzlb: categories[category].ggid,
      spr: leader.yhm,
      qdr: keeper.yhm,
      fj: Array.from({ length: papers }, () => applicant.store('yzfj')).join(),
    })
    if (end === 'waits') continue
    // The first waiting request is taken as this one. Rows that wait stand last in the table, so
    // no earlier row has been left undecided when this runs; keep that order when adding rows.
    const [{ id }] = await leader.call('cw/yzglx', 'sprwspcx', { yhm: leader.yhm })
    if (end === 'returned') await leader.call('cw/yzglx', 'spth', { id, dlyhm: leader.key, yj: '请附上要盖章的文件' })
    else await leader.call('cw/yzglx', 'sp1tg', { id, dlyhm: leader.key })
    // The keeper acts only after the leader's approval, so 'passed' stops between the two.
    if (end === 'completed') await keeper.call('cw/yzglx', 'sp2tg', { id, dlyhm: keeper.key })
  }
}

export const vehicleBookings: Work = async ({ as }) => {
  const manager = as('lizhiqiang')
  const driver = as('zhengdayong')

  for (const [dlm, day, sysm, clyq, end] of [
    ['wangfang', 0, '到萧山机场接客户', '商务车，五人带行李', 'acknowledged'],
    ['liuyang', 1, '赴绍兴走访被投企业', '轿车即可', 'acknowledged'],
    ['wangfang', 2, '到市民中心递交材料', '轿车即可', 'returned'],
    ['wangfang', 3, '赴宁波做项目尽职调查', '商务车，四人', 'allocated'],
    ['zhangwei', 3, '陪同客户考察农业基地', '商务车', 'waits'],
    ['wangfang', 5, '参加省基金业协会年会', '轿车即可', 'waits'],
  ] as const) {
    const applicant = as(dlm)
    const trip = { ksrq: at(day, '09:00'), jsrq: at(day, '17:00'), sysm, clyq }
    await applicant.call('xt/clglx', 'clsytj', { sqr: applicant.key, ...trip, spr: manager.yhm })
    if (end === 'waits') continue
    // As with the seals, the rows that wait come last, so the first request in the manager's list
    // is the current one.
    const [{ id }] = await manager.call('xt/clglx', 'sprwspcx', { yhm: manager.yhm })
    if (end === 'returned') {
      await manager.call('xt/clglx', 'spth', { id, dlyhm: manager.key, yj: '市内办事请乘地铁或打车' })
      continue
    }
    const free = await manager.call('xt/clglx', 'clsprcx', { id })
    // A wish that begins with 商务车 takes the first car offered and any other the second, so 轿车即可
    // needs a reply of at least two cars.
    const car = free[clyq.startsWith('商务车') ? 0 : 1]
    await manager.call('xt/clglx', 'sptg', { id, dlyhm: manager.key, cl: car.ggid, sj: driver.yhm })
    if (end === 'acknowledged') await driver.call('xt/clglx', 'spydtg', { id, dlyhm: driver.key })
  }
}
