/*
 * Checks that the functions for plan periods agree: a day gives its period, and the period gives
 * its first month and itself again.
 */
import { expect, test } from 'vitest'
import { planKind } from '../../wire/plans/kinds'
import { firstMonthOf, meantBy, periodOn } from '../../wire/plans/periods'

// Weeks are counted from the first of the month in sevens: 7 March is in week 1, 8 March in week 2
// and 31 March in week 5.
test.for([
  ['week', '2026-03-07', '2026-03', '第1周', '2026-03'],
  ['week', '2026-03-08', '2026-03', '第2周', '2026-03'],
  ['week', '2026-03-28', '2026-03', '第4周', '2026-03'],
  ['week', '2026-03-31', '2026-03', '第5周', '2026-03'],
  ['month', '2026-01-31', '2026', '1', '2026-01'],
  ['month', '2026-12-01', '2026', '12', '2026-12'],
  ['quarter', '2026-03-31', '2026', '第1季度', '2026-01'],
  ['quarter', '2026-04-01', '2026', '第2季度', '2026-04'],
  ['quarter', '2026-12-31', '2026', '第4季度', '2026-10'],
  ['half', '2026-06-30', '2026', '上半年', '2026-01'],
  ['half', '2026-07-01', '2026', '下半年', '2026-07'],
  ['year', '2026-12-31', '2026', '全年', '2026-01'],
] as const)('the %s of %s is %s %s, which begins in %s', ([period, day, riqi, zc, firstMonth]) => {
  const kind = planKind('gr', period)
  expect(periodOn(kind, day)).toEqual({ riqi, zc })
  expect(firstMonthOf(kind, { riqi, zc })).toBe(firstMonth)
  // A month is asked for by `riqi` alone: "2026-01" must come back as "2026" and "1".
  expect(meantBy(kind, period === 'month' ? { riqi: firstMonth } : { riqi, zc })).toEqual({ riqi, zc })
})
