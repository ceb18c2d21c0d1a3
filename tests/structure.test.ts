/*
 * Plays the administrator in a browser and checks what the screens for units, posts, certificates,
 * leaders and columns show after each step. Tests that open a phone with phoneOf share the office
 * started once for this file, so what one of them adds stays there for the next. Tests about
 * failing connections take their page from phoneOnBadLine, which also hands out the signIn or
 * office they need. There trouble catches matching requests and returns a function that lets later
 * ones through, and reconnect then makes the app try again.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { columnsOf } from '../server/office/rights'
import { person, sample } from '../server/sample/organisation'
import { loseAnswer, phoneOnBadLine, trouble } from './bad-line'
import { addName, answer, back, box, openEntry, pick, row, said, saveSet, search, shown, swipe } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'

const { address, signIn } = await openOffice()
const admin = sample.administrator.dlm

/**
 * The exact name matters: by default a name also matches as a part, so '确定' would find '确定添加' too.
 */
const button = (page: Page, name: string) => shown(page).getByRole('button', { name, exact: true })
/**
 * Waits for the number instead of comparing it once, since a list may still be reading when it
 * appears. Exact text keeps 2 from matching 12.
 */
const counted = (page: Page, text: string, count: number) =>
  row(page, text).locator('.row-count').getByText(String(count), { exact: true }).waitFor()

/**
 * Only the event is raised, the connection itself doesn't change. So the tests call it after mend,
 * when a repeated request can get through.
 */
const reconnect = (page: Page) => page.evaluate(() => dispatchEvent(new Event('online')))

/**
 * Each name is looked up on the screen shown at that moment, so one call can walk down several
 * screens, as '集团总部', '财务部' does.
 */
async function tap(page: Page, ...names: string[]) {
  for (const name of names) await button(page, name).tap()
}

test('units: added, changed and deleted on their level, whose row below counts them', async () => {
  const page = await phoneOf(address, admin)
  await openEntry(page, '系统', '部门管理')
  await counted(page, '生态农业', 2)
  await row(page, '生态农业').tap()
  // Sent with no name at first, to see the form object. It stays open, and the same form is filled
  // in next.
  await tap(page, '+添加部门', '确定添加')
  await page.getByText('请填写部门名称').waitFor()
  await addName(page, '部门', '生产技术部')
  await said(page, '此部门已存在')
  await shown(page).getByLabel('名称').fill('安吉分公司')
  await pick(page, '部门类型', '公司下分公司')
  await tap(page, '确定添加')
  await said(page, '操作成功')
  await swipe(page, '安吉分公司', '修改')
  // The form is opened anew from the row, so this shows the type that was saved.
  expect(await shown(page).getByLabel('部门类型').inputValue()).toBe('公司下分公司')
  await shown(page).getByLabel('名称').fill('湖州分公司')
  await tap(page, '确定修改')
  await said(page, '操作成功')
  await row(page, '湖州分公司').tap()
  await shown(page).getByRole('heading', { name: '湖州分公司' }).waitFor()
  await tap(page, '+添加部门')
  // The type offered for a new unit follows the unit it will lie under: the one above is now a
  // 分公司.
  expect(await shown(page).getByLabel('部门类型').inputValue()).toBe('分公司下部门')
  await tap(page, '隐藏')
  await shown(page).locator('.van-nav-bar__left').tap()
  await swipe(page, '生产技术部', '删除')
  await answer(page, '确定')
  await said(page, '此部门已使用，不能删除')
  await tap(page, '组织架构')
  // The chart has to show the renamed unit, which was never reloaded by hand.
  await button(page, '湖州分公司').waitFor()
  await back(page)
  await button(page, '+添加部门').waitFor()
  await back(page)
  // Two at the start and one added make 3. Renaming changes nothing in the count, and the deletion
  // of 生产技术部 was refused.
  await counted(page, '生态农业', 3)
})

