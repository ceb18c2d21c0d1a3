/*
 * Builds the title and note of plan rows for authors, approvers and the query. Each approver or
 * query builder takes a plan kind and returns functions that a list then applies to its rows, so
 * kind decides the wording once and the row only fills it in. Plans of a unit lead with period or
 * unit, others with the author.
 */
import { isOfUnit, periods, type PlanKind } from '../../wire/plans/kinds'
import type { PlanRecord } from '../../wire/plans/plans'

/** Title and lines of the rows of a list */
export interface RowTexts {
  rowTitle: (row: PlanRecord) => string
  note: (row: PlanRecord) => string
}

const monthOf = ({ nian, yue }: PlanRecord) => `${nian}年${yue}月`

/** The month or year in which a plan's period is a part */
const wholeOf = ({ period }: PlanKind, row: PlanRecord) =>
  periods[period].within === 'month' ? monthOf(row) : `${row.nian}年`

/**
 * An author's rows name only the part of the list's period. The list also holds plans of other periods that moved in
 * its own, and those say which.
 */
export function authorsTitle(kind: PlanKind, row: PlanRecord, listed = row.riqi) {
  // With `riqi` '2026', a list of '2026' adds nothing, while a list of '2027' adds '2026年'.
  const whole = row.riqi === listed ? '' : wholeOf(kind, row)
  const part = kind.period === 'month' ? `第${row.zc}月` : row.zc
  return `【${row.nrlx}】${whole}${part}${isOfUnit(kind) ? `-${row.bmmc}` : ''}`
}

export function approversTexts(kind: PlanKind): Record<'waiting' | 'passed' | 'toGrade' | 'graded', RowTexts> {
  const { level, period } = kind
  // A month comes from `nian` and `yue` alone; other periods append `zc`, as in '2026年4月' + '第2周'
  // or '2026年' + '上半年'.
  const periodOf = (row: PlanRecord) => (period === 'month' ? monthOf(row) : wholeOf(kind, row) + row.zc)
  const author = ({ yhmxm }: PlanRecord) => yhmxm
  const authorAndPart = period === 'week' || period === 'month' ? author : (row: PlanRecord) => `${row.yhmxm}-${row.zc}`
  const typeAnd = (day: 'tjrq' | 'sprq') => (row: PlanRecord) => `【${row.nrlx}】-${row[day]}`
  // Only weekly notes have a hyphen before the day.
  const passedOn = period === 'week' ? typeAnd('sprq') : ({ nrlx, sprq }: PlanRecord) => `【${nrlx}】${sprq}`
  const byUnit = (day: 'tjrq' | 'sprq'): RowTexts => ({
    rowTitle: (row) => `${periodOf(row)}-${row.bmmc}`,
    note: (row) => `【${row.nrlx}】${row.yhmxm}-${row[day]}`,
  })
  // At these two levels even a quarter's plan is titled by month: '2026年4月', not '2026年第2季度'.
  const toGradeIn = level === 'gs' || level === 'jt' ? monthOf : periodOf
  return {
    waiting: isOfUnit(kind)
      ? byUnit('tjrq')
      : { rowTitle: (row) => `${row.yhmxm}-${periodOf(row)}`, note: typeAnd('tjrq') },
    passed: isOfUnit(kind) ? byUnit('sprq') : { rowTitle: authorAndPart, note: passedOn },
    toGrade: { rowTitle: (row) => `${row.yhmxm}-${toGradeIn(row)}`, note: typeAnd(level === 'gr' ? 'sprq' : 'tjrq') },
    graded: { rowTitle: level === 'gr' ? authorAndPart : author, note: passedOn },
  }
}

/**
 * The unit check comes first, so a unit's weekly plan gets the unit's texts, not the weekly ones.
 */
export function queryTexts(kind: PlanKind): RowTexts {
  if (isOfUnit(kind)) {
    return { rowTitle: ({ bmmc }) => bmmc!, note: ({ nrlx, yhmxm, tjrq }) => `【${nrlx}】${yhmxm}-${tjrq}` }
  }
  return kind.period === 'week'
    ? { rowTitle: ({ nrlx, zc }) => `【${nrlx}】${zc}`, note: ({ yhmxm, tjrq }) => `${yhmxm}-${tjrq}` }
    : { rowTitle: ({ yhmxm }) => yhmxm, note: ({ nrlx, tjrq }) => `【${nrlx}】-${tjrq}` }
}
