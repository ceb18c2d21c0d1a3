import { and, eq, inArray, type SQL, sql } from 'drizzle-orm'
import { isOfUnit, type PlanKind } from '../../wire/plans/kinds'
import { type AskedPeriod, meantBy } from '../../wire/plans/periods'
import { units } from '../families/people/units.schema'
import { pictureCount, pictureNames } from '../families/pictures/pictures'
import { listsOf } from '../families/road/lists'
import type { Call } from '../office/operations'
import { named } from '../office/people'
import { records, users } from '../office/schema'
import { approved, type PlanRoad, type Stage, summaryPictures } from './road'
import { plans } from './schema'

const flag = (condition: SQL) => sql<'0' | '1'>`iif(${condition}, '1', '0')`
const dayOf = (time: SQL) => sql<string>`substr(${time}, 1, 10)`
// The "+" keeps the database from going by the state, which nearly all plans share.
const isApproved = inArray(sql`+${records.state}`, approved)

const ofUnit = { bmid: plans.bmid, bmmc: sql<string>`(select bmmc from ${units} where ${units.bmid} = ${plans.bmid})` }

/** The lists of a kind of plan. Those of the approver and the query go by exactly the period that a plan is for. */
export function planLists(kind: PlanKind, road: PlanRoad) {
  const lists = listsOf(road, {
    jhbh: plans.id,
    round: records.round,
    yhm: plans.yhm,
    yhmxm: users.xm,
    ...(isOfUnit(kind) && ofUnit),
    riqi: plans.riqi,
    zc: plans.zc,
    nian: sql<number>`cast(substr(${records.riqi}, 1, 4) as integer)`,
    yue: sql<number>`cast(substr(${records.riqi}, 6) as integer)`,
    nrlx: plans.nrlx,
    nr: plans.nr,
    fjstr: pictureNames('jhfj'),
    wjcount: pictureCount('jhfj'),
    tj: flag(sql`${records.state} <> 'draft'`),
    tjrq: plans.tjrq,
    sp: flag(isApproved),
    sprxm: road.person('pending'),
    sprq: sql<string>`iif(${isApproved}, ${dayOf(road.doneAt('pending'))}, '')`,
    thyy: sql<string>`iif(${records.state} = 'returned', ${records.thyj}, '')`,
    zjtj: flag(sql`${plans.zjlx} <> ''`),
    zjlx: plans.zjlx,
    zjnr: plans.zjnr,
    fjzjstr: sql<string>`iif(${plans.zjlx} = '2', ${pictureNames(summaryPictures)}, '')`,
    zjrq: plans.zjrq,
    pjtj: road.byState<'0' | '1' | ''>({ graded: '1', ungraded: '' }, '0'),
    pjnr: plans.pjnr,
    // The grade is a plan's last step.
    pjrq: sql<string>`iif(${records.state} = 'graded', ${dayOf(sql`${records.moved}`)}, '')`,
  })

  function isFor(asked: AskedPeriod) {
    const { riqi, zc } = meantBy(kind, asked)
    return and(eq(plans.word, kind.word), eq(plans.riqi, riqi), eq(plans.zc, zc))
  }

  /** Everybody's passed plans of a period, under a condition on `plans` that their index answers by itself. */
  const query = <Asked extends AskedPeriod>(narrowed: (asked: Asked) => SQL) => ({
    may: { column: kind.query.lmid! },
    read(asked: Asked, { db }: Call) {
      const found = db
        .select({ id: plans.id })
        .from(plans)
        .where(and(isFor(asked), narrowed(asked)))
      return lists.select(db, and(inArray(records.id, found), isApproved))
    },
  })

  return {
    own: lists.own,
    waiting: lists.waiting,
    /** What an approver has seen to at a station */
    handled: (at: Stage) => ({
      may: { user: 'yhm' } as const,
      read: (asked: AskedPeriod & { yhm: string }, { db }: Call) =>
        lists.select(db, and(lists.handledBy(asked.yhm, at, 'passed'), isFor(asked))),
    }),
    byAuthor: query<AskedPeriod & { xm: string }>(
      ({ xm }) => sql`${plans.yhm} in (select ${users.yhm} from ${users} where ${named(xm)})`,
    ),
    byUnit: query<AskedPeriod & { bmmc: string }>(({ bmmc }) => sql`instr(${ofUnit.bmmc}, ${bmmc.trim()}) > 0`),
  }
}