test('the levels go deeper than their ten routes, and one button closes them all', async () => {
  const keeper = signIn(sample.hr.dlm)
  const levels = Array.from({ length: 11 }, (_, index) => `第${index + 1}级`)
  // Each call returns the key of the unit it added, which becomes the parent of the next. So the
  // eleven units form one chain under 101, not eleven neighbours.
  let sjid = '101'
  for (const mc of levels) {
    const unit = { mc, sx: 9, sjid, bmid: '', bmlx: '公司下部门' } as const
    sjid = await keeper.call('xt/bmglx', 'addupdateuni', { ...unit, yhm: keeper.key })
  }
  const page = await phoneOf(address, admin)
  await openEntry(page, '系统', '部门管理')
  // Ten taps open 第1级 to 第10级, which leaves 第11级 as a row on the deepest screen.
  for (const mc of levels.slice(0, 10)) await row(page, mc).tap()
  await swipe(page, '第11级', '删除')
  // Even this deep the screen goes by the plain route, without an x or a number, and the deletion
  // has to work there.
  expect(await shown(page).getAttribute('data-route')).toBe('pages/xt/bmgl')
  await answer(page, '确定')
  await said(page, '删除成功')
  await back(page)
  // 第11级 was the only unit below it, so the count falls from 1 to 0.
  await counted(page, '第10级', 0)
  await tap(page, '全部关闭')
  // Waits for the entry to be back first, because the count below is taken at once and doesn't
  // wait.
  await page.getByRole('button', { name: '部门设岗' }).waitFor()
  // The selector matches the start of the route, so it covers bmgl, bmglx and the numbered ones,
  // hidden screens included.
  expect(await page.locator('[data-route^="pages/xt/bmgl"]').count()).toBe(0)
})

test('a new post gets its duties, which keep their blanks and can’t be saved before they are read', async () => {
  const { page } = await phoneOnBadLine(admin)
  await openEntry(page, '系统', '部门设岗')
  await tap(page, '集团总部', '财务部', '+添加岗位', '确定添加')
  await page.getByText('请填写名称').waitFor()
  await addName(page, '岗位', '审计')
  await said(page, '操作成功')
  await back(page)
  await button(page, '财务部').waitFor()
  await back(page)

  await openEntry(page, '系统', '岗位职责')
  await tap(page, '集团总部', '财务部')
  await row(page, '审计').tap()
  const text = page.getByPlaceholder('请输入.....')
  // The blanks and the line break are the point: the same text is expected when the duties are
  // read again.
  await text.fill('核对 ERP 账目\n出具报告')
  await answer(page, '确认')
  await said(page, '修改成功！')

  const mend = await trouble(page, /gwzzcx/, (route) => route.abort())
  await row(page, '审计【职责详情】').tap()
  await page.getByText('加载失败，点击重试').waitFor()
  // An empty field that could be confirmed here would overwrite duties that were merely not read.
  expect(await page.getByRole('button', { name: '确认' }).isDisabled()).toBe(true)
  mend()
  await reconnect(page)
  await expect.poll(() => text.inputValue()).toBe('核对 ERP 账目\n出具报告')
  await answer(page, '取消')

  // The late duties of one post don't stand in the dialog of the next.
  const late: Route[] = []
  // The handler neither answers nor aborts, it only keeps the route. The request for 审计 hangs
  // until the test continues it below.
  const hurry = await trouble(page, /gwzzcx/, (route) => late.push(route))
  await row(page, '审计').tap()
  await answer(page, '取消')
  // Lets the request for 出纳 through, while the one already held stays unanswered.
  hurry()
  await row(page, '出纳').tap()
  await text.waitFor()
  // Listening has to begin before the request continues, or the answer could slip by. Comparing
  // the request itself rules out the answer for 出纳, which has a similar address.
  const arrived = page.waitForResponse((reply) => reply.request() === late[0].request())
  await late[0].continue()
  // Waits for the body as well, since a response is reported before its body is complete.
  await (await arrived).finished()
  expect(await text.inputValue()).toContain('办理报销')
  // Saving empty duties takes the mark 【职责详情】 off the row again.
  await text.fill('')
  await answer(page, '确认')
  await said(page, '修改成功！')
  expect(await row(page, '出纳').innerText()).not.toContain('职责详情')
})

test('a certificate whose answer got lost is added once, and shows', async () => {
  const { page } = await phoneOnBadLine(admin)
  await openEntry(page, '系统', '证书管理')
  const mend = await trouble(page, /czbz=add/, loseAnswer)
  await addName(page, '证书', '电工证')
  await page.getByText('远程服务器连接失败！').waitFor()
  mend()
  await reconnect(page)
  // The certificate shows while the form is still open, so the first request did arrive. The tap
  // below sends the same form a second time.
  await row(page, '电工证').waitFor()
  await tap(page, '确定添加')
  await said(page, '操作成功')
  expect(await row(page, '电工证').count()).toBe(1)
})

