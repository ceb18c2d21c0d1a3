import { asks, key, longestText, optional, upTo } from '../operation'
import { eachOf, investorFields, type InvestorKey, type ProductField, productFields, type ProductKey } from './fields'
import type { Listed } from './sight'

type Asked = ProductKey | InvestorKey

/** "cx" and the key of a field; for its two bounds with 1 and 2 behind it */
export type ConditionName = `cx${Asked}${'' | 1 | 2}`

/** What was typed or chosen. An empty or missing condition holds for every product. */
export type ProductQueryConditions = Partial<Record<ConditionName, string>>

export interface Condition {
  name: ConditionName
  key: Asked
  field: ProductField
  bound?: 'lower' | 'upper'
}

const fields = Object.entries({ ...productFields, ...investorFields }) as [Asked, ProductField][]

const ofGroup = (group: number) =>
  fields
    .filter(([, { condition }]) => condition?.group === group)
    .sort(([, a], [, b]) => a.condition!.place - b.condition!.place)
    .flatMap(([key, field]): Condition[] =>
      field.condition!.bounds
        ? [
            { name: `cx${key}1`, key, field, bound: 'lower' },
            { name: `cx${key}2`, key, field, bound: 'upper' },
          ]
        : [{ name: `cx${key}`, key, field }],
    )

/** The conditions of the four queries: on basic facts, fees, third parties, and all of them together. */
export const conditionsOf = {
  jbxx: ofGroup(1),
  fyxx: ofGroup(2),
  dsfxx: ofGroup(3),
  zhxx: [1, 2, 3].flatMap(ofGroup),
}
export type Query = keyof typeof conditionsOf

const typed = optional(upTo(longestText))

function query(of: Query) {
  const names = conditionsOf[of].map(({ name }) => name)
  return asks({ yhm: key, ...eachOf(names, () => typed) }).gives<Listed[]>()
}

export const productQueries = {
  sptgwdcxjbxx: query('jbxx'),
  sptgwdcxfyxx: query('fyxx'),
  sptgwdcxdsfxx: query('dsfxx'),
  sptgwdcxzhxx: query('zhxx'),
}
