/*
 * Tests uploading, showing and deleting pictures over HTTP against one running office. Most tests
 * take a snapshot of rows, stored files and arrivals with `kept` and compare it afterwards,
 * because a refused or broken upload must leave no trace in any of the three. The office is
 * shared, so pictures that one test stores are still there in the next, and snapshots are compared
 * with each other rather than with an empty store. Broken connections and a full disk are staged
 * with raw sockets and replaced file functions.
 */
import { once } from 'node:events'
import { readdirSync } from 'node:fs'
import { statfs, writeFile } from 'node:fs/promises'
import { request } from 'node:http'
import { connect } from 'node:net'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { putTurn } from '../../tests/asking'
import { type Client, openOffice } from '../../tests/office'
import { png, remove, store, upload } from '../../tests/pictures'
import { attach } from '../families/pictures/pictures'
import { pictures } from '../families/pictures/schema'

// With `spy` the real functions keep working, and single calls can be replaced, as the tests of a
// full disk do.
vi.mock('node:fs/promises', { spy: true })

const gif = Buffer.from('R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==', 'base64')
/** Starts as a camera's pictures do: a long segment of details, a fill byte, then the frame. */
const jpg = Buffer.concat([
  Buffer.from('ffd8ffe1fffe', 'hex'),
  Buffer.alloc(0xfffc, 'x'),
  Buffer.from('ffffc0000b080001000101011100ffda0008010100003f0037ffd9', 'hex'),
])

const { office, address, signIn, nobody } = await openOffice()
const wangfang = signIn('wangfang')
const zhangwei = signIn('zhangwei')

/** All that is kept of pictures: rows and files, half-received ones too. */
const kept = () => ({
  rows: office.db.select().from(pictures).all(),
  files: readdirSync(join(office.folder, 'pictures')),
  arriving: readdirSync(join(office.folder, 'arriving')),
})

test.each([
  ['image/jpeg', jpg],
  ['image/gif', gif],
  ['image/png', png],
])('a picture is shown as %s until it is deleted', async (type, picture) => {
  const before = kept()
  const fj = await store(wangfang, 'qjfj', wangfang.yhm, picture)

  // Asked without a sign-in: the random name is all that a viewer needs.
  const shown = await nobody.request(`qjfj/${wangfang.yhm}/${fj}`)
  expect(Buffer.from(await shown.arrayBuffer())).toEqual(picture)
  expect(Object.fromEntries(shown.headers)).toMatchObject({
    'content-type': type,
    'cache-control': expect.stringMatching(/private.*immutable/),
    'x-content-type-options': 'nosniff',
    'content-security-policy': expect.stringContaining("default-src 'none'"),
  })

  const place = { czbz: 'deletefj', mlstr: 'qjfj', yhm: wangfang.yhm }
  expect(await (await remove(wangfang, 'uploadfileggx', { ...place, imagePath: fj })).text()).toBe('cg')
  expect((await nobody.request(`qjfj/${wangfang.yhm}/${fj}`)).status).toBe(404)
  // The snapshot was taken before storing, so row and file must both be gone.
  expect(kept()).toEqual(before)
})

test('only what a phone may look at has an address', async () => {
  const fj = await store(wangfang, 'qjfj', wangfang.yhm)
  const paths = [
    `jbfj/${wangfang.yhm}/${fj}`,
    `qjfj/${zhangwei.yhm}/${fj}`,
    `qjfj/${wangfang.yhm}/`,
    `qjfj/${wangfang.yhm}`,
    `qjfj/${wangfang.yhm}/..%2f${wangfang.yhm}%2f${fj}`,
    `qjfj/..%2f..%2foffice.db`,
    'office.db',
    `pictures/${fj}`,
    'arriving/',
  ]
  // Asked by the owner, so that a 404 can't come from a missing sign-in. A picture is found only
  // if folder, sub-folder and name all match its row, and an encoded `..` is compared as text
  // instead of being followed.
  for (const path of paths) expect((await wangfang.request(path)).status, path).toBe(404)
})

/**
 * The length counts bytes, so the last character may be cut in two.
 */
