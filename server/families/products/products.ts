import { and, asc, desc, eq, gt, type SQL, sql } from 'drizzle-orm'
import {
  eachOf,
  investorKeys,
  type InvestorRow,
  productKeys,
  type ProductRef,
  secretKeys,
} from '../../../wire/products/fields'
import type { Listed } from '../../../wire/products/sight'
import type { Database } from '../../office/database'
import type { Office } from '../../office/office'
import { investors, productRuns, products } from './schema'

/** Condition: the product's elements have passed. Readers, pickers and boards know no others. */
export const isReviewed = gt(products.stagesPassed, 0)

/** Key and present name of the reviewed products under a condition, the newest first. */
export function productRefs(db: Database, condition?: SQL): ProductRef[] {
  return db
    .select({ cpid: products.cpid, jbxx_cpmc: products.jbxx_cpmc })
    .from(products)
    .where(and(isReviewed, condition))
    .orderBy(desc(products.cpid))
    .all()
}

const years = sql<string>`substr(coalesce(nullif(${products.zhqr_cpclrq}, ''), ${products.filed}), 1, 4)`

/** The whole records of the reviewed products under a condition on `products`, the newest first. */
export function reviewedProducts(office: Office, condition?: SQL): Listed[] {
  return office.db
    .select({ cpid: products.cpid, years, ...eachOf(productKeys, (key) => products[key]) })
    .from(products)
    .where(and(isReviewed, condition))
    .orderBy(desc(products.cpid))
    .all()
    .map((record) => withSecrets(record, (sealed) => office.secrets.open(sealed)))
}

/** Changes the passwords among the values, in place: to seal them for the database, or to open them. */
export function withSecrets<V extends object>(values: V, change: (secret: string) => string): V {
  const texts = values as Record<string, string | undefined>
  for (const key of secretKeys) if (texts[key]) texts[key] = change(texts[key])
  return values
}

export const sealedColumns = secretKeys.flatMap((key) => [products[key], productRuns[key]])

/** A product's investors, in the order in which they were entered. */
export function investorsOf(db: Database, cpid: string): InvestorRow[] {
  return db
    .select({
      ggid: sql<string>`cast(${investors.ggid} as text)`,
      cpid: investors.cpid,
      ...eachOf(investorKeys, (key) => investors[key]),
    })
    .from(investors)
    .where(eq(investors.cpid, cpid))
    .orderBy(asc(investors.ggid))
    .all()
}
