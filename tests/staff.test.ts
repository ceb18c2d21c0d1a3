/*
 * Works through the screens for employees, units and customers, and checks the outcome on the
 * page, by direct calls to the office, or by signing in with the password that was handed out.
 * Several tests break chosen requests with trouble, which goes on failing them until the function
 * it returns is called. What was typed or stored before must survive such failures. The test of
 * the long list fills an office of its own, because it depends on exact positions.
 */
import { expect, test } from 'vitest'
import { fillGroup } from '../server/bench/group'
import { person, sample } from '../server/sample/organisation'
import { loseAnswer, phoneOnBadLine, trouble } from './bad-line'
import { valueOf } from './forms'
import { addName, answer, back, openEntry, pick, press, row, said, search, shown, swipe } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'
import { png } from './pictures'
import { actOn, fill, notePassword, section, tapUnit } from './staffing'

const { address, signIn } = await openOffice()
const admin = sample.administrator.dlm

test('the menu acts on the marked employee wherever the list has moved, and on nobody once he is gone', async () => {
  const page = await phoneOf(address, admin)
  await openEntry(page, '系统', '企业员工')
  // Tapping the portrait marks the employee. The search then moves the rows, so a mark kept by
  // position would now point at somebody else.
  await row(page, '林晓').locator('.portrait').tap()
  await search(page, '晓')
  await row(page, '司马长风').waitFor({ state: 'hidden' })
  await press(page, '员工操作')
  await page.getByRole('menuitem', { name: '取消考勤' }).tap()
  await answer(page, '确定')
  await row(page, '林晓').getByText('不考勤').waitFor()
  await actOn(page, '林晓', '参加考勤')
  await answer(page, '确定')
  await row(page, '林晓').getByText('不考勤').waitFor({ state: 'hidden' })

  await swipe(page, '邓晓梅', '删除')
  await answer(page, '确定')
  await said(page, '删除成功')
  expect(await row(page, '晓').count()).toBe(2)
  // 林晓 was marked before the deletion, but no mark may be left after it, so the menu has to ask
  // for an employee.
  await press(page, '员工操作')
  await page.getByText('请选择员工').waitFor()

  await actOn(page, '林晓', '恢复密码')
  await answer(page, '确定')
  // Signing in with the password shown on the page proves that the reset took effect.
  await phoneOf(address, 'linxiao', await notePassword(page))
})

test('other units keep the company that he manages, and a new set of pictures keeps what was typed', async () => {
  const { yhm, xm } = sample.leader
  const hr = signIn(sample.hr.dlm)
  // Reads the units from the office in a session apart from the page. The three codes give his
  // main unit, his further units and the units he manages.
  const units = async (czbz: 'ygyhmcx' | 'ygfbmcx' | 'bmjlcx') =>
    (await hr.call('xt/ygglx', czbz, { yhm })).map(({ bmmc }) => bmmc)
  const page = await phoneOf(address, admin)
  await openEntry(page, '系统', '员工管理')
  await swipe(page, xm, '修改')
  await fill(page, { 手机号: '13912345678', 备注: '兼管\t风控\n下月起' })

  // The pictures are changed while the phone number and the remark are typed but not yet saved;
  // the checks at the end show that both survived.
  await shown(page).getByText('+添加').tap()
  await fill(page, { 标题: '合同', '顺序*': '2' })
  await press(page, '确定标题')
  await page.getByLabel('添加图片').setInputFiles({ name: '合同.png', mimeType: 'image/png', buffer: png })
  await page.getByText('成功上传：1').waitFor()
  await back(page)
  await swipe(page, '合同-2', '修改')
  await press(page, '确定标题')
  // The picture inside the form shows that the new set has been read, which is when typed text
  // could be overwritten.
  await shown(page).locator('img[src*="/ygfj/"]').waitFor()
  await back(page)

  // This tap takes the unit off, as its absence from the lists read later confirms. The two units
  // after it are added.
  await tapUnit(page, '任职部门', '沐禾投资管理有限公司/综合管理部')
  for (const unit of ['风控合规部', '信息技术部']) {
    await search(page, unit)
    await tapUnit(page, '任职部门', unit)
  }
  await press(page, '确定')
  await page.getByText('请选择任职主部门').waitFor()
  await tapUnit(page, '主部门', '风控合规部')
  await press(page, '确定')
  await said(page, '操作成功')
  expect(await units('ygyhmcx')).toEqual(['风控合规部'])
  expect(await units('ygfbmcx')).toEqual(['信息技术部'])
  // The form was saved without naming the company as one of his units, yet he must go on managing
  // it.
  expect(await units('bmjlcx')).toEqual(['沐禾投资管理有限公司'])
  // The remark is stored on one line: the tab becomes a space and the line break becomes #123000#.
  expect(await hr.call('xt/ygglx', 'ygyhmcx', { yhm })).toMatchObject([{ bz: '兼管 风控#123000#下月起' }])
  await back(page)
  await row(page, xm).getByText('13912345678').waitFor()
})

