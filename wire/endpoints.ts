/*
 * Gathers the operations declared across the wire modules into one table, looked up first by path
 * and then by code. Several paths are put together from parts that different modules own: under
 * `xt/bmglx`, `bmtree` comes from `unitTree` and `updatekqsj` from `unitTimes`. Codes must
 * therefore be unique within a path, not just within a module, because a later spread replaces an
 * equal code of an earlier one and the compiler doesn't object. `planEndpoints` is spread at the
 * top level, so it brings whole paths instead of codes. `wd/htglx` picks the single `tzzxxcxall`
 * out of `productViews`, which `wd/zhglx` spreads entirely.
 */
import { certificateKinds } from './admin/certificates'
import { leadersInCharge, supervision } from './admin/leaders'
import { customerAccounts, khlbglx } from './admin/customers'
import { gwglx, zgbmx } from './admin/organisation'
import { unitPosts } from './admin/posts'
import { columnGrants } from './admin/rights'
import { ygglx } from './admin/staff'
import { ownUnits, staffAccounts } from './admin/staff-accounts'
import { unitTree } from './admin/units'
import { attachmentSets } from './attachments/sets'
import { bxglx, bxlbglx, claimApprovers } from './finance/claims'
import { kqqdx } from './attendance/endpoint'
import { unitTimes } from './attendance/times'
import { cbglx } from './finance/costs'
import { archive, hrLibrary } from './libraries/libraries'
import { recipientLists } from './messages/audience'
import { gwlbx, gwwjx, gwx } from './messages/documents'
import { tzx } from './messages/notices'
import { yhx } from './office/account'
import type { Operation } from './operation'
import { directory } from './personal/directory'
import { cxggx } from './personal/log'
import { passwordChange } from './personal/password'
import { heldCertificates, heldPosts, profiles } from './personal/profile'
import { certificatesInReview, submissions } from './personal/review'
import { planEndpoints } from './plans/plans'
import { companyPlanSettings, groupPlanSettings } from './plans/settings'
import { accessRequests } from './products/access'
import { openDays, settlementDays } from './products/boards'
import { productQueries } from './products/query'
import { grantedProducts, productViews, viewingRights } from './products/sight'
import { accountStage, contractStage, elementStage, investorKeeping } from './products/stages'
import { qjglx } from './requests/leave'
import { jbglx } from './requests/overtime'
import { cgglx } from './requests/purchases'
import { yzglx, yzlbglx } from './requests/seals'
import { clglx } from './requests/vehicles'

/** Every endpoint by its path below `App_ashx/`, without the ending `.ashx`. */
export const endpoints = {
  'cw/bxglx': bxglx,
  'cw/cbglx': cbglx,
  'cw/yzglx': yzglx,
  'cx/cxggx': cxggx,
  'gw/gwlbx': gwlbx,
  'gw/gwwjx': gwwjx,
  ...planEndpoints,
  'rs/cgglx': cgglx,
  'rs/jbglx': jbglx,
  'rs/kqqdx': kqqdx,
  'rs/qjglx': qjglx,
  'rs/wjglx': hrLibrary,
  'wd/cpglx': { ...elementStage, ...accessRequests, ...grantedProducts, ...viewingRights, ...settlementDays },
  'wd/htglx': { ...contractStage, ...investorKeeping, tzzxxcxall: productViews.tzzxxcxall },
  'wd/wjglx': { ...archive, ...openDays },
  'wd/zhglx': { ...accountStage, ...productViews, ...productQueries },
  'xt/bmglx': {
    ...unitTimes,
    ...unitTree,
    ...ownUnits,
    ...companyPlanSettings,
  },
  'xt/bxlbglx': bxlbglx,
  'xt/clglx': clglx,
  'xt/gwglx': {
    ...gwglx,
    ...unitPosts,
    ...heldPosts,
  },
  'xt/khlbglx': khlbglx,
  'xt/ygglx': {
    ...ygglx,
    ...staffAccounts,
    ...customerAccounts,
    ...supervision,
    ...columnGrants,
    ...attachmentSets,
    ...profiles,
    ...submissions,
    ...directory,
    ...recipientLists,
  },
  'xt/yhx': {
    ...yhx,
    ...passwordChange,
  },
  'xt/yzlbglx': yzlbglx,
  'xt/zgbmx': {
    ...zgbmx,
    ...claimApprovers,
    ...leadersInCharge,
    ...groupPlanSettings,
  },
  'xt/zsglx': {
    ...certificateKinds,
    ...heldCertificates,
    ...certificatesInReview,
  },
  'xx/gwx': gwx,
  'xx/tzx': tzx,
}

/**
 * Derived from the value, so a path or code added, renamed or dropped above changes at once what
 * type-checks here. Annotating `endpoints` with a wide type such as a string-keyed record would
 * lose the literal keys on which `OperationOf` depends. For example, `OperationOf<'rs/kqqdx',
 * 'gettime'>` is the type of `clockIns.gettime`, and a code missing under that path is a compile
 * error.
 */
export type Endpoints = typeof endpoints
/** The operation of an endpoint with this code */
export type OperationOf<E extends keyof Endpoints, C extends keyof Endpoints[E]> = Extract<Endpoints[E][C], Operation>
