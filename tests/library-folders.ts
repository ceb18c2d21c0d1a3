import { readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Office } from '../server/office/office'
import type { Files } from '../server/sample/library-files'
import { type Library, servedFolders } from '../wire/libraries/libraries'

/** Copies files into a folder's directory, as whoever runs the office does, and returns that directory. */
export function copyIn(office: Office, library: Library, ggid: string, files: Files = {}): string {
  const root = join(office.folder, servedFolders[library])
  const directory = join(
    root,
    readdirSync(root).find((name) => name.startsWith(`${ggid} `))!,
  )
  for (const [name, content] of Object.entries(files)) writeFileSync(join(directory, name), content)
  return directory
}
