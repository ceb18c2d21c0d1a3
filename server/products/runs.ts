import { and, desc, eq, gt, inArray, lt, notExists, or, type SQL, sql } from 'drizzle-orm'
import { alias, QueryBuilder } from 'drizzle-orm/sqlite-core'
import { eachOf, keysOf, type ProductKey, type Section, sections } from '../../wire/products/fields'
import { type Run, type StageRow, stages } from '../../wire/products/stages'
import { withSecrets } from '../families/products/products'
import { productRuns, products } from '../families/products/schema'
import { runKind } from '../families/products/sight'
import { listsOf } from '../families/road/lists'
import { Road } from '../families/road/road'
import type { Database } from '../office/database'
import type { Call } from '../office/operations'
import { present } from '../office/people'
import { refuse } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { columnRights, records, users } from '../office/schema'

const later = alias(productRuns, 'later')
const laterRecord = alias(records, 'later_record')

/** The runs of one stage through its two reviews. What the final reviewer objects to, the first approver returns. */
function runsOf(section: Section, lx: { own: string; first: string; final: string }) {
  const stage = stages[section]
  const road = new Road(
    runKind(section),
    productRuns,
    {
      draft: {},
      first: { duty: 'decide', lx: lx.first },
      final: {
        duty: 'decide',
        lx: lx.final,
        left: { first: '终审人已离职，请另选终审人', returned: '审批人已离职，请重新提交' },
      },
      objected: { duty: 'decide', lx: lx.first, says: '终审退回', personOf: 'first' },
      returned: { duty: 'answer', lx: lx.own, says: '已退回' },
      withdrawn: {},
      passed: { duty: 'see', lx: lx.own, says: '已通过' },
    },
    'returned',
  )
  type Station = keyof typeof road.stations

  const adviceAt = (station: Station) => sql`iif(${records.state} = ${station}, ${records.thyj}, '')`
  const run: Record<keyof Run, unknown> = {
    tj: road.byState({ first: '1', final: '1', objected: '1', passed: '1' }, '0'),
    sp1: road.byState({ final: '1', objected: '1', passed: '1', returned: '2' }, '0'),
    sp2: sql`case ${road.status('final')} when '已通过' then '1' when '已退回' then '2' else '0' end`,
    sqrxm: users.xm,
    spr1xm: road.person('first'),
    spr2xm: road.person('final'),
    thyy1: adviceAt('returned'),
    thyy2: adviceAt('objected'),
  }

  function valueOf(key: ProductKey) {
    if (!(stage.entered as readonly ProductKey[]).includes(key)) return products[key]
    // Two stages enter the settlement date: the product has the one that passed last.
    if (key === 'cpht_qssj') return sql`iif(${records.state} = 'passed', ${products[key]}, ${productRuns[key]})`
    return productRuns[key]
  }

  const lists = listsOf(
    road,
    {
      cpid: productRuns.cpid,
      round: records.round,
      ...Object.fromEntries(Object.entries(run).map(([name, value]) => [`d${stage.number}_${name}`, value])),
      ...eachOf(keysOf(...sections.slice(0, stage.number)), valueOf),
    },
    { table: products, on: eq(products.cpid, productRuns.cpid) },
  )

  const ofKind = eq(records.kind, road.kind)
  const standsAt = (...at: Station[]) => inArray(records.state, at)

  /** Condition: the run is the last word on its stage. One that has passed stands back while a change is about. */
  const isNewest = notExists(
    new QueryBuilder()
      .select({ id: later.id })
      .from(later)
      .crossJoin(laterRecord)
      .where(
        and(
          eq(later.cpid, productRuns.cpid),
          gt(later.id, productRuns.id),
          eq(laterRecord.id, later.id),
          eq(laterRecord.kind, road.kind),
        ),
      ),
  )

  /** Condition: its writer has left, or writes this stage no longer. Any of his colleagues can take it over. */
  const isOrphaned = () => sql`not exists (
    select 1 from ${columnRights} join ${users} on ${eq(users.yhm, columnRights.yhm)}
    where ${and(eq(columnRights.yhm, records.sqr), eq(columnRights.lmid, String(stage.writers)), present())})`

  const writes = ({ db, caller }: Call) => holdsColumn(db, caller.yhm, stage.writers)
  const ofProduct = (cpid: string) => and(eq(productRuns.cpid, cpid), sql`+${ofKind}`)

  /** The runs under a condition, the newest first. */
  const find = (db: Database, condition?: SQL) =>
    db
      .select({
        id: records.id,
        cpid: productRuns.cpid,
        name: productRuns.jbxx_cpmc,
        sqr: records.sqr,
        state: sql<Station>`${records.state}`,
        isOrphaned: isOrphaned().mapWith(Boolean),
      })
      .from(records)
      .innerJoin(productRuns, eq(productRuns.id, records.id))
      .where(condition)
      .orderBy(desc(records.id))
      .all()

  const newest = (db: Database, cpid: string) => find(db, ofProduct(cpid)).at(0)

  return {
    stage,
    road,
    lists,
    ofKind,
    standsAt,
    writes,
    find,
    newest,

    /** Condition: the runs before this one, of its product and stage */
    before: ({ id, cpid }: { id: string; cpid: string }) => and(ofProduct(cpid), lt(records.id, id)),

    /** Whether the caller may write this stage of the product: it is his, or nobody's. */
    isOpenTo(call: Call, cpid: string): boolean {
      const run = newest(call.db, cpid)
      return writes(call) && (!run || run.isOrphaned || run.sqr === call.caller.yhm)
    },

    /** Refuses with "spz" while the stage of the product is with its reviewers: each passes what he read. */
    notUnderReview(db: Database, cpid: string) {
      const run = newest(db, cpid)
      if (run && ['first', 'final', 'objected'].includes(run.state)) refuse('spz')
    },

    /**
     * A list of what lies with the writer, and of what he can take over, whatever its year. Who writes no longer keeps
     * only what waits for him.
     */
    inHand: (...at: Station[]) => ({
      may: { user: 'yhm' } as const,
      read(reader: { yhm: string; riqi?: string }, call: Call) {
        const own = and(eq(records.sqr, reader.yhm), lists.concerns(reader))
        const his = writes(call) ? or(own, isOrphaned()) : and(own, lists.waitsFor(reader.yhm, at))
        return lists.show(call, and(ofKind, standsAt(...at), his, isNewest))
      },
    }),

    /** A list of what has passed with a reviewer's consent. It shows the product as it is now, so it ends with his column. */
    passedBy(station: 'first' | 'final') {
      const column = station === 'first' ? stage.approvers : stage.reviewers
      const { may, read } = lists.his(({ yhm }) =>
        and(lists.handledBy(yhm, station, 'passed'), sql`+${standsAt('passed')}`, isNewest),
      )
      return {
        may,
        read: (reader: { yhm: string }, call: Call) =>
          holdsColumn(call.db, reader.yhm, column) ? read(reader, call) : [],
      }
    },
  }
}

export const runs = {
  elements: runsOf('elements', { own: 'wdcpxx', first: 'cpxxsp', final: 'cpxxsp2' }),
  contract: runsOf('contract', { own: 'wdhtxx', first: 'htxxsp', final: 'htxxsp2' }),
  account: runsOf('account', { own: 'wdzhxx', first: 'zhxxsp', final: 'zhxxsp2' }),
}

export type Runs = (typeof runs)[Section]

/** The list with the passwords of its rows opened. */
export const opened = <Fields, May>(list: { may: May; read: (fields: Fields, call: Call) => object[] }) => ({
  may: list.may,
  read: (fields: Fields, call: Call) =>
    list.read(fields, call).map((row) => withSecrets(row, (sealed) => call.office.secrets.open(sealed)) as StageRow),
})
