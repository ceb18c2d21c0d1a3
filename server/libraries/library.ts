import { desc, eq, sql } from 'drizzle-orm'
import type { FastifyInstance } from 'fastify'
import { join } from 'node:path'
import { type Library, type LibraryFileRow, servedFolders } from '../../wire/libraries/libraries'
import { deleteForGood, freshKey } from '../families/catalogues/keys'
import type { Database } from '../office/database'
import type { Office } from '../office/office'
import type { Call } from '../office/operations'
import { refuse, TurnedAway } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { keyOf } from '../office/sessions'
import { timestamp } from '../office/time'
import { Directories } from './directories'
import type { FileTable, OpeningTable } from './schema'

type StoredFile = FileTable['$inferSelect']

interface Kind {
  endpoint: Library
  files: FileTable
  openings: OpeningTable
  /** Whose holders read every file, and the log */
  keepers: number
  /** What the directory of a folder is called after its number; nothing when there is no such folder */
  titleOf: (db: Database, ggid: string) => string | undefined
  /** Whether the caller's grants give him every file of a folder */
  readsFolder: (call: Call, ggid: string) => boolean
  /** Whether they give him this file, where files are granted one by one */
  readsFile?: (call: Call, file: StoredFile) => boolean
}

/** "第2章" stands before "第10章". */
const names = new Intl.Collator('zh-CN', { numeric: true })

/** The files of a library: how they are found in its folders, who gets them, and the log of their openings. */
export function library({ endpoint, files, openings, keepers, titleOf, readsFolder, readsFile }: Kind) {
  const directoriesOf = (office: Office) => new Directories(join(office.folder, servedFolders[endpoint]))
  const listed = { wjid: files.wjid, wjmc: files.wjmc, wj: files.wj, sx: files.sx }
  const rowsOf = (db: Database, ggid: string) => db.select(listed).from(files).where(eq(files.ssggid, ggid)).all()
  const fileOf = (db: Database, wjid: string) => db.select().from(files).where(eq(files.wjid, wjid)).get()

  const mayList = (call: Call, ggid: string) =>
    holdsColumn(call.db, call.caller.yhm, keepers) || readsFolder(call, ggid)
  const mayOpen = (call: Call, file?: StoredFile) => !!file && (mayList(call, file.ssggid) || !!readsFile?.(call, file))

  /** Gives a folder its directory, under its present name. */
  function nameDirectory({ office, db }: Call, ggid: string) {
    const title = titleOf(db, ggid)
    if (title) directoriesOf(office).name(ggid, title)
  }

  /** In one statement, since thousands may have been copied in at once. */
  function enter(db: Database, ggid: string, fresh: string[]): LibraryFileRow[] {
    const wjid = sql`${Number(freshKey(db, files.wjid))} + key`
    const rows = sql`select ${wjid}, ${Number(ggid)}, value, lower(hex(randomblob(16))), 0 from json_each(${JSON.stringify(fresh)})`
    return db.insert(files).select(rows).returning(listed).all()
  }

  /** The files that lie in a folder now, in their order. Those that are seen for the first time get their rows. */
  function filesIn(call: Call, ggid: string): LibraryFileRow[] {
    const { office, db } = call
    if (!titleOf(db, ggid)) return []
    const found = directoriesOf(office).namesIn(ggid)
    if (!found) nameDirectory(call, ggid)
    const rows = new Map(rowsOf(db, ggid).map((row) => [row.wjmc, row]))
    const fresh = found?.filter((wjmc) => !rows.has(wjmc))
    if (fresh?.length) for (const row of enter(db, ggid, fresh)) rows.set(row.wjmc, row)
    return (found ?? []).map((wjmc) => rows.get(wjmc)!).sort((a, b) => a.sx - b.sx || names.compare(a.wjmc, b.wjmc))
  }

  /** Runs what deletes a folder, unless it holds files ("sy"). What is known of its former files goes with it. */
  function removeFolder<T>({ office, db }: Call, ggid: string, remove: () => T): T {
    const directories = directoriesOf(office)
    if (directories.namesIn(ggid)?.length) refuse('sy')
    const former = eq(files.ssggid, ggid)
    // With the highest key, all below it are retired.
    const youngest = db.select().from(files).where(former).orderBy(desc(files.wjid)).get()
    if (youngest) deleteForGood(db, files.wjid, youngest.wjid)
    db.delete(files).where(former).run()
    const reply = remove()
    directories.remove(ggid)
    return reply
  }

  const answers = {
    wjfjcx: {
      may: ({ ssggid }: { ssggid: string }, call: Call) => mayList(call, ssggid),
      read: ({ ssggid }: { ssggid: string }, call: Call) => filesIn(call, ssggid),
    },
    wjfjckjl: {
      may: ({ wjid }: { wjid: string }, call: Call) => mayOpen(call, fileOf(call.db, wjid)),
      log: '查看文件',
      write({ wjid }: { wjid: string }, { db, caller: { yhm, xm } }: Call) {
        db.insert(openings).values({ wjid, yhm, xm, riqi: timestamp() }).run()
        return 'cg' as const
      },
    },
    ckqkcx: {
      may: { column: keepers },
      read: ({ wjid }: { wjid: string }, { db }: Call) =>
        db
          .select({ xm: openings.xm, riqi: openings.riqi })
          .from(openings)
          .where(eq(openings.wjid, wjid))
          .orderBy(desc(openings.id))
          .all(),
    },
  }

  /** An address names a row, never a path. The browser gets bytes that it neither keeps nor runs. */
  async function serve(server: FastifyInstance, office: Office) {
    server.get<{ Params: { wj: string } }>(`/${servedFolders[endpoint]}/:wj`, async (request, reply) => {
      const call = { office, db: office.db, caller: office.sessions.signedIn(keyOf(request)) }
      const row = call.db.select().from(files).where(eq(files.wj, request.params.wj)).get()
      if (!row) throw new TurnedAway(404, 'no such file')
      if (!mayOpen(call, row)) throw new TurnedAway(403, `${call.caller.yhm} may not read the file`)
      const opened = await directoriesOf(office).open(row.ssggid, row.wjmc)
      if (!opened) throw new TurnedAway(404, 'no such file')
      const { file, size } = opened
      // A file that is still being copied grows beyond the length that was announced.
      const content = file.createReadStream({ end: Math.max(size - 1, 0) })
      return reply
        .headers({
          'content-type': 'application/octet-stream',
          'content-length': size,
          'cache-control': 'no-store',
          'content-security-policy': "default-src 'none'; sandbox",
        })
        .send(content)
    })
  }

  return { filesIn, nameDirectory, removeFolder, answers, serve }
}
