import type { Run, Stage, StageRow } from '../../wire/products/stages'

/** A value of a row's run, without the number of the stage before its name. */
export const ofRun = ({ number }: Stage, row: StageRow, name: keyof Run) => row[`d${number}_${name}`] ?? ''

export const byWriter = ({ sqrxm }: StageRow) => `申请人：${sqrxm}`

/** The two reviews as far as the run has come, by its flags. */
export function stepsOf(stage: Stage, row: StageRow) {
  const flags = (['tj', 'sp1', 'sp2'] as const).map((flag) => ofRun(stage, row, flag)).join('')
  const decisions: Record<string, string[]> = {
    '100': ['待审批'],
    '110': ['已通过', '待审批'],
    '111': ['已通过', '已通过'],
    '112': ['已通过'],
    '020': ['已退回'],
    '022': ['已退回', '已退回'],
  }
  const people = [`审批：${ofRun(stage, row, 'spr1xm')}`, `终审：${ofRun(stage, row, 'spr2xm')}`]
  return (decisions[flags] ?? []).map((zt, step) => ({ xm: people[step], zt, green: zt === '已通过' }))
}