const text = (length: number) => Buffer.alloc(length, '请假说明')
const tenMegabytes = 10 * 1024 * 1024

/** The picture, with other bytes at the place where it tells its size */
function resized(picture: Buffer, at: number, hex: string) {
  const copy = Buffer.from(picture)
  copy.write(hex, at, 'hex')
  return copy
}

// 10,000 by 5,001 makes 50,010,000 pixels, just over the limit. 10,000 is 2710 in hex and 5,001 is
// 1389. A PNG holds width, then height, from byte 16 with the high byte first. A JPEG has the
// height first, five bytes after the start of its frame marker. A GIF turns the bytes round: 1027
// and 8913. Byte 6 is the canvas of the GIF, and byte 26 the size of its first frame, which counts
// when it is larger.
test.each([
  ['a PNG without its end', png.subarray(0, -1), 'ftp'],
  ['a PNG cut in its data', png.subarray(0, 48), 'ftp'],
  ['a PNG of 10,000 by 5,001', resized(png, 16, '0000271000001389'), 'dy50'],
  ['a JPEG of 10,000 by 5,001', resized(jpg, jpg.indexOf('ffc0', 0, 'hex') + 5, '13892710'), 'dy50'],
  ['a GIF of 10,000 by 5,001', resized(gif, 6, '10278913'), 'dy50'],
  ['a small GIF with such a frame', resized(gif, 26, '10278913'), 'dy50'],
  ['a text under a picture’s name', text(1000), 'ftp'],
  ['nothing', Buffer.alloc(0), 'ftp'],
  ['the mere beginning of a JPEG', Buffer.from('ffd8ffe000104a46494600', 'hex'), 'ftp'],
  ['a JPEG without a frame', Buffer.alloc(1000, Buffer.from('ffd8ffff', 'hex')), 'ftp'],
  ['a page that begins like a GIF', Buffer.from('GIF89a\0\0\0\0<script>alert(1)</script>'), 'ftp'],
  ['a text of 12 MB', text(12 * 1024 * 1024), 'dy10'],
  ['a picture a byte over 10 MB', Buffer.concat([png, text(tenMegabytes + 1 - png.length)]), 'dy10'],
])('%s is refused and leaves nothing', async (_, content, reply) => {
  const before = kept()
  const form = { czbz: 'addfj', mlstr: 'qjfj', yhm: wangfang.yhm }
  // `add` asks whether the picture is whole before it looks at the format, so 12 MB of text get
  // `dy10` and not `ftp`.
  expect(await (await upload(wangfang, 'uploadfileggx', form, content)).text()).toBe(reply)
  expect(kept()).toEqual(before)
})

test('a picture of just 10 MB or just 50 megapixels is stored', async () => {
  // 10,000 by 5,000 is exactly 50,000,000, and only more than that is refused.
  await store(wangfang, 'qjfj', wangfang.yhm, resized(png, 16, '0000271000001388'))
  // The text behind the picture does no harm: the walk along the chunks ends at IEND.
  await store(wangfang, 'qjfj', wangfang.yhm, Buffer.concat([png, text(tenMegabytes - png.length)]))
})

