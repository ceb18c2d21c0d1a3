/*
 * Builds the lists of cost records that clerks, reviewers, heads, payment approvers, payers and
 * holders of the query column read. Small SQL helpers turn a record's state into flags and pick
 * its account and names; three column sets of growing width are made from them. costLists then
 * joins a column set with a condition on who may see which record. The stations and their groups
 * come from the road, so a new station there has to be placed in the conditions here as well.
 */
import { and, asc, desc, eq, inArray, or, type SQL, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { CostStanding, costRecords as operations } from '../../wire/finance/costs'
import * as Column from '../../wire/office/columns'
import { units } from '../families/people/units.schema'
import { pictureCount, pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import type { Answered } from '../office/operations'
import { nameOf } from '../office/people'
import { records } from '../office/schema'
import { approved, paid, road, type Stage, withClerk } from './cost-road'
import { costBranches as branches, costRecords as costs } from './costs.schema'

export const queryColumn = Column.costQuery

const ofUnit = <T>(column: SQLiteColumn) =>
  sql<T>`(select ${column} from ${units} where ${eq(units.bmid, costs.fgsid)})`
const ofBranch = (column: SQLiteColumn) =>
  sql`(select ${column} from ${branches} where ${eq(branches.ggid, costs.fgsid)})`
const standsAt = (...at: Stage[]) => inArray(records.state, at)

/**
 * The month is text with the year first: '2024-03' gives years 2024 and months 3, the cast
 * dropping the leading zero.
 */
const summary = {
  ggid: costs.id,
  fgsid: costs.fgsid,
  mc: ofUnit<string>(units.bmmc),
  sx: ofUnit<number>(units.bmsx),
  riqi: costs.riqi,
  years: sql<number>`cast(substr(${costs.riqi}, 1, 4) as integer)`,
  months: sql<number>`cast(substr(${costs.riqi}, 6) as integer)`,
  fjcount: pictureCount('cbfj'),
}

const reviewed: Stage[] = ['approval', ...approved]
/**
 * The head's return has no station of its own: the record goes back to "review", and advice that
 * is not empty tells it from one that waits there for the first time.
 */
const returnedByHead = and(standsAt('review'), sql`${road.advice()} != ''`)!
const flag = (condition: SQL) => sql<'0' | '1'>`iif(${condition}, '1', '0')`
/**
 * The return is asked first and wins: '2' for returned, '1' for passed, '0' for undecided.
 */
const decision = (passed: SQL, returned: SQL) => sql<CostStanding['sp']>`iif(${returned}, '2', ${flag(passed)})`
const adviceIf = (returned: SQL) => sql<string>`iif(${returned}, ${records.thyj}, '')`

/**
 * At "approval" a record shows tj '1', sp '1' and hq '0'. Sent back by the head it shows tj '1',
 * sp '0' and hq '2', and his advice stands in hqthyy.
 */
const standing = {
  ...summary,
  round: records.round,
  // A record keeps the name of the head who had it.
  fzrxm: sql<string>`iif(${standsAt(...reviewed)}, ${road.person('approval')}, ${nameOf(ofBranch(branches.fzr))})`,
  tj: flag(sql`not ${standsAt(...withClerk)}`),
  sp: decision(standsAt(...reviewed), standsAt('returned')),
  hq: decision(standsAt(...approved), returnedByHead),
  sffk: flag(standsAt(...paid)),
  fkhq: flag(standsAt('signedBack')),
  thyy: adviceIf(standsAt('returned')),
  hqthyy: adviceIf(returnedByHead),
}

/**
 * Until the head has passed the record, the branch company's present account is shown; from then
 * on the one kept in the record, so later settings do not alter what he approved.
 */
const account = (part: 'zh' | 'khh' | 'skrxm') =>
  sql<string>`iif(${standsAt(...approved)}, ${costs[part]}, ${ofBranch(branches[part])})`

const query = listsOf(road, summary)
const reviewer = listsOf(road, standing)
const lists = listsOf(road, {
  ...standing,
  zh: account('zh'),
  khh: account('khh'),
  skrxm: account('skrxm'),
  fkfj: pictureNames('cbfkfj'),
})

/**
 * Newest month first, then the order of the units; the id settles ties, so that the order stays
 * the same from one reading to the next.
 */
const byMonthAndBranch = [desc(costs.riqi), asc(summary.sx), asc(costs.fgsid)]

/** Condition: the record waits for the person at the station, or he has passed it there and it has gone on. */
const waitsOrPassed = (yhm: string, at: Stage, onward: Stage[]) =>
  or(lists.waitsFor(yhm, at), and(lists.handledBy(yhm, at, 'passed'), standsAt(...onward)))

/** Condition: the record is of a branch company of the clerk, or he entered it while that was so. */
function ofClerk(yhm: string) {
  // A subquery, since one clerk may have several branch companies, or none, in which case it
  // matches nothing.
  const his = sql`(select ${branches.ggid} from ${branches} where ${eq(branches.lrr, yhm)})`
  // The records table serves other roads too, claims among them, hence the condition on the kind.
  return and(eq(records.kind, road.kind), or(eq(records.sqr, yhm), inArray(costs.fgsid, his)))
}

/** The lists of cost records that each of their people reads. */
export const costLists = {
  cbcxyhm: lists.his(({ yhm }) => ofClerk(yhm), byMonthAndBranch),
  cbspcx: reviewer.his(({ yhm }) => waitsOrPassed(yhm, 'review', reviewed), byMonthAndBranch),
  cbsphqcx: lists.his(({ yhm }) => waitsOrPassed(yhm, 'approval', approved), byMonthAndBranch),
  fkshwspcx: lists.waiting('paymentApproval'),
  fkshyspcx: lists.handled('paymentApproval', 'passed', ['payment', ...paid]),
  fkwspcx: lists.waiting('payment'),
  fkyspcx: lists.handled('payment', 'passed', 'signBack'),
  fkysphqcx: lists.handled('payment', 'passed', 'signedBack'),
  fkwhqcx: lists.waiting('signBack'),
  fkyhqcx: lists.handled('signBack', 'passed'),
  cxcbcx: {
    may: { column: queryColumn },
    read({ riqi, gjz }, { db }) {
      // An empty search word finds every name, because instr gives 1 for an empty string. Signs
      // such as % have no special meaning here, as they would with LIKE.
      const named = sql`instr(${summary.mc}, ${gjz.trim()}) > 0`
      return query.select(db, and(eq(records.kind, road.kind), eq(records.riqi, riqi), named), byMonthAndBranch)
    },
  },
} satisfies Partial<Answered<typeof operations>>
