import { restartAt } from '../pages'
import { setBadge } from '../platform/device'
import { clearNotices } from '../platform/feedback'
import { secrets } from '../platform/secrets'
import { storage } from '../platform/storage'
import { g_logout } from './login-state'
import { stopPolling } from './polling'
import { clearDots } from './tab-bar'

/** Ends the sign-in. The login page offers the login name again, but no password. */
export async function signOut() {
  stopPolling()
  g_logout()
  clearDots()
  clearNotices()
  setBadge(0)
  storage.set('jzmm', false)
  storage.set('zddl', false)
  await secrets.set('dlmm', '')
  restartAt('pages/login/login')
}
