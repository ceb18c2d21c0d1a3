/*
 * Times the lists of cost records on five years of data, 200 branch companies with one record a
 * month each, 12,000 in all. fillCosts first works out in memory how far each record has come,
 * then derives its state, turns and pictures from that number and writes all of it in one
 * transaction. The same few employees hold the roles in the data and ask the questions.
 */
import { units } from '../families/people/units.schema'
import { pictures, recordPictures } from '../families/pictures/schema'
import { road, type Stage } from '../finance/cost-road'
import { costBranches, costRecords } from '../finance/costs.schema'
import type { Office } from '../office/office'
import { records, turns } from '../office/schema'
import { today } from '../office/time'
import { employeeAt, fillGroup, inserterFor } from './group'
import { openBench, type Question, timeAnswers } from './harness'

const branchCount = 200
const monthCount = 60

/** The hardest case: the same few people see to all branch companies. Their places in the group: */
const [query, clerk, reviewer, head, approver, payer] = [0, 1, 2, 3, 4, 5]
const idAt = (place: number) => employeeAt(place).yhm
/**
 * The order matters: a record with n steps done waits at way[n], and one with all six done has
 * left the road.
 */
const way: [Stage, number][] = [
  ['draft', clerk],
  ['review', reviewer],
  ['approval', head],
  ['paymentApproval', approver],
  ['payment', payer],
  ['signBack', clerk],
]

function monthBefore(months: number): string {
  const day = new Date()
  // The day is set to the 1st together with the month. Going back one month from 31 March would
  // otherwise land on 31 February and roll over into March.
  day.setMonth(day.getMonth() - months, 1)
  return today(day).slice(0, 7)
}

/** Each month's costs travel in the month after it. The last ones are still on their way. */
async function fillCosts(office: Office) {
  await fillGroup(office)
  const branches = Array.from({ length: branchCount }, (_, index) => String(3001 + index))
  const all = Array.from({ length: monthCount * branchCount }, (_, index) => {
    // The first 200 records are 60 months old, the last 200 one month.
    const age = monthCount - Math.floor(index / branchCount)
    // Older records have all six steps behind them. Those of last month are spread over the
    // stations by index % 6, so that each station has some waiting.
    const steps = age > 1 ? way.length : index % way.length
    const time = `${monthBefore(age - 1)}-01 09:00:00`
    return { id: String(index + 1), fgsid: branches[index % branchCount], riqi: monthBefore(age), steps, time }
  })
  const account = { zh: '1202021209900456781', khh: '工商银行杭州西湖支行', skrxm: '沐禾实业发展有限公司' }
  const people = { lrr: idAt(clerk), fzr: idAt(head), fkspr: idAt(approver), fkr: idAt(payer) }
  // Each record has three pages of cbfj. The fourth, cbfkfj, is added from five steps on, when the
  // payment is done.
  const papers = all.flatMap(({ id, riqi, time, steps }) =>
    (['cbfj', 'cbfj', 'cbfj', 'cbfkfj'] as const)
      .slice(0, steps > 4 ? 4 : 3)
      .map((mlstr, page) => ({ record: id, mlstr, fj: `${id}-${page}.jpg`, subFolder: riqi, rqsj: time })),
  )

  office.db.transaction(() => {
    const insert = inserterFor(office.db)
    insert(
      units,
      branches.map((bmid) => ({ bmid, bmmc: `第${bmid}分公司`, bmlx: '公司下分公司' as const, sjid: '1001' })),
    )
    insert(
      costBranches,
      branches.map((ggid) => ({ ggid, ...account, ...people })),
    )
    insert(
      records,
      all.map(({ id, riqi, steps, time }) => {
        // Six steps point past the end of way, which makes the record signedBack.
        const state = way[steps]?.[0] ?? 'signedBack'
        return { id, kind: road.kind, sqr: people.lrr, riqi, state, filed: time, moved: time }
      }),
    )
    insert(
      costRecords,
      all.map(({ id, fgsid, riqi }) => ({ id, fgsid, riqi, ...account })),
    )
    // Each record gets a turn for every step done and an open one for the station where it waits.
    // With two steps, draft and review have passed and approval is open; with six, the slice ends
    // at way's last entry and no turn is open.
    insert(
      turns,
      all.flatMap(({ id, steps, time }) =>
        way.slice(0, steps + 1).map(([station, place], step) => ({
          record: id,
          round: 0,
          station,
          lx: road.stations[station].lx!,
          yhm: idAt(place),
          since: time,
          ...(step < steps ? { outcome: 'passed' as const, done: time } : { outcome: null, done: null }),
        })),
      ),
    )
    // The record is taken out of the picture's row, as recordPictures below holds that tie.
    insert(
      pictures,
      papers.map(({ record, ...picture }) => ({ ...picture, yhm: people.lrr })),
    )
    insert(
      recordPictures,
      papers.map(({ record, mlstr, fj }) => ({ record, mlstr, fj })),
    )
  })
}

/** The lists of cost records, in any month of five years. */
export async function costs() {
  const { port, phones } = await openBench(fillCosts)
  // Successive questions go back month by month from the present one and start again after 60.
  // Each list is asked for by the employee who held that role when the data was filled in.
  const list =
    (czbz: string, place: number): Question =>
    (time) => [phones[place], 'cw/cbglx', { czbz, yhm: idAt(place), riqi: monthBefore(time % monthCount), gjz: '' }]
  await timeAnswers(`Costs of ${branchCount} branch companies in ${monthCount} months`, port, {
    'the clerk’s month': list('cbcxyhm', clerk),
    'his branch companies that have a record': list('cbcx', clerk),
    'the reviewer’s month': list('cbspcx', reviewer),
    'the head’s month': list('cbsphqcx', head),
    'payments that wait for approval': list('fkshwspcx', approver),
    'approved payments': list('fkshyspcx', approver),
    'the payer’s signed-back payments': list('fkysphqcx', payer),
    'the clerk’s signed-back payments': list('fkyhqcx', clerk),
    'the query': list('cxcbcx', query),
  })
}
