import { isUtf8 } from 'node:buffer'
import { constants, existsSync, mkdirSync, readdirSync, renameSync, rmdirSync } from 'node:fs'
import { open } from 'node:fs/promises'
import { join, sep } from 'node:path'
import { log } from '../office/log'

/** Short enough for any file system, at four bytes a character */
const longestTitle = 56

/** What nobody meant to put there: hidden files, an editor's locks, and Windows' notes on a directory */
const litter = /^(\.|~\$|(thumbs\.db|desktop\.ini)$)/i

/** A name that isn't UTF-8 was unpacked from an archive of a Chinese Windows. */
const chineseWindows = new TextDecoder('gb18030')

/** A directory's plain files: by the name that a reader sees, the bytes of that on the disk. */
function plainFiles(directory: string): Map<string, Buffer> {
  const files = new Map<string, Buffer>()
  for (const entry of readdirSync(directory, { withFileTypes: true, encoding: 'buffer' })) {
    const name = isUtf8(entry.name) ? entry.name.toString() : chineseWindows.decode(entry.name)
    if (entry.isFile() && !litter.test(name)) files.set(name, entry.name)
  }
  return files
}

/**
 * A library on the disk: a directory "<key> <title>" for each of its folders, which whoever runs the office fills.
 * The title is for him alone; the office knows a directory by its number. It follows no link and deletes no file.
 */
export class Directories {
  constructor(private readonly root: string) {}

  /** Makes the folder's directory, or gives it a new title. */
  name(ggid: string, title: string) {
    const plain = [...title.replace(/[\p{C}/\\:*?"<>|]/gu, '_')].slice(0, longestTitle).join('')
    const wanted = join(this.root, `${ggid} ${plain}`.replace(/[ .]+$/, ''))
    const [present, copy] = this.find(ggid)
    // Under a longer title, it would be taken for its copy's copy.
    if (copy) return
    if (present) renameSync(present, wanted)
    else if (!existsSync(wanted)) mkdirSync(wanted)
  }

  /** Takes the directory away, unless something is left in it. */
  remove(ggid: string) {
    const [directory] = this.find(ggid)
    if (directory && !readdirSync(directory).length) rmdirSync(directory)
  }

  /** The names of a folder's plain files. Nothing without a directory. */
  namesIn(ggid: string): string[] | undefined {
    const [directory] = this.find(ggid)
    return directory ? [...plainFiles(directory).keys()] : undefined
  }

  /** Opens a file that `namesIn` once named, if it is still a plain one. */
  async open(ggid: string, name: string) {
    const [directory] = this.find(ggid)
    const onDisk = directory && plainFiles(directory).get(name)
    if (!onDisk) return
    const path = Buffer.concat([Buffer.from(directory + sep), onDisk])
    // Without O_NONBLOCK, a pipe in its place would be waited for.
    const flags = constants.O_RDONLY | constants.O_NOFOLLOW | constants.O_NONBLOCK
    const file = await open(path, flags).catch((error) => log.warn(error, 'library file not opened'))
    if (!file) return
    const found = await file.stat()
    if (found.isFile()) return { file, size: found.size }
    await file.close()
  }

  /** The folder's directory, then its copies: of "3 制度" and "3 制度 - 副本" it is the one with the shorter name. */
  private find(ggid: string): string[] {
    mkdirSync(this.root, { recursive: true })
    return readdirSync(this.root, { withFileTypes: true })
      .filter((entry) => entry.isDirectory() && (entry.name === ggid || entry.name.startsWith(`${ggid} `)))
      .map(({ name }) => join(this.root, name))
      .sort((a, b) => a.length - b.length)
  }
}
