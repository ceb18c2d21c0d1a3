import type { Endpoints } from '../wire/endpoints'
import { approverSets, organisation } from './admin/organisation'
import { staff } from './admin/staff'
import type { PictureUse } from './attachments/pictures'
import { account } from './office/account'
import type { PendingList } from './office/counts'
import type { Answered } from './office/operations'
import { leavePictures, leaves } from './requests/leave'
import { overtimePictures, overtimes } from './requests/overtime'

/** Stands for an endpoint that phones know already and nobody answers yet. */
const later: Record<string, never> = {}

/** Who answers each endpoint. */
export const answers: { [E in keyof Endpoints]: Answered<Endpoints[E]> | typeof later } = {
  'cw/cbglx': later,
  'rs/jbglx': overtimes,
  'rs/qjglx': leaves,
  'xt/gwglx': organisation,
  'xt/ygglx': staff,
  'xt/yhx': account,
  'xt/zgbmx': approverSets,
}

/** Everything that is counted as waiting for somebody. */
export const pendingLists: PendingList[] = []

/** Everything that names stored pictures. */
export const pictureUses: PictureUse[] = [leavePictures, overtimePictures]
