import { actor, asks, key, matching, type Outcome, text } from '../operation'
import type { WithPassword } from './accounts'
import { catalogueOf, type DictionaryRow, name, type Removed } from './catalogue'

export interface CustomerAccount {
  /** The same as `yhm` */
  id: string
  yhm: string
  /** Login name and customer number */
  dlm: string
  khbh: string
  xm: string
  /** Key and name of his level, empty texts when he has none */
  jblb: string
  jbmc: string
}

/** How many digits a customer number may have */
export const longestNumber = 30
const customerNumber = matching(new RegExp(`^[1-9]\\d{0,${longestNumber - 1}}$`))

/** What is wrong with the form of a customer, in the words that its user is told. The server refuses the same. */
export function faultOfCustomer(form: Record<'dlm' | 'khbh' | 'xm' | 'khjb', string>): string | undefined {
  if (!form.dlm.trim()) return '请填写登录名'
  if (!form.khbh.trim()) return '请填写客户编号'
  if (!form.xm.trim()) return '请填写姓名'
  if (!customerNumber.accepts(form.khbh)) return '客户编号请输入数字'
  if (!form.khjb) return '请选择级别'
}

const customer = { dlm: name, khbh: customerNumber, xm: name, khjb: key, dlyhm: actor }

/** The login name is taken, the customer number is taken, the level is gone */
type Refused = 'cm' | 'khbhcm' | 'bd'

/** The accounts of customers, a part of the staff endpoint. */
export const customerAccounts = {
  /** The customers whose name, number or login name holds the keyword */
  allygcxunikh: asks({ gjz: text }).gives<CustomerAccount[]>(),
  khyhmcx: asks({ yhm: key }).gives<CustomerAccount[]>(),
  /** The levels, which are the customer categories */
  khjbcx: asks({}).gives<DictionaryRow[]>(),
  addkh: asks(customer).gives<WithPassword<Refused>>(),
  updatekh: asks({ ...customer, yhm: key }).gives<Outcome<Refused>>(),
  deletekh: asks({ dyhm: key, yhm: actor }).gives<Removed>(),
  hfmmkh: asks({ yhm: key, dlyhm: actor }).gives<WithPassword>(),
}

export interface CustomerCategory extends DictionaryRow {
  /** How many customers are in it */
  lbcount: number
}

export const khlbglx = catalogueOf<CustomerCategory>()
