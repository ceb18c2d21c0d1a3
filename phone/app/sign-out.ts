import { restartAt } from '../pages'
import { setBadge } from '../platform/device'
import { clearNotices } from '../platform/feedback'
import { secrets } from '../platform/secrets'
import { storage } from '../platform/storage'
import { callQuietly } from './backend'
import { g_logout, login } from './login-state'
import { clearDots } from './tab-bar'

/** Ends the sign-in, in the office too. Nothing waits for that: a user must be able to leave without a network. */
export function signOut() {
  void callQuietly('xt/yhx', 'yhmzx', { dlyhm: login.g_jmyhm })
  return dropSignIn()
}

/** Ends the sign-in on the phone. The login page offers the login name again, but no password. */
export async function dropSignIn() {
  g_logout()
  clearDots()
  clearNotices()
  setBadge(0)
  storage.set('jzmm', false)
  storage.set('zddl', false)
  await secrets.set('dlmm', '')
  restartAt('pages/login/login')
}
