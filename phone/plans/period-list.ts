import { reactive, watch } from 'vue'
import { periods, type PlanKind } from '../../wire/plans/kinds'
import { type AskedPeriod, periodOn } from '../../wire/plans/periods'
import type { PlanRecord } from '../../wire/plans/plans'
import { today } from '../app/periods'
import { type StateList, stateList } from '../families/state-list'

/** A list of plans, and where it holds those of one part of its month or year only, which */
export type PlanList = StateList<PlanRecord> & { part?: { zc: string } }

/** The plans for one period, at first today's. A month is chosen by itself; any other period is a part of one. */
export function periodList(kind: PlanKind, read: (period: AskedPeriod) => Promise<PlanRecord[]>): PlanList {
  if (kind.period === 'month') return stateList((riqi) => read({ riqi }), 'month')
  const part = reactive({ zc: periodOn(kind, today()).zc })
  const list = stateList((riqi) => read({ riqi, zc: part.zc }), periods[kind.period].within)
  watch(part, () => list.choosePeriod(list.riqi))
  return Object.assign(list, { part })
}
