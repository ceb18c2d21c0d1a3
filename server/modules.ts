import type { Endpoints } from '../wire/endpoints'
import { certificateCatalogue } from './admin/certificates'
import { customerAnswers, customerCategoryAnswers } from './admin/customers'
import { leaderAnswers, supervisionAnswers } from './admin/leaders'
import { approverSets, organisation } from './admin/organisation'
import { postAnswers } from './admin/posts'
import { rightAnswers } from './admin/rights'
import { staff } from './admin/staff'
import { ownUnitAnswers, staffAccountAnswers } from './admin/staff-accounts'
import { unitAnswers } from './admin/units'
import { servePictures } from './attachments/http'
import { takePortraits } from './attachments/portraits'
import { sets } from './attachments/sets'
import { attendance } from './attendance/answers'
import { unitTimeAnswers } from './attendance/times'
import { sealedColumns } from './families/products/products'
import { returnLeftBehind } from './families/road/road'
import { claimAnswers, claimApproverAnswers, expenseCategoryAnswers } from './finance/claims'
import { costDocuments } from './finance/cost-documents'
import { costSettings } from './finance/cost-settings'
import { costs } from './finance/costs'
import { archiveAnswers, serveArchiveFiles } from './libraries/archive'
import { hrLibraryAnswers, serveHrFiles } from './libraries/hr-library'
import { documentAnswers, documentCatalogue, storeAnswers } from './messages/documents'
import { noticeAnswers } from './messages/notices'
import { unreadMessages } from './messages/readers'
import { recipientAnswers } from './messages/recipients'
import { account } from './office/account'
import type { Modules } from './office/office'
import type { Answered } from './office/operations'
import { directory } from './personal/directory'
import { logQuery } from './personal/log'
import { passwordChange } from './personal/password'
import { heldCertificates, heldPosts, profiles } from './personal/profile'
import { certificatesInReview, pendingSubmissions, submissions } from './personal/review'
import { planAnswers } from './plans/plans'
import { companyPlanAnswers, groupPlanAnswers } from './plans/settings'
import { accessAnswers } from './products/access'
import { openDayAnswers, remindOfSettlements, settlementAnswers } from './products/boards'
import { queryAnswers } from './products/query'
import { grantedAnswers, viewAnswers, viewingRightAnswers } from './products/sight'
import { investorAnswers } from './products/investors'
import { accountAnswers, contractAnswers, elementAnswers } from './products/stages'
import { leaves } from './requests/leave'
import { overtimes } from './requests/overtime'
import { purchaseAnswers } from './requests/purchases'
import { sealCatalogue, sealUses } from './requests/seals'
import { vehicles } from './requests/vehicles'

/** Who answers each endpoint. */
export const answers: { [E in keyof Endpoints]: Answered<Endpoints[E]> } = {
  'cw/bxglx': claimAnswers,
  'cw/cbglx': { ...costs, ...costSettings },
  'cw/yzglx': sealUses,
  'cx/cxggx': logQuery,
  'gw/gwlbx': documentCatalogue,
  'gw/gwwjx': storeAnswers,
  ...planAnswers,
  'rs/cgglx': purchaseAnswers,
  'rs/jbglx': overtimes,
  'rs/kqqdx': attendance,
  'rs/qjglx': leaves,
  'rs/wjglx': hrLibraryAnswers,
  'wd/cpglx': { ...elementAnswers, ...accessAnswers, ...grantedAnswers, ...viewingRightAnswers, ...settlementAnswers },
  'wd/htglx': { ...contractAnswers, ...investorAnswers, tzzxxcxall: viewAnswers.tzzxxcxall },
  'wd/wjglx': { ...archiveAnswers, ...openDayAnswers },
  'wd/zhglx': { ...accountAnswers, ...viewAnswers, ...queryAnswers },
  'xt/bmglx': {
    ...unitTimeAnswers,
    ...unitAnswers,
    ...ownUnitAnswers,
    ...companyPlanAnswers,
  },
  'xt/bxlbglx': expenseCategoryAnswers,
  'xt/clglx': vehicles,
  'xt/gwglx': {
    ...organisation,
    ...postAnswers,
    ...heldPosts,
  },
  'xt/khlbglx': customerCategoryAnswers,
  'xt/ygglx': {
    ...staff,
    ...staffAccountAnswers,
    ...customerAnswers,
    ...supervisionAnswers,
    ...rightAnswers,
    ...sets,
    ...profiles,
    ...submissions,
    ...directory,
    ...recipientAnswers,
  },
  'xt/yhx': {
    ...account,
    ...passwordChange,
  },
  'xt/yzlbglx': sealCatalogue,
  'xt/zgbmx': {
    ...approverSets,
    ...claimApproverAnswers,
    ...leaderAnswers,
    ...groupPlanAnswers,
  },
  'xt/zsglx': {
    ...certificateCatalogue,
    ...heldCertificates,
    ...certificatesInReview,
  },
  'xx/gwx': documentAnswers,
  'xx/tzx': noticeAnswers,
}

/** All areas of the office. */
export const modules: Modules = {
  answers,
  addresses: [servePictures({ 'cw/uploadfilecbx': costDocuments }), takePortraits, serveHrFiles, serveArchiveFiles],
  pendingLists: [...pendingSubmissions, unreadMessages],
  sealedColumns,
  chores: [returnLeftBehind, remindOfSettlements],
}
