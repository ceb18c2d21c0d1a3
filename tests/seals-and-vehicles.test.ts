/*
 * Plays the procedures for seals, cars and drivers through to their end, each step on the page of
 * the person whose turn it is. The tests share one office, opened when the file loads, so what one
 * test stores is still there for the next. A step counts as done when its message shows or when
 * the next person finds the record in a list. Where two approvers must collide, the second one
 * acts by direct calls while the first one's dialog stays open.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sample } from '../server/sample/organisation'
import { at } from '../server/sample/at-work/workplace'
import { loseAnswer } from './bad-line'
import { answer, back, openEntry, pick, press, row, said, swipe, tab } from './hands'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { png } from './pictures'

const { address, signIn } = await openOffice()

/** Takes an action that asks first. */
async function confirm(page: Page, button: string, result: string) {
  // Waiting for the result keeps the caller from going on while the action is still under way.
  await press(page, button)
  await answer(page, '确定')
  await said(page, result)
}

test('a seal: asked for, withdrawn and deleted, asked for with its paper, passed, handed on and used', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '个人', '印章申请')
  await tab(employee, '申请').tap()
  // Sent empty first: the form must name the missing explanation and stay open to be filled.
  await press(employee, '提交申请')
  await employee.getByText('请填写说明').waitFor()
  await employee.getByLabel('使用说明').fill('填错了')
  await confirm(employee, '提交申请', '已提交审核')
  await tab(employee, '待审核').tap()
  await row(employee, '填错了').tap()
  await confirm(employee, '撤回', '撤回成功')
  await tab(employee, '审核退回').tap()
  // A withdrawn request moves to the returned ones, with the withdrawal as its reason, and is
  // deleted from there.
  await row(employee, '退回原因：申请人撤回').tap()
  await confirm(employee, '删除', '删除成功')

  await tab(employee, '申请').tap()
  await employee.getByLabel('使用说明').fill('增资协议')
  await pick(employee, '印章类别', '合同专用章')
  await employee.getByLabel('文件附件').tap()
  await employee.getByLabel('添加图片').setInputFiles({ name: '协议.png', mimeType: 'image/png', buffer: png })
  // The upload must be reported before the form is used again, or the request could go out without
  // its paper.
  await employee.getByText('成功上传：1').waitFor()
  await back(employee)
  await confirm(employee, '提交申请', '已提交审核')

  const leader = await phoneOf(address, sample.leader.dlm)
  await openEntry(leader, '审批', '印章审批', '1')
  await row(leader, '合同专用章-用印').getByRole('button', { name: '附件 1' }).tap()
  const paper = leader.locator('.picture-viewer img')
  // naturalWidth stays 0 until the picture has loaded, so this proves that the file arrived and
  // not merely that an img element exists.
  await expect.poll(() => paper.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  await back(leader)
  await confirm(leader, '通过', '审批成功')

  const keeper = await phoneOf(address, sample.sealKeeper.dlm)
  await openEntry(keeper, '应用', '印章完成', '1')
  // The row names the leader who passed the request and the keeper who is to complete it. The
  // keeper then hands it to the administrator, whose page is opened only afterwards.
  await row(keeper, `${sample.leader.xm}->>${sample.sealKeeper.xm}`).tap()
  await press(keeper, '更改完成人')
  await keeper.getByRole('radio', { name: sample.administrator.xm }).tap()
  await answer(keeper, '确认')
  await said(keeper, '操作成功')

  const otherKeeper = await phoneOf(address, sample.administrator.dlm)
  await openEntry(otherKeeper, '应用', '印章完成', '1')
  await row(otherKeeper, '增资协议').tap()
  await confirm(otherKeeper, '确定完成', '操作成功')
  await back(otherKeeper)
  await openEntry(otherKeeper, '查询', '印章使用')
  await row(otherKeeper, '增资协议').waitFor()
})

test('a category of seals is added and renamed', async () => {
  const keeper = await phoneOf(address, sample.sealKeeper.dlm)
  await openEntry(keeper, '系统', '印章类别')
  await press(keeper, '+添加')
  await keeper.getByLabel('名称').fill('发票章')
  await keeper.getByLabel('顺序').fill('9')
  await press(keeper, '确定添加')
  await swipe(keeper, '发票章', '修改')
  await keeper.getByLabel('名称').fill('发票专用章')
  await press(keeper, '确定修改')
  await row(keeper, '发票专用章').waitFor()
  // Both names contain 发票, so a count of one shows that the row was renamed and no second one
  // added.
  expect(await row(keeper, '发票').count()).toBe(1)
})

