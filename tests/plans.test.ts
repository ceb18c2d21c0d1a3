/*
 * Takes plans of employees, companies and departments through writing, approval, summary, grading
 * and query, as their authors, approvers and an administrator see them on their phones. The tests
 * share one office, but work with different kinds of plan. Within a test the phones stay open, and
 * a tap on a tab brings up what another person has just done.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { columnRights } from '../server/office/schema'
import { today } from '../server/office/time'
import { sample } from '../server/sample/organisation'
import { planKind } from '../wire/plans/kinds'
import { trouble } from './bad-line'
import { answer, back, openEntry, pick, press, row, said, saveSet, search, shown, tab } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'
import { png } from './pictures'

const { office, address, signIn } = await openOffice()
/**
 * Last year's quarters are over on whatever day the tests run, so a plan for one of them can be
 * summed up and graded at once.
 */
const lastYear = String(Number(today().slice(0, 4)) - 1)

/** The entries of plans are called alike in every section. */
async function openPlans(page: Page, home: string, section: string, title: string) {
  // The section is found by its heading first, and the button is then sought inside it, since its
  // title alone would fit several.
  await page.locator('.tab-bar').getByRole('tab', { name: home }).tap()
  const entries = shown(page).locator('section', { has: page.getByRole('heading', { name: section }) })
  await entries.getByRole('button', { name: title }).tap()
}

/** Takes an action that asks first. */
async function confirm(page: Page, button: string, result: string) {
  await press(page, button)
  await answer(page, '确定')
  await said(page, result)
}

const follow = (page: Page, text: string, link: string) => row(page, text).getByRole('button', { name: link }).tap()

/** What the card behind a link of a row says */
async function cardOf(page: Page, text: string, link: string) {
  await follow(page, text, link)
  const card = shown(page).locator('.popup-card')
  // textContent keeps line breaks as they are stored, and the text has to be read before the card
  // is closed.
  const words = await card.locator('.plan-text').textContent()
  await card.getByRole('button', { name: '关闭' }).tap()
  await card.waitFor({ state: 'hidden' })
  return words
}

async function addPicture(page: Page, label: string) {
  await shown(page).getByLabel(label).tap()
  await page.getByLabel('添加图片').setInputFiles({ name: '计划.png', mimeType: 'image/png', buffer: png })
  await page.getByText('成功上传：1').waitFor()
  await back(page)
}

async function seePicture(page: Page, text: string, link: string) {
  await follow(page, text, link)
  const picture = page.locator('.picture-viewer img')
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  await back(page)
}

async function submit(page: Page, result = '已提交') {
  await press(page, '提交审批')
  await said(page, result)
}

test('a week plan: written, returned, corrected, passed, summed up, graded and found', async () => {
  const author = await phoneOf(address, sample.employee.dlm)
  const text = author.getByLabel('计划内容*')
  await openPlans(author, '个人', '员工计划', '周 计 划')
  await tab(author, '添加计划').tap()
  await press(author, '提交审批')
  await author.getByText('请填写内容').waitFor()
  // A picture that the author thinks better of
  await pick(author, '内容类型', '图片')
  await addPicture(author, '计划附件')
  await pick(author, '内容类型', '文字')
  await text.fill('完成 Q3 报告\n走访客户')
  // Going to another tab and back must keep the draft, as it is submitted without being filled in
  // again.
  await tab(author, '审核通过').tap()
  await tab(author, '添加计划').tap()
  await submit(author)
  await text.fill('下周的想法')
  // The week has its plan already, so a second one is refused, and its text stays in the form as a
  // draft.
  await submit(author, '已经存在')

  const manager = await phoneOf(address, sample.manager.dlm)
  await openPlans(manager, '审批', '员工计划', '周 计 划')
  expect(await cardOf(manager, '王芳-', '计划')).toBe('完成 Q3 报告\r\n走访客户')
  // The picture was uploaded before the author changed to 文字, and must not have been sent with the
  // text.
  expect(await row(manager, '王芳-').getByRole('button', { name: '附件' }).count()).toBe(0)
  await press(manager, '退回')
  await manager.getByPlaceholder('请输入.....').fill('写明 Q3 目标')
  await answer(manager, '确认')
  await said(manager, '审批退回成功')

  await tab(author, '审核退回').tap()
  await shown(author).getByText('退回原因：写明 Q3 目标').tap()
  await confirm(author, '转入待提交', '转入成功')
  await tab(author, '待提交').tap()
  await row(author, '【文字】').getByText('【文字】').tap()
  await press(author, '修改')
  await expect.poll(() => text.inputValue()).toBe('完成 Q3 报告\n走访客户')
  await pick(author, '内容类型', '图片')
  await tab(author, '添加计划').tap()
  // A returned plan is being corrected, so the way to a new one asks first. The same question
  // comes below when the author arrives from another tab.
  await answer(author, '继续修改')
  await pick(author, '内容类型', '文字')
  await text.fill('Q3 目标：立项两个')
  await tab(author, '审核通过').tap()
  await tab(author, '添加计划').tap()
  await answer(author, '继续修改')
  await submit(author)
  // With the correction sent, the form goes back to the draft of the new plan, which the
  // correction has not overwritten.
  expect(await text.inputValue()).toBe('下周的想法')

  await tab(manager, '待审批').tap()
  await row(manager, '王芳-').getByText('王芳-').tap()
  await confirm(manager, '通过', '审批通过成功')

  await tab(author, '审核通过').tap()
  await follow(author, '审批：李志强', '文字总结')
  await author.getByLabel('总结内容').fill('两个 都已立项')
  // A tap near the left edge, outside the card, closes it. The summary must survive that, for it
  // is confirmed below without being typed again.
  await author.touchscreen.tap(5, 800)
  await author.getByLabel('总结内容').waitFor({ state: 'hidden' })
  await follow(author, '审批：李志强', '文字总结')
  await answer(author, '确认')
  await said(author, '提交成功')

  await tab(manager, '待评价').tap()
  await follow(manager, '王芳-', '去评价')
  await manager.getByRole('dialog').getByText('两个 都已立项').waitFor()
  await manager.getByRole('radio', { name: '良好' }).tap()
  await answer(manager, '确认')
  await said(manager, '评价成功')

  await back(author)
  await openPlans(author, '查询', '员工计划', '周 计 划')
  expect(await cardOf(author, '王芳-', '计划')).toBe('Q3 目标：立项两个')
  expect(await cardOf(author, '王芳-', '评价')).toBe('良好')
  await search(author, '张')
  await shown(author).getByText('暂无数据').waitFor()
})

