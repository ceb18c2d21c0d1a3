import { getApprovers, setApprovers } from '../admin/approver-sets'
import { type DictionaryRow, name, type Removed } from '../admin/catalogue'
import type { StaffOption } from '../admin/staff'
import type { UnitRef } from '../admin/units'
import { picture, type PictureRow } from '../attachments/pictures'
import { actor, asks, key, keyList, month, optional, type Outcome, text, written } from '../operation'
import { asSeen, type RecordRow, type Resendable } from '../requests/request'

/** Where a branch company's costs are paid to: account, bank and payee. */
export interface CostAccount {
  zh: string
  khh: string
  skrxm: string
}

/** The account in words; `gap` follows each comma. */
export const accountLine = ({ zh, khh, skrxm }: CostAccount, gap = '') =>
  `账户：${zh},${gap}开户行：${khh},${gap}收款人姓名：${skrxm}`

/** What is wrong with an account, in the words of its form. The server takes no such fields. */
export function faultOfAccount({ zh, khh, skrxm }: CostAccount): string | undefined {
  if (!zh.trim()) return '请填写账户'
  if (!khh.trim()) return '请填写开户行'
  if (!skrxm.trim()) return '请填写收款人姓名'
}

/** The costs of one branch company in one month, as the query lists them. */
export interface CostSummary extends RecordRow {
  /** The same as `id` */
  ggid: string
  /** The branch company: its key, name and order */
  fgsid: string
  mc: string
  sx: number
  /** The month, "2026-03", and the same as numbers */
  riqi: string
  years: number
  months: number
  /** Number of documents, which lie in the folder `cbfj` / the month */
  fjcount: number
}

/** The same with how it stands, as its reviewer sees it. */
export interface CostStanding extends CostSummary, Resendable {
  /** Name of the branch company's head */
  fzrxm: string
  /** Submitted */
  tj: '0' | '1'
  /** The decisions of the reviewer and of the head: none yet, passed, returned */
  sp: '0' | '1' | '2'
  hq: '0' | '1' | '2'
  /** Paid, and signed back */
  sffk: '0' | '1'
  fkhq: '0' | '1'
  /** Why it went back to the clerk, and why the head returned it to the reviewer */
  thyy: string
  hqthyy: string
}

/** The same with what the payment needs. */
export interface CostRecord extends CostStanding, CostAccount {
  /** The voucher in the folder `cbfkfj` / 1, once it is paid */
  fkfj: string
}

/** A branch company whose costs are paid, under the key of its unit, with head, payment approver and payer. */
export interface CostBranch extends DictionaryRow, CostAccount {
  /** Each by id, name and unit */
  fzr: string
  xm: string
  bmmc: string
  fkspr: string
  fksprxm: string
  fksprbmmc: string
  fkr: string
  fkrxm: string
  fkrbmmc: string
}

/** A branch company with its entry clerk. */
export interface CostClerk extends DictionaryRow, StaffOption {}

/** A step on which a person of the branch company is needed: "lz" when he has left */
type Onward = Outcome<'lz'>
/** "lz": a chosen person has left; "br": he would decide on costs that he enters or has submitted */
type Appointed = Outcome<'cm' | 'lz' | 'br' | 'zj' | 'fzr'>

const reader = { yhm: key }
const readerOfMonth = { yhm: key, riqi: month }
const onRecord = { ggid: key, dlyhm: actor }
/** The month is that of the screen's filter; a record knows its own. */
const onListed = { ...onRecord, riqi: month }
/** The account line that the caller saw: "bg" when the account has changed since */
const forAccount = { zhxx: optional(text) }
const branchFields = { ...onRecord, zh: name, khh: name, skrxm: name, fzr: key, fkspr: key, fkr: key }

/** The monthly costs of the branch companies on their way from the clerk to the sign-back. */
export const costRecords = {
  /** The clerk's branch companies that have a record in the month, and all of them */
  cbcx: asks({ riqi: month }).gives<Pick<CostSummary, 'fgsid' | 'mc'>[]>(),
  cbfgscxyhm: asks(readerOfMonth).gives<DictionaryRow[]>(),
  /** Begins the month's record of each of these branch companies that has none */
  cbtjfgs: asks({ dlyhm: actor, riqi: month, xxstr: keyList }).gives<Outcome>(),
  cbcxyhm: asks(readerOfMonth).gives<CostRecord[]>(),
  tjsh: asks({ ...onListed, spr: key }).gives<Onward>(),
  /** "yk" once the reviewer has seen it */
  chtj: asks(onListed).gives<Outcome<'yk'>>(),
  cbdelete: asks(onRecord).gives<Outcome>(),

  cbspcx: asks(readerOfMonth).gives<CostStanding[]>(),
  shtg: asks({ ...onListed, ...asSeen }).gives<Onward | 'ygx'>(),
  shth: asks({ ...onListed, yj: written }).gives<Outcome>(),

  cbsphqcx: asks(readerOfMonth).gives<CostRecord[]>(),
  /** Fixes the account to which the record is paid */
  hqtg: asks({ ...onListed, ...asSeen, ...forAccount }).gives<Onward | 'ygx' | 'bg'>(),
  hqth: asks({ ...onListed, yj: written }).gives<Outcome>(),

  fkshwspcx: asks(reader).gives<CostRecord[]>(),
  fkshyspcx: asks(readerOfMonth).gives<CostRecord[]>(),
  fkshtg: asks({ ...onRecord, ...forAccount }).gives<Onward | 'bg'>(),

  fkwspcx: asks(reader).gives<CostRecord[]>(),
  fkyspcx: asks(readerOfMonth).gives<CostRecord[]>(),
  fkysphqcx: asks(readerOfMonth).gives<CostRecord[]>(),
  /** Records the payment with its voucher */
  fktg: asks({ ...onRecord, fjstr: picture, ...forAccount }).gives<Outcome<'bg'>>(),

  fkwhqcx: asks(reader).gives<CostRecord[]>(),
  fkyhqcx: asks(readerOfMonth).gives<CostRecord[]>(),
  hqtj: asks(onRecord).gives<Outcome>(),

  /** Everybody's records of the month, by a part of the branch company's name */
  cxcbcx: asks({ riqi: month, gjz: text }).gives<CostSummary[]>(),
  /** The documents of a record: to look at, and to change */
  cxfj: asks({ ggid: key }).gives<PictureRow[]>(),
  fjxgcx: asks({ ggid: key }).gives<PictureRow[]>(),
}

/** The branch companies with their people, and the reviewers. */
export const costSettings = {
  fgscx: asks({}).gives<CostBranch[]>(),
  /** The branch companies that are not among them yet */
  bffgscx: asks({}).gives<UnitRef[]>(),
  fgsadd: asks(branchFields).gives<Appointed>(),
  fgsupdate: asks(branchFields).gives<Appointed>(),
  fgsdelete: asks(onRecord).gives<Removed>(),

  lrrcx: asks({}).gives<CostClerk[]>(),
  /** Those of `fgscx` that have no clerk */
  bflrrcx: asks({}).gives<UnitRef[]>(),
  /** `fzr` is the clerk here. */
  lrzadd: asks({ ...onRecord, fzr: key }).gives<Appointed>(),
  lrzupdate: asks({ ...onRecord, fzr: key }).gives<Appointed>(),
  lrrdelete: asks(onRecord).gives<Outcome>(),

  getcbspr: getApprovers,
  setcbspr: setApprovers,
}

export const cbglx = { ...costRecords, ...costSettings }
