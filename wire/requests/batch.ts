import { actor, asks, key, keyOrNone, optional, type Outcome, text, wholeNumber, written } from '../operation'
import type { RecordRow, Resendable } from './request'

/** A record that comes with a batch of items: a claim, a purchase. */
export interface BatchRow extends RecordRow, Resendable {
  /** Names the batch; the same as `id` */
  pc: string
  /** Its pictures in the applicant's folder, joined by ",", and their number */
  fjstr: string
  wjcount: number
  /** The approver who was asked first */
  spr: string
}

/** An item of a batch: what it is, and its amount or quantity as a plain number ("30", "15.5"). */
export interface Item {
  ggid: string
  mc: string
  je: string
  /** Category, once the cashier has filed an expense under one */
  lbmc?: string
}

/** A typed number in hundredths, so that sums are exact: "15.5" is 1550. */
export function inHundredths(je: string): number {
  const [whole, decimals = ''] = je.split('.')
  return Number(whole + decimals.padEnd(2, '0'))
}

export const fromHundredths = (hundredths: number) => String(hundredths / 100)

export const totalOf = (items: Item[]) => fromHundredths(items.reduce((sum, { je }) => sum + inHundredths(je), 0))

/** What is wrong with an item, whose number is called `measure`. The server refuses the same. */
export function faultOfItem({ mc, je }: Pick<Item, 'mc' | 'je'>, measure = '金额'): string | undefined {
  if (!mc.trim()) return '请填写名称'
  if (!je) return `请填写${measure}`
  if (!/^(\d+\.?\d*|\.\d+)$/.test(je)) return `${measure}不是有效的数字`
  if (/\.\d{3}/.test(je)) return `${measure}最多两位小数`
  if (Number(je) >= 1e9) return `${measure}过大`
}

/** Whose items to list: those of a record, or with the empty `pc` the caller's that he has not sent yet. */
export const batchFields = { pc: keyOrNone, sqr: optional(key) }

/**
 * Adds an item, or changes the item `id`; answers "cg" and the key of its batch. "cm" when the batch has an item of
 * that name, unless `tms` says how many it has: the user has then seen them, and means one more.
 */
export const saveItem = asks({
  mc: written,
  je: text,
  id: keyOrNone,
  pc: keyOrNone,
  dlyhm: actor,
  tms: optional(wholeNumber),
}).gives<Outcome<'cm'> | `cg${string}`>()

export const removeItem = asks({ ggid: key, dlyhm: actor }).gives<Outcome>()

/** Deletes a record that was returned. */
export const removeBatch = asks({ pc: key, yhm: key }).gives<Outcome>()

/** Why a batch was not sent: it has no item; the approver is not among those offered any more */
export type NotSent = 'wsx' | 'wspr'
