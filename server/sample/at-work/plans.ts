import { isOfUnit, planKind, type PlanKind, subFolderOf } from '../../../wire/plans/kinds'
import { periodOn } from '../../../wire/plans/periods'
import type { Grade } from '../../../wire/plans/plans'
import { lineBreak } from '../../../wire/operation'
import { today } from '../../office/time'
import { approversFor, companiesOf, departmentsOf } from '../../plans/offers'
import { departures, employees } from '../people'
import { person } from '../organisation'
import { inDays, type Work } from './workplace'

/** How far a plan has got. A grade is the end. */
type Fate = 'draft' | 'pending' | 'returned' | 'passed' | 'summarised' | Grade

const texts = {
  gr: [
    ['1. 完成新能源项目的尽职调查报告', '2. 走访两家已投企业，更新投后数据', '3. 准备投委会材料'],
    ['1. 整理上期工作资料并归档', '2. 跟进客户反馈的三个问题', '3. 参加合规培训'],
    ['1. 梳理部门工作流程，提出改进建议', '2. 配合财务部完成对账'],
  ],
  bm: [['一、储备项目 12 个，立项 4 个', '二、完成已投项目的 Q3 复盘', '三、组织两次行业研究分享']],
  gs: [['一、管理规模增长 15%', '二、发行两只新产品', '三、完善风控制度，全年无重大合规事件']],
  jt: [['一、聚焦投资、实业、农业三大板块', '二、推进宁波分公司扩建', '三、完成集团数字化办公建设']],
}

export const workPlans: Work = async ({ office: { db }, as }) => {
  const dlmOf = (yhm: string) => everybody.find((dlm) => person(dlm).yhm === yhm)!
  const everybody = Object.values(employees).flatMap((rows) => rows.map(([dlm]) => dlm))
  let written = 0

  /** A plan for the period in which a day lies, so many from today. Every third has pictures, as has its summary. */
  async function write(dlm: string, kind: PlanKind, days: number, fate: Fate) {
    const { endpoint, prefix, level } = kind
    const author = as(dlm)
    const { yhm } = author
    const period = periodOn(kind, today(inDays(days)))
    const bmid = isOfUnit(kind) ? (level === 'bm' ? departmentsOf : companiesOf)(db, yhm)[0].bmid : undefined
    const approver = as(dlmOf(approversFor[level](db, yhm, bmid!)![0].yhm))
    const hasPictures = ++written % 3 === 0
    const store = () => author.store('jhfj', subFolderOf(kind, { yhm, ...period }))
    const reply = await author.call(endpoint, `${prefix}tj`, {
      yhm: author.key,
      ...period,
      ...(bmid && { bmid }),
      wznr: texts[level][written % texts[level].length].join(lineBreak),
      nrlx: hasPictures ? '文字和图片' : '文字',
      fjstr: hasPictures ? [store(), store()].join() : '',
      spr: approver.yhm,
      jhbh: '0',
    })
    if (reply !== 'cg') throw new Error(`The plan ${kind.word} of ${dlm} was refused: ${reply}`)
    const [{ jhbh }] = await author.call(endpoint, `${prefix}dshcx`, { riqi: period.riqi, yhm })
    const [byAuthor, byApprover] = [author, approver].map(({ key }) => ({ jhbh, dlyhm: key }))

    if (fate === 'pending') return
    if (fate === 'draft') return author.call(endpoint, `${prefix}ch`, byAuthor)
    if (fate === 'returned') return approver.call(endpoint, 'spth', { ...byApprover, yj: '请写明每项工作的完成时间' })
    await approver.call(endpoint, 'sptg', byApprover)
    if (fate === 'passed') return
    const zjnr = ['各项工作基本按计划完成。', '第二项因对方时间调整，顺延到下一期。'].join(lineBreak)
    await (hasPictures
      ? author.call(endpoint, 'zjtjtu', { ...byAuthor, fjstr: store() })
      : author.call(endpoint, 'zjtj', { ...byAuthor, zjnr }))
    if (fate !== 'summarised') await approver.call(endpoint, 'pjtj', { ...byApprover, pjnr: fate })
  }

  // One after the other, in every state. Steps of these many days never meet one week or month twice.
  const fates: Fate[] = ['良好', 'summarised', 'passed', 'pending', 'returned', 'draft']
  for (const [dlm, kind, step] of [
    ['wangfang', planKind('gr', 'week'), 7],
    ['wangfang', planKind('gr', 'month'), 31],
    ['lizhiqiang', planKind('bm', 'month'), 31],
    ['gumingyuan', planKind('gs', 'month'), 31],
    ['ouyangwenjing', planKind('jt', 'month'), 31],
  ] as const) {
    for (const [place, fate] of fates.entries()) await write(dlm, kind, (place - 2) * step, fate)
  }

  // Of every longer period one that waits for its approver, and one that has news for its author
  for (const [period, days, fate] of [
    ['quarter', -92, '良好'],
    ['quarter', 0, 'pending'],
    ['half', -184, '合格'],
    ['half', 0, 'summarised'],
    ['year', -366, 'summarised'],
    ['year', 0, 'passed'],
  ] as const) {
    await write('wangfang', planKind('gr', period), days, fate)
    await write('lizhiqiang', planKind('bm', period), days, fate)
    await write('gumingyuan', planKind('gs', period), days, fate)
    await write('ouyangwenjing', planKind('jt', period), days, fate)
  }

  // This week of all her colleagues who have a manager
  const ofWeek: Fate[] = ['passed', '优秀', 'summarised', 'passed', '合格', 'pending']
  for (const [place, dlm] of everybody.entries()) {
    if (dlm === 'wangfang' || departures[dlm] || !approversFor.gr(db, person(dlm).yhm).length) continue
    await write(dlm, planKind('gr', 'week'), 0, ofWeek[place % ofWeek.length])
  }
}
