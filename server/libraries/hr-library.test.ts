/*
 * Tests the staff library and, through it, the rules that it shares with the archive: how
 * directories follow folders, which files are listed, and who may read them. Each test makes a
 * folder of its own, grants it to the reader and then changes the disk behind the office's back,
 * as whoever fills the library would. The database keeps keys, grants and logs, while the disk
 * decides what exists, so most checks compare the two after such a change.
 */
import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  renameSync,
  rmSync,
  symlinkSync,
  truncateSync,
  writeFileSync,
} from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { copyIn } from '../../tests/library-folders'
import { type Client, openOffice } from '../../tests/office'
import type { Files } from '../sample/library-files'
import { sample } from '../sample/organisation'

const { office, signIn, nobody } = await openOffice()
const keeper = signIn(sample.hr.dlm)
const reader = signIn(sample.employee.dlm)
const stranger = signIn(sample.manager.dlm)
const archiveKeeper = signIn(sample.clerk.dlm)

const dlyhm = keeper.key
const filesOf = (ssggid: string, who = reader) => who.call('rs/wjglx', 'wjfjcx', { ssggid })
const namesOf = async (ssggid: string) => (await filesOf(ssggid)).map(({ wjmc }) => wjmc)
/**
 * Saves the whole list of holders, so calling it with nobody ends every grant of the folder.
 */
const grant = (lmid: string, ...people: Client[]) =>
  keeper.call('rs/wjglx', 'setwjyhmqx', { dlyhm, lmid, yhmstr: people.map(({ yhm }) => yhm).join() })
/**
 * An opening enters the log by this call alone; fetching the file leaves no trace there.
 */
const report = (wjid: string, who = reader) => who.call('rs/wjglx', 'wjfjckjl', { wjid, dlyhm: who.key })
const logOf = (wjid: string, who = keeper) => who.call('rs/wjglx', 'ckqkcx', { wjid })
const statusOf = async (wj: string, who = reader) => (await who.request(`rswjfj/${wj}`)).status

/** A folder that the reader holds. */
async function folder(mc: string, files?: Files) {
  // The reply is "cg" followed by the new key.
  const ggid = (await keeper.call('rs/wjglx', 'add', { mc, sx: 1, dlyhm })).slice(2)
  await grant(ggid, reader)
  return { ggid, directory: copyIn(office, 'rs/wjglx', ggid, files) }
}

test('a folder has a directory, which follows its name and goes with it once it holds no file', async () => {
  const { ggid, directory } = await folder('制度', { '手册.txt': '一', '章程.txt': '' })
  expect(basename(directory)).toBe(`${ggid} 制度`)
  const former = (await filesOf(ggid)).map(({ wjid }) => wjid)
  // Both files get a log, so that a key used again further down would bring entries with it.
  for (const wjid of former) await report(wjid)
  rmSync(join(directory, '章程.txt'))
  expect(await keeper.call('rs/wjglx', 'add', { mc: '制度', sx: 2, dlyhm })).toBe('cm')

  // Slashes become underscores, so the title stays one name within the library's own directory and
  // can't climb out of it.
  await keeper.call('rs/wjglx', 'update', { id: ggid, mc: '../../规章/制度', sx: 1, dlyhm })
  const renamed = join(dirname(directory), `${ggid} .._.._规章_制度`)
  expect(readdirSync(renamed)).toEqual(['手册.txt'])
  expect(await keeper.call('rs/wjglx', 'delete', { id: ggid, dlyhm })).toBe('sy')

  rmSync(join(renamed, '手册.txt'))
  expect(await keeper.call('rs/wjglx', 'delete', { id: ggid, dlyhm })).toBe('cg')
  expect(existsSync(renamed)).toBe(false)
  // A key whose folder is gone can't be granted.
  expect(await grant(ggid, reader)).toBe('sb')

  // Neither the folder's key nor the file's comes again, and with them no grant and no log.
  const next = await folder('制度', { '手册.txt': '二' })
  const [file] = await filesOf(next.ggid)
  expect(next.ggid).not.toBe(ggid)
  expect(former).not.toContain(file.wjid)
  expect(await logOf(file.wjid)).toEqual([])
})

