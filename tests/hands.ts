// What a user does on his phone, and what he sees there.

import type { Page } from 'playwright-core'
import { chineseDate } from '../server/office/time'

export const shown = (page: Page) => page.locator('.page:visible')
export const tab = (page: Page, title: string) =>
  shown(page).getByRole('tab', { name: new RegExp(`^${title}\\s*\\d*$`) })
export const row = (page: Page, text: string) => shown(page).getByRole('listitem').filter({ hasText: text })
export const box = (page: Page, name: string) => shown(page).getByRole('checkbox', { name })
export const said = (page: Page, text: string) => page.getByRole('alert').filter({ hasText: text }).waitFor()
export const answer = (page: Page, button: string) =>
  page.getByRole('dialog').getByRole('button', { name: button }).tap()
export const press = (page: Page, name: string) => shown(page).getByRole('button', { name, exact: true }).tap()
export const back = (page: Page) => page.evaluate(() => history.back())

/** The tab home's entry with this title, and the count that it must show. */
export async function openEntry(page: Page, home: string, title: string, count = '') {
  await page.locator('.tab-bar').getByRole('tab', { name: home }).tap()
  await page.getByRole('button', { name: new RegExp(`^${count}\\s*${title}$`) }).tap()
}

/** Types a number on the keyboard of a number field. */
export async function type(page: Page, label: string, number: string) {
  await page.getByLabel(label).tap()
  const keyboard = page.locator('.van-number-keyboard:visible')
  for (const digit of number) await keyboard.getByRole('button', { name: digit, exact: true }).tap()
  await keyboard.getByRole('button', { name: '完成' }).tap()
}

/** Adds an item in the editor of a claim's or a purchase's items. */
export async function addItem(page: Page, name: string, measure: string, number: string) {
  await press(page, '+添加')
  await shown(page).getByLabel('名称').fill(name)
  await type(page, `${measure}*`, number)
  await press(page, '确定添加')
}

/** Adds a name to a list of names with their order, whose link says `what` they are of. */
export async function addName(page: Page, what: string, name: string) {
  await press(page, `+添加${what}`)
  await shown(page).getByLabel('名称').fill(name)
  await shown(page).getByLabel('顺序').fill('9')
  await press(page, '确定添加')
}

export async function search(page: Page, keyword: string) {
  await shown(page).getByRole('searchbox').fill(keyword)
  await shown(page).getByRole('searchbox').press('Enter')
}

/** Saves what was chosen on a screen that keeps a set. */
export async function saveSet(page: Page, result = '操作成功') {
  await press(page, '确定')
  await answer(page, '确定')
  await said(page, result)
}

/** Brings out the buttons behind a row, and taps one. */
export async function swipe(page: Page, text: string, button: string) {
  await row(page, text).getByRole('button', { name: '更多操作' }).tap()
  await row(page, text).getByRole('button', { name: button }).tap()
}

/** Opens the wheels of a form's row, turns them to the texts, and confirms. */
export async function pick(page: Page, label: string, ...texts: string[]) {
  await shown(page).getByLabel(label).tap()
  const sheet = page.locator('.van-popup--bottom:visible')
  for (const name of texts) await sheet.getByRole('button', { name, exact: true }).dispatchEvent('click')
  await sheet.locator('.van-picker__confirm').tap()
  await sheet.waitFor({ state: 'hidden' })
}

/** The texts on the wheels for the twelfth day of the leave in the form, whichever its first is. */
export async function twelfthDay(page: Page): Promise<string[]> {
  const [year, month, day] = (await shown(page).getByLabel('开始日期').inputValue()).match(/\d+/g)!.map(Number)
  return chineseDate(new Date(year, month - 1, day + 11)).match(/\d+./g)!
}

export const endLeaveLater = async (page: Page) => pick(page, '结束日期', ...(await twelfthDay(page)))
