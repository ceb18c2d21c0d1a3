import type { Endpoints } from '../wire/endpoints'
import { approverSets, organisation } from './admin/organisation'
import { staff } from './admin/staff'
import { account } from './office/account'
import type { PendingList } from './office/counts'
import type { Answered } from './office/operations'

/** Who answers each endpoint. */
export const answers: { [E in keyof Endpoints]: Answered<Endpoints[E]> } = {
  'xt/gwglx': organisation,
  'xt/ygglx': staff,
  'xt/yhx': account,
  'xt/zgbmx': approverSets,
}

/** Everything that is counted as waiting for somebody. */
export const pendingLists: PendingList[] = []
