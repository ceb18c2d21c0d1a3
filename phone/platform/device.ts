import { notice } from './feedback'
import { storage } from './storage'

/** What the app asks of the phone beyond pages and requests, as far as a browser gives it. */

export const hasNetwork = () => navigator.onLine

/** At a desk, with a mouse and a keyboard, and not in a hand */
export const atDesk = !matchMedia('(pointer: coarse)').matches

export function hideKeyboard() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Puts a text on the clipboard, and tells whether it is there. */
export async function copy(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    // Without HTTPS a browser copies only what is selected.
    const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
    document.body.appendChild(field).select()
    const isCopied = document.execCommand('copy')
    field.remove()
    return isCopied
  }
}

/** Loads the app anew, in the version that the server has now. */
export const restart = () => location.reload()

/** Has the phone keep the app's files. A browser does so only for an office whose certificate it trusts. */
export function keepApp() {
  navigator.serviceWorker?.register('./worker.js').catch(() => {})
}

/** A browser closes only windows that a script opened; elsewhere the page stays for another try. */
export const quit = () => window.close()

/** Known to a push service in a native shell; a browser has none. */
export const pushClientId = () => ''

/** A text that nobody can guess. The browser's own `randomUUID` is there over HTTPS only. */
export const randomKey = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')

/** A random mark that stays with this phone, and that nobody else can guess. */
export function phoneMark(): string {
  const mark = storage.get('mark') ?? randomKey()
  storage.set('mark', mark)
  return mark
}

export function askForNotifications() {
  if ('Notification' in globalThis && Notification.permission === 'default') void Notification.requestPermission()
}

/** Shows a notice: in the phone's list beside earlier ones where that is possible, else in the app. */
export async function notify(text: string) {
  try {
    const worker = await navigator.serviceWorker.getRegistration()
    await worker!.showNotification('沐禾办公', { body: text, icon: './static/img/app-192.png' })
  } catch {
    // The user hasn't allowed it, or the worker isn't there: not yet, or not without HTTPS.
    notice(text)
  }
}

/** Sets the number on the app's icon, and in the window's title where there is no icon. */
export function setBadge(count: number) {
  document.title = count ? `(${count}) 沐禾办公` : '沐禾办公'
  void navigator.setAppBadge?.(count)?.catch(() => {})
}

/** Whether a new version comes as a package of ours or from the platform's store (a native iOS shell). */
export const renewsThrough = (): 'package' | 'store' => 'package'

/**
 * Whether an update can replace this version. A browser's restart runs what the app's own address serves, which
 * need not be the office that offers the update.
 */
export async function canRenew(version: string): Promise<boolean> {
  const served = fetch('./version.txt', { signal: AbortSignal.timeout(10_000) }).then((reply) => reply.text())
  return Number(await served.catch(() => '')) > Number(version)
}

/** Puts a verified package in place. A browser holds no installed files: its restart loads the new version. */
export async function install(_package: Uint8Array) {}
