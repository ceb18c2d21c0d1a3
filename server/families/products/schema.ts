import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { eachOf, investorKeys, productKeys } from '../../../wire/products/fields'
import { key } from '../../office/columns'
import { recordKey } from '../road/road'

const textsOf = <K extends string>(keys: K[]) => eachOf(keys, () => text().notNull().default(''))

/**
 * Each product as it was last reviewed: a stage's fields are empty until it has passed, and a change that still
 * waits lies in its run alone. A product of which something has passed is never deleted.
 */
export const products = sqliteTable('products', {
  cpid: key().primaryKey(),
  /** How many of its three stages have passed. At 0 it is nothing but a key, and no reader knows of it. */
  stagesPassed: integer().notNull().default(0),
  /** When it was first saved or sent: "2026-03-09 08:30:00" */
  filed: text().notNull(),
  ...textsOf(productKeys),
})

/**
 * One stage of a product on its way through the two reviews, with the fields of that stage. A product has two runs
 * of a stage at most: the one that passed last, and a change of it.
 */
export const productRuns = sqliteTable(
  'product_runs',
  {
    id: recordKey(),
    cpid: key()
      .notNull()
      .references(() => products.cpid),
    ...textsOf(productKeys),
  },
  (t) => [index('runs_of_product').on(t.cpid)],
)

/** Investors belong to the product, not to a run of its contract. */
export const investors = sqliteTable(
  'investors',
  {
    /** The database gives none a second time, so a repeated deletion can't hit the next investor. */
    ggid: integer().primaryKey({ autoIncrement: true }),
    cpid: key()
      .notNull()
      .references(() => products.cpid),
    ...textsOf(investorKeys),
  },
  (t) => [index('investors_of_product').on(t.cpid, t.tzzmc)],
)
