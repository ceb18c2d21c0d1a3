import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { UpdateOffer } from '../../wire/office/account'

export const updatesFolder = (folder: string) => join(folder, 'appwgt')

/** Offers the newest update package when it is newer than the phone's version. */
export function updateFor(folder: string, ver: string): UpdateOffer[] {
  const packages = existsSync(updatesFolder(folder)) ? readdirSync(updatesFolder(folder)) : []
  const newest = packages
    .map((wjm) => ({ wjm, version: Number(/^muhe-(\d+)\.wgt$/.exec(wjm)?.[1] ?? 0) }))
    .reduce((a, b) => (b.version > a.version ? b : a), { wjm: '', version: 0 })
  return [{ cg: newest.version > Number(ver) ? '1' : '0', wjm: newest.wjm }]
}
