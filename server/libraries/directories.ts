import { constants, existsSync, mkdirSync, readdirSync, renameSync, rmdirSync } from 'node:fs'
import { open } from 'node:fs/promises'
import { join } from 'node:path'
import { log } from '../office/log'

/** Short enough for any file system, at four bytes a character */
const longestTitle = 56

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
    const present = this.find(ggid)
    if (present) renameSync(present, wanted)
    else if (!existsSync(wanted)) mkdirSync(wanted)
  }

  /** Takes the directory away, unless something is left in it. */
  remove(ggid: string) {
    const directory = this.find(ggid)
    if (directory && !readdirSync(directory).length) rmdirSync(directory)
  }

  /** The names of a folder's plain files, without hidden ones and an editor's locks. Nothing without a directory. */
  namesIn(ggid: string): string[] | undefined {
    const directory = this.find(ggid)
    if (!directory) return
    return readdirSync(directory, { withFileTypes: true })
      .filter((entry) => entry.isFile() && !/^(\.|~\$)/.test(entry.name))
      .map(({ name }) => name)
  }

  /** Opens a file that `namesIn` once named, if it is still a plain one. */
  async open(ggid: string, name: string) {
    const directory = this.find(ggid)
    if (!directory) return
    // Without O_NONBLOCK, a pipe in its place would be waited for.
    const flags = constants.O_RDONLY | constants.O_NOFOLLOW | constants.O_NONBLOCK
    const file = await open(join(directory, name), flags).catch((error) => log.warn(error, 'library file not opened'))
    if (!file) return
    const found = await file.stat()
    if (found.isFile()) return { file, size: found.size }
    await file.close()
  }

  /** Of a directory and its copy ("3 制度", "3 制度 - 副本") it is the one with the shorter name. */
  private find(ggid: string): string | undefined {
    mkdirSync(this.root, { recursive: true })
    const [name] = readdirSync(this.root, { withFileTypes: true })
      .filter((entry) => entry.isDirectory() && (entry.name === ggid || entry.name.startsWith(`${ggid} `)))
      .map(({ name }) => name)
      .sort((a, b) => a.length - b.length)
    return name && join(this.root, name)
  }
}
