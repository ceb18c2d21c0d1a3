// Who sees what of a product. Whatever sends a reader a part of its record asks here first.

import { and, eq, gte, lte, sql } from 'drizzle-orm'
import * as Column from '../../../wire/office/columns'
import { type Content, sectionsIn, sumOf } from '../../../wire/products/access'
import { type InvestorRow, type Section, sections } from '../../../wire/products/fields'
import { stages } from '../../../wire/products/stages'
import type { Database } from '../../office/database'
import { isPresent } from '../../office/people'
import { holdsColumn } from '../../office/rights'
import { records, turns } from '../../office/schema'
import { timestamp } from '../../office/time'
import { grants } from '../people/grants'
import { investorsOf, productRefs } from './products'
import { productRuns, products } from './schema'
import { accessRequests, viewingRights } from './sight.schema'

/** The names of the roads: that of the requests for access, and those of the stages */
export const accessKind = 'product-access'
export const runKind = (section: Section) => `product-${section}`

export const isReviewedProduct = (db: Database, cpid: string) => productRefs(db, eq(products.cpid, cpid)).length > 0

/** Condition. Investors are entered before the contract is reviewed, and until then readers know of none. */
export const hasReviewedContract = gte(products.stagesPassed, sections.indexOf('contract') + 1)

export const viewers = grants(viewingRights, isReviewedProduct)

/** The products that the user's passed requests open to him in this hour, each with what they add up to. */
export function grantedNow(db: Database, yhm: string): Map<string, Content> {
  const hour = `${timestamp().slice(0, 13)}:00`
  const requests = db
    .select({ cpid: accessRequests.cpid, nr: accessRequests.nr })
    .from(records)
    .innerJoin(accessRequests, eq(accessRequests.id, records.id))
    .where(
      and(
        eq(records.sqr, yhm),
        eq(records.kind, accessKind),
        eq(records.state, 'passed'),
        lte(accessRequests.ksrq, hour),
        gte(accessRequests.jsrq, hour),
      ),
    )
    .all()
  const granted = new Map<string, Content>()
  for (const { cpid, nr } of requests) granted.set(cpid, sumOf([granted.get(cpid) ?? nr, nr]))
  return granted
}

/**
 * The sections up to the furthest stage that the user works on: he wrote or reviewed a run of it, or can take over
 * one whose writer no longer writes. Without any column of the stage, only while a run is on its way.
 */
function sectionsAtWork(db: Database, yhm: string, cpid: string): Section[] {
  const hisTurn = and(eq(turns.record, records.id), eq(sql`+${turns.yhm}`, Number(yhm)))
  const runs = db
    .select({
      kind: records.kind,
      sqr: records.sqr,
      state: records.state,
      hadTurn: sql`exists (select 1 from ${turns} where ${hisTurn})`,
    })
    .from(productRuns)
    .innerJoin(records, eq(records.id, productRuns.id))
    .where(eq(productRuns.cpid, cpid))
    .all()
  const furthest = sections.findLastIndex((section) => {
    const { writers, approvers, reviewers } = stages[section]
    const writes = (person: string) => isPresent(db, person) && holdsColumn(db, person, writers)
    return runs
      .filter(({ kind }) => kind === runKind(section))
      .filter(
        ({ state }) =>
          !['passed', 'withdrawn'].includes(state) || holdsColumn(db, yhm, [writers, approvers, reviewers]),
      )
      .some(({ sqr, hadTurn }) => sqr === yhm || hadTurn || (writes(yhm) && !writes(sqr)))
  })
  return sections.slice(0, furthest + 1)
}

/**
 * Whether the product's viewing right, or a grant of this hour, opens its contract to the user. Only these two lead
 * on to its folders in the archive, which are then read whole: anybody else needs the grant of each file.
 */
export function isContractOpenTo(db: Database, yhm: string, cpid: string): boolean {
  if (viewers.holds(db, yhm, cpid)) return true
  const content = grantedNow(db, yhm).get(cpid)
  return !!content && sectionsIn(content).includes('contract')
}

/** The investors that the user sees: all of them where he works on the contract, else those of a reviewed one. */
export function investorsSeenBy(db: Database, yhm: string, cpid: string): InvestorRow[] {
  if (sectionsAtWork(db, yhm, cpid).includes('contract')) return investorsOf(db, cpid)
  const reads = isContractOpenTo(db, yhm, cpid) || holdsColumn(db, yhm, Column.productQuery)
  if (!reads || !productRefs(db, and(eq(products.cpid, cpid), hasReviewedContract)).length) return []
  return investorsOf(db, cpid).map((investor) => ({ ...investor, tzzzhao: '' }))
}
