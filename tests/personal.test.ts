/*
 * Takes personal details, portraits, colleagues' profiles, the log and passwords through the pages
 * of staff, reviewers and customers. Most of the tests work on a single office opened at the top,
 * so what one leaves behind meets the next: the review tests end with the submission passed or
 * returned, which keeps the count of waiting ones at 1 for the test that follows. Direct calls
 * stand in for people who act while somebody else's page is open.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { columnRights } from '../server/office/schema'
import { person, samplePassword } from '../server/sample/organisation'
import { loseAnswer, phoneOnBadLine, trouble } from './bad-line'
import { ownProfile, submitDetails } from './details'
import { answer, back, openEntry, pick, press, row, said, shown } from './hands'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { fill } from './staffing'

const { office, address, signIn } = await openOffice()

const sees = (page: Page, text: string | RegExp) => shown(page).getByText(text).waitFor()
const told = (page: Page, text: string) => page.getByRole('status').filter({ hasText: text }).waitFor()
/**
 * Returns a poll that is still to be finished: the caller adds the matcher and awaits it. The
 * texts come in page order, so the expected lists depend on the order of the fields.
 */
const marked = (page: Page) => expect.poll(() => shown(page).locator('mark').allTextContents(), { timeout: 15_000 })

test('a change of details goes through return, correction and pass', async () => {
  const employee = await phoneOf(address, 'wangfang')
  await openEntry(employee, '个人', '个人信息')
  await press(employee, '修改')
  // Digits 7 to 14 of the number are the date of birth. 19901307 has a month 13 and is refused;
  // 19900307 gives 7 March 1990, which the reviewer later sees marked as 1990年03月07日.
  for (const [sfzh, text] of [
    ['33010619901307000X', '身份证号中的出生日期无效'],
    ['33010619900307000X', '提取成功！'],
  ]) {
    await employee.getByLabel('身份证号').fill(sfzh)
    await press(employee, '提取日期')
    await told(employee, text)
  }
  // Month and day are picked without a year, so February has to offer its 29th although 1990 had
  // none.
  await pick(employee, '真实生日', '02月', '29日')
  await press(employee, '教育信息')
  await employee.getByRole('checkbox', { name: '中级会计师' }).tap()
  await employee.getByLabel('毕业院校').fill('')
  await press(employee, '基本信息')
  await press(employee, '确定')
  await told(employee, '请填写毕业院校')
  // Nothing taps 教育信息 here, and fill waits for a visible field. The refused submission must
  // therefore itself have turned from 基本信息 to the section with the empty field.
  await employee.getByLabel('毕业院校').fill('浙大')
  await press(employee, '确定')
  await said(employee, '已提交审核')
  await sees(employee, '审核中')

  const hr = await phoneOf(address, 'sunlihua')
  await openEntry(hr, '审批', '员工审批', '1')
  await row(hr, '王芳').tap()
  await marked(hr).toEqual(['1990年03月07日', '02月29日', '33010619900307000X', '浙大', '证书'])
  await press(hr, '退回')
  await answer(hr, '确定')
  await hr.getByPlaceholder('请输入.....').fill('院校\n请写全称')
  await answer(hr, '确认')
  await sees(hr, '暂无数据')

  await back(employee)
  await openEntry(employee, '个人', '个人信息', '1')
  await press(employee, '退回建议')
  await sees(employee, '院校。请写全称')
  await press(employee, '关闭')
  await press(employee, '修改')
  await press(employee, '教育信息')
  await employee.getByLabel('毕业院校').fill('浙江大学')
  await press(employee, '确定')
  await sees(employee, '审核中')

  await back(hr)
  await openEntry(hr, '个人', '待办事宜')
  await row(hr, '员工审批').getByText('去处理').tap()
  await row(hr, '王芳').tap()
  // Only the school was corrected, yet all five marks are back: a submission is compared with the
  // details in force and not with the one returned before.
  await marked(hr).toEqual(['1990年03月07日', '02月29日', '33010619900307000X', '浙江大学', '证书'])
  await press(hr, '通过')
  await answer(hr, '确定')
  await sees(hr, '暂无数据')

  await back(employee)
  await openEntry(employee, '个人', '个人信息', '1')
  await sees(employee, /审核通过$/)
  await press(employee, '教育信息')
  await sees(employee, '浙江大学')
  await expect.poll(() => row(employee, '').locator('strong').allTextContents()).toHaveLength(3)
})

