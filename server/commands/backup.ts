// npm run backup -- <folder>

import { resolve, sep } from 'node:path'
import { backUp, NoBackup } from '../office/backup'
import { settings, stop } from '../office/settings'

const [named] = process.argv.slice(2)
if (!named) stop('Say where the copy is to go: npm run backup -- /backups/2026-03-09')
// npm runs its commands in the project's folder, wherever it was called.
const target = resolve(process.env.INIT_CWD ?? '', named)

try {
  await backUp(settings.dataFolder, target)
} catch (error) {
  // A `NoBackup` is an expected refusal, for which its message is enough. Other errors go on with
  // their stack.
  if (error instanceof NoBackup) stop(error.message)
  throw error
}
console.log(`The office is copied to ${target}. To restore it, start with MUHE_DATA naming a copy of that folder.`)
for (const key of [settings.secretsKey, process.env.MUHE_PUBLISHER_KEY]) {
  // The separator matters: without it, a key in `/data-keys` would count as inside `/data`, and
  // its keeper would not be told to back it up.
  if (key && !resolve(key).startsWith(settings.dataFolder + sep)) {
    console.log(`${key} is kept apart, and is not in the copy: it needs a backup of its own.`)
  }
}
