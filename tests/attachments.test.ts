import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sample } from '../server/sample/organisation'
import { openOffice } from './office'
import { openPhone } from './phone'
import { png } from './pictures'

const { address, signIn } = await openOffice()
const { dlm, xm } = sample.employee
const employee = signIn(dlm)

/** Signs in and opens the upload page for a list, in place of the form behind an entry of the launcher. */
async function openUploadPage() {
  const phone = await openPhone(address)
  await phone.page.route('**/assets/*.js', async (route) => {
    const reply = await route.fetch()
    const opened = `src: 'scfjyy', query: {
      mlstr: 'bxfj', riqi: '${employee.yhm}', fj: '', onChange: (list) => (globalThis.handedBack = list),
    }`
    const body = (await reply.text()).replace(/src:.cw-bxsq./, opened)
    await route.fulfill({ body, contentType: 'text/javascript' })
  })
  await phone.page.reload()
  await phone.signIn(dlm)
  await phone.page.getByRole('button', { name: '报销申请' }).tap()
  return phone.page
}

const choose = (page: Page, ...names: string[]) =>
  page
    .getByLabel('添加图片')
    .setInputFiles(
      names.map((name) => ({ name, mimeType: 'image/png', buffer: name === '文字.png' ? Buffer.from('文字') : png })),
    )
const pictures = (count: number) => Array.from({ length: count }, (_, index) => `${index}.png`)
const tile = (page: Page, place: number) => page.getByRole('img', { name: `图片${place}`, exact: true })

const handedBack = (page: Page) => page.evaluate<{ fjstr: string }>('globalThis.handedBack')
const names = async (page: Page) => (await handedBack(page)).fjstr.split(',')

/** Carries a picture to the place of another. */
async function drag(page: Page, from: number, to: number) {
  const touchscreen = await page.context().newCDPSession(page)
  const at = async (place: number) => {
    const { x, y, width, height } = (await tile(page, place).boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  await page.locator('.cover').waitFor({ state: 'detached' })
  const [start, end] = [await at(from), await at(to)]
  await touchscreen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [start] })
  await page.locator('.uploader__lifted').waitFor()
  await touchscreen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [end] })
  await touchscreen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('thirty pictures: stored, ordered, looked at, deleted and handed back', async () => {
  const page = await openUploadPage()
  await choose(page, '一.png', '文字.png', '二.png')
  await page.getByText('图片格式不是jpg、jpeg、gif、png！').waitFor()
  await expect.poll(() => handedBack(page)).toMatchObject({ fjcount: 2 })

  await choose(page, ...pictures(29))
  await page.getByText('图片总数限制为30张，当前还可以选28张').waitFor()
  await choose(page, ...pictures(28))
  await expect.poll(() => handedBack(page), { timeout: 30_000 }).toMatchObject({ fjcount: 30 })
  expect(await page.getByLabel('添加图片').count()).toBe(0)

  const [first, second, ...others] = await names(page)
  await drag(page, 1, 6)
  expect(await names(page), 'a new order alone is not handed back').toEqual([first, second, ...others])
  await page.getByLabel('删除').nth(1).tap()
  const [third, fourth, fifth, sixth, ...rest] = others
  await expect.poll(() => names(page)).toEqual([sixth, third, fourth, fifth, first, ...rest])
  await expect.poll(async () => (await employee.request(`bxfj/${employee.yhm}/${second}`)).status).toBe(404)
  expect((await employee.request(`bxfj/${employee.yhm}/${first}`)).status).toBe(200)

  await tile(page, 2).tap()
  const preview = page.locator('.van-image-preview')
  await preview.getByText('2 / 29').waitFor()
  expect(await preview.getByText(xm).count()).toBe(4)
  await page.evaluate('history.back()')
  await preview.waitFor({ state: 'hidden' })
  await tile(page, 1).waitFor()
})

test('a page left while pictures upload closes once it has handed back all names', async () => {
  const page = await openUploadPage()
  let answer = () => {}
  const left = new Promise<void>((resolve) => (answer = resolve))
  let uploads = 0
  await page.route('**/uploadfileggx.ashx', async (route) => {
    // The first answer uncovers the screen, the others come when the user wants to leave.
    if (uploads++) await left
    await route.continue()
  })
  await choose(page, '一.png', '文字.png', '二.png')
  await expect.poll(() => handedBack(page)).toMatchObject({ fjcount: 1 })
  await page.evaluate('history.back()')
  await page.getByText('上传中...').waitFor()
  expect(await tile(page, 3).count()).toBe(1)
  answer()
  await tile(page, 1).waitFor({ state: 'detached' })
  expect(await handedBack(page)).toMatchObject({ fjcount: 2 })
  for (const name of await names(page)) {
    expect((await employee.request(`bxfj/${employee.yhm}/${name}`)).status).toBe(200)
  }
})

test('pictures reach the server one by one, in the order in which they were chosen', async () => {
  const page = await openUploadPage()
  const sent: string[] = []
  let underWay = 0
  await page.route('**/uploadfileggx.ashx', async (route) => {
    expect(++underWay).toBe(1)
    const response = await route.fetch()
    sent.push(await response.text())
    underWay--
    await route.fulfill({ response })
  })
  await choose(page, ...pictures(12))
  await expect.poll(() => handedBack(page)).toMatchObject({ fjcount: 12 })
  expect(sent).toEqual(await names(page))
})

test('uploads that stand still for a minute have all failed', async () => {
  const page = await openUploadPage()
  await page.route('**/uploadfileggx.ashx', () => {})
  await page.clock.install()
  await choose(page, ...pictures(5))
  await tile(page, 5).waitFor()
  await page.clock.runFor(60_000)
  await page.getByText('上传失败！').waitFor()
  expect(await handedBack(page)).toEqual({ fjstr: '', fjcount: '' })
  expect(await page.getByText('上传中...').count()).toBe(0)
})
