import { actor, asks, matching, optional, type Outcome, remark, text } from '../operation'

/** How many items of one kind wait for a user. */
export interface CountRow {
  /** Type code of the kind */
  lx: string
  spcount: number
}

/** A count with its name and the place where the items are handled. */
export interface TodoRow extends CountRow {
  yhm: string
  mc: string
  /** Screen, and tab home, below the folder of pages */
  ym: string
  ymtab: string
}

export interface Message {
  nr: string
}

export interface UpdateOffer {
  /** "1" when an update is due */
  cg: '0' | '1'
  /** File name of the update package */
  wjm: string
}

/** Why a password was not looked at: the office is busy, or so many seconds must pass after too many wrong ones. */
export type Braked = 'FM' | `PF:${number}`

/** Signing in, and what a signed-in phone keeps asking. */
export const yhx = {
  /**
   * "TT" and one more character, then user key, user id, name and user type joined by "a,a";
   * or "WH" maintenance, "FF" not allowed, "LZ" has left, `Braked`; anything else: wrong name or password.
   * `mark` is a secret by which the office knows a phone again, so that others' guesses don't hold its user up.
   */
  yhmlogin: asks({ yhm: text, mm: text, cid: remark, mark: optional(matching(/^[0-9a-f]{32}$/)) }).gives<string>(),
  /** Signs out. */
  yhmzx: asks({ dlyhm: actor }).gives<Outcome>(),
  getappbanben: asks({ ver: text }).gives<UpdateOffer[]>(),
  loginyhmxxts: asks({ dlyhm: actor }).gives<Message[]>(),
  /** "dl" when the user has signed in on another phone, "sx" when the sign-in has ended in any other way */
  ygyjdl: asks({ dlyhm: text }).gives<'dl' | 'sx' | ''>(),
  yhmdbsycount: asks({ dlyhm: actor }).gives<number>(),
  yhmdbsycx: asks({ dlyhm: actor }).gives<TodoRow[]>(),
}
