import { type StaffOption, ygglx } from '../admin/staff'
import { actor, asks, key, keyList } from '../operation'
import type { Content } from './access'
import type { InvestorRow, ProductPart, ProductRecord, ProductRef } from './fields'

/** A product in a reader's list. `years` is the year in which it was founded, or else first filed. */
export type Listed<Product extends ProductRef = ProductRecord> = Product & { years: string }

/** A product with the sections that a user's passed requests open to him now */
export type GrantedProduct = Listed<ProductPart> & { nr: Content }

export const grantedProducts = {
  sptgwdrqcx: asks({ yhm: key }).gives<GrantedProduct[]>(),
}

export const productViews = {
  /** What his requests for the product add up to at this moment: one row, or none */
  ckqxnrcx: asks({ cpid: key, yhm: key }).gives<{ nr: Content }[]>(),
  /** The products whose viewing right he holds, with `htfj` empty */
  sptgwdcx: asks({ yhm: key }).gives<Listed[]>(),
  /** The investors of the product `pc`: none for who doesn't see its contract, and `tzzzhao` empty for mere readers */
  tzzxxcxall: asks({ pc: key }).gives<InvestorRow[]>(),
}

/** Who holds a product's viewing right. `lmid` is the product's key. */
export const viewingRights = {
  getallcpmc: asks({}).gives<(ProductRef & { yhmcount: number })[]>(),
  getqxyhbycpid: asks({ lmid: key }).gives<StaffOption[]>(),
  allygcxuniorderxm: ygglx.allygcxuniorderxm,
  /** Answers how many hold it now. */
  setcpyhmqx: asks({ dlyhm: actor, lmid: key, yhmstr: keyList }).gives<`${number}` | 'sb'>(),
}
