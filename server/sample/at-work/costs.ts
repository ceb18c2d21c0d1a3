import { attachOne } from '../../families/pictures/pictures'
import { today } from '../../office/time'
import { costPeople, sampleBranches } from '../costs'
import type { Work } from './workplace'

const forward = ['tjsh', 'shtg', 'hqtg', 'fkshtg', 'fktg', 'hqtj'] as const

/** The steps that each record has taken: branch company by branch company, from four months ago to this one. */
const histories = [
  forward,
  forward.slice(0, 5),
  forward.slice(0, 4),
  forward.slice(0, 3),
  forward.slice(0, 2),
  ['tjsh', 'shtg', 'hqth'],
  forward.slice(0, 1),
  ['tjsh', 'shth'],
  [],
] as const

export const branchCosts: Work = async ({ office, as }) => {
  const clerk = as(costPeople.clerk)
  const reviewer = as(costPeople.reviewer)
  const payer = as(costPeople.payer)

  for (const [index, steps] of histories.entries()) {
    const { mc, head } = sampleBranches[index % 2]
    const month = new Date()
    month.setMonth(month.getMonth() - 4 + Math.floor(index / 2), 1)
    const riqi = today(month).slice(0, 7)
    const mine = { yhm: clerk.yhm, riqi }

    const fgsid = (await clerk.call('cw/cbglx', 'cbfgscxyhm', mine)).find((branch) => branch.mc === mc)!.ggid
    await clerk.call('cw/cbglx', 'cbtjfgs', { dlyhm: clerk.key, riqi, xxstr: fgsid })
    const { ggid } = (await clerk.call('cw/cbglx', 'cbcxyhm', mine)).find((row) => row.riqi === riqi && row.mc === mc)!
    for (let page = 0; page <= index % 3; page++) attachOne(office.db, ggid, 'cbfj', clerk.store('cbfj', riqi))

    const actors = {
      tjsh: clerk,
      shtg: reviewer,
      shth: reviewer,
      hqtg: as(head),
      hqth: as(head),
      fkshtg: as(costPeople.approver),
      fktg: payer,
      hqtj: clerk,
    }
    for (const czbz of steps) {
      const yj = czbz === 'shth' ? '缺少水电费发票，请补齐后再提交' : '房租金额与合同不符，请核对'
      const fjstr = czbz === 'fktg' ? payer.store('cbfkfj', '1') : ''
      const fields = { ggid, dlyhm: actors[czbz].key, riqi, spr: reviewer.yhm, yj, fjstr }
      await actors[czbz].call('cw/cbglx', czbz, fields)
    }
  }
}