test("a company's plan in pictures goes to whom the administrator appoints, and stays in its period", async () => {
  const company = '沐禾投资管理有限公司'
  const administrator = await phoneOf(address, sample.administrator.dlm)
  await openEntry(administrator, '系统', '公司计划权限')
  await follow(administrator, company, '审批人 司马长风')
  await search(administrator, '郭岩')
  await shown(administrator).getByRole('checkbox', { name: '郭岩' }).tap()
  await saveSet(administrator)
  await back(administrator)
  await row(administrator, company).getByText('郭岩').waitFor()
  await back(administrator)

  const author = await phoneOf(address, sample.leader.dlm)
  await openPlans(author, '应用', '公司计划', '季度计划')
  await tab(author, '添加计划').tap()
  await pick(author, '内容类型', '图片')
  await addPicture(author, '计划附件')
  await pick(author, '年份', lastYear)
  await pick(author, '季度*', '第2季度')
  await submit(author)

  const title = `${lastYear}年第2季度-${company}`
  const approver = await phoneOf(address, 'guoyan')
  await openPlans(approver, '审批', '公司计划', '季度计划')
  await seePicture(approver, title, '附件 1')
  await confirm(approver, '通过', '审批通过成功')

  // The pictures of an unsent plan are no summary's.
  await addPicture(author, '计划附件')
  await tab(author, '审核通过').tap()
  await follow(author, title, '图片总结')
  await answer(author, '确认')
  await author.getByText('请选择附件').waitFor()
  await addPicture(author, '总结图片')
  await answer(author, '确认')
  await said(author, '提交成功')

  await tab(approver, '待评价').tap()
  // The row names the first month of the period: quarter 2 begins in month (2 - 1) * 3 + 1 = 4.
  await follow(approver, `顾明远-${lastYear}年4月`, '去评价')
  // No grade is tapped, so the one chosen beforehand counts, which the query at the end shows as
  // 优秀.
  await answer(approver, '确认')
  await said(approver, '评价成功')

  await openPlans(administrator, '查询', '公司计划', '季度计划')
  // The query opens on the current year, where this company has no plan. The field for the year is
  // found by the value it shows, hence today's year as its name.
  await shown(administrator).getByText('暂无数据').waitFor()
  await pick(administrator, today().slice(0, 4), lastYear)
  await pick(administrator, '季度', '第2季度')
  await seePicture(administrator, company, '附件 1')
  await seePicture(administrator, company, '总结图片 1')
  expect(await cardOf(administrator, company, '评价')).toBe('优秀')
})

test('the approvers are those of the department now chosen, also when those of the one before come late', async () => {
  const { endpoint, writing } = planKind('bm', 'year')
  const accountant = signIn(sample.accountant.dlm)
  // The form is expected to start with this first department, so its bmid tells which request has
  // to be held back.
  const [first] = await accountant.call(endpoint, 'jhbmcx', { yhm: accountant.yhm })
  office.db
    .insert(columnRights)
    .values({ yhm: accountant.yhm, lmid: String(writing.lmid) })
    .run()

  const author = await phoneOf(address, sample.accountant.dlm)
  let answerLate = () => {}
  // The promise runs its function at once, so answerLate is the real resolver before any request
  // can arrive.
  const held = new Promise<void>((resolve) => (answerLate = resolve))
  await trouble(author, RegExp(`bmsprcx&bmid=${first.bmid}`), (route) => held.then(() => route.continue()))
  await openPlans(author, '应用', '部门计划', '年度计划')
  await tab(author, '添加计划').tap()
  await expect.poll(() => author.getByLabel('部门*').inputValue()).toBe(first.bmlj)
  await pick(author, '部门*', '沐禾实业发展有限公司/财务部')
  await expect.poll(() => author.getByLabel('审批人*').inputValue()).toBe('沈佩芬')
  // The wait is set up before the held request is let go, as a response that came earlier would be
  // missed.
  const answered = author.waitForResponse(
    (reply) => reply.request().postData()?.includes(`bmid=${first.bmid}`) ?? false,
  )
  answerLate()
  await answered
  // By now the late answer has arrived. Had it replaced the approvers of 财务部, the field would
  // offer those of the first department instead of 罗志国.
  await pick(author, '审批人*', '罗志国')
  await author.getByLabel('计划内容*').fill('做好年度预算')
  await submit(author)
  await tab(author, '待审核').tap()
  await row(author, '【文字】全年-财务部').getByText('审批：罗志国').waitFor()
})
