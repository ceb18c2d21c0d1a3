import Sqlite from 'better-sqlite3'
import { join } from 'node:path'
import { makeDataFolder } from './folder'

/**
 * Keeps the data folder for this process until it ends, by a kill too. A second server would migrate the database
 * under the first one, and not know who signs in there.
 */
export function lockFolder(folder: string) {
  makeDataFolder(folder)
  const lock = new Sqlite(join(folder, 'open.lock'), { timeout: 0 })
  try {
    lock.exec('begin exclusive')
  } catch {
    console.error(`Another office is open with the data folder ${folder}. MUHE_DATA sets another.`)
    process.exit(1)
  }
  // An unused connection would be collected, and the lock with it.
  process.once('exit', () => lock.close())
}
