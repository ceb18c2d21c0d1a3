/*
 * Puts files into the office's libraries, grants them to people, and reads them on phones as PDF,
 * picture, text, web page or download, with the log of openings checked from the keeper's side.
 * All tests share the one office opened at the top, so what one makes is there for the next. The
 * first test relies on its folder getting the id 1 and must therefore come before those that make
 * folders through reading. Files don't travel through the screens: copyIn lays them in a folder
 * that exists already.
 */
import { readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { products } from '../server/families/products/schema'
import { chinesePdf, type Files, pdfOf } from '../server/sample/library-files'
import { sample } from '../server/sample/organisation'
import { valueOf } from './forms'
import { addName, back, box, openEntry, press, row, said, saveSet, shown, swipe } from './hands'
import { copyIn } from './library-folders'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { png } from './pictures'

const { office, address, signIn } = await openOffice()

const open = (page: Page, name: string) => row(page, name).getByRole('button', { name: '打开' }).tap()
const sheet = (page: Page, number: number) => shown(page).getByRole('img', { name: `第${number}页` })

/** The share of a PDF's page that is dark, once it is drawn */
const inkOn = (page: Page, number: number) =>
  sheet(page, number)
    .locator('canvas')
    .evaluate((canvas: HTMLCanvasElement) => {
      // The data holds four values for each pixel, and every fourth from 0 on is its red one. Of
      // 100 pixels, which make 400 values, 25 with a red below 128 give 25 / (400 / 4) = 0.25.
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
      return data.filter((value, index) => index % 4 === 0 && value < 128).length / (data.length / 4)
    })

/** Gives people the object of a row in a list of grants, which then shows their number. */
async function grant(page: Page, object: string, ...people: string[]) {
  // Tapping a box turns it over, and the count must equal the people given here, so the object has
  // to start without grants.
  await row(page, object).getByText(object).tap()
  for (const xm of people) await box(page, xm).tap()
  await saveSet(page)
  await back(page)
  await expect.poll(() => row(page, object).locator('.row-count').innerText()).toBe(String(people.length))
}

/** The employee's phone, on the list of a new folder with these files. */
async function reading(mc: string, files: Files, provoked?: RegExp) {
  const keeper = signIn(sample.hr.dlm)
  // The answer carries the new folder's id behind two leading characters, which slice takes off.
  const ggid = (await keeper.call('rs/wjglx', 'add', { mc, sx: 1, dlyhm: keeper.key })).slice(2)
  await keeper.call('rs/wjglx', 'setwjyhmqx', { dlyhm: keeper.key, lmid: ggid, yhmstr: sample.employee.yhm })
  const directory = copyIn(office, 'rs/wjglx', ggid, files)
  const phone = await openPhone(address, { provoked })
  await phone.signIn(sample.employee.dlm)
  await openEntry(phone.page, '应用', '文件查看')
  await row(phone.page, mc).tap()
  // Counts the log entries of each file in the folder, keyed by file name. Promise.all keeps the
  // order of the rows, so the index joins a file to its own log.
  async function openings() {
    const rows = await keeper.call('rs/wjglx', 'wjfjcx', { ssggid: ggid })
    const logs = await Promise.all(rows.map(({ wjid }) => keeper.call('rs/wjglx', 'ckqkcx', { wjid })))
    return Object.fromEntries(rows.map(({ wjmc }, index) => [wjmc, logs[index].length]))
  }
  return { page: phone.page, directory, openings }
}

test('a folder is made and granted, its PDF is read, and the keeper finds that in the log', async () => {
  const keeper = await phoneOf(address, sample.hr.dlm)
  await openEntry(keeper, '应用', '文件管理')
  await addName(keeper, '文件名称', '规章制度')
  await said(keeper, '操作成功')
  // Thirty pages are enough that most lie far out of view, which the check on the number of
  // canvases below needs.
  const pages = Array.from({ length: 30 }, () => ['员工手册', '员工应在上班和下班时用手机签到。'])
  copyIn(office, 'rs/wjglx', '1', { '员工手册.pdf': chinesePdf(pages) })
  await back(keeper)
  await openEntry(keeper, '应用', '文件权限')
  await grant(keeper, '规章制度', sample.employee.xm)

  const reader = await phoneOf(address, sample.employee.dlm)
  await openEntry(reader, '应用', '文件查看')
  await row(reader, '规章制度').tap()
  await row(reader, '员工手册').waitFor()
  // The PDF library is fetched ahead neither by the app nor by its worker.
  const fetched = await reader.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  // The m flag confines the match to the one line that begins with `const build = `. If the worker
  // had no such line, the `!` would not help and the test would fail here.
  const kept = await reader.evaluate(async () => /^const build = .*/m.exec(await (await fetch('worker.js')).text())![0])
  expect([...fetched, kept].join()).not.toContain('static/pdf-')
  await open(reader, '员工手册')
  expect(await inkOn(reader, 1)).toBeGreaterThan(0.001)

  await sheet(reader, 30).scrollIntoViewIfNeeded()
  expect(await inkOn(reader, 30)).toBeGreaterThan(0.001)
  // Pages scrolled out of view must give up their canvases, or a long document would hold thirty
  // at once.
  await expect.poll(() => shown(reader).locator('canvas').count()).toBeLessThan(5)
  await press(reader, '放大')
  // That is 1170. The canvas itself has to grow, so the page is drawn anew at the larger size and
  // not merely stretched.
  await expect.poll(() => sheet(reader, 30).locator('canvas').getAttribute('width')).toBe(String(390 * 2 * 1.5))

  await back(keeper)
  await openEntry(keeper, '应用', '文件管理')
  await row(keeper, '规章制度').tap()
  await press(keeper, '查看情况')
  await keeper.getByText('请选择数据！').waitFor()
  await open(keeper, '员工手册')
  await sheet(keeper, 1).waitFor()
  await back(keeper)
  await press(keeper, '查看情况')
  await row(keeper, sample.employee.xm).waitFor()
  // The keeper has opened the file too by now, yet the list holds the employee alone.
  expect(await shown(keeper).getByRole('listitem').count()).toBe(1)
})

test('an archive is built and granted, and read level by level and from the product’s record', async () => {
  const { employee, productManager } = sample
  office.db.insert(products).values({ cpid: '7', stagesPassed: 3, filed: '2026-03-09', jbxx_cpmc: '稳健一号' }).run()
  const manager = signIn(productManager.dlm)
  await manager.call('wd/cpglx', 'setcpyhmqx', { dlyhm: manager.key, lmid: '7', yhmstr: manager.yhm })

  const keeper = await phoneOf(address, sample.clerk.dlm)
  await openEntry(keeper, '应用', '数据交互')
  await press(keeper, '+添加名称')
  // The name comes from the product and isn't typed. Waiting for it makes sure that the form is
  // filled before the order goes in.
  await valueOf(keeper, '名称').toBe('稳健一号')
  await shown(keeper).getByLabel('顺序').fill('1')
  await press(keeper, '确定添加')
  await row(keeper, '稳健一号').tap()
  await addName(keeper, '名称', '合同资料')
  await row(keeper, '合同资料').waitFor()
  copyIn(office, 'wd/wjglx', '1', { '补充协议.txt': '调整开放日', '基金合同.txt': '约定权利和义务' })
  await row(keeper, '合同资料').tap()
  await swipe(keeper, '补充协议', '修改')
  // Order 2 moves this file behind 基金合同, which the poll then finds in the first row.
  await shown(keeper).getByLabel('顺序').fill('2')
  await press(keeper, '确定修改')
  await expect.poll(() => shown(keeper).getByRole('listitem').first().innerText()).toContain('基金合同')
  // Goes back over the three screens opened since the tab home: the archives, the folders of one
  // and the files of one folder.
  await keeper.evaluate(() => history.go(-3))

  await openEntry(keeper, '应用', '档案授权')
  await grant(keeper, '稳健一号', employee.xm)
  await press(keeper, '文件夹')
  // The product manager gets the folder but, unlike the employee, no grant for a file in it.
  // Further down he still opens 补充协议 from the product's record, while the employee doesn't even
  // see that file.
  await grant(keeper, '合同资料', employee.xm, productManager.xm)
  await press(keeper, '文件')
  await grant(keeper, '基金合同', employee.xm)

  const reader = await phoneOf(address, employee.dlm)
  await openEntry(reader, '应用', '档案查看')
  await row(reader, '稳健一号').tap()
  await row(reader, '合同资料').tap()
  await row(reader, '基金合同').waitFor()
  // count doesn't wait, so the row that must be there is awaited first; on a list still loading, 0
  // would prove nothing.
  expect(await row(reader, '补充协议').count()).toBe(0)
  await open(reader, '基金合同')
  await reader.getByText('约定权利和义务').waitFor()

  const viewer = await phoneOf(address, productManager.dlm)
  await openEntry(viewer, '应用', '产品要素汇总')
  await press(viewer, '查看详情')
  await viewer.getByRole('button', { name: '点击查看' }).tap()
  await row(viewer, '合同资料').tap()
  await open(viewer, '补充协议')
  await viewer.getByText('调整开放日').waitFor()

  await keeper.evaluate(() => history.go(-3))
  await openEntry(keeper, '应用', '数据交互')
  for (const name of ['稳健一号', '合同资料', '补充协议']) await row(keeper, name).getByText(name).tap()
  await press(keeper, '查看情况')
  await row(keeper, productManager.xm).waitFor()
})

/** A page that is a fax's picture of stripes: each line is eight white and eight black dots, four times. */
function stripedScan() {
  const bits = ('10011' + '000101').repeat(4 * 64)
  const hex = Buffer.from(bits.match(/.{8}/g)!.map((byte) => parseInt(byte, 2))).toString('hex')
  // The filters work in the order listed: the hex digits become bytes first, then the fax code
  // becomes dots. The parameters pair with the filters by place, hence the null for the first.
  const entries = `/Width 64 /Height 64 /BitsPerComponent 1 /ColorSpace /DeviceGray
    /Filter [/ASCIIHexDecode /CCITTFaxDecode] /DecodeParms [null << /K 0 /Columns 64 /Rows 64 >>]`
  // The matrix stretches the picture over 595 by 842, the whole page, so half of the page must
  // come out dark.
  return pdfOf(['595 0 0 842 0 0 cm /Im Do'], { entries, hex })
}

test('scans, pictures, texts and web pages are shown, and no script of theirs runs', async () => {
  // Does two things that would be noticed if it ran: it empties its own document, and it renames
  // the app's page around it.
  const script = `<script>document.documentElement.remove(); top.document.title = 'taken'</script>`
  const { page } = await reading(
    '各类文件',
    {
      '扫描件.PDF': stripedScan(),
      '照片.png': png,
      '图纸.svg': `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30">${script}</svg>`,
      '旧文本.txt': Buffer.from('d6d0cec4', 'hex'),
      '网页.html': `<h1>放假安排</h1><a href="${address}/mhys/yhxy.html">协议</a>${script}`,
    },
    /Blocked script execution/,
  )

  await open(page, '扫描件')
  expect(await inkOn(page, 1)).toBeCloseTo(0.5, 1)
  for (const name of ['照片', '图纸']) {
    await back(page)
    await open(page, name)
    const picture = shown(page).getByRole('img', { name })
    // A picture that failed to load still has its element and name, but a natural width of 0.
    await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  }
  await back(page)
  await open(page, '旧文本')
  // The file's bytes are not valid UTF-8; these two characters appear only when it is read as GBK,
  // two bytes to each.
  await shown(page).getByText('中文').waitFor()
  await back(page)
  await open(page, '网页')
  const frame = shown(page).frameLocator('iframe')
  // A frame sandboxed without its own origin reports the text null, which keeps its page apart
  // from the app's data.
  expect(await frame.getByRole('heading', { name: '放假安排' }).evaluate(() => origin)).toBe('null')
  expect(await page.title()).not.toBe('taken')
  await frame.getByText('协议').waitFor()
  // The words of the link stay but its role is gone, so a tap on them leads nowhere.
  expect(await frame.getByRole('link').count()).toBe(0)
})

test('a PDF gets its text although the line drops while its viewer, and then a character map, is fetched', async () => {
  const { page } = await reading('手册', { '须知.pdf': chinesePdf([['入职须知']]) }, /Failed to load resource/)
  const lost = new Set<string>()
  await page.context().route(/pdf\.min\.mjs|\.bcmap/, (route) => {
    const url = route.request().url()
    // The first request for each address is aborted and a repeat goes through, so the page gets
    // its text only if each lost file is asked for again.
    if (lost.has(url)) return route.continue()
    lost.add(url)
    return route.abort()
  })
  // Sooner than the next poll would tell it
  await page.evaluate(() => setInterval(() => dispatchEvent(new Event('online')), 200))
  await open(page, '须知')
  await page.getByText('远程服务器连接失败！').waitFor()
  // The bound is lower than for the handbook because this page bears just four characters.
  expect(await inkOn(page, 1)).toBeGreaterThan(0.0001)
  expect(lost.size).toBe(3)
})

test('what can’t be shown is saved under its name, and a failed download says so', async () => {
  // The space and the # must survive in the address and in the saved name; a bare # would cut the
  // address off there. The broken PDF has to end as a download, like the type that has no viewer.
  const files = { '申请表 #1.docx': 'PK', '损坏.pdf': '%PDF-1.4 …', '通知.txt': '明天放假', '移走.txt': '' }
  const { page, directory, openings } = await reading('表格', files, /Failed to load resource/)
  for (const name of ['申请表 #1.docx', '损坏.pdf'] as const) {
    // The wait for the download starts before the tap, so a quick one isn't missed.
    const [saved] = await Promise.all([page.waitForEvent('download'), open(page, name)])
    expect([saved.suggestedFilename(), readFileSync(await saved.path(), 'utf8')]).toEqual([name, files[name]])
    await shown(page).getByText('已交给手机保存').waitFor()
    await back(page)
  }

  // The phone has its list already, so the row is still there to tap when the file is gone.
  rmSync(join(directory, '移走.txt'))
  await open(page, '移走')
  await page.getByText('文件不存在或已被移走！').waitFor()
  await back(page)

  await page.context().route('**/rswjfj/*', (route) => route.fulfill({ status: 500, body: '出错了' }), { times: 1 })
  await open(page, '通知')
  await shown(page).getByText('文件下载失败').waitFor()
  // A download that failed must not count as an opening. The retry, which the route lets through,
  // brings the count to 1.
  expect(await openings()).toMatchObject({ '通知.txt': 0 })
  await press(page, '重试')
  await shown(page).getByText('明天放假').waitFor()
  await expect.poll(openings).toMatchObject({ '通知.txt': 1 })
})