test('a car: booked, given when another approver has just taken the first choice, and acknowledged', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  // The colleague's trip lasts from 10:00 to 15:00, while the employee's booking ends at 11:00
  // that day. The two overlap, so one car can't serve both.
  const trip = { ksrq: at(1, '10:00'), jsrq: at(1, '15:00'), sysm: '考察基地', clyq: '商务车' }
  // At a known hour of that day, so that the wheels need a single turn
  const [year, month, day] = trip.ksrq.match(/\d+/g)!
  // The first three runs of digits in the start are year, month and day. The offset +08:00 fixes
  // the moment, whatever time zone the test machine is in.
  await employee.clock.setSystemTime(`${year}-${month}-${day}T09:10+08:00`)
  await openEntry(employee, '个人', '车辆申请')
  await tab(employee, '申请').tap()
  await employee.getByLabel('使用说明').fill('机场接客户')
  await employee.getByLabel('车辆要求').fill('商务车')
  await press(employee, '提交申请')
  // The end that the form proposes is not after the start, so it is refused until a later hour is
  // picked.
  await employee.getByText('结束日期须晚于开始日期').waitFor()
  await pick(employee, '结束日期', '11时')
  await press(employee, '提交申请')
  await said(employee, '已提交审核')

  const manager = await phoneOf(address, sample.manager.dlm)
  await openEntry(manager, '审批', '车辆审批', '1')
  await row(manager, `${sample.employee.xm}：机场接客户`).tap()
  await press(manager, '通过')
  // A function, so that each poll reads the box afresh; the same check is needed again after the
  // car has been taken.
  const car = () => manager.getByRole('textbox', { name: '车辆*' }).inputValue()
  await expect.poll(car).toContain('别克')

  // The manager's dialog is open with its first choice when the colleague files a trip and the
  // leader passes it with the first car on offer. The manager's page isn't told, so its choice is
  // out of date by the time he confirms.
  const [colleague, leader] = [signIn('zhangwei'), signIn(sample.leader.dlm)]
  await colleague.call('xt/clglx', 'clsytj', { sqr: colleague.key, ...trip, spr: leader.yhm })
  const [{ id }] = await leader.call('xt/clglx', 'sprwspcx', { yhm: leader.yhm })
  const [{ ggid }] = await leader.call('xt/clglx', 'clsprcx', { id })
  await leader.call('xt/clglx', 'sptg', { id, dlyhm: leader.key, cl: ggid, sj: sample.driver.yhm })

  // The refusal must leave the dialog usable: the manager looks up who has the car, comes back,
  // and finds another car and a driver proposed.
  await answer(manager, '确认')
  await manager.getByText('该车辆已另有安排').waitFor()
  await press(manager, '查询7日之内车辆安排情况')
  await row(manager, '张伟-考察基地').waitFor()
  await back(manager)
  await expect.poll(car).toContain('帕萨特')
  await expect.poll(() => manager.getByRole('textbox', { name: '司机*' }).inputValue()).toBe('马小军')
  await answer(manager, '确认')
  await said(manager, '分配成功')

  const driver = await phoneOf(address, 'maxiaojun')
  await openEntry(driver, '应用', '司机应答', '1')
  await row(driver, '机场接客户').getByRole('button', { name: '查看详情' }).tap()
  // The details must show the car of the second attempt, not the one refused.
  await driver.getByRole('dialog').getByText('帕萨特').waitFor()
  await answer(driver, '关闭')
  await confirm(driver, '应答确定', '应答成功')
})

test('a car is added with its explanation, and stays out of service when the switch is repeated', async () => {
  // The pattern names the browser error that the lost answer below provokes on purpose.
  const { page: clerk, signIn } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await signIn(sample.clerk.dlm)
  await openEntry(clerk, '系统', '车辆管理')
  await press(clerk, '+添加')
  await clerk.getByLabel('名称').fill('依维柯')
  await clerk.getByLabel('顺序').fill('0')
  await clerk.getByLabel('说明').fill('货车\n限高三米')
  await press(clerk, '确定添加')
  await row(clerk, '依维柯--可用').getByRole('button', { name: '说明' }).tap()
  // The line break may come back as \n or \r\n, but the two lines must not run together.
  expect(await clerk.locator('.car-explanation').innerText()).toMatch(/^货车\r?\n限高三米$/)
  await answer(clerk, '关闭')

  // Looks for the row as 可用, so the second call works only if the page still shows the car in
  // service after the failure.
  const flip = async () => {
    await row(clerk, '依维柯--可用').getByRole('switch').tap()
    await answer(clerk, '确定')
  }
  // Only one request loses its answer. If that request has already taken the car out of service, a
  // repeat that merely toggled would put it back, so the row must end as 停用.
  await clerk.route('**/clglx.ashx', loseAnswer, { times: 1 })
  await flip()
  await clerk.getByText('远程服务器连接失败！').waitFor()
  await flip()
  await row(clerk, '依维柯--停用').waitFor()

  await swipe(clerk, '依维柯', '删除')
  await answer(clerk, '确定')
  await said(clerk, '删除成功')
})

test('a new driver is saved beside the others, and taken out of service', async () => {
  const clerk = await phoneOf(address, sample.clerk.dlm)
  await openEntry(clerk, '系统', '驾 驶 员')
  await clerk.getByRole('checkbox', { name: '曹阳' }).tap()
  await confirm(clerk, '确定', '操作成功')
  await press(clerk, '设置')
  await row(clerk, '曹阳--可用').getByRole('switch').tap()
  await answer(clerk, '确定')
  await row(clerk, '曹阳--停用').waitFor()
  // Only 曹阳 was ticked, so a driver who was there before must still be listed and in service after
  // the save.
  await row(clerk, `${sample.driver.xm}--可用`).waitFor()
})
