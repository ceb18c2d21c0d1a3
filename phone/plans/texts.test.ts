/*
 * Runs the text builders on one sample plan for four kinds and compares whole strings, so a moved
 * hyphen or bracket fails. A second test covers the author's title, whose year depends on the
 * list's period.
 */
import { expect, test } from 'vitest'
import { planKind, type PlanKind } from '../../wire/plans/kinds'
import type { PlanRecord } from '../../wire/plans/plans'
import { approversTexts, authorsTitle, queryTexts } from './texts'

/**
 * Lacks `zc`, which each case supplies in the form its period uses: '第2周' in words, but a bare '4'
 * for a month.
 */
const plan = { nian: 2026, yue: 4, yhmxm: '王芳', bmmc: '投资部', nrlx: '文字', tjrq: '交', sprq: '批' }

// Title and note in 待审批, 审批通过, 待评价, 已评价 and the query
test.for<[PlanKind, string, string[]]>([
  [
    planKind('gr', 'week'),
    '第2周',
    [
      '王芳-2026年4月第2周 【文字】-交',
      '王芳 【文字】-批',
      '王芳-2026年4月第2周 【文字】-批',
      '王芳 【文字】-批',
      '【文字】第2周 王芳-交',
    ],
  ],
  [
    planKind('gr', 'half'),
    '上半年',
    [
      '王芳-2026年上半年 【文字】-交',
      '王芳-上半年 【文字】批',
      '王芳-2026年上半年 【文字】-批',
      '王芳-上半年 【文字】批',
      '王芳 【文字】-交',
    ],
  ],
  [
    planKind('bm', 'month'),
    '4',
    [
      '2026年4月-投资部 【文字】王芳-交',
      '2026年4月-投资部 【文字】王芳-批',
      '王芳-2026年4月 【文字】-交',
      '王芳 【文字】批',
      '投资部 【文字】王芳-交',
    ],
  ],
  [
    planKind('jt', 'quarter'),
    '第2季度',
    [
      '王芳-2026年第2季度 【文字】-交',
      '王芳-第2季度 【文字】批',
      '王芳-2026年4月 【文字】-交',
      '王芳 【文字】批',
      '王芳 【文字】-交',
    ],
  ],
])('the rows of $0.word', ([kind, zc, expected]) => {
  const row = { ...plan, zc } as PlanRecord
  // The order of the expected strings follows the order of properties in the object that
  // `approversTexts` returns, with the query last; reordering that literal breaks these cases.
  const lists = [...Object.values(approversTexts(kind)), queryTexts(kind)]
  expect(lists.map(({ rowTitle, note }) => `${rowTitle(row)} ${note(row)}`)).toEqual(expected)
})

test("an author's row names its month or year only where that is not the list's", () => {
  const [kind, row] = [planKind('bm', 'month'), { ...plan, riqi: '2026', zc: '4' } as PlanRecord]
  expect(authorsTitle(kind, row, '2026')).toBe('【文字】第4月-投资部')
  expect(authorsTitle(kind, row, '2027')).toBe('【文字】2026年第4月-投资部')
})
