import type { Call } from '../../office/operations'
import { chosen, leadersFor, managersOf } from '../people/approvers'
import { type KindTable, Road, step } from './road'

type Level = 'department' | 'leader' | 'passed' | 'returned'

interface Kind {
  /** What a request is called in the operation log */
  name: string
  /** Which set of leaders in charge decides */
  leaders: Parameters<typeof leadersFor>[2]
  /** Type codes of what waits for an approver, and of the news for the applicant */
  approval: string
  news: string
}

/** A kind of request on which the department decides first, then a leader in charge. */
export function twoLevels<T extends KindTable>(kind: string, table: T, { name, leaders, approval, news }: Kind) {
  const road = new Road<Level, T>(
    kind,
    table,
    {
      department: { duty: 'decide', lx: approval },
      leader: {
        duty: 'decide',
        lx: approval,
        left: { department: '主管领导已离职，请另选主管领导', returned: '审批人已离职，请重新提交' },
      },
      passed: { duty: 'see', lx: news, says: '已通过' },
      returned: { duty: 'see', lx: news, says: '已退回' },
    },
    'returned',
  )
  const leader = ({ db, caller }: Call, yhm: string) => chosen(leadersFor(db, caller.yhm, leaders), yhm)

  return {
    road,
    /** Where a request begins, and with whom */
    start(call: Call, to: 'department' | 'leader', spr: string) {
      return { to, next: to === 'leader' ? leader(call, spr) : chosen(managersOf(call.db, call.caller.yhm), spr) }
    },
    passOn: step(`通过${name}并转主管领导`, ({ id, spr }: { id: string; spr: string }, call) =>
      road.pass(call, id, { from: 'department', to: 'leader', next: leader(call, spr) }),
    ),
    pass: step(`通过${name}`, ({ id }: { id: string }, call) => road.pass(call, id, { from: 'leader', to: 'passed' })),
    sendBack: step(`退回${name}`, ({ id, yj }: { id: string; yj: string }, call) =>
      road.sendBack(call, id, { from: ['department', 'leader'], to: 'returned' }, yj),
    ),
  }
}
