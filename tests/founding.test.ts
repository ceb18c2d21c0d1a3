/*
 * Builds a working office from nothing through the phone screens, then uses it: the administrator
 * makes units, a post, three employees and their rights, and these employees send and decide leave
 * requests on phones of their own. It is one long test because later steps lean on the records of
 * earlier ones: the passwords noted at hiring open the later phones, and the leader chosen for
 * leave receives the last request. Between tasks, home brings a phone back to the tab bar, where
 * openEntry begins.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { found } from '../server/admin/founding'
import { units } from '../server/families/people/units.schema'
import {
  addName,
  answer,
  back,
  box,
  endLeaveLater,
  openEntry,
  pick,
  press,
  row,
  said,
  saveSet,
  search,
  shown,
  tab,
  type,
} from './hands'
import { contentsOf, openOffice } from './office'
import { openPhone, phoneOf } from './phone'
import { actOn, fill, notePassword, tapUnit } from './staffing'

/** Goes back, screen by screen, until a tab home shows. */
async function home(page: Page) {
  // isVisible answers at once without waiting, so a phone that is already at a tab home gets no
  // tap.
  while (!(await page.locator('.tab-bar').isVisible())) {
    await shown(page).locator('.van-nav-bar__left').tap()
  }
}

/**
 * Needs the leave screen open on one of its tabs. The days are typed and not derived from the
 * dates: a leave from 1 March gets 12 March as its end, yet its row shows 2天.
 */
async function askForLeave(page: Page, reason: string, way: string) {
  await tab(page, '申请').tap()
  await type(page, '请假天数', '2')
  await endLeaveLater(page)
  await page.getByLabel('请假说明').fill(reason)
  await pick(page, '审批方式', way)
  await press(page, '提交审批')
  await said(page, '已提交审核')
}

test('from an empty office to a decided leave and a departure, on phones alone', { timeout: 300_000 }, async () => {
  const { office, address } = await openOffice({ empty: true })
  const founder = (await found(office))!
  const admin = await phoneOf(address, founder.dlm, founder.password)

  await openEntry(admin, '系统', '部门管理')
  await addName(admin, '部门', '沐禾茶业有限公司')
  await row(admin, '沐禾茶业有限公司').tap()
  await shown(admin).getByRole('heading', { name: '沐禾茶业有限公司' }).waitFor()
  await addName(admin, '部门', '销售部')
  await row(admin, '销售部').waitFor()
  // addName gives no kind, so the kind must follow from the place: the unit added at the top
  // becomes a company, the one added inside it a department. slice(1) passes over the unit that
  // was there before them.
  const kinds = office.db
    .select()
    .from(units)
    .orderBy(units.bmid)
    .all()
    .map(({ bmlx }) => bmlx)
  expect(kinds.slice(1)).toEqual(['集团下公司', '公司下部门'])
  await home(admin)

  await openEntry(admin, '系统', '部门设岗')
  await press(admin, '沐禾茶业有限公司')
  await press(admin, '销售部')
  await addName(admin, '岗位', '销售经理')
  await row(admin, '销售经理').waitFor()
  await home(admin)

  // The form stays open for the next employee, with the units of the last.
  await openEntry(admin, '系统', '企业员工')
  await press(admin, '新增员工')
  // The parameters are named after the form's labels, so they serve as keys for fill. The result
  // is a tuple, which can be spread into phoneOf and signIn.
  const takeOn = async (登录名: string, 姓名: string) => {
    await fill(admin, { 员工工号: 登录名, 登录名, 员工顺序: '1', 姓名, 手机号: '13700000000' })
    await press(admin, '确定')
    return [登录名, await notePassword(admin)] as const
  }
  await tapUnit(admin, '任职部门', '沐禾茶业有限公司/销售部')
  await tapUnit(admin, '主部门', '销售部')
  const employeeAccount = await takeOn('luyu', '陆羽')
  await tapUnit(admin, '部门经理', '销售部')
  const managerAccount = await takeOn('lutong', '卢仝')
  const leaderAccount = await takeOn('caixiang', '蔡襄')
  // Three are hired by now, but the manager's unit was tapped for the second alone. Had the form
  // kept that choice as it keeps the other units, there would be two records.
  expect(contentsOf(office).unit_managers, 'the next is no manager').toHaveLength(1)
  await back(admin)

  await actOn(admin, '卢仝', '岗位设置')
  await pick(admin, '岗位', '销售经理')
  await press(admin, '确定')
  await said(admin, '操作成功')
  await back(admin)
  await row(admin, '卢仝').getByText('销售部-销售经理').waitFor()
  await home(admin)

  await openEntry(admin, '系统', '栏目权限')
  await search(admin, '请假查询')
  // Shows that the search has narrowed the list before a row of it is tapped.
  await row(admin, '请假审批').waitFor({ state: 'hidden' })
  await row(admin, '请假查询').tap()
  await box(admin, '卢仝').tap()
  await saveSet(admin)
  await home(admin)

  await openEntry(admin, '系统', '请假主管领导')
  await box(admin, '蔡襄').tap()
  await saveSet(admin)
  await home(admin)

  const employee = await phoneOf(address, ...employeeAccount)
  await openEntry(employee, '个人', '请假申请')
  await askForLeave(employee, '回乡采茶', '->经理')

  const { page: manager, signIn } = await openPhone(address, { provoked: /401/ })
  await signIn(...managerAccount)
  await openEntry(manager, '审批', '请假审批', '1')
  await row(manager, '陆羽').tap()
  await press(manager, '通过')
  await answer(manager, '确定')
  await said(manager, '审批通过成功')
  await home(manager)
  await openEntry(manager, '查询', '请假查询')
  await row(manager, '陆羽').waitFor()
  await tab(employee, '申请通过').tap()
  await row(employee, '2天').waitFor()

  // The manager leaves while a request waits for him.
  await askForLeave(employee, '参加茶会', '->经理')
  await openEntry(admin, '系统', '企业员工')
  await actOn(admin, '卢仝', '离职设置')
  await answer(admin, '确认')
  await said(admin, '操作成功')
  await row(admin, '卢仝').waitFor({ state: 'hidden' })
  // His phone learns it by itself.
  await manager.getByText('登录已失效，请重新登录！').waitFor({ timeout: 60_000 })
  await answer(manager, '确定')
  await manager.getByPlaceholder('请输入登录名').waitFor()

  await tab(employee, '申请退回').tap()
  await row(employee, '审批人已离职，请重新提交').waitFor()
  // This way leads to 蔡襄, ticked above under 请假主管领导, and so needs no department manager.
  await askForLeave(employee, '参加茶会', '->主管领导')
  const leader = await phoneOf(address, ...leaderAccount)
  await openEntry(leader, '审批', '请假审批', '1')
  await row(leader, '陆羽').waitFor()

  // The founder can't go while he is the only administrator.
  await actOn(admin, '系统管理员', '离职设置')
  await answer(admin, '确认')
  await said(admin, '至少须保留一名可管理企业员工的管理员')
  expect(await admin.getByRole('dialog').getByText('离职日期').isVisible()).toBe(true)
})
