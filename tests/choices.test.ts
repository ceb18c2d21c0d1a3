/*
 * Checks in the browser what the pickers of people say when they have nobody to offer, and how
 * their parts fold. Both tests use one office, so what the first deletes from its tables is gone
 * for the second as well.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { leaders, unitManagers } from '../server/families/people/approvers.schema'
import { columnRights } from '../server/office/schema'
import { sample } from '../server/sample/organisation'
import * as Column from '../wire/office/columns'
import { back, box, openEntry, press, search, shown, tab } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'

const { address, office } = await openOffice()

test('a choice that is empty says what is missing, and under which entry it is set', async () => {
  // The rows are deleted before the phone opens, so its forms meet empty choices from their first
  // reading.
  office.db.delete(unitManagers).run()
  office.db.delete(leaders).run()
  // Removes the rights to one entry only; lmid is compared as text, hence the String.
  office.db
    .delete(columnRights)
    .where(eq(columnRights.lmid, String(Column.claimPaymentApprovers)))
    .run()
  const page = await phoneOf(address, sample.employee.dlm)
  const sees = (text: RegExp) => shown(page).getByText(text).first().waitFor()

  await openEntry(page, '个人', '请假申请')
  await tab(page, '申请').tap()
  await sees(/没有可选的部门经理.*系统 › 企业员工/)
  await back(page)

  await openEntry(page, '个人', '报销申请')
  await tab(page, '申请').tap()
  await sees(/没有可选的付款审批人.*审批 › 报销付款审批/)
  await shown(page)
    .getByLabel(/^审批人/)
    .tap()
  await sees(/没有可选的主管领导.*系统 › 报销主管领导/)
})

test('the parts of a picker fold, and the chosen then have the whole screen', async () => {
  const page = await phoneOf(address, sample.administrator.dlm)
  const chosen = shown(page).locator('.choice-picker__chosen')
  await openEntry(page, '系统', '请假主管领导')
  await box(page, sample.driver.xm).waitFor()
  await box(page, '全选').tap()
  const height = async () => (await chosen.boundingBox())!.height
  // Measured while both parts are open, as the yardstick for the height once the other part is
  // folded away.
  const before = await height()

  await press(page, '查看全部')
  await box(page, '全选').waitFor({ state: 'hidden' })
  expect(await height()).toBeGreaterThan(3 * before)

  await shown(page).getByRole('button', { name: '已选请假主管领导' }).tap()
  await chosen.waitFor({ state: 'hidden' })
  await shown(page).getByRole('button', { name: '可选请假主管领导' }).tap()
  // A name that nobody has must bring up a message that quotes it.
  await search(page, '无此人')
  await shown(page).getByText('没有找到“无此人”').waitFor()
})
