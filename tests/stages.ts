// What is sent to take a product through its stages.

import { eachOf, productFields, productKeys, type ProductKey, type Section } from '../wire/products/fields'
import { stages } from '../wire/products/stages'
import type { Client } from './office'

export type Values = Partial<Record<ProductKey, string>>

const blank = eachOf(productKeys, (key) => productFields[key].options?.[0] ?? '')

/** The form of any stage, with the fields empty that are not given. */
export const formOf = (writer: Client, spr: Client, values: Values) => ({
  ...blank,
  ...values,
  sqr: writer.key,
  spr: spr.yhm,
})

/** Sends a stage of the product `cpid` to its first approver; without a key, the elements of a new product. */
export function sendStage(writer: Client, spr: Client, section: Section, cpid: string, values: Values = {}) {
  const form = { ...formOf(writer, spr, values), cpid }
  if (section === 'contract') return writer.call('wd/htglx', 'htxxtj', form)
  if (section === 'account') return writer.call('wd/zhglx', 'zhxxtj', form)
  return writer.call('wd/cpglx', cpid ? 'cpxxxg' : 'cpxxtj', form)
}

/** Takes the run that was sent last to the first approver through both reviews, and returns its product's key. */
export async function passStage(first: Client, final: Client, section: Section): Promise<string> {
  const { endpoint } = stages[section]
  const { id, cpid } = (await first.call(endpoint, 'spr1wspcx', { yhm: first.yhm })).at(-1)!
  await first.call(endpoint, 'sp1tg', { id, dlyhm: first.key, spr: final.yhm })
  await final.call(endpoint, 'sp2tg', { id, dlyhm: final.key })
  return cpid
}