test('the reviewer sees which certificates a submission takes away', async () => {
  const employee = signIn('wangfang')
  // The name is read before the submission, so that the certificate about to be taken away can be
  // looked for on the reviewer's page.
  const [{ zsmc }] = await employee.call('xt/zsglx', 'cxbyyhm', { yhm: employee.yhm })
  await submitDetails(employee, { zsstr: '' })
  const hr = await phoneOf(address, 'sunlihua')
  await openEntry(hr, '审批', '员工审批', '1')
  await row(hr, '王芳').tap()
  await marked(hr).toEqual(['证书', '删除或改动前的证书'])
  await row(hr, zsmc).waitFor()
  await press(hr, '通过')
  await answer(hr, '确定')
  await sees(hr, '暂无数据')
})

test('a reviewer who would pass a submission that has been replaced is shown the new one', async () => {
  const [employee, otherReviewer] = [signIn('zhangwei'), signIn('zhaohuimin')]
  await submitDetails(employee, { tz: '80' })
  const hr = await phoneOf(address, 'sunlihua')
  await openEntry(hr, '个人', '待办事宜')
  await row(hr, '员工审批').getByLabel('前往所在页面').tap()
  await shown(hr)
    .getByText('员工审批')
    .filter({ has: hr.locator('img') })
    .tap()
  await row(hr, '张伟').tap()
  await marked(hr).toEqual(['80公斤'])

  // Behind the open page another reviewer deals with the submission of 80 and the employee sends
  // one of 800. The page still shows the old one when its 通过 is pressed, so that must fail and
  // bring up the new weight.
  await otherReviewer.call('xt/ygglx', 'spbtg', { dlyhm: otherReviewer.key, yhm: employee.yhm, yj: '' })
  await submitDetails(employee, { tz: '800' })
  await press(hr, '通过')
  await answer(hr, '确定')
  await said(hr, '操作失败')
  await marked(hr).toEqual(['800公斤'])
  await press(hr, '退回')
  await answer(hr, '确定')
  // The reason is left empty, which is allowed: the profile ends with an empty shyj.
  await answer(hr, '确认')
  await said(hr, '操作成功')
  expect(await ownProfile(employee)).toMatchObject({ sfsp: '2', shyj: '' })
})

test('details can’t be sent while the certificates could not be read', async () => {
  // The aborted request writes ERR_FAILED to the console, which would fail the test if it were not
  // declared here. This signIn fills in the login form of the page and hides the one of the
  // office.
  const { page, signIn } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await signIn('liuyang')
  await openEntry(page, '个人', '个人信息')
  await page.route('**/zsglx.ashx', (route) => route.abort())
  await press(page, '修改')
  await told(page, '远程服务器连接失败！')
  expect(await shown(page).getByRole('button', { name: '确定' }).count()).toBe(0)
  await page.unrouteAll()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await shown(page).getByRole('button', { name: '确定' }).waitFor()
  await press(page, '教育信息')
  await page.getByRole('checkbox', { name: '证券从业资格证', checked: true }).waitFor()
})

