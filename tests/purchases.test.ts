/*
 * Follows purchase requests across the phones of four people, and checks that editing a category
 * leaves its purchaser alone. In the first test the helpers share the applicant's page: `write`
 * files a request, and `withdrawAndReopen` takes it back and loads it into the form. The order
 * matters, because a request can be withdrawn only until the manager has read it.
 */
import { test } from 'vitest'
import { valueOf } from './forms'
import { addItem, answer, back, openEntry, pick, press, row, said, shown, swipe, tab } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'

const { address } = await openOffice()

test('a purchase is withdrawn, sent again, handed on, bought and signed for', { timeout: 300_000 }, async () => {
  const [applicant, manager, purchaser, designated] = await Promise.all(
    ['wangfang', 'lizhiqiang', 'fenghaiyan', 'xuwenbin'].map((dlm) => phoneOf(address, dlm)),
  )
  // The exact match on the title picks out the request itself, and not a longer text in the row
  // that contains it.
  const act = async (page: typeof applicant, title: string, button: string, result: string) => {
    await row(page, title).getByText(title, { exact: true }).tap()
    await press(page, button)
    await answer(page, '确定')
    await said(page, result)
  }
  const write = async (sm: string, mc: string) => {
    await tab(applicant, '申请').tap()
    await applicant.getByLabel(/^说明/).fill(sm)
    await applicant.getByLabel('采购事项').tap()
    await addItem(applicant, mc, '数量', '20')
    await row(applicant, `${mc}-20`).waitFor()
    await back(applicant)
    await valueOf(applicant, '采购事项').toBe('1项')
    // The category decides the purchaser, so 冯海燕 stands in the route without being chosen
    // separately.
    await pick(applicant, '采购类别', '会务物资-冯海燕')
    await press(applicant, '提交审批')
    await said(applicant, '已提交审核')
  }
  const withdrawAndReopen = async (sm: string) => {
    await tab(applicant, '待审核').tap()
    await act(applicant, sm, '撤回', '撤回成功')
    await tab(applicant, '审核退回').tap()
    // A withdrawn request shows its route with the arrows reversed.
    await applicant.getByText('王芳<-李志强-冯海燕-王芳').tap()
    await press(applicant, '修改')
    await valueOf(applicant, '采购事项').toBe('1项')
  }

  await openEntry(applicant, '个人', '采购申请')
  await write('写错的申请', '纸杯')
  await withdrawAndReopen('写错的申请')
  // The form that holds a deleted request is free for a new one.
  await tab(applicant, '审核退回').tap()
  await act(applicant, '写错的申请', '删除', '删除成功')
  await write('年会用品', '桌签')
  await withdrawAndReopen('年会用品')
  // The line break in the remark reaches the manager's list as a full stop: 周五前。送到会场.
  await applicant.getByLabel('备注').fill('周五前\n送到会场')
  await press(applicant, '重新提交')
  await said(applicant, '已提交审核')

  await openEntry(manager, '审批', '采购审批', '1')
  await row(manager, '周五前。送到会场').getByRole('button', { name: '事项' }).tap()
  await manager.getByText('数量：20').waitFor()
  await answer(manager, '关闭')
  await tab(applicant, '待审核').tap()
  // The manager has opened the items by now, so the same withdrawal that worked twice before is
  // refused.
  await act(applicant, '年会用品', '撤回', '已阅，不能撤回')
  await act(manager, '年会用品', '通过', '操作成功')

  await openEntry(purchaser, '应用', '采购完成', '1')
  // The double arrow stands before the person whose turn it is: 冯海燕 here, 王芳 at the signing, and
  // nobody once all is done.
  await purchaser.getByText('王芳->李志强->>冯海燕-王芳').tap()
  await press(purchaser, '指定采购人')
  await purchaser.getByRole('radio', { name: '许文彬' }).tap()
  await purchaser.getByLabel('采购说明*').fill('去楼下文具店')
  await answer(purchaser, '确认')
  await said(purchaser, '操作成功')

  await openEntry(designated, '应用', '指定采购完成', '1')
  await designated.getByRole('button', { name: '采购说明' }).tap()
  await designated.getByText('去楼下文具店').waitFor()
  await answer(designated, '关闭')
  // With a purchase note the title carries a prefix, and `act` needs the full text for its exact
  // match.
  await act(designated, '[采购说明]年会用品', '确定完成', '操作成功')

  await tab(applicant, '待回签').tap()
  await applicant.getByText('王芳->李志强->冯海燕->>王芳').tap()
  await press(applicant, '回签')
  await answer(applicant, '确定')
  await said(applicant, '回签成功')
  await back(purchaser)
  await openEntry(purchaser, '查询', '采购物品')
  await tab(purchaser, '回签完成').tap()
  await row(purchaser, '王芳->李志强->冯海燕->王芳').waitFor()
})

test('a category keeps its own purchaser, whoever was chosen before', async () => {
  const page = await phoneOf(address, 'fenghaiyan')
  await openEntry(page, '系统', '采购类别')
  await press(page, '+添加')
  await page.getByLabel('名称').fill('绿植')
  await page.getByLabel('顺序').fill('9')
  await press(page, '确定添加')
  await page.getByText('请选择负责人！').waitFor()
  await shown(page).getByLabel('负责人').tap()
  await page.getByRole('checkbox', { name: '曹阳' }).tap()
  await press(page, '确定添加')
  await row(page, '绿植【曹阳】').waitFor()
  // 曹阳 was ticked for the new category just before. Changing only the name here must keep 许文彬 and
  // not take over that earlier choice.
  await swipe(page, '电子设备', '修改')
  await page.getByLabel('名称').fill('电脑')
  await press(page, '确定修改')
  await row(page, '电脑【许文彬】').waitFor()
})
