/*
 * Follows a branch's costs through entry, review, approval, payment and signing back, with a phone
 * for each role, and then sets up a branch company and its clerk through the settings. The helpers
 * act on the Hangzhou row of whichever page is shown, so a phone must be on the right list before
 * they are called. Both tests use one office, and the second changes the other branch.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { costPeople, sampleBranches } from '../server/sample/costs'
import { loseAnswer, trouble } from './bad-line'
import { answer, back, openEntry, press, row, said, shown, swipe, tab } from './hands'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { png } from './pictures'

const { address } = await openOffice()

/**
 * The text may also stand on pages that are kept but hidden, so only visible matches count; first
 * avoids Playwright's error when there are several.
 */
const sees = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first().waitFor()
const hangzhou = (page: Page) => row(page, '-杭州分公司')

async function addPictures(page: Page, ...names: string[]) {
  await page.getByLabel('添加图片').setInputFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer: png })))
}

async function looksAt(page: Page, link: string) {
  await hangzhou(page).getByRole('button', { name: link }).tap()
  const picture = shown(page).locator('.picture-viewer img').first()
  // naturalWidth stays 0 until an image has loaded, and also when it is broken, so this proves
  // that a real picture arrived.
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  await back(page)
}

/**
 * Selects the row, presses the action and confirms. An action that needs a reason asks for it
 * after the confirmation, so advice must be given for exactly those.
 */
async function does(page: Page, action: string, done: string, advice?: string) {
  await hangzhou(page).locator('strong').tap()
  await press(page, action)
  await answer(page, '确定')
  if (advice) {
    await page.getByPlaceholder('请输入.....').fill(advice)
    await answer(page, '确认')
  }
  await said(page, done)
}

/**
 * Leaves the page and enters it again, expecting a count of one at the entry, because the other
 * phones have moved the cost on in the meantime.
 */
async function reopen(page: Page, home: string, title: string) {
  await back(page)
  await openEntry(page, home, title, '1')
}

