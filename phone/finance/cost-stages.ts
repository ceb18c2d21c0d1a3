import type { CostStanding } from '../../wire/finance/costs'
import type { Tone } from '../components/StateText.vue'

/** How a cost record stands in the eyes of one of its people: its tag, and what the status line says of it. */
export interface Standing {
  tag: string
  tone: Tone
  status: string
  /** Why it came back to him */
  advice?: string
  /** He has yet to take his step. */
  isDue?: true
}

export function toClerk({ tj, sp, hq, sffk, fkhq, thyy }: CostStanding): Standing {
  if (sp === '2') return { tag: '复核退回', tone: 'returned', status: `审核退回：${thyy}`, advice: thyy, isDue: true }
  if (tj === '0') return { tag: '待提交', tone: 'not-reached', status: '未提交', isDue: true }
  if (sp === '0') return { tag: hq === '2' ? '复核通过审批退回' : '待复核', tone: 'waiting', status: '待审核' }
  if (fkhq === '1') return { tag: '已回签', tone: 'passed', status: '审核通过' }
  const tag = sffk === '1' ? '已付款待回签' : hq === '1' ? '已审批待付款' : '复核通过未审批'
  return { tag, tone: 'waiting', status: '审核通过' }
}

export function toReviewer({ sp, hq, hqthyy }: CostStanding): Standing {
  if (sp === '1') return { tag: hq === '1' ? '已复核已审批' : '已复核待审批', tone: 'passed', status: '已复核通过' }
  if (hq === '2')
    return { tag: '审批退回', tone: 'returned', status: `审批退回：${hqthyy}`, advice: hqthyy, isDue: true }
  return { tag: '待复核', tone: 'waiting', status: '待复核', isDue: true }
}

export function toHead({ hq }: CostStanding): Standing {
  return hq === '1'
    ? { tag: '已审批', tone: 'passed', status: '已审批通过' }
    : { tag: '待审批', tone: 'waiting', status: '待审批', isDue: true }
}
