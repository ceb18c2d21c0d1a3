import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { UpdateOffer } from '../../wire/office/account'
import { settings } from './settings'

export const updatesFolder = (folder: string) => join(folder, 'appwgt')

/**
 * Offers the newest update package when it is newer than the phone's version. One that is newer than the app that
 * the office serves, as after a rollback, doesn't count: no restart would reach it, and nobody could sign in.
 */
export function updateFor(folder: string, ver: string): UpdateOffer[] {
  const packages = existsSync(updatesFolder(folder)) ? readdirSync(updatesFolder(folder)) : []
  const served = servedVersion()
  const newest = packages
    .map((wjm) => ({ wjm, version: Number(/^muhe-(\d+)\.wgt$/.exec(wjm)?.[1] ?? 0) }))
    .filter(({ version }) => version <= served)
    .reduce((a, b) => (b.version > a.version ? b : a), { wjm: '', version: 0 })
  return [{ cg: newest.version > Number(ver) ? '1' : '0', wjm: newest.wjm }]
}

/** Read each time, since a new build takes its place while the office is open. Without a build there is none. */
function servedVersion(): number {
  try {
    return Number(readFileSync(join(settings.appFolder, 'version.txt'), 'utf8'))
  } catch {
    return 0
  }
}
