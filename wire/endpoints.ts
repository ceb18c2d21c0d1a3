import { gwglx, zgbmx } from './admin/organisation'
import { ygglx } from './admin/staff'
import { yhx } from './office/account'

/** Every endpoint by its path below `App_ashx/`, without the ending `.ashx`. */
export const endpoints = {
  'xt/gwglx': gwglx,
  'xt/ygglx': ygglx,
  'xt/yhx': yhx,
  'xt/zgbmx': zgbmx,
}

export type Endpoints = typeof endpoints
