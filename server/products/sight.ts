/*
 * Answers the queries about who may look at which reviewed products. A grant gives a user one
 * content of a product, so its rows are cut down to the fields of that content. A viewing right
 * gives the product's whole reviewed record, apart from the contract file name. The last table
 * lets those with the granting column look up and save viewing rights, through handlers built once
 * by granting.
 */
import * as Column from '../../wire/office/columns'
import { contents, sectionsIn } from '../../wire/products/access'
import { eachOf, keysOf, type ProductKey } from '../../wire/products/fields'
import type { GrantedProduct, grantedProducts, productViews, viewingRights } from '../../wire/products/sight'
import { granting } from '../families/people/granting'
import { amongKeys } from '../families/people/staff-keys'
import { productRefs, reviewedProducts } from '../families/products/products'
import { products } from '../families/products/schema'
import { grantedNow, investorsSeenBy, viewers } from '../families/products/sight'
import type { Answered } from '../office/operations'

// The name of the contract file travels neither with a grant nor with a viewing right: their details don't show it,
// and it would open the file long after they have ended.

/** The fields that travel for a content. The settlement date also stands with the accounts. */
const keysGranted = eachOf(contents, (content): ProductKey[] => {
  const sections = sectionsIn(content)
  // A content that covers both contract and accounts may list the settlement date twice; that
  // merely assigns the same value again.
  const keys: ProductKey[] = keysOf(...sections).filter((key) => key !== 'htfj')
  return sections.includes('account') ? [...keys, 'cpht_qssj'] : keys
})

export const grantedAnswers: Answered<typeof grantedProducts> = {
  sptgwdrqcx: {
    may: { user: 'yhm' },
    read({ yhm }, { office, db }) {
      const granted = grantedNow(db, yhm)
      // The query is narrowed to the keys of the granted map, so the lookup of nr below finds an
      // entry for each record.
      return reviewedProducts(office, amongKeys(products.cpid, [...granted.keys()])).map((record) => {
        const { cpid, jbxx_cpmc, years } = record
        const nr = granted.get(cpid)!
        const part: GrantedProduct = { cpid, jbxx_cpmc, years, nr }
        for (const key of keysGranted[nr]) part[key] = record[key]
        return part
      })
    },
  },
}

export const viewAnswers: Answered<typeof productViews> = {
  ckqxnrcx: {
    may: { user: 'yhm' },
    read({ yhm, cpid }, { db }) {
      // A product without a current grant gives an empty list, not a refusal.
      const nr = grantedNow(db, yhm).get(cpid)
      return nr ? [{ nr }] : []
    },
  },
  sptgwdcx: {
    may: { user: 'yhm' },
    read({ yhm }, { office }) {
      const held = reviewedProducts(office, viewers.heldBy(yhm, products.cpid))
      // Blanked rather than dropped, so the row keeps its shape; granted rows leave the key out
      // altogether.
      for (const record of held) record.htfj = ''
      return held
    },
  },
  tzzxxcxall: { may: 'staff', read: ({ pc }, { db, caller }) => investorsSeenBy(db, caller.yhm, pc) },
}

const rights = granting(viewers, Column.productGranters, '设置产品要素权限')

export const viewingRightAnswers: Answered<typeof viewingRights> = {
  getallcpmc: {
    may: { column: Column.productGranters },
    read: (_, { db }) => viewers.counted(db, productRefs(db), ({ cpid }) => cpid),
  },
  getqxyhbycpid: rights.holders,
  allygcxuniorderxm: rights.candidates,
  setcpyhmqx: rights.save,
}
