/*
 * Replays purchase requests from a table, from the applicant's items to the final signature. For
 * each row the applicant adds the items and submits the request, and then the named steps are
 * taken in order by the manager, the purchaser, the designated buyer or the applicant. All the
 * steps share the id that adding the items gave.
 */
import type { Work } from './workplace'

/** Purchases with their remarks and items, and the steps that each has taken */
const requests = [
  ['wangfang', '投资部季度办公用品', '', { A4复印纸: 10, 签字笔: 24, 文件夹: 30 }, 'pass buy sign'],
  ['wangfang', '路演用激光翻页笔', '下周三之前要用', { 激光翻页笔: 2 }, 'pass hand fetch'],
  ['zhangwei', '移动硬盘', '存放尽调资料，需加密', { '2TB移动硬盘': 2 }, 'pass hand'],
  ['wangfang', '会议室白板', '', { 移动白板: 1, 白板笔: 12 }, 'pass'],
  ['wangfang', '人体工学椅', '', { 人体工学椅: 6 }, 'return'],
  ['liuyang', '档案盒和标签纸', '年底归档用', { 档案盒: 50, 标签纸: 5 }, ''],
] as const

export const purchasesOfGoods: Work = async ({ as }) => {
  const [manager, purchaser, designated] = ['lizhiqiang', 'fenghaiyan', 'xuwenbin'].map(as)
  // The first category returned serves every request here, and its fzr becomes the buyer, cgr.
  const [{ ggid: lbid, fzr: cgr }] = await manager.call('rs/cgglx', 'cgrcx', {})

  for (const [dlm, sm, bz, items, steps] of requests) {
    const applicant = as(dlm)
    let id = ''
    // Items go in before the request is submitted. The id is the reply without its first two
    // characters, and the one from the last item is what the later steps use.
    for (const [mc, je] of Object.entries(items)) {
      id = (await applicant.call('rs/cgglx', 'sxadd', { mc, je, id: '', pc: '', dlyhm: applicant.key })).slice(2)
    }
    // A request without a remark has no picture either: the empty string passes straight through
    // and nothing is stored.
    const fj = bz && applicant.store('cgfj')
    await applicant.call('rs/cgglx', 'sqtj', { sqr: applicant.key, sm, bz, fj, spr: manager.yhm, cgr, lbid })

    const handOver = { id, cgr: designated.yhm, yj: '请按信息技术部的型号清单购买，保留发票' }
    const moves: Record<string, () => Promise<unknown>> = {
      pass: () => manager.call('rs/cgglx', 'sptg', { id, dlyhm: manager.key }),
      return: () => manager.call('rs/cgglx', 'spth', { id, dlyhm: manager.key, yj: '今年预算不足，先买两把' }),
      buy: () => purchaser.call('rs/cgglx', 'qdwctg', { id, dlyhm: purchaser.key }),
      hand: () => purchaser.call('rs/cgglx', 'qdwcfhtg', { ...handOver, dlyhm: purchaser.key }),
      fetch: () => designated.call('rs/cgglx', 'zdcgqdwctg', { id, dlyhm: designated.key }),
      sign: () => applicant.call('rs/cgglx', 'yhmhq', { id, dlyhm: applicant.key }),
    }
    // Splitting an empty string gives one empty step, which has no move; the filter drops it, so
    // such a request simply stays waiting.
    for (const step of steps.split(' ').filter(Boolean)) await moves[step]()
  }
}
