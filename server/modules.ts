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
import { sets } from './attachments/sets'
import { returnLeftBehind } from './families/road'
import { costDocuments } from './finance/cost-documents'
import { costSettings } from './finance/cost-settings'
import { costs } from './finance/costs'
import { account } from './office/account'
import type { Modules } from './office/office'
import type { Answered } from './office/operations'
import { heldCertificates, profiles } from './personal/profile'
import { leaves } from './requests/leave'
import { overtimes } from './requests/overtime'

/** Who answers each endpoint. */
export const answers: { [E in keyof Endpoints]: Answered<Endpoints[E]> } = {
  'cw/cbglx': { ...costs, ...costSettings },
  'rs/jbglx': overtimes,
  'rs/qjglx': leaves,
  'xt/bmglx': {
    ...unitAnswers,
    ...ownUnitAnswers,
  },
  'xt/gwglx': {
    ...organisation,
    ...postAnswers,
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
  },
  'xt/yhx': account,
  'xt/zgbmx': {
    ...approverSets,
    ...leaderAnswers,
  },
  'xt/zsglx': {
    ...certificateCatalogue,
    ...heldCertificates,
  },
}

/** All areas of the office. */
export const modules: Modules = {
  answers,
  pendingLists: [],
  addresses: [servePictures({ 'cw/uploadfilecbx': costDocuments })],
  chores: [returnLeftBehind],
}
