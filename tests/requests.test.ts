/*
 * Plays leave and overtime requests from filing to the final decision, with a phone for each
 * person involved. Leave goes back and forth between employee and manager, while overtime needs a
 * second approval from a leader. Between steps a person goes back and opens the entry again, so
 * that the lists show what the others have done meanwhile. The forms are also submitted
 * incomplete, to see each complaint before the valid request.
 */
import { expect, test } from 'vitest'
import { sample } from '../server/sample/organisation'
import { answer, back, endLeaveLater, openEntry, row, said, tab, type } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'
import { png } from './pictures'

const { address } = await openOffice()

test('leave: filed, returned, filed again with the sick note, passed, and found by the query', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  const manager = await phoneOf(address, sample.manager.dlm)

  await openEntry(employee, '个人', '请假申请')
  await tab(employee, '申请').tap()
  // A locator is looked up afresh at each tap, so this one still works after the form has been
  // left and reopened.
  const submit = employee.getByRole('button', { name: '提交审批' })
  await submit.tap()
  await employee.getByText('请填写请假说明').waitFor()
  await employee.getByLabel('请假说明').fill('发烧')
  // The keyboard's own last key sends nothing yet.
  await employee.getByLabel('请假说明').press('Enter')
  await type(employee, '请假天数', '12')
  await submit.tap()
  await employee.getByText('结束日期须晚于开始日期').waitFor()
  // The dates offered at first do not make a valid span, so the end has to be moved before the
  // form is accepted.
  await endLeaveLater(employee)
  await submit.tap()
  await said(employee, '已提交审核')
  await tab(employee, '审批中').tap()
  await row(employee, '病假-12天0小时,附件暂未上传。').waitFor()

  await openEntry(manager, '审批', '请假审批', '1')
  await manager.getByRole('button', { name: '通过' }).tap()
  // Passing with no row chosen must bring this message and decide nothing, since the request is
  // returned right afterwards.
  await manager.getByText('请选择数据！').waitFor()
  await row(manager, `${sample.employee.xm}：病假-12天0小时`).tap()
  await manager.getByRole('button', { name: '退回' }).tap()
  await manager.getByPlaceholder('请输入.....').fill('请补交\n病历')
  await answer(manager, '确认')
  await said(manager, '审批退回成功')
  await back(manager)

  await back(employee)
  await openEntry(employee, '个人', '请假申请', '1')
  await tab(employee, '申请退回').tap()
  // The line break typed in the advice is shown as a full stop, in the list and in the dialog
  // alike.
  await row(employee, '退回原因：请补交。病历').tap()
  await employee.getByRole('dialog').getByText('请补交。病历').waitFor()
  await employee.getByRole('button', { name: '关闭', exact: true }).tap()

  await tab(employee, '申请').tap()
  await type(employee, '请假天数', '3')
  await endLeaveLater(employee)
  await employee.getByLabel('请假说明').fill('发烧，附病历')
  await employee.getByLabel('附件照片').tap()
  await employee.getByLabel('添加图片').setInputFiles({ name: '病历.png', mimeType: 'image/png', buffer: png })
  await employee.getByText('成功上传：1').waitFor()
  await back(employee)
  await submit.tap()
  await said(employee, '已提交审核')

  await openEntry(manager, '审批', '请假审批', '1')
  await row(manager, '病假-3天0小时').getByRole('button', { name: '查看详情' }).tap()
  await manager.getByRole('button', { name: '点击查看' }).tap()
  const sickNote = manager.locator('.picture-viewer img')
  // A natural width above 0 means the picture was really loaded and decoded, not merely that an
  // image element exists. Loading takes time, hence the poll.
  await expect.poll(() => sickNote.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  // Going back leaves the picture but not the details below, which need their own 关闭 before 通过 can
  // be tapped.
  await back(manager)
  await manager.getByRole('button', { name: '关闭', exact: true }).tap()
  await manager.getByRole('button', { name: '通过' }).tap()
  await answer(manager, '确定')
  await said(manager, '审批通过成功')

  await back(employee)
  await openEntry(employee, '个人', '请假申请', '1')
  await tab(employee, '申请通过').tap()
  await row(employee, '病假-3天0小时').tap()
  await employee.getByText(`${sample.manager.xm}【已通过】`).waitFor()
  await back(employee)
  await back(employee)
  // The pattern is anchored at both ends, so it matches only when no count follows the title any
  // more.
  await employee.getByRole('button', { name: /^请假申请$/ }).waitFor()
})

test('overtime: the manager passes it on to a leader in charge, who passes it for good', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  const manager = await phoneOf(address, sample.manager.dlm)
  const leader = await phoneOf(address, sample.leader.dlm)

  await openEntry(employee, '个人', '加班申请')
  await tab(employee, '申请').tap()
  await type(employee, '加班小时', '3')
  await employee.getByLabel('加班说明').fill('季度报表')
  const submit = employee.getByRole('button', { name: '提交审批' })
  await submit.tap()
  await employee.getByText('无加班人').waitFor()
  await employee.getByRole('button', { name: /^加班员工/ }).tap()
  // Each search narrows the list to one name, yet earlier ticks must survive the next search: the
  // leader later sees both people.
  for (const { xm } of [sample.employee, sample.cashier]) {
    await employee.getByPlaceholder('搜索姓名关键字').fill(xm)
    await employee.getByPlaceholder('搜索姓名关键字').press('Enter')
    await employee.getByRole('checkbox', { name: xm }).tap()
  }
  await submit.tap()
  await said(employee, '已提交审核')

  await openEntry(manager, '审批', '加班审批', '1')
  await row(manager, `${sample.employee.xm}：3小时`).tap()
  await manager.getByRole('button', { name: '通过' }).tap()
  await answer(manager, '确定')
  // Unlike with leave, the manager's approval here also asks which leader decides next, and the
  // request moves on only after that choice.
  await manager.getByRole('radio', { name: sample.leader.xm }).tap()
  await answer(manager, '确认')
  await said(manager, '审批通过成功')

  await openEntry(leader, '审批', '加班审批', '1')
  await row(leader, `${sample.employee.xm}：3小时`).getByRole('button', { name: '查看详情' }).tap()
  // The cashier is named first although the employee was ticked first, so the names do not follow
  // the order of ticking.
  await leader.getByText(`${sample.cashier.xm}、${sample.employee.xm}`).waitFor()
  await leader.getByText(`${sample.manager.xm}【已通过】`).waitFor()
  await leader.getByRole('button', { name: '关闭', exact: true }).tap()
  await leader.getByRole('button', { name: '通过' }).tap()
  // The leader's approval asks for no further person, which makes it the last one.
  await answer(leader, '确定')
  await said(leader, '审批通过成功')

  await back(leader)
  await openEntry(leader, '查询', '加班查询')
  await row(leader, `${sample.employee.xm}：3小时`).waitFor()
})
