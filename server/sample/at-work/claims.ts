import { voucherFolder } from '../../../wire/finance/claims'
import { today } from '../../office/time'
import type { Work } from './workplace'

/** Claims with their items, and the steps that each has taken */
const claims = [
  ['wangfang', '赴北京尽职调查差旅', { 高铁票: 1106, 酒店两晚: 916, 出租车: 87.5 }, 'on pass approve pay sign'],
  ['wangfang', '接待被投企业来访', { 工作午餐: 468 }, 'one approve pay'],
  ['zhangwei', '基金从业后续培训', { 培训费: 1200, 教材: 86.4 }, 'one approve'],
  ['wangfang', '购买行业研究报告', { 新能源行业年度报告: 2980 }, 'on pass'],
  ['liuyang', '上海行业研讨会', { 会务费: 1500, 高铁票: 146 }, 'on'],
  ['yuchijiawen', '客户答谢晚宴', { 餐费: 3680 }, 'on object'],
  ['wangfang', '市内交通', { 出租车: 126.8, 停车费: 45 }, 'return'],
  ['wangfang', '深圳项目路演差旅', { 往返机票: 2340, 酒店: 528, 机场大巴: 50 }, ''],
  ['xuwenbin', '机房夜间维护交通', { 出租车: 64 }, ''],
] as const

export const claimsForExpenses: Work = async ({ as }) => {
  const [first, final, payer, cashier] = ['gumingyuan', 'shenpeifen', 'qianwei', 'hejing'].map(as)
  const categories = await cashier.call('xt/bxlbglx', 'cx', {})

  for (const [dlm, bxsm, items, steps] of claims) {
    const applicant = as(dlm)
    let id = ''
    for (const [mc, je] of Object.entries(items)) {
      id = (await applicant.call('cw/bxglx', 'bxsxadd', { mc, je, id: '', pc: '', dlyhm: applicant.key })).slice(2)
    }
    await applicant.call('cw/bxglx', 'bxsqtj', {
      sqr: applicant.key,
      bxsm,
      spr: first.yhm,
      fkspr: payer.yhm,
      splx: steps.startsWith('one') ? '一级审批' : '二级审批',
      fj: Object.keys(items)
        .map(() => applicant.store('bxfj'))
        .join(),
    })

    const moves: Record<string, () => Promise<unknown>> = {
      one: () => first.call('cw/bxglx', 'sp12tg', { id, dlyhm: first.key }),
      on: () => first.call('cw/bxglx', 'sp1tg', { id, dlyhm: first.key, spr: final.yhm }),
      return: () => first.call('cw/bxglx', 'sp1th', { id, dlyhm: first.key, yj: '停车费缺发票，请补齐' }),
      pass: () => final.call('cw/bxglx', 'sp2tg', { id, dlyhm: final.key }),
      object: () => final.call('cw/bxglx', 'sp2th', { id, dlyhm: final.key, yj: '超出招待标准，请附审批单' }),
      approve: () => payer.call('cw/bxglx', 'fktg', { id, dlyhm: payer.key, cnr: cashier.yhm }),
      async pay() {
        for (const { ggid, bxsx } of await cashier.call('cw/bxglx', 'bxsxxgcx', { pc: id })) {
          const lb = categories[bxsx.includes('酒店') ? 1 : bxsx.includes('餐') ? 2 : 0].ggid
          await cashier.call('cw/bxglx', 'bxsxlbupdate', { id: ggid, lb, dlyhm: cashier.key })
        }
        const fjstr = cashier.store('bxfkfj', voucherFolder)
        await cashier.call('cw/bxglx', 'fkfjxg', { yhm: cashier.yhm, pc: id, fkfs: '银行转账', fkrq: today(), fjstr })
      },
      sign: () => applicant.call('cw/bxglx', 'yhmhq', { yhm: applicant.yhm, pc: id }),
    }
    for (const step of steps.split(' ').filter(Boolean)) await moves[step]()
  }
}
