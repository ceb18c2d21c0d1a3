/*
 * Replays taps on a small tree and compares the visible rows, drawn as text, with the expected
 * ones. The rows are built once, and each tap works on what the tap before it returned.
 */
import { expect, test } from 'vitest'
import type { TreeNode } from '../../wire/admin/organisation'
import { toggleBranch, treeRows } from './tree-rows'

const unit = (id: string, ...children: TreeNode[]): TreeNode => ({ lx: 'bm', id, name: id, children })
const person = (id: string): TreeNode => ({ lx: 'yh', id, name: id })

const tree = [
  unit('集团', unit('财务', unit('出纳', person('张')), person('李')), unit('筹备组')),
  unit('没有下级的公司'),
  unit('分公司', unit('销售', person('王'))),
]

// Closing 财务 closes 出纳 below it too, so a third tap on 财务 shows 出纳 as "+" again.
test.each([
  { taps: [], shown: ['+财务', ' 筹备组', '+销售'] },
  { taps: ['财务'], shown: ['-财务', '  +出纳', '   李', ' 筹备组', '+销售'] },
  { taps: ['财务', '出纳'], shown: ['-财务', '  -出纳', '     张', '   李', ' 筹备组', '+销售'] },
  { taps: ['财务', '出纳', '财务'], shown: ['+财务', ' 筹备组', '+销售'] },
  { taps: ['财务', '出纳', '财务', '财务'], shown: ['-财务', '  +出纳', '   李', ' 筹备组', '+销售'] },
  { taps: ['财务', '销售', '财务'], shown: ['+财务', ' 筹备组', '-销售', '   王'] },
])('taps on $taps leave $shown', ({ taps, shown }) => {
  let rows = treeRows(tree)
  // The row is looked up anew for each tap: `toggleBranch` finds its branch by identity and puts
  // copies in place of changed rows.
  for (const id of taps)
    rows = toggleBranch(
      rows,
      rows.find((row) => row.id === id)!,
    )

  // Rank 1 has no indent and each deeper rank adds two blanks; a leaf has a blank where a branch
  // has its sign.
  const lines = rows
    .filter((row) => row.show)
    .map(
      ({ rank, lastRank, showChild, name }) => '  '.repeat(rank - 1) + (lastRank ? ' ' : showChild ? '-' : '+') + name,
    )
  expect(lines).toEqual(shown)
})
