import { ne } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { createCipheriv, createDecipheriv, createSecretKey, type KeyObject, randomBytes } from 'node:crypto'
import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { Database } from './database'
import { log } from './log'

const cipher = 'aes-256-gcm'
const keyLength = 32
const nonceLength = 12
const tagLength = 16
const mostOpened = 20_000

/** Why the office stays shut, in words for its keeper */
export class MissingKey extends Error {}

/** Encrypts what the office has to be able to show again, with a key that lies in a file and not in the database. */
export class Secrets {
  private readonly key: KeyObject
  /** By their sealed form. To open all of a long list anew would take as long as to read it. */
  private readonly opened = new Map<string, string>()

  /** Makes the key at the first start, but never beside values that another key has sealed. */
  constructor(file: string, db: Database, sealedColumns: SQLiteColumn[]) {
    if (!existsSync(file)) {
      const isFilled = (column: SQLiteColumn) => db.select({ column }).from(column.table).where(ne(column, '')).get()
      if (sealedColumns.some(isFilled)) {
        throw new MissingKey(`The database holds encrypted passwords, but their key ${file} is missing.`)
      }
      writeForGood(file, `${randomBytes(keyLength).toString('base64')}\n`)
    }
    const bytes = Buffer.from(readFileSync(file, 'utf8'), 'base64')
    if (bytes.length !== keyLength) throw new MissingKey(`${file} is no key for the encrypted passwords.`)
    this.key = createSecretKey(bytes)
  }

  seal(secret: string): string {
    const nonce = randomBytes(nonceLength)
    const sealing = createCipheriv(cipher, this.key, nonce)
    return Buffer.concat([nonce, sealing.update(secret), sealing.final(), sealing.getAuthTag()]).toString('base64')
  }

  /** What this key can't open is empty: the rest of its record is still of use. */
  open(sealed: string): string {
    let secret = this.opened.get(sealed)
    if (secret === undefined) {
      if (this.opened.size >= mostOpened) this.opened.clear()
      this.opened.set(sealed, (secret = this.decrypt(sealed)))
    }
    return secret
  }

  private decrypt(sealed: string): string {
    const bytes = Buffer.from(sealed, 'base64')
    try {
      const opening = createDecipheriv(cipher, this.key, bytes.subarray(0, nonceLength), { authTagLength: tagLength })
      opening.setAuthTag(bytes.subarray(-tagLength))
      return opening.update(bytes.subarray(nonceLength, -tagLength), undefined, 'utf8') + opening.final('utf8')
    } catch {
      log.error('the key of the secrets does not open a stored value')
      return ''
    }
  }
}

/** The file is whole and on the disk before the first value is sealed with it, whenever the power goes. */
function writeForGood(file: string, content: string) {
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 })
  writeFileSync(`${file}.new`, content, { mode: 0o600, flush: true })
  renameSync(`${file}.new`, file)
  if (process.platform === 'win32') return
  const folder = openSync(dirname(file), 'r')
  fsyncSync(folder)
  closeSync(folder)
}
