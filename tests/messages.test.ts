/*
 * Plays notices and documents from writing to reading, with a phone page for whoever's screen
 * matters and direct calls to the server for the others. The sender fills in the form and chooses
 * readers by group, the president passes or returns the entry, and a reader opens it, which turns
 * it from 未读 to 已读. The pages of one test stay open side by side, so a step on one phone has to
 * wait for what another has done.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sample } from '../server/sample/organisation'
import { phoneOnBadLine, trouble } from './bad-line'
import { valueOf } from './forms'
import { answer, back, box, openEntry, pick, press, row, said, search, shown, tab } from './hands'
import { type Client, openOffice } from './office'
import { phoneOf } from './phone'
import { png, store } from './pictures'

/** Takes an action that asks first. */
async function confirm(page: Page, button: string, result: string) {
  await press(page, button)
  await answer(page, '确定')
  await said(page, result)
}

/** The head of a group of the audience, which tells how many are chosen in it */
const group = (page: Page, title: string, summary = '') =>
  shown(page).getByRole('button', { name: new RegExp(`(^|\\s)${title}\\s*${summary || '(已选|未选择)'}`) })

/** Unfolds a group, ticks candidates, and folds it again. */
async function choose(page: Page, title: string, ...names: string[]) {
  await group(page, title).tap()
  // The click is dispatched to the box itself, without the checks for visibility and position that
  // a tap makes first.
  for (const name of names) await box(page, name).dispatchEvent('click')
  await group(page, title).tap()
  await shown(page).getByRole('searchbox').waitFor({ state: 'hidden' })
}

async function addPicture(page: Page, label: string) {
  await shown(page).getByLabel(label).tap()
  await page.getByLabel('添加图片').setInputFiles({ name: '正文.png', mimeType: 'image/png', buffer: png })
  await page.getByText('成功上传：1').waitFor()
  await back(page)
}

/**
 * An image that is missing or broken has a natural width of 0, so the poll succeeds once the file
 * has really been fetched and decoded.
 */
const seesPicture = (page: Page) =>
  expect
    .poll(() => page.locator('.picture-viewer img').evaluate((img: HTMLImageElement) => img.naturalWidth))
    .toBeGreaterThan(0)

/**
 * Spread this into a call before the fields that the call does set, as a later field replaces an
 * earlier one of the same name.
 */
const nobody = { xzyhstr: '', xzbmstr: '', xzkhyhstr: '', xzkhbmstr: '' }

/**
 * Takes the first entry in the approver's list, so the test must have submitted it already and
 * have no other one waiting before it. The hdbh it returns names the entry in later calls.
 */
async function pass(approver: Client, endpoint: 'xx/tzx' | 'xx/gwx') {
  const [{ hdbh }] = await approver.call(endpoint, 'alltzdfbcxyhmdsp', { yhm: approver.yhm })
  expect(await approver.call(endpoint, 'tzsptg', { hdbh, yhm: approver.yhm })).toBe('cg')
  return hdbh
}