test('each folder takes pictures from its people alone, and only in sub-folders of its form', async () => {
  const people = {
    wangfang,
    linxiao: signIn('linxiao'),
    hejing: signIn('hejing'),
    zhulin: signIn('zhulin'),
    chenjianhua: signIn('chenjianhua'),
  }
  const own = wangfang.yhm
  // The field `yhm` carries the sub-folder, which is a user's id only in some folders. A week plan
  // `zjh` needs a month, so `zjh2026` fails, while `bmjdjh2026` needs just the year. `ygfj` is a
  // folder, but not one of `recordFolders`, so this endpoint doesn't offer it.
  const cases: [who: keyof typeof people, mlstr: string, yhm: string, status: number][] = [
    ['wangfang', 'jbfj', own, 200],
    ['linxiao', 'jbfj', own, 403],
    ['chenjianhua', 'qjfj', people.chenjianhua.yhm, 403],
    ['wangfang', 'jhfj', `${own}/zjh2026-03`, 200],
    ['wangfang', 'jhfj', `${own}/bmjdjh2026`, 200],
    ['wangfang', 'jhfj', `${own}/zjh2026`, 403],
    ['wangfang', 'jhfj', `${own}/../${own}`, 403],
    ['linxiao', 'jhfj', `${own}/yjh2026`, 403],
    ['linxiao', 'tzfj', '2026-03', 200],
    ['linxiao', 'tzfj', '2026-13', 403],
    ['wangfang', 'tzfj', '2026-03', 403],
    ['linxiao', 'gwfj', '2026-03', 200],
    ['linxiao', 'gwfj', '12', 200],
    ['hejing', 'bxfkfj', '2019', 200],
    ['hejing', 'bxfkfj', '2020', 403],
    ['hejing', 'cbfkfj', '1', 200],
    ['zhulin', 'wdhtfj', '1', 200],
    ['zhulin', 'cbfkfj', '1', 403],
    ['wangfang', 'ygfj', own, 403],
    ['wangfang', 'qjfj', `../${own}`, 403],
    ['wangfang', 'qjfj', '', 403],
    ['wangfang', '../qjfj', own, 403],
    ['wangfang', 'constructor', own, 403],
  ]
  for (const [who, mlstr, yhm, status] of cases) {
    const before = kept()
    // The last argument tries a file name that climbs out of the folder. `receive` never reads the
    // name sent, and the stored one comes from `newName`.
    const reply = await upload(people[who], 'uploadfileggx', { czbz: 'addfj', mlstr, yhm }, png, `../../${mlstr}.png`)
    expect(reply.status, `${who} in ${mlstr}/${yhm}`).toBe(status)
    if (status !== 200) expect(kept()).toEqual(before)
  }
})

test('who is not signed in stores and deletes nothing', async () => {
  const fj = await store(wangfang, 'qjfj', wangfang.yhm)
  const before = kept()
  const place = { mlstr: 'qjfj', yhm: wangfang.yhm }
  // The sign-in is checked before the `try` in `add`, so this is a real 401 and not the answer
  // `sb`.
  expect((await upload(nobody, 'uploadfileggx', { czbz: 'addfj', ...place }, png)).status).toBe(401)
  expect((await remove(nobody, 'uploadfileggx', { czbz: 'deletefj', ...place, imagePath: fj })).status).toBe(401)
  expect(kept()).toEqual(before)
})

test.each(['the connection breaks', 'the form ends'])('an upload where %s halfway leaves nothing', async (how) => {
  const before = kept()
  const start = [
    ...Object.entries({ czbz: 'addfj', mlstr: 'qjfj', yhm: wangfang.yhm }).map(
      ([name, value]) => `--cut\r\ncontent-disposition: form-data; name="${name}"\r\n\r\n${value}\r\n`,
    ),
    '--cut\r\ncontent-disposition: form-data; name="upload-images"; filename="a.jpg"\r\n\r\n',
  ].join('')
  const sent = Buffer.concat([Buffer.from(start), jpg])
  // Both forms lack their closing boundary. In one case the announced length is what was sent, so
  // the request ends there; in the other the server goes on waiting for 100,000 bytes.
  const announced = sent.length + (how === 'the form ends' ? 0 : 100_000)
  const { hostname, port } = new URL(address)
  const socket = connect(Number(port), hostname)
  // Listens before anything is written, so that a quick answer isn't missed.
  const answered = new Promise<string>((resolve) => socket.once('data', (data) => resolve(String(data))))
  socket.write(
    `POST /App_ashx/uploadfileggx.ashx HTTP/1.1\r\nhost: office\r\nauthorization: Bearer ${wangfang.key}\r\n` +
      `content-type: multipart/form-data; boundary=cut\r\ncontent-length: ${announced}\r\n\r\n`,
  )
  socket.write(sent)
  if (how === 'the form ends') expect(await answered).not.toMatch(/\.jpg/)
  else await vi.waitFor(() => expect(kept().arriving).toHaveLength(1))
  socket.destroy()
  // The server notices the break and cleans up in its own time, hence the waiting.
  await vi.waitFor(() => expect(kept()).toEqual(before))
})

