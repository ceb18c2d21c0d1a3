/*
 * Takes a set of sample products through their approval stages by making the calls that a writer
 * and two approvers would make. The table lists, section by section, the steps each product has
 * taken, and each step name picks a move that is awaited before the next. Sending a section yields
 * the run id that its later steps act on, and the cpid that later sections need, so the order of
 * sections and steps matters. A last product is handed in by a colleague and taken no further.
 */
import { contractFolder, type Section, sections } from '../../../wire/products/fields'
import { stages } from '../../../wire/products/stages'
import { today } from '../../office/time'
import { investorsOf, recordOf } from './product-records'
import type { Work } from './workplace'

/**
 * A section that goes all the way: sent by the writer, let through by the first approver, then by
 * the final one.
 */
const whole = 'send on pass'

/** Products, and the steps that their elements, their contract and their accounts have taken */
const products: Record<string, string[]> = {
  沐禾稳健一号: [whole, whole, whole],
  沐禾成长精选二号: [whole, whole, whole],
  沐禾量化对冲三号: [`${whole} change`, whole, whole],
  沐禾固收增强五号: [whole, whole],
  沐禾新能源主题六号: [whole],
  沐禾医疗健康七号: [whole, whole, 'send'],
  沐禾红利低波八号: [whole, whole, 'send on'],
  沐禾宏观配置九号: [whole, whole, 'send return'],
  沐禾指数增强十号: [whole, whole, 'send on object'],
  沐禾港股通十一号: [whole, 'send'],
  沐禾可转债十二号: [whole, 'send on'],
  沐禾消费升级十三号: [whole, 'send on object return'],
  沐禾科技创新十五号: [whole, 'send on object'],
  沐禾多策略十六号: ['send'],
  沐禾长三角先进制造产业升级十七号私募证券投资基金: ['send on'],
  沐禾商品期货十八号: ['send on object'],
  沐禾定增机会十九号: ['send return'],
  沐禾现金管理二十号: ['send withdraw'],
}

/**
 * The remark that goes with a return or an objection, chosen by the section being refused.
 */
const advice: Record<Section, string> = {
  elements: '预警线与止损线间距过小，请与风控核对',
  contract: '募集账号与合同第三条不一致',
  account: '缺少期货开户资料，请补充',
}

export const productRecords: Work = async ({ as }) => {
  const [writer, first, final] = ['zhulin', 'yangfan', 'qinling'].map(as)
  const signed = { sqr: writer.key, spr: first.yhm }

  // The index runs from 0 in table order and decides which record and which investors a product
  // gets, so moving a row changes its data.
  for (const [index, [name, taken]] of Object.entries(products).entries()) {
    const record = recordOf(name, index)
    // Empty until the first section has been sent; the other sections then pass it on to tie
    // themselves to the same product.
    let cpid = ''

    const sends = {
      elements: () => writer.call('wd/cpglx', 'cpxxtj', { ...record, ...signed }),
      async contract() {
        // The investors are added under the product's cpid before the contract itself is
        // submitted.
        for (const investor of investorsOf(index)) {
          await writer.call('wd/htglx', 'tzzxxadd', { ...investor, id: '', pc: cpid, dlyhm: writer.key })
        }
        const htfj = writer.store('wdhtfj', contractFolder)
        await writer.call('wd/htglx', 'htxxtj', { ...record, ...signed, cpid, htfj })
      },
      account: () => writer.call('wd/zhglx', 'zhxxtj', { ...record, ...signed, cpid }),
    }

    // Steps belong to sections by position: a row with two entries, such as 'send on pass' and
    // 'send', finishes the first section, leaves the second just sent and never opens the third.
    for (const [place, section] of sections.slice(0, taken.length).entries()) {
      const { endpoint } = stages[section]
      const yj = advice[section]
      let id = ''
      // The moves are closures over id and cpid, so they read the values that send has filled in
      // by the time they run.
      const moves: Record<string, () => Promise<unknown>> = {
        async send() {
          await sends[section]()
          // The submission's own reply is not used; the run is looked up in the writer's list for
          // this year, and its first row is taken as the one just sent.
          const [run] = await writer.call(endpoint, 'yhmwspcx', { yhm: writer.yhm, riqi: today().slice(0, 4) })
          id = run.id
          cpid = run.cpid
        },
        withdraw: () => writer.call(endpoint, 'sqcheh', { id, yhm: writer.yhm }),
        on: () => first.call(endpoint, 'sp1tg', { id, dlyhm: first.key, spr: final.yhm }),
        return: () => first.call(endpoint, 'sp1th', { id, dlyhm: first.key, yj }),
        pass: () => final.call(endpoint, 'sp2tg', { id, dlyhm: final.key }),
        object: () => final.call(endpoint, 'sp2th', { id, dlyhm: final.key, yj }),
        change: () => writer.call('wd/cpglx', 'cpxxxg', { ...record, ...signed, cpid, fyxx_glfl: '0.8' }),
      }
      // One at a time, because each move acts on the state that the one before it left.
      for (const step of taken[place].split(' ')) await moves[step]()
    }
  }

  const colleague = as('huangxiaolei')
  // Place 20 lies beyond the places 0 to 17 used by the table above.
  const draft = recordOf('沐禾乡村振兴二十一号', 20)
  await colleague.call('wd/cpglx', 'cpxxbc', { ...draft, sqr: colleague.key, spr: first.yhm })
}