test('two fingers cut a portrait out of a picture, and a refused one leaves the old one', async () => {
  const page = await phoneOf(address, 'zhulin')
  await openEntry(page, '个人', '个人信息')
  // Red in the middle third, blue around it
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900">
    <rect width="900" height="900" fill="#00f"/><rect x="300" y="300" width="300" height="300" fill="#f00"/></svg>`
  async function choose() {
    const picture = { name: 'me.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) }
    await shown(page).locator('input[type=file]').setInputFiles(picture)
    await page.getByRole('button', { name: '确定', disabled: false }).waitFor()
  }
  const portrait = shown(page).locator('.portrait img')
  // Drawing at -5, -5 puts the portrait's pixel (5, 5) on the canvas's only pixel. Its red channel
  // is near 255 in the middle square of the drawing and 0 in the blue around it.
  const corner = () =>
    portrait.evaluate(async (image: HTMLImageElement) => {
      await image.decode()
      const context = new OffscreenCanvas(1, 1).getContext('2d')!
      context.drawImage(image, -5, -5)
      return context.getImageData(0, 0, 1, 1).data[0] > 200 ? 'red' : 'blue'
    })

  await choose()
  await page.locator('.cover').waitFor({ state: 'detached' })
  const { x, y, width, height } = (await page.locator('cropper-canvas').boundingBox())!
  const fingers = await page.context().newCDPSession(page)
  // Two touch points move apart from 40 to 280 pixels in steps of 10, a sevenfold spread, which
  // enlarges the picture until the red square reaches the corner of the cut. They go through the
  // browser's protocol because Playwright's touchscreen taps with one finger.
  for (let spread = 20; spread <= 140; spread += 5) {
    const touchPoints = [-1, 1].map((side) => ({ x: x + width / 2 + side * spread, y: y + height / 2 }))
    await fingers.send('Input.dispatchTouchEvent', { type: spread > 20 ? 'touchMove' : 'touchStart', touchPoints })
  }
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await press(page, '确定')
  await said(page, '头像替换OK')
  expect(await corner()).toBe('red')

  // The picture chosen now is not enlarged, so its corner would be blue. Red after the refusal
  // proves that the old portrait is still shown.
  await page.route('**/yggltpx.ashx', (route) => route.fulfill({ body: 'sb' }))
  await choose()
  await press(page, '确定')
  await said(page, '操作失败')
  expect(await corner()).toBe('red')
  await page.unrouteAll()
  // Pressed again without choosing anew: the cut has survived the refusal.
  await press(page, '确定')
  await said(page, '头像替换OK')
  expect(await corner()).toBe('blue')
})

test('a colleague is found and can be dialled, and who may not read his file gets the short profile', async () => {
  office.db
    .insert(columnRights)
    .values({ yhm: person('xieting').yhm, lmid: '7112' })
    .run()
  const page = await phoneOf(address, 'xieting')
  await openEntry(page, '查询', '部门员工')
  await pick(page, '性别', '男')
  await press(page, '确定')
  expect(await row(page, '秦岭').getByRole('link').getAttribute('href')).toBe('tel:13800001030')
  expect(await row(page, '').count()).toBe(1)
  await row(page, '秦岭').locator('.portrait').tap()
  await sees(page, 'MH1030')
  // Text that is absent proves something only once the profile is there, which the line before has
  // waited for.
  expect(await shown(page).textContent()).not.toMatch(/身份证号|教育信息/)
})

test('a departed employee is taken back, which the log then tells on the page that was searched last', async () => {
  const page = await phoneOf(address, 'sunlihua')
  await openEntry(page, '查询', '离岗员工')
  await press(page, '在岗设置')
  await told(page, '请选择员工')
  await row(page, '方志明').locator('.portrait').tap()
  await press(page, '在岗设置')
  await answer(page, '确定')
  await sees(page, '暂无数据')
  // The recorded action does nothing; only its log line counts. The newest comes first, so 第1次灌溉
  // is number 12 and stands on the last page.
  for (let line = 1; line <= 12; line++) office.record(person('renhao'), `第${line}次灌溉`, {}, () => {})

  await back(page)
  await openEntry(page, '查询', '日志查询')
  const search = async (gjz: string) => {
    await page.getByPlaceholder('搜索关键字').fill(gjz)
    await page.keyboard.press('Enter')
  }
  await search('灌溉')
  await sees(page, '数据总量：12条')
  await press(page, '尾页')
  await row(page, '第1次灌溉').getByText('12', { exact: true }).waitFor()
  // This search starts from the last page of the previous one, and its result must nevertheless be
  // shown as number 1.
  await search('方志明')
  await row(page, '孙丽华：在岗设置：方志明').getByText('1', { exact: true }).waitFor()
})

test('a customer reads his data and changes his password', async () => {
  const page = await phoneOf(address, 'yuanhang')
  await page.getByRole('button', { name: '个人信息' }).tap()
  await sees(page, '机构客户')
  await back(page)
  await page.getByRole('button', { name: '修改密码' }).tap()
  // The first row breaks three rules at once and gets the message for the first field. The next
  // ones pass one check more each: sprin has five characters, Spring differs in its capital, and a
  // wrong old password comes to light last. The two rows confirmed with spring end in a dialog to
  // be closed.
  for (const [ymm, xmm, qrmm, text] of [
    ['', 'abc', '', '请填写原密码'],
    ['wrong', 'sprin', 'sprin', '密码至少为6位'],
    ['wrong', 'spring', 'Spring', '两次密码不一致'],
    ['wrong', 'spring', 'spring', '原密码错误'],
    [samplePassword, 'spring', 'spring', '操作成功'],
  ]) {
    await fill(page, { 原密码: ymm, 新密码: xmm, 确认密码: qrmm })
    await press(page, '确认')
    await page.getByText(text).waitFor()
    if (qrmm === 'spring') await answer(page, '确定')
  }
  expect(await page.getByLabel('新密码').inputValue()).toBe('')
})

test('a password that was changed without an answer is not called wrong at the second try', async () => {
  const { page } = await phoneOnBadLine('wangfang')
  await openEntry(page, '个人', '修改密码')
  await fill(page, { 原密码: samplePassword, 新密码: 'spring', 确认密码: 'spring' })
  const mend = await trouble(page, /xgmm/, loseAnswer)
  await press(page, '确认')
  await told(page, '远程服务器连接失败！')
  mend()
  // The first try did change the password, and only its answer was lost. The same form now carries
  // an old password that no longer holds, and must still be told 操作成功.
  await press(page, '确认')
  await page.getByRole('dialog').getByText('操作成功').waitFor()
})
