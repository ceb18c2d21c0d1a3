/*
 * Real offices in temporary folders show how sealed values depend on the file that holds their
 * key. Within a test the same folder is opened again and again, so each office meets the key file
 * and the rows that the earlier ones left there. The last test starts the server as a process of
 * its own, to see its exit code and what it prints.
 */
import { spawnSync } from 'node:child_process'
import { existsSync, mkdtempSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { products } from '../families/products/schema'
import { modules } from '../modules'
import { log } from './log'
import { Office } from './office'

function open(folder: string, key?: string) {
  const office = new Office(folder, modules, key)
  onTestFinished(() => office.close())
  return office
}

const newFolder = () => mkdtempSync(join(inject('dataFolders'), 'secrets-'))

test('a secret looks different each time, and what was changed or sealed by another key opens empty', () => {
  const complaints = vi.spyOn(log, 'error').mockImplementation(() => {})
  const { secrets } = open(newFolder())
  const [one, again] = [secrets.seal('口令 𠮷'), secrets.seal('口令 𠮷')]
  expect(one).not.toBe(again)
  expect([one, again].map((sealed) => secrets.open(sealed))).toEqual(['口令 𠮷', '口令 𠮷'])

  const changed = Buffer.from(one, 'base64')
  // Byte 14 lies behind the 12 bytes of the nonce, in the encrypted text. One flipped bit there
  // and the tag no longer fits.
  changed[14] ^= 1
  // Twenty base64 characters are 15 bytes, fewer than the tag's 16, so this one fails before
  // anything is decrypted. The third is whole, but sealed with another folder's key.
  const spoilt = [changed.toString('base64'), one.slice(0, 20), open(newFolder()).secrets.seal('口令')]
  expect(spoilt.map((sealed) => secrets.open(sealed))).toEqual(['', '', ''])
  expect(complaints).toHaveBeenCalledTimes(3)
})

test('an office with encrypted values opens with their key only, wherever that is kept', () => {
  const folder = newFolder()
  const [key, elsewhere] = [join(folder, 'secrets.key'), join(newFolder(), 'products.key')]
  open(folder)
  expect(statSync(key).mode & 0o777).toBe(0o600)
  // As long as nothing is sealed, no key is a loss.
  rmSync(key)
  // No sealed column is filled yet, so this start writes a new key, and the value below is sealed
  // with that one.
  const { db, secrets } = open(folder)
  const zhqr_zjhzry = secrets.seal('口令')
  db.insert(products).values({ cpid: '1', filed: '', zhqr_zjhzry }).run()

  renameSync(key, elsewhere)
  expect(() => open(folder)).toThrow(`${key} is missing`)
  expect(open(folder, elsewhere).secrets.open(zhqr_zjhzry)).toBe('口令')
  // Neither the refused start nor the one with the other path has put a new key here.
  expect(existsSync(key)).toBe(false)

  writeFileSync(elsewhere, '')
  expect(() => open(folder, elsewhere)).toThrow(`${elsewhere} is no key`)
})

test('the server tells its keeper which file it misses, and stays shut', () => {
  const folder = newFolder()
  const { db, secrets } = open(folder)
  db.insert(products)
    .values({ cpid: '1', filed: '', zhqr_glrzhmm: secrets.seal('口令') })
    .run()
  const key = join(folder, 'unmounted', 'products.key')
  const env = { ...process.env, MUHE_DATA: folder, MUHE_SECRETS_KEY: key, MUHE_HOST: '127.0.0.1', MUHE_PORT: '0' }
  const { status, stderr } = spawnSync(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env,
    timeout: 120_000,
  })
  // Had the server started after all, the timeout would have killed it and the status would be
  // null instead of 1.
  expect([status, existsSync(key)]).toEqual([1, false])
  expect(String(stderr)).toContain(`${key} is missing`)
})
