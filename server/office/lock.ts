import Sqlite from 'better-sqlite3'
import { join } from 'node:path'
import { makeDataFolder } from './folder'

/**
 * Keeps the data folder for this process until it ends, by a kill too. A second server would migrate the database
 * under the first one, and not know who signs in there. False when another process has it.
 */
export function lockFolder(folder: string): boolean {
  makeDataFolder(folder)
  const lock = new Sqlite(join(folder, 'open.lock'), { timeout: 0 })
  try {
    lock.exec('begin exclusive')
  } catch {
    return false
  }
  // An unused connection would be collected, and the lock with it.
  process.once('exit', () => lock.close())
  return true
}
