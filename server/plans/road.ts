import type { PlanKind } from '../../wire/plans/kinds'
import { Road } from '../families/road/road'
import { plans } from './schema'

/** A plan: its approver passes it, its author sums it up when its time is over, and the approver grades that. */
export function roadOf({ word, writing: { lx: author }, approval: { lx: approver } }: PlanKind) {
  return new Road(
    word,
    plans,
    {
      draft: {},
      pending: { duty: 'decide', lx: approver },
      returned: { duty: 'answer', lx: author, says: '已退回' },
      passed: { duty: 'see', lx: author, says: '已通过' },
      summarised: { duty: 'decide', lx: approver, left: { ungraded: '审批人已离职，总结不再评价' } },
      graded: { duty: 'see', lx: author, says: '已评价' },
      // Who passed it has left, and what he passed stays passed.
      ungraded: { duty: 'see', lx: author },
    },
    'returned',
  )
}

export type PlanRoad = ReturnType<typeof roadOf>
export type Stage = keyof PlanRoad['stations']

/** Where a plan stands once it has been passed */
export const approved: Stage[] = ['passed', 'summarised', 'graded', 'ungraded']

/** A summary's pictures lie beside those of its plan, and are a list of their own. */
export const summaryPictures = 'jhfj:summary'