test('costs: entered, returned twice, approved, paid and signed back', { timeout: 180_000 }, async () => {
  const clerk = await phoneOf(address, costPeople.clerk)
  await openEntry(clerk, '应用', '成本录入')
  await press(clerk, '选择分公司')
  await clerk.getByRole('checkbox', { name: '全选' }).waitFor()
  for (const { mc } of sampleBranches) await clerk.getByRole('checkbox', { name: mc }).tap()
  await press(clerk, '确定')
  await said(clerk, '提交成功')
  await shown(clerk).getByRole('button', { name: '杭州分公司', disabled: true }).waitFor()
  await back(clerk)

  // A cost that hasn't been submitted can still be deleted; the same swipe on a submitted one is
  // refused further down.
  await swipe(clerk, '-宁波分公司', '删除')
  await answer(clerk, '确定')
  await said(clerk, '删除成功')
  await hangzhou(clerk).locator('strong').tap()
  await sees(clerk, '提示：未提交。')
  // Fails for want of an attachment, so the pictures are added before the next attempt.
  await press(clerk, '提交审核')
  await sees(clerk, '请上传附件！')
  await swipe(clerk, '-杭州分公司', '上传附件')
  await addPictures(clerk, '房租.png', '水电.png')
  await sees(clerk, '成功上传：2')
  await back(clerk)
  await looksAt(clerk, '附件 2')
  await does(clerk, '提交审核', '提交成功')
  await hangzhou(clerk).getByText('待复核').waitFor()
  await swipe(clerk, '-杭州分公司', '删除')
  await sees(clerk, '已提交，不能操作！')

  const reviewer = await phoneOf(address, costPeople.reviewer)
  await openEntry(reviewer, '审批', '成本复核', '1')
  await does(reviewer, '复核通过', '复核通过成功')
  await hangzhou(reviewer).getByText('已复核待审批').waitFor()
  // The row that was just passed is still selected, and a decision already made can't be turned
  // round.
  await press(reviewer, '复核退回')
  await sees(reviewer, '已复核，不能操作！')
  await does(clerk, '撤回提交', '审批人已查看，不能撤回')

  const head = await phoneOf(address, sampleBranches[0].head)
  await openEntry(head, '应用', '成本审批', '1')
  // The line break is there on purpose: the reviewer must read the reason on one line as "房租。有误。".
  await does(head, '审批退回', '审批退回成功', '房租\n有误')
  await sees(head, '提示：已审批退回。')
  await reopen(reviewer, '审批', '成本复核')
  await hangzhou(reviewer).locator('strong').tap()
  await sees(reviewer, '提示：审批退回：房租。有误。')
  await does(reviewer, '复核退回', '审核退回成功', '请改正房租')
  await reopen(clerk, '应用', '成本录入')
  await hangzhou(clerk).getByText('请改正房租').waitFor()
  await does(clerk, '提交审核', '提交成功')
  await reopen(reviewer, '审批', '成本复核')
  await does(reviewer, '复核通过', '复核通过成功')
  await reopen(head, '应用', '成本审批')
  await does(head, '审批通过', '审批成功')

  const approver = await phoneOf(address, costPeople.approver)
  await openEntry(approver, '审批', '成本付款审批', '1')
  await does(approver, '通过', '审批成功')

  // The payment doesn't reach the office; then it is recorded, and its answer gets lost.
  const { page: payer, signIn } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await signIn(costPeople.payer)
  // Without these permissions the browser may refuse to let the test read the clipboard.
  await payer.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const lineIsBack = await trouble(payer, /czbz=fktg/, (route) => route.abort())
  await openEntry(payer, '应用', '成本付款', '1')
  await hangzhou(payer).getByRole('button', { name: '复制账号' }).tap()
  await sees(payer, '已复制')
  expect(await payer.evaluate(() => navigator.clipboard.readText())).toBe(sampleBranches[0].zh)
  await press(payer, '上传付款凭证')
  await shown(payer).locator('.voucher').getByText('-杭州分公司').waitFor()
  await addPictures(payer, '回单.png')
  await sees(payer, '付款尚未确认登记')
  lineIsBack()
  const answersAreBack = await trouble(payer, /czbz=fktg/, loseAnswer)
  // The wait for the failure starts before the press, so a quick one isn't missed. Answers are
  // restored only after it, or this request might get through.
  await Promise.all([payer.waitForEvent('requestfailed'), press(payer, '重新登记')])
  answersAreBack()
  // The office has already recorded the payment, and the repetition must still end well: the list
  // of unpaid costs becomes empty.
  await press(payer, '重新登记')
  await sees(payer, '暂无数据')
  await tab(payer, '已付款').tap()
  await looksAt(payer, '付款凭证')

  await reopen(clerk, '应用', '成本回签')
  await does(clerk, '回签确定', '提交成功')
  await back(clerk)
  await openEntry(clerk, '查询', '成本查询')
  await row(clerk, '杭州分公司').tap()
  await shown(clerk).locator('.picture-viewer').waitFor()
})

test('a branch company is set up with its account, its people and its clerk', async () => {
  const page = await phoneOf(address, costPeople.approver)
  const choose = async (label: string, xm: string) => {
    await shown(page).getByLabel(label).tap()
    await page.getByRole('checkbox', { name: xm }).tap()
    // The picker closes by itself after the tick. The next step must wait for that, since shown
    // would otherwise still point at the picker.
    await page.locator('.person-field:visible').waitFor({ state: 'hidden' })
  }
  await openEntry(page, '应用', '公司设置')
  // The branch is deleted first so that it can be added again from an empty form.
  await swipe(page, '宁波分公司', '删除')
  await answer(page, '确定')
  await said(page, '删除成功')
  await press(page, '+添加')
  // Incomplete forms are sent on purpose: the first lacks the account, the next one only the
  // payer.
  await press(page, '确定添加')
  await sees(page, '请填写账户')
  for (const label of ['账户', '开户行', '收款人姓名']) await page.getByLabel(label).fill('宁波')
  await choose('负责人', '程璐')
  await choose('付款审批人', '钱伟')
  await press(page, '确定添加')
  await sees(page, '请选择付款人！')
  await choose('付款人', '何静')
  await press(page, '确定添加')
  await row(page, '负责:程璐,付款审批:钱伟,付款:何静').waitFor()

  await back(page)
  await openEntry(page, '应用', '设置录入者')
  await press(page, '+添加')
  // This person was made head of the branch above, so the office must refuse the choice before
  // another clerk is accepted.
  await choose('录入人', '程璐')
  await press(page, '确定添加')
  await said(page, '负责人和付款审批人不能是录入人')
  await choose('录入人', '夏雨晴')
  await press(page, '确定添加')
  await row(page, '【夏雨晴】宁波分公司').waitFor()
})