test('a move can’t be saved before all units are read, and a post survives that its choices can’t be', async () => {
  const { page } = await phoneOnBadLine(admin)
  const { xm } = person('huangxiaolei')
  await openEntry(page, '系统', '企业员工')
  const mend = await trouble(page, /ygfbmcx/, (route) => route.abort())
  await actOn(page, xm, '部门调整')
  await page.getByText('加载失败，点击重试').waitFor()
  // Saving with the further units unread would drop them, so there must be no button to save with.
  expect(await shown(page).getByRole('button', { name: '确定' }).count()).toBe(0)
  mend()
  // The event alone must start the reading again, without a tap on the retry text.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await tapUnit(page, '主部门', '投资部')
  await press(page, '确定')
  await said(page, '操作成功')
  await back(page)
  // The main unit has changed, while the post in 产品部, which couldn't be read at first, is still
  // there.
  await row(page, xm)
    .getByText(/^投资部-产品顾问\s+产品部-产品经理$/)
    .waitFor()

  await trouble(page, /bmgwcx/, (route) => route.abort())
  await actOn(page, xm, '岗位设置')
  // The request is awaited from before the press, so that it can't be missed. The choices never
  // load here, and the numbers already held must be sent all the same: an empty zgw or fbmgw would
  // wipe the posts.
  const saving = page.waitForRequest((request) => /yggwupdate/.test(request.postData() ?? ''))
  await press(page, '确定')
  expect((await saving).postData()).toMatch(/zgw=\d+&fbmgw=\d+-\d+&/)
})

test('a first password outlives a lost answer, and a list that can’t be read again', async () => {
  const { page, address } = await phoneOnBadLine(sample.manager.dlm)
  await openEntry(page, '系统', '部门员工')
  await press(page, '新增员工')
  await press(page, '确定')
  await page.getByText('请填写员工工号').waitFor()
  await fill(page, { 员工工号: 'MH2001', 登录名: 'wangfang', 员工顺序: '9', 姓名: '新同事', 手机号: '13700000000' })
  await press(page, '确定')
  await tapUnit(page, '任职部门', '投资部')
  expect(await section(page, '任职部门').getByRole('checkbox').count(), 'his own unit alone').toBe(1)
  await tapUnit(page, '主部门', '投资部')
  await press(page, '确定')
  await said(page, '登录名已存在')

  await fill(page, { 登录名: 'xintongshi' })
  // This one is not mended, so the list stays unreadable to the end and must not stand in the way
  // of the password.
  await trouble(page, /allygcxunibmwu/, (route) => route.abort())
  // The employee may already be stored when the answer is lost. The second press must therefore
  // yield a working password and not the complaint that the login name is taken.
  const mend = await trouble(page, /addbmyg/, loseAnswer)
  await press(page, '确定')
  await said(page, '请再点一次“确定”')
  mend()
  await press(page, '确定')
  await phoneOf(address, 'xintongshi', await notePassword(page))
  // Empty boxes show that the form is ready for the next person, so another press can't send the
  // same one again.
  await valueOf(page, '登录名').toBe('')
  await valueOf(page, '员工工号').toBe('')
})

test('a customer is added to a new category, changed, and signs in with a new password', async () => {
  const page = await phoneOf(address, sample.productManager.dlm)
  await openEntry(page, '系统', '客户类别')
  await addName(page, '', '渠道客户')
  await row(page, '渠道客户--0').waitFor()
  await back(page)

  await openEntry(page, '系统', '客户管理')
  await press(page, '新增客户')
  // Waits for the preset category, so that the customer isn't saved before the choices are there.
  await valueOf(page, '级别').toBe('机构客户')
  await fill(page, { 登录名: 'qudao', 客户编号: '2001', 姓名: '西湖渠道' })
  await press(page, '确定')
  await said(page, '客户编号已存在')
  // Only the number is corrected, as the rest of the form must have outlived the refusal.
  await fill(page, { 客户编号: '3001' })
  await press(page, '确定')
  await notePassword(page)
  await back(page)
  await swipe(page, '西湖渠道【机构客户】', '修改')
  await pick(page, '级别', '渠道客户')
  await press(page, '确定')
  await said(page, '操作成功')
  await back(page)

  await press(page, '客户操作')
  // Nobody is marked after coming back from the form, so the menu asks first and acts only once
  // the row has been tapped.
  await page.getByText('请选择客户').waitFor()
  await row(page, '西湖渠道【渠道客户】').getByText('3001--qudao').tap()
  await press(page, '客户操作')
  await page.getByRole('menuitem', { name: '恢复密码' }).tap()
  await answer(page, '确定')
  await phoneOf(address, 'qudao', await notePassword(page))
})

test('of a long list only what is near is drawn, and it stays in place behind a form', async () => {
  const large = await openOffice({ empty: true })
  await fillGroup(large.office, 1000)
  const page = await phoneOf(large.address, 'yg0')
  await openEntry(page, '系统', '企业员工')
  await row(page, '13800001001').waitFor()
  // The numbers run from 13800001001 to 13800002000, one for each of the 1000 employees, so the
  // last row appears only after scrolling to the end.
  await shown(page)
    .locator('.people-list')
    .evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await swipe(page, '13800002000', '修改')
  await valueOf(page, '登录名').toBe('yg999')
  await back(page)
  // Still drawn after the form has closed, which shows that the list kept its place; yg999 is
  // number 1000 because the login names start at yg0.
  expect(await row(page, '13800002000').locator('.row-list__number').innerText()).toBe('1000')
  // An empty text matches any row, so this counts all that are drawn.
  expect(await row(page, '').count()).toBeLessThan(100)

  await search(page, '王')
  // A search must bring the list back to its top. While the row isn't drawn it has no box and the
  // poll goes on.
  await expect.poll(async () => (await row(page, '13800001001').boundingBox())?.y).toBeGreaterThan(0)
})
