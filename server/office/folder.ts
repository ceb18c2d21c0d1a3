import { chmodSync, mkdirSync } from 'node:fs'
import { log } from './log'

/** Makes the data folder if it isn't there, and closes it to all but its owner. */
export function makeDataFolder(folder: string) {
  mkdirSync(folder, { recursive: true, mode: 0o700 })
  try {
    chmodSync(folder, 0o700)
  } catch (error) {
    // It belongs to another user, or its disk knows no owners: no reason to keep the office shut.
    log.error(error, 'data folder not closed to others')
  }
}