test('a phone can send its whole picture to a full disk, and is told', async () => {
  const before = kept()
  // Stands in for the write in `receive` and fails at the first piece of the picture, when most of
  // it is still to be sent.
  vi.mocked(writeFile).mockImplementationOnce(async (_, source) => {
    for await (const _ of source as Readable) throw new Error('no space left')
  })
  const headers = { authorization: `Bearer ${wangfang.key}`, 'content-type': 'multipart/form-data; boundary=cut' }
  const sending = request(`${address}/App_ashx/uploadfileggx.ashx`, { method: 'POST', headers })
  const answer = once(sending, 'response')
  sending.write('--cut\r\ncontent-disposition: form-data; name="upload-images"; filename="a.jpg"\r\n\r\n')
  // Waits until the request is sent to its end. `add` lets the rest flow away after the failure;
  // without that, the phone could be stuck sending and never read its answer.
  await new Promise<void>((sent) => sending.end(Buffer.concat([text(tenMegabytes), Buffer.from('\r\n--cut--')]), sent))
  const [reply] = await answer
  expect(String(await reply.toArray())).toBe('sb')
  expect(kept()).toEqual(before)
})

test('pictures leave the last gigabyte of the disk to the records', async () => {
  const before = kept()
  // The real values are fetched before a replacement is queued, since this call would use it up.
  const disk = { ...(await statfs(office.folder)), bsize: 4096 }
  // 4096 times 2 ** 18 is 2 ** 30, exactly the reserve. One block less is refused, and the exact
  // amount below is enough.
  vi.mocked(statfs).mockResolvedValueOnce({ ...disk, bavail: 2 ** 18 - 1 })
  const form = { czbz: 'addfj', mlstr: 'qjfj', yhm: wangfang.yhm }
  // A text would be refused as no picture; `kjbz` shows that the room is checked first.
  expect(await (await upload(wangfang, 'uploadfileggx', form, text(tenMegabytes))).text()).toBe('kjbz')
  expect(kept()).toEqual(before)
  vi.mocked(statfs).mockResolvedValueOnce({ ...disk, bavail: 2 ** 18 })
  await store(wangfang, 'qjfj')
})

test('a picture is deleted by who stored it or keeps its folder, and never under a filed record', async () => {
  const fj = await store(wangfang, 'bxfj', wangfang.yhm)
  const place = { czbz: 'deletefj', mlstr: 'bxfj', yhm: wangfang.yhm }
  const status = async (who: Client, fields: Record<string, string>) =>
    (await remove(who, 'uploadfileggx', fields)).status

  // Naming the folder of somebody else fails on rights, 403. Naming the own folder passes them,
  // but no such picture lies there, 404.
  expect(await status(zhangwei, { ...place, imagePath: fj })).toBe(403)
  expect(await status(zhangwei, { ...place, yhm: zhangwei.yhm, imagePath: fj })).toBe(404)
  // The name is looked up among the rows before any path is made of it.
  expect(await status(wangfang, { ...place, imagePath: `../pictures/${fj}` })).toBe(404)

  const record = putTurn(office, wangfang.yhm, 'bxxx')
  // Sets the list of pictures that the record names. An empty one lets go of the picture, which
  // can then be deleted.
  const name = (fjstr: string) => attach(office.db, record, { mlstr: 'bxfj', subFolder: wangfang.yhm, fjstr })
  name(fj)
  expect(await status(wangfang, { ...place, imagePath: fj })).toBe(403)
  expect((await nobody.request(`bxfj/${wangfang.yhm}/${fj}`)).status).toBe(200)
  name('')
  expect(await status(wangfang, { ...place, imagePath: fj })).toBe(200)

  const notice = await store(signIn('linxiao'), 'tzfj', '2026-03')
  // Neither stored the notice nor owns its folder, so the deletion must succeed through a column
  // that keeps `tzfj`.
  const colleague = signIn('tangli')
  expect(await status(colleague, { czbz: 'deletefj', mlstr: 'tzfj', yhm: '2026-03', imagePath: notice })).toBe(200)
})
