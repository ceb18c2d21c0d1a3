import { and, type SQL, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import * as Column from '../../wire/office/columns'
import { lineBreak } from '../../wire/operation'
import { investorFields, type InvestorKey, type ProductKey } from '../../wire/products/fields'
import {
  type Condition,
  conditionsOf,
  type productQueries,
  type ProductQueryConditions,
  type Query,
} from '../../wire/products/query'
import { reviewedProducts } from '../families/products/products'
import { investors, products } from '../families/products/schema'
import { hasReviewedContract } from '../families/products/sight'
import type { Answered, Call } from '../office/operations'

/**
 * Days and choices match whole, texts in part, and numbers as numbers. Bounds are included, and an empty value lies
 * within none.
 */
function matches(column: SQLiteColumn, { field: { control }, bound }: Condition, typed: string): SQL {
  const compared = sql.raw(bound === 'lower' ? '>=' : bound === 'upper' ? '<=' : '=')
  if (control === 'day' || control === 'pick') return sql`(${column} <> '' and ${column} ${compared} ${typed})`

  // Amounts are typed freely. What counts is the number with which one begins: "1,000万元起".
  const number = Number.parseFloat(typed.replaceAll(',', ''))
  if (Number.isFinite(number) && (bound || control === 'number')) {
    const isNumber = sql`ltrim(${column}, ' .') glob '[0-9]*'`
    return sql`(${isNumber} and cast(replace(${column}, ',', '') as real) ${compared} ${number})`
  }
  if (bound) return sql`false`

  const text = control === 'long' ? sql`replace(${column}, ${lineBreak}, char(10))` : column
  return sql`instr(lower(${text}), lower(${typed})) > 0`
}

/** Condition on `products`: all that was filled in holds, and what concerns investors holds for one of them. */
export function meets(query: Query, typed: ProductQueryConditions): SQL | undefined {
  const ofProduct: SQL[] = []
  const ofInvestor: SQL[] = []
  for (const condition of conditionsOf[query]) {
    const { name, key } = condition
    const value = typed[name]?.trim()
    if (!value) continue
    if (key in investorFields) ofInvestor.push(matches(investors[key as InvestorKey], condition, value))
    else ofProduct.push(matches(products[key as ProductKey], condition, value))
  }
  if (!ofInvestor.length) return and(...ofProduct)
  const investor = and(sql`${investors.cpid} = ${products.cpid}`, ...ofInvestor)
  return and(...ofProduct, hasReviewedContract, sql`exists (select 1 from ${investors} where ${investor})`)
}

const answer = (query: Query) => ({
  may: { column: Column.productQuery },
  read: (typed: ProductQueryConditions, { office }: Call) => reviewedProducts(office, meets(query, typed)),
})

export const queryAnswers: Answered<typeof productQueries> = {
  sptgwdcxjbxx: answer('jbxx'),
  sptgwdcxfyxx: answer('fyxx'),
  sptgwdcxdsfxx: answer('dsfxx'),
  sptgwdcxzhxx: answer('zhxx'),
}
