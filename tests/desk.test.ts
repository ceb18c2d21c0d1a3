/*
 * Uses the pages on a wide screen with mouse, wheel and keyboard, to check that what is built for
 * touch also works at a desk. deskOf signs in through the form itself, and drag imitates a swipe
 * with the mouse button held down.
 */
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { sample, samplePassword } from '../server/sample/organisation'
import { row, said, shown, tab, twelfthDay } from './hands'
import { openOffice } from './office'
import { openPhone } from './phone'

const { address } = await openOffice()

/** A computer with a mouse and a wide window, on which the user has signed in. */
async function deskOf(dlm: string) {
  const { page } = await openPhone(address, { device: { viewport: { width: 1440, height: 800 } } })
  await page.getByPlaceholder('请输入登录名').fill(dlm)
  await page.getByPlaceholder('请输入密码').fill(samplePassword)
  await page.keyboard.press('Enter')
  return page
}

async function drag(what: Locator, right: number, down: number) {
  const { mouse } = what.page()
  // hover scrolls the element into view and puts the pointer on its middle, so the box is measured
  // only afterwards. The steps produce moves in between, as a real drag does.
  await what.hover()
  const { x, y, width, height } = (await what.boundingBox())!
  await mouse.down()
  await mouse.move(x + width / 2 + right, y + height / 2 + down, { steps: 5 })
  await mouse.up()
}

test('leave is filed with mouse and keyboard, in a column as wide as a phone', async () => {
  const page = await deskOf(sample.employee.dlm)
  await page.getByRole('button', { name: '请假申请' }).click()
  await tab(page, '申请').click()
  await page.getByLabel('请假天数').click()
  // The letter must be dropped, which leaves 12, and the Chinese full stop below must count as a
  // decimal point. The row later reads 12天1.5小时.
  await page.keyboard.type('1x2')
  await page.keyboard.press('Tab')
  await page.keyboard.type('1。5')
  await page.getByLabel('请假说明').fill('搬家')

  await page.getByLabel('请假类型').click()
  const sheet = page.locator('.van-popup--bottom:visible')
  const chosen = sheet.locator('.van-picker-column__item--selected')
  await chosen.hover()
  // The column is centred: (1440 - 430) / 2 = 505.
  expect(await sheet.boundingBox()).toMatchObject({ x: 505, width: 430 })
  // The wheel moves the choice on by one, and dragging the column downwards brings the first one
  // back.
  await page.mouse.wheel(0, 100)
  await expect.poll(() => chosen.innerText()).toBe('事假')
  await drag(chosen, 0, 150)
  await expect.poll(() => chosen.innerText()).toBe('病假')
  await sheet.getByRole('button', { name: '确认' }).click()
  await sheet.waitFor({ state: 'hidden' })
  await page.getByLabel('结束日期').click()
  for (const name of await twelfthDay(page)) await sheet.getByRole('button', { name }).dispatchEvent('click')
  await sheet.getByRole('button', { name: '确认' }).click()
  await page.getByRole('button', { name: '提交审批' }).click()
  await said(page, '已提交审核')

  // A swipe that begins on a row turns to the next tab, and doesn't open the row.
  await tab(page, '审批中').click()
  await drag(row(page, '病假-12天1.5小时'), -250, 0)
  await shown(page).getByRole('tab', { name: '申请通过', selected: true }).waitFor()
  expect(await page.getByText('请假详情').count()).toBe(0)
})

test('a mouse swipes the buttons out from behind a row', async () => {
  const page = await deskOf(sample.administrator.dlm)
  await page.getByRole('tab', { name: '系统' }).click()
  await page.getByRole('button', { name: '报销类别' }).click()
  // Pulling the row 150 pixels to the left uncovers its buttons, which a click can then reach.
  await drag(row(page, '交通费'), -150, 0)
  await row(page, '交通费').getByRole('button', { name: '修改' }).click()
  await page.getByRole('button', { name: '确定修改' }).waitFor()
})
