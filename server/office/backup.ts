import Sqlite from 'better-sqlite3'
import { existsSync } from 'node:fs'
import { copyFile, mkdir, open, readdir, rename, rm, stat } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'

/** What belongs to the open office alone. The live database with its journal, above all, would spoil the copy. */
const passing = /^(office\.db(-wal|-shm|-journal)?|open\.lock|arriving)$/

/** Why no backup was begun, in words for the keeper */
export class NoBackup extends Error {}

/**
 * Copies a data folder while its office is open: the database as it stands at one moment, and then the files, so that
 * each that it names is there. The copy gets its name only when it is whole.
 */
export async function backUp(folder: string, target: string) {
  const database = join(folder, 'office.db')
  if (!existsSync(database)) throw new NoBackup(`There is no office in ${folder}. MUHE_DATA says where it is.`)
  if (existsSync(target)) throw new NoBackup(`${target} exists already. Name a new folder.`)
  if (!`${relative(folder, target)}${sep}`.startsWith(`..${sep}`)) {
    throw new NoBackup('A backup can’t lie inside the data folder.')
  }

  const unfinished = `${target}.unfinished-${process.pid}`
  await mkdir(unfinished, { recursive: true, mode: 0o700 })
  try {
    const source = new Sqlite(database, { fileMustExist: true })
    try {
      source.prepare('vacuum into ?').run(join(unfinished, 'office.db'))
    } finally {
      source.close()
    }
    await flush(join(unfinished, 'office.db'))
    for (const name of await readdir(folder)) {
      // By `stat`: the pictures or a library may be a link to another disk.
      if (!passing.test(name)) await copy(join(folder, name), join(unfinished, name), await stat(join(folder, name)))
    }
    await rename(unfinished, target)
  } finally {
    await rm(unfinished, { recursive: true, force: true })
  }
}

/** Links further down are left out, as the office doesn't follow them either. */
async function copy(from: string, to: string, kind: { isFile(): boolean; isDirectory(): boolean }) {
  try {
    if (kind.isFile()) await copyFile(from, to).then(() => flush(to))
    if (!kind.isDirectory()) return
    await mkdir(to)
    for (const entry of await readdir(from, { withFileTypes: true })) {
      await copy(join(from, entry.name), join(to, entry.name), entry)
    }
  } catch (error) {
    // Somebody has deleted it since it was listed.
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT' || existsSync(from)) throw error
  }
}

async function flush(file: string) {
  const handle = await open(file, 'r')
  await handle.sync().finally(() => handle.close())
}
