// What an administrator does with the accounts of employees.

import type { Page } from 'playwright-core'
import { answer, press, row, shown } from './hands'

export async function fill(page: Page, values: Record<string, string>) {
  for (const [label, value] of Object.entries(values)) await shown(page).getByLabel(label).fill(value)
}

/** A section of the choice of units, by the end of its title. */
export const section = (page: Page, title: '部门经理' | '主部门' | '任职部门') =>
  shown(page)
    .locator('.van-collapse-item')
    .filter({ has: page.getByRole('button', { name: new RegExp(`^选择\\S*${title}`) }) })

/** Taps a unit in a section, which it opens if need be. */
export async function tapUnit(page: Page, title: Parameters<typeof section>[1], unit: string) {
  const heading = section(page, title).getByRole('button').first()
  if ((await heading.getAttribute('aria-expanded')) === 'false') await heading.tap()
  // While it unfolds it has a height of its own, and its rows move under a finger.
  await section(page, title).locator('.van-collapse-item__wrapper:not([style*="height"])').waitFor()
  await section(page, title)
    .getByRole(title === '主部门' ? 'radio' : 'checkbox', { name: new RegExp(`${unit}$`) })
    .tap()
}

/** Notes the new password that a dialog shows, and closes it. */
export async function notePassword(page: Page): Promise<string> {
  const text = await page.getByRole('dialog').getByText('操作成功，密码为：').innerText()
  await answer(page, '确定')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  return text.split('：')[1]
}

/** Marks an employee in the list, and chooses an entry of the menu. */
export async function actOn(page: Page, xm: string, entry: string) {
  await row(page, xm).locator('.portrait').tap()
  await press(page, '员工操作')
  await page.getByRole('menuitem', { name: entry }).tap()
}