test('a notice: written, returned, edited again, passed, read, and found in the view log', async () => {
  const { address } = await openOffice()
  const author = await phoneOf(address, sample.clerk.dlm)
  const candidateLists: string[] = []
  author.on('request', (sent) => candidateLists.push(...(sent.postData()?.match(/czbz=all(yg|gs|fgs)\w*/) ?? [])))
  await openEntry(author, '应用', '员工通知')
  await tab(author, '发布管理').tap()
  await author.getByLabel('主题').fill('放假通知')
  await author.getByLabel('内容*').fill('周五放假\n周一上班')
  await pick(author, '审批人', sample.president.xm)
  await press(author, '确定审批')
  await author.getByText('请选择查看人').waitFor()
  // No group has been unfolded yet, and even the refused submission has asked for no list of
  // candidates.
  expect(candidateLists).toEqual([])

  await choose(author, '分公司、公司部门', '集团总部/财务部')
  await group(author, '默认2员工').tap()
  await search(author, sample.employee.xm)
  await box(author, '王芳--投资部').tap()
  await confirm(author, '默认2选择确定', '提交成功')
  await box(author, '使用默认2').first().tap()
  await confirm(author, '确定审批', '已提交审批')
  // After the submission the form is empty again: the group that held 财务部 is back to 未选择.
  await group(author, '分公司、公司部门', '未选择').waitFor()

  const approver = await phoneOf(address, sample.president.dlm)
  await openEntry(approver, '审批', '通知审批', '1')
  await row(approver, '【文字】放假通知').getByRole('button', { name: '查看人' }).tap()
  await shown(approver).getByRole('button', { name: '已选员工 1' }).tap()
  await row(approver, '王芳--投资部').waitFor()
  await back(approver)
  await press(approver, '退回')
  await approver.getByPlaceholder('请输入.....').fill('请写明日期\n和值班人')
  await answer(approver, '确认')
  await said(approver, '退回成功')

  await back(author)
  await openEntry(author, '应用', '员工通知', '1')
  await tab(author, '已退回').tap()
  await row(author, '请写明日期 和值班人').getByText('放假通知').tap()
  await press(author, '重新编辑')
  await valueOf(author, '内容*').toBe('周五放假\n周一上班')
  await valueOf(author, '审批人').toBe(sample.president.xm)
  await author.getByLabel('主题').fill('元旦放假通知')
  await confirm(author, '确定审批', '已提交审批')

  await tab(approver, '待审批').tap()
  await row(approver, '元旦放假通知').getByText('元旦放假通知').tap()
  await confirm(approver, '通过', '通过成功')

  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '个人', '通知查看', '1')
  await row(employee, '未读-林晓').tap()
  expect(await employee.locator('.notice-text p').innerText()).toMatch(/^周五放假\r?\n周一上班$/)
  await row(employee, '已读-林晓').waitFor()

  await tab(author, '已发布').tap()
  await row(author, '元旦放假通知').getByText('元旦放假通知').tap()
  await press(author, '查看情况')
  await row(author, '【已查看】投资部-王芳').waitFor()
  // The notice went to 财务部 and to 王芳, who has read it; three readers remain.
  expect(await row(author, '【未查看】').count()).toBe(3)
})

test('a customer reads the pictures that were sent to his level, and his badge goes out', async () => {
  const { address, signIn } = await openOffice()
  const author = await phoneOf(address, sample.clerk.dlm)
  await openEntry(author, '应用', '客户通知')
  await tab(author, '发布管理').tap()
  await author.getByLabel('主题').fill('邀请函')
  await pick(author, '内容类型', '图片')
  await addPicture(author, '通知图片')
  await pick(author, '审批人', sample.president.xm)
  await choose(author, '客户级别', '机构客户')
  await confirm(author, '确定审批', '已提交审批')
  await pass(signIn(sample.president.dlm), 'xx/tzx')

  const customer = await phoneOf(address, sample.customer.dlm)
  // The unread count is part of the button's name: 1 before the reading, nothing but the title
  // afterwards, as the end of this test checks.
  await customer.getByRole('button', { name: /^1\s*通知查看$/ }).tap()
  await row(customer, '[图片]邀请函').tap()
  await seesPicture(customer)
  await back(customer)
  await row(customer, '已读-').waitFor()
  await back(customer)
  await customer.getByRole('button', { name: /^通知查看$/ }).waitFor()
})

test('a document is passed and gets new readers, but not before the old ones are known', async () => {
  const { page: author, address, signIn } = await phoneOnBadLine(sample.clerk.dlm)
  await openEntry(author, '应用', '公文管理')
  await tab(author, '发布管理').tap()
  await author.getByLabel('名称').fill('任职通知')
  await pick(author, '类别*', '人事任免')
  await addPicture(author, '公文附件')
  await pick(author, '审批人', sample.president.xm)
  await choose(author, '员工', '何静')
  await confirm(author, '确定审批', '已提交审批')
  const hdbh = await pass(signIn(sample.president.dlm), 'xx/gwx')

  await tab(author, '已发布').tap()
  await tab(author, '已发布\\s*0/1').waitFor()
  await pick(author, '公文类别', '人事任免')
  // The request for readers chosen earlier fails. The page must then offer no 确定修改, since a save
  // would be made without knowing whom the document already has.
  const mend = await trouble(author, /thzhuanfbcxyg/, (route) => route.abort())
  await row(author, '【人事任免】任职通知').getByRole('button', { name: '修改查看人' }).tap()
  await shown(author).getByText('加载失败').waitFor()
  expect(await shown(author).getByRole('button', { name: '确定修改' }).count()).toBe(0)
  mend()
  // The event tells the page that the line is back, upon which it loads the lists again without
  // being reopened.
  await author.evaluate(() => dispatchEvent(new Event('online')))
  await choose(author, '分公司、公司部门', '投资部')
  await confirm(author, '确定修改', '修改成功')

  const cashier = signIn(sample.cashier.dlm)
  expect(await cashier.call('xx/gwx', 'yhmcktz', { hdbh, yhm: cashier.yhm })).toMatch(/^\d{4}-/)
  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '个人', '公文查看', '1')
  await row(employee, '未读-林晓').tap()
  await seesPicture(employee)
  await back(employee)
  await row(employee, '已读-林晓').waitFor()
})

