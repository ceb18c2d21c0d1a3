/*
 * Measures the lists of week plans over a year of them, 52 weeks with 5,000 plans each. fillPlans
 * writes week after week in one transaction, each plan with its record and its turns, and
 * weekPlans then times the lists beside their bare floor. Both take their periods from weeksAgo,
 * so a question about an age asks for the very week that was filled for it.
 */
import { planKind } from '../../wire/plans/kinds'
import { periodOn } from '../../wire/plans/periods'
import { groupUnit } from '../families/people/units'
import type { Office } from '../office/office'
import { records, turns } from '../office/schema'
import { timestamp } from '../office/time'
import { plans } from '../plans/schema'
import { timeLists } from './floor'
import { departments, employeeAt, fillGroup, inserterFor } from './group'
import { openBench, type Question } from './harness'

const kind = planKind('gr', 'week')
const people = Array.from({ length: 5000 }, (_, index) => employeeAt(index))
/**
 * The lx of a turn tells whose it is: the writing one for turns that go back to the author, the
 * approval one for those of his manager.
 */
const [author, approver] = [kind.writing.lx!, kind.approval.lx!]

/**
 * The sentence has 21 signs, so ten of them make 210, cut to exactly 200. The summary below is cut
 * from 105 to 100 in the same way.
 */
const nr = '完成项目的尽职调查报告，走访两家已投企业。'.repeat(10).slice(0, 200)
const zjnr = '各项工作基本按计划完成，其余顺延到下一周。'.repeat(5).slice(0, 100)

function weeksAgo(age: number) {
  const day = new Date()
  // A day below 1 rolls back into the months before, so any age works.
  day.setDate(day.getDate() - 7 * age)
  const time = timestamp(day)
  return { time, day: time.slice(0, 10), period: periodOn(kind, time.slice(0, 10)) }
}

/** Everybody has written a plan in each of the last weeks. His manager has graded all but this week's. */
export async function fillPlans(office: Office, weeks = 52) {
  await fillGroup(office, people.length)
  const insert = inserterFor(office.db)
  office.db.transaction(() => {
    // The oldest week comes first, so ids grow with time and no two weeks share one: of 52 weeks,
    // age 51 gets 5,000 to 9,999 and age 0 ends at 264,999.
    for (let age = weeks - 1; age >= 0; age--) {
      const { time, day, period } = weeksAgo(age)
      // The manager is the next employee within the first 280, so nobody grades himself: place 5
      // has manager 6, and place 279 has manager 0. The first employee thus gets 17 plans a week,
      // those of 279, 559 and so on.
      const written = people.map(({ yhm }, place) => ({
        id: String((weeks - age) * people.length + place),
        yhm,
        // The first ones manage a department each, and one another.
        manager: people[(place + 1) % departments.length].yhm,
      }))
      const common = {
        kind: kind.word,
        riqi: period.riqi,
        state: age ? 'graded' : 'summarised',
        filed: time,
        moved: time,
      }
      const contents = { word: kind.word, ...period, bmid: groupUnit.bmid, nrlx: '文字' as const, nr, tjrq: day }
      const summary = { zjlx: '1' as const, zjnr, zjrq: day, pjnr: age ? ('良好' as const) : ('' as const) }
      // An outcome of null leaves done null as well, which marks the turn as still waiting.
      const turn = (record: string, station: string, lx: string, yhm: string, outcome: 'passed' | 'seen' | null) => {
        return { record, round: 0, station, lx, yhm, outcome, since: time, shown: time, done: outcome && time }
      }
      insert(
        records,
        written.map(({ id, yhm }) => ({ id, sqr: yhm, ...common })),
      )
      insert(
        plans,
        written.map(({ id, yhm }) => ({ id, yhm, ...contents, ...summary })),
      )
      // A plan of a past week has four turns, all done. One of this week has three, the last of
      // which waits for the manager's grade, so the week adds 15,000 rows instead of 20,000.
      insert(
        turns,
        written.flatMap(({ id, yhm, manager }) => [
          turn(id, 'pending', approver, manager, 'passed'),
          turn(id, 'passed', author, yhm, 'seen'),
          turn(id, 'summarised', approver, manager, age ? 'passed' : null),
          ...(age ? [turn(id, 'graded', author, yhm, 'seen')] : []),
        ]),
      )
    }
  })
}

/** The lists of week plans. The first employee holds the query, and manages a department. */
export async function weekPlans() {
  const bench = await openBench(fillPlans)
  const [reader] = bench.phones
  const list =
    (czbz: string, age: number, xm = ''): Question =>
    () => [reader, kind.endpoint, { czbz, yhm: reader.yhm, xm, ...weeksAgo(age).period }]
  // The age follows the filling: only this week has plans that wait for a grade, and graded ones
  // begin with the week before, hence 0 for the former and 1 for the latter.
  await timeLists(`A year of week plans of ${people.length} people`, bench, {
    'an author’s passed plans of this month': list('zjhshtgcx', 0),
    'those of half a year ago': list('zjhshtgcx', 26),
    'what waits for an approver’s grade': list('sprwpjcx', 0),
    'what he passed for a week': list('sprsptgcx', 1),
    'what he graded for a week': list('sprspytgcx', 1),
    'the query for a name': list('allsptgcx', 1, people[123].xm),
    'everybody’s plans of a week': list('allsptgcx', 1),
  })
}