test('a list shows the plain files that lie there now; one that comes back keeps its log', async () => {
  const { ggid, directory } = await folder('表格', {
    '第10章.txt': '',
    '.hidden': '',
    '~$表.docx': '',
    'Thumbs.db': '',
  })
  mkdirSync(join(directory, '旧版'))
  // Neither a directory nor a link is a plain file, so 第10章.txt is the only one listed.
  symlinkSync(join(office.folder, 'office.db'), join(directory, '链接.db'))
  const [file] = await filesOf(ggid)
  await report(file.wjid)
  await report(file.wjid)
  copyIn(office, 'rs/wjglx', ggid, { '第2章.txt': '' })
  // Numbers within names are compared as numbers. Compared by characters, 第10章 would come first,
  // since 1 stands before 2.
  expect(await namesOf(ggid)).toEqual(['第2章.txt', '第10章.txt'])

  renameSync(join(directory, file.wjmc), join(directory, '旧版', file.wjmc))
  expect(await namesOf(ggid)).toEqual(['第2章.txt'])
  // The row still exists, but its name no longer lies directly in the directory.
  expect(await statusOf(file.wj)).toBe(404)

  // A file is known by its folder and name, not its content, so the new version takes up the old
  // row. The directory is found by the number before its title, whatever follows it.
  copyIn(office, 'rs/wjglx', ggid, { [file.wjmc]: '新版' })
  renameSync(directory, join(dirname(directory), `${ggid} 手工改的名字`))
  expect(await filesOf(ggid)).toContainEqual(file)
  expect(await (await reader.request(`rswjfj/${file.wj}`)).text()).toBe('新版')
  const opening = { xm: sample.employee.xm, riqi: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/) }
  expect(await logOf(file.wjid)).toEqual([opening, opening])
})

test('files that were named on a Chinese Windows are listed and served', async () => {
  const { ggid, directory } = await folder('解压', { '手册.txt': '' })
  // The names are written as bytes, since a string would reach the disk as UTF-8. Read as UTF-8,
  // both would become the same four replacement characters and one would hide the other. Each file
  // holds its own hex, which tells below whether the right one was opened.
  for (const gbk of ['d6d0cec4', 'd6d0cec5']) {
    writeFileSync(Buffer.concat([Buffer.from(`${directory}/`), Buffer.from(gbk, 'hex')]), gbk)
  }
  expect(await namesOf(ggid)).toEqual(['手册.txt', '中文', '中闻'])
  const [, { wj }] = await filesOf(ggid)
  expect(await (await reader.request(`rswjfj/${wj}`)).text()).toBe('d6d0cec4')
})

test('a copy of a directory never takes its place', async () => {
  const { ggid, directory } = await folder('通知', { '旧.txt': '' })
  cpSync(directory, `${directory} - 副本`, { recursive: true })
  // Now the two directories differ, and the list shows which of them was read.
  renameSync(join(directory, '旧.txt'), join(directory, '新.txt'))
  // This title is longer than that of the copy. If the directory took it, the copy would have the
  // shorter name and be read instead, so the directory keeps its old name.
  await keeper.call('rs/wjglx', 'update', { id: ggid, mc: '集团及各公司的通知和公告', sx: 1, dlyhm })
  expect(await namesOf(ggid)).toEqual(['新.txt'])
})

test('a directory that was lost is made again', async () => {
  const { ggid, directory } = await folder('通讯录')
  rmSync(directory, { recursive: true })
  // Listing finds no directory and makes one, which is why the check for it comes afterwards.
  expect(await filesOf(ggid)).toEqual([])
  expect(existsSync(directory)).toBe(true)
})