test('leaders and supervised units: no search, failed reading or missing candidate loses a chosen one', async () => {
  const { page, signIn } = await phoneOnBadLine(admin)
  const mend = await trouble(page, /getzgld/, (route) => route.abort())
  await openEntry(page, '系统', '印章主管领导')
  await page.getByText('加载失败，点击重试').waitFor()
  expect(await button(page, '确定').isDisabled()).toBe(true)
  mend()
  await reconnect(page)
  await search(page, '曹阳')
  // 全选 is tapped only when the search has narrowed the list, so that it ticks 曹阳 and not
  // everybody.
  await box(page, '程璐').waitFor({ state: 'hidden' })
  await box(page, '全选').tap()
  await saveSet(page)
  const driver = signIn(sample.driver.dlm)
  const offered = await driver.call('xt/zgbmx', 'getzgldyhm', { yhm: driver.yhm, lx: 'yz' })
  // The first three were chosen before and hidden by the search when the set was saved. They must
  // remain, with 曹阳 added.
  expect(offered.map(({ xm }) => xm)).toEqual(['郭岩', '欧阳文静', '顾明远', '曹阳'])
  await back(page)

  // He supervises a whole company, which is no candidate.
  await openEntry(page, '系统', '主管部门')
  await search(page, person('luozhiguo').xm)
  await row(page, '司马长风').waitFor({ state: 'hidden' })
  await row(page, '罗志国').tap()
  await box(page, '集团总部/财务部').tap()
  await tap(page, '确定')
  await said(page, '操作成功')
  await back(page)
  // The company has no box to tick, yet it counts: the company and 财务部 make 2. A set saved from
  // the ticked boxes alone would give 1.
  await counted(page, '罗志国', 2)
})

test('a column is distributed and granted, and shows on its holder’s tab; the last administrator stays', async () => {
  const page = await phoneOf(address, admin)
  await openEntry(page, '系统', '栏目分配')
  await row(page, '印章申请').tap()
  await box(page, '曹阳').tap()
  await saveSet(page)
  await back(page)
  await counted(page, '印章申请', 2)
  await back(page)

  await openEntry(page, '系统', '栏目权限')
  await search(page, '企业员工')
  await row(page, '印章申请').waitFor({ state: 'hidden' })
  await row(page, '企业员工').tap()
  await shown(page).getByRole('button', { name: sample.administrator.xm }).tap()
  // The office refuses to take the column from its last holder, so the count below is still 1.
  await saveSet(page, '至少须保留一名可管理企业员工的管理员')
  await back(page)
  await counted(page, '企业员工', 1)
  await search(page, '组织架构')
  await row(page, '企业员工').waitFor({ state: 'hidden' })
  await row(page, '组织架构').tap()
  await box(page, '程璐').tap()
  await saveSet(page)

  // The grant is checked from the other side: its holder signs in and follows the chart down to a
  // colleague's details.
  const holder = await phoneOf(address, 'chenglu')
  await openEntry(holder, '查询', '组织架构')
  await tap(holder, '沐禾实业发展有限公司', '财务部', '吕芳')
  await shown(holder)
    .getByText(`MH${person('lvfang').yhm}`)
    .waitFor()
})

test('an employee’s columns can’t be saved before they are read, and a tick adds one to them', async () => {
  const { page, office } = await phoneOnBadLine(admin)
  // Reads the rights from the database and not from the screen, so it tells what was really saved.
  const held = () => columnsOf(office.db, sample.clerk.yhm).map(({ lmid }) => lmid)
  const before = held()
  const mend = await trouble(page, /getqxlmbyyhm/, (route) => route.abort())
  await openEntry(page, '系统', '企业员工')
  await row(page, sample.clerk.xm).locator('.portrait').tap()
  await tap(page, '员工操作')
  await page.getByRole('menuitem', { name: '权限设置' }).tap()
  await page.getByText('加载失败，点击重试').waitFor()
  expect(await button(page, '确定').isDisabled()).toBe(true)
  mend()
  await reconnect(page)
  await box(page, '考勤天数').tap()
  await saveSet(page)
  // Both sides are sorted because only the set counts. Had the tick replaced the columns instead
  // of joining them, 1110 would stand alone.
  expect(held().sort()).toEqual([...before, '1110'].sort())
})

test('the charts of the personal tab lead nowhere, and a customer’s names nobody', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '个人', '组织架构')
  await tap(employee, '集团总部', '财务部', '吕芳', '何静')
  // Tapping a person leaves the chart's own route in front, so no details were opened.
  expect(await shown(employee).getAttribute('data-route')).toBe('pages/gr/rs-zzjg')

  const customer = await phoneOf(address, sample.customer.dlm)
  await tap(customer, '组织架构', '集团总部', '财务部')
  expect(await button(customer, '吕芳').count()).toBe(0)
})