test('a returned notice enters the form whole or not at all, and nothing of an earlier draft stays', async () => {
  const { page, signIn } = await phoneOnBadLine(sample.clerk.dlm)
  const keeper = signIn('tangli')
  const waiting = () => keeper.call('xx/tzx', 'alltzdspcx', {})
  await openEntry(page, '应用', '员工通知')
  await tab(page, '发布管理').tap()
  await page.getByLabel('主题').fill('给何静')
  await page.getByLabel('内容*').fill('请来领取支票')
  await choose(page, '员工', '何静')
  await confirm(page, '确定审批', '已提交审批')
  await tab(page, '审批中').tap()
  await row(page, '给何静').getByText('给何静').tap()
  await confirm(page, '撤回', '撤回成功')

  await tab(page, '发布管理').tap()
  // This draft differs from the withdrawn notice in subject, content type, picture and companies,
  // so that anything left of it shows in the checks at the end.
  await page.getByLabel('主题').fill('草稿')
  await pick(page, '内容类型', '图片')
  await addPicture(page, '通知图片')
  await box(page, '沐禾集团').tap()
  await choose(page, '公司', '集团总部')

  // One failing list is enough to stop the whole takeover: the subject must still be 草稿 after the
  // first try, and becomes 给何静 once the list can be read.
  const mend = await trouble(page, /thzhuanfbcxgs/, (route) => route.abort())
  await tab(page, '已退回').tap()
  await row(page, '给何静').getByText('给何静').tap()
  await press(page, '重新编辑')
  await page.getByText('远程服务器连接失败').waitFor()
  await valueOf(page, '主题').toBe('草稿')
  mend()
  await press(page, '重新编辑')
  await valueOf(page, '主题').toBe('给何静')
  // From its top, wherever the draft had left it
  await expect.poll(() => page.getByText('正在修改已退回的').evaluate((line) => line.parentElement!.scrollTop)).toBe(0)
  await confirm(page, '确定审批', '已提交审批')

  // The text is the notice's own, and an empty fjstr shows that the draft's picture was not sent
  // along.
  await expect.poll(waiting).toMatchObject([{ nrlx: '文字', hdnr: '请来领取支票', fjstr: '' }])
  const [{ hdbh }] = await waiting()
  // Promise.all keeps the order of the lists, so the first two results are those in which the
  // draft's 沐禾集团 and 集团总部 would turn up, and the third holds the notice's one reader.
  const groups = (['jt', 'gs', 'ygckyh'] as const).map((list) => keeper.call('xx/tzx', `thzhuanfbcx${list}`, { hdbh }))
  expect(await Promise.all(groups)).toMatchObject([[], [], [{ xm: '何静' }]])
  expect(await keeper.call('xx/tzx', 'alltzspthcx', {})).toEqual([])
})

test('the store publishes at once, and the query finds by name what is addressed to its user', async () => {
  const { address, signIn } = await openOffice()
  const clerk = signIn('tangli')
  const [{ ggid: lbid }] = await clerk.call('gw/gwlbx', 'cx', {})
  const fjstr = await store(clerk, 'gwfj', lbid)
  // 行政手册 also contains the word searched for below, but it is addressed to its sender alone, so
  // the employee's query must leave it out.
  await clerk.call('gw/gwwjx', 'gwtj', { fbr: clerk.key, ...nobody, xzyhstr: clerk.yhm, hdzt: '行政手册', lbid, fjstr })

  const keeper = await phoneOf(address, sample.clerk.dlm)
  await openEntry(keeper, '应用', '公文管理全')
  await tab(keeper, '发布管理').tap()
  await keeper.getByLabel('名称').fill('员工手册')
  await addPicture(keeper, '公文附件')
  await pick(keeper, '类别*', '对外函件')
  await choose(keeper, '部门', '投资部')
  await press(keeper, '确定发布')
  await said(keeper, '已发布')
  await group(keeper, '部门', '已选 1').waitFor()

  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '查询', '公文查询')
  await tab(employee, '名称查询').tap()
  await search(employee, '手册')
  await row(employee, '员工手册-对外函件').waitFor()
  // count() does not wait. The row awaited just before proves that the results have come, without
  // which a count of 0 would mean nothing.
  expect(await row(employee, '行政手册').count()).toBe(0)
  await row(employee, '员工手册').tap()
  await seesPicture(employee)
})