test('list, file and log are for the holders and the keepers, and end with the grant', async () => {
  const { ggid } = await folder('薪酬', { '标准.html': '<script>' })
  const [{ wjid, wj }] = await filesOf(ggid)
  const granted = async (who: Client) => (await who.call('rs/wjglx', 'cxbyyhm', { yhm: who.yhm })).map(({ mc }) => mc)
  expect(await granted(reader)).toContain('薪酬')
  // The keeper holds no grant on this folder; his column is enough.
  expect(await statusOf(wj, keeper)).toBe(200)
  // Even a page with a script arrives as plain bytes, which the browser neither stores nor runs.
  expect(Object.fromEntries((await reader.request(`rswjfj/${wj}`)).headers)).toMatchObject({
    'content-type': 'application/octet-stream',
    'cache-control': 'no-store',
    'content-security-policy': "default-src 'none'; sandbox",
  })
  await expect(logOf(wjid, reader)).rejects.toThrow('403')
  // Nobody may ask for the folders of another by sending that person's `yhm`.
  await expect(stranger.call('rs/wjglx', 'cxbyyhm', { yhm: reader.yhm })).rejects.toThrow('403')

  expect(await grant(ggid)).toBe('0')
  // One whose grant has ended, one who never had any, and the keeper of the other library are
  // turned away alike.
  for (const who of [reader, stranger, archiveKeeper]) {
    expect(await granted(who)).not.toContain('薪酬')
    await expect(filesOf(ggid, who)).rejects.toThrow('403')
    await expect(report(wjid, who)).rejects.toThrow('403')
    expect(await statusOf(wj, who)).toBe(403)
  }
  expect(await statusOf(wj, signIn(sample.customer.dlm))).toBe(403)
  // Without a session the answer is 401; those above are signed in and get 403.
  expect(await statusOf(wj, nobody)).toBe(401)
  expect(await logOf(wjid)).toEqual([])
})

test('no path and no link leads to a file', async () => {
  const { ggid, directory } = await folder('合同', { '甲.txt': '甲', '乙.txt': '乙' })
  const [first, second] = await filesOf(ggid)
  // The address is compared with the column `wj` and nothing else, so even the file's own key
  // finds nothing. The keeper asks, so that a 404 can't stem from a lack of rights.
  for (const path of [
    '..%2Foffice.db',
    `${basename(directory)}/甲.txt`,
    `${basename(directory)}%2F甲.txt`,
    first.wjid,
  ]) {
    expect(await statusOf(path, keeper), path).toBe(404)
  }
  expect((await archiveKeeper.request(`wdwjfj/${first.wj}`)).status).toBe(404)

  rmSync(join(directory, first.wjmc))
  // The link bears the name that the row knows, yet it is not a plain file and so is not opened.
  symlinkSync(join(office.folder, 'office.db'), join(directory, first.wjmc))
  expect(await statusOf(first.wj)).toBe(404)

  const elsewhere = join(office.folder, 'elsewhere')
  renameSync(directory, elsewhere)
  symlinkSync(elsewhere, directory)
  expect(await statusOf(second.wj)).toBe(404)
  // A link is no directory to the office, so the folder counts as having none. None is made
  // either, because `existsSync` follows the link and finds the name taken.
  expect(await filesOf(ggid)).toEqual([])
})

test('an empty file is served, and one of 200 MB is never held in memory', async () => {
  const { ggid, directory } = await folder('培训', { '1.txt': '', '2.mp4': '' })
  // Sets the length without writing 200 MB from here.
  truncateSync(join(directory, '2.mp4'), 200_000_000)
  const [empty, film] = await filesOf(ggid)
  expect(await (await reader.request(`rswjfj/${empty.wj}`)).text()).toBe('')

  const before = process.memoryUsage().arrayBuffers
  const reply = await reader.request(`rswjfj/${film.wj}`)
  // The reply is still unread at this point. A server that loaded the film whole would show about
  // 200 MB here, four times the limit.
  expect(await namesOf(ggid)).toHaveLength(2)
  expect(process.memoryUsage().arrayBuffers - before).toBeLessThan(50_000_000)
  let size = 0
  for await (const bytes of reply.body!) size += bytes.length
  expect(size).toBe(200_000_000)
})
