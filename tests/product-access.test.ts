/*
 * Checks who may read which sections of a product record, and how products are searched and listed
 * by date. The office is opened and its two products are shelved once, before the tests, so what
 * one test grants or writes is still there for the next. Each test signs in sample people on their
 * own phones and works through the pages. Where a state can't be reached by tapping, such as a
 * viewing window that has run out, the test changes the database directly and looks at the open
 * page again.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accessRequests } from '../server/families/products/sight.schema'
import { today } from '../server/office/time'
import { recordOf } from '../server/sample/at-work/product-records'
import { inDays } from '../server/sample/at-work/workplace'
import { sample } from '../server/sample/organisation'
import { answer, back, box, openEntry, pick, press, row, said, saveSet, shown, tab } from './hands'
import { openOffice } from './office'
import { phoneOf } from './phone'
import { shelve } from './product-shelf'

const { office, address, signIn } = await openOffice()

/**
 * Fifteen days ahead falls inside the 11-20天 region that the last test looks in, with days to
 * spare on both sides. The opening day 15 is shared with `second`, so that one board day lists
 * both.
 */
const first = { ...recordOf('稳健一号', 0), jbxx_kfr: '15', cpht_qssj: today(inDays(15)) }
/**
 * The name holds `&` and `#`, which would cut a query string short if sent unescaped; the search
 * for A&B# depends on them arriving whole.
 */
const second = { ...recordOf('成长A&B#二号', 2), jbxx_kfr: '15', cpht_qssj: '' }
shelve(office, { ...first, investors: [{ tzzmc: '陈建华', tzje: '300' }] })
shelve(office, { ...second, investors: [{ tzzmc: '董美玲', tzje: '900' }] })

const card = (page: Page) => page.locator('.popup-card:visible')
const open = (page: Page, name: string) => row(page, name).getByRole('button', { name: '查看详情' }).tap()
async function close(page: Page) {
  await card(page).getByRole('button', { name: '关闭' }).tap()
  // The tap only starts the closing. Waiting until no visible card matches keeps the next step
  // from reading the old card.
  await card(page).waitFor({ state: 'hidden' })
}
async function confirm(page: Page, button: string, result: string) {
  await press(page, button)
  await answer(page, '确定')
  await said(page, result)
}

test('a colleague asks for two sections, and sees those and no more until his window closes', async () => {
  const employee = await phoneOf(address, sample.employee.dlm)
  await openEntry(employee, '应用', '产品要素申请')
  await tab(employee, '申请').tap()
  await pick(employee, '审批人', sample.productApprover.xm)
  // An end in 2020 lies before the start, so the form must refuse it and stay open for the
  // correction.
  await pick(employee, '结束日期', '2020年')
  await press(employee, '提交审批')
  await employee.getByText('结束日期不能早于开始日期').waitFor()
  // Month and day stay as the picker offers them, which is why the approver's check below fixes
  // only the year and 17:00.
  await pick(employee, '结束日期', '2050年', '17时')
  await press(employee, '提交审批')
  await said(employee, '已提交审核')
  await tab(employee, '审批中').tap()
  // No product was picked, so the request went out for the one the form offered, which is
  // `second`.
  await row(employee, second.jbxx_cpmc).tap()
  await confirm(employee, '撤回转入待提交', '撤回成功')
  await tab(employee, '待提交').tap()
  await row(employee, second.jbxx_cpmc).tap()
  await confirm(employee, '删除', '删除成功')

  await tab(employee, '申请').tap()
  // The end date is not picked again. The approver still expects 2050 at 17:00, so the form has to
  // keep it from the request before.
  await pick(employee, '产品', '稳健一号')
  await pick(employee, '内容', '合同+账户')
  await press(employee, '提交审批')
  await said(employee, '已提交审核')

  const approver = await phoneOf(address, sample.productApprover.dlm)
  await openEntry(approver, '审批', '申请审批', '1')
  await open(approver, '稳健一号')
  expect(await card(approver).textContent()).toMatch(/结束日期：2050-\d\d-\d\d 17:00.*内容：合同\+账户/)
  await close(approver)
  await confirm(approver, '通过', '审批通过成功')

  await back(employee)
  await openEntry(employee, '应用', '产品要素查看')
  await open(employee, '稳健一号')
  await card(employee).getByText('陈建华').waitFor()
  const text = await card(employee).textContent()
  expect(text).toContain(first.cpht_mjzh)
  expect(text).toContain(`产品清算日期：${first.cpht_qssj}`)
  // The fee rate belongs to a section he did not ask for. `Demo-` must be missing until 显示 is
  // tapped, after which the value of `zhqr_zjhzry` appears.
  expect(text).not.toMatch(/管理费率|Demo-/)
  await card(employee).getByRole('button', { name: '显示' }).last().tap()
  await card(employee).getByText(first.zhqr_zjhzry).waitFor()
  await close(employee)

  // What is granted changes while his list stays open.
  office.db.update(accessRequests).set({ nr: '基本+账户' }).run()
  // Opening the card again must follow the new grant: the product code appears, while the investor
  // and the 募集账号, readable a moment ago, are gone.
  await open(employee, '稳健一号')
  await card(employee).getByText(first.jbxx_cpbabm).waitFor()
  expect(await card(employee).textContent()).not.toMatch(/陈建华|募集账号|Demo-/)
  await close(employee)

  // Without a where clause this reaches every request; the other one was deleted above, so just
  // the approved one is left to end.
  office.db.update(accessRequests).set({ jsrq: '2020-01-01 00:00' }).run()
  await open(employee, '稳健一号')
  await said(employee, '查看时间已过')
  await employee.getByText('当前没有可查看的产品').waitFor()
})

test('a viewing right is given, and its holder reads the whole record in the summary', async () => {
  const keeper = await phoneOf(address, sample.productManager.dlm)
  await openEntry(keeper, '应用', '产品要素权限')
  await row(keeper, '稳健一号').tap()
  await box(keeper, sample.employee.xm).tap()
  await saveSet(keeper)
  await back(keeper)
  // The pattern wants the digit 1 after the name with no other digit between: one holder is
  // counted.
  await expect.poll(() => row(keeper, '稳健一号').textContent()).toMatch(/稳健一号\D*1/)

  // This is the employee of the first test, whose window was ended there, so what he reads now
  // comes from the new right.
  const holder = await phoneOf(address, sample.employee.dlm)
  await openEntry(holder, '应用', '产品要素汇总')
  await open(holder, '稳健一号')
  await card(holder).getByText('陈建华').waitFor()
  expect(await card(holder).textContent()).toMatch(/管理费率：1.5%.*募集账号.*证券开户账号.*附件：点击查看/s)
  // Two products are shelved, but the right covers one, so a single item may be listed.
  expect(await shown(holder).getByRole('listitem').count()).toBe(1)
})

test('each section of the query asks with its own conditions, and the last with all', async () => {
  const reader = await phoneOf(address, sample.productManager.dlm)
  const section = async (name: string) => {
    await shown(reader).locator('.van-collapse-item__title', { hasText: name }).tap()
    // Exactly one query button may remain, named after the opened section; polling waits until the
    // section before has folded away.
    await expect
      .poll(() => shown(reader).getByRole('button', { name: /^查询/ }).allInnerTexts())
      .toEqual([`查询${name}`])
  }
  const results = async (name: string, expected: string[]) => {
    await press(reader, `查询${name}`)
    // The comparison includes the order, so `second`, shelved last, has to come first.
    await expect.poll(() => shown(reader).locator('.row-list strong').allInnerTexts()).toEqual(expected)
  }
  await openEntry(reader, '查询', '文档查询')
  await section('基本信息')
  await shown(reader).getByLabel('产品名称').fill('A&B#')
  await pick(reader, '运作方式', '封闭式')
  await pick(reader, '发行时间（止）', '1990年')
  await press(reader, '查询基本信息')
  await reader.getByText('没有符合条件的产品').waitFor()
  await back(reader)
  // This lifts what kept the product out, but not every condition: with none left, both products
  // would come back.
  await press(reader, '清除')
  await results('基本信息', [second.jbxx_cpmc])
  await open(reader, second.jbxx_cpmc)
  await card(reader).getByText('董美玲').waitFor()
  expect(await card(reader).textContent()).toMatch(/^合同详情.*追加申购金额限制：10万元/s)
  await close(reader)
  await back(reader)

  await section('第三方信息')
  // The investments are 300 and 900, so finding both shows that the limit includes 300 itself. It
  // also shows that the name typed in the first section is not applied here.
  await shown(reader).getByLabel('投资金额下限').fill('300')
  await results('第三方信息', [second.jbxx_cpmc, '稳健一号'])
  await back(reader)
  await section('综合信息')
  // Here the conditions of both sections count: 300 alone would let both products through, and the
  // name leaves `second`.
  await results('综合信息', [second.jbxx_cpmc])
})

test('the boards show what is settled and what opens, and the reminder recipients are set', async () => {
  const keeper = await phoneOf(address, sample.productManager.dlm)
  await openEntry(keeper, '查询', '清算日榜单')
  await keeper.getByRole('region', { name: '11-20天' }).getByText(`${first.cpht_qssj} 稳健一号`).waitFor()
  await back(keeper)

  await openEntry(keeper, '查询', '开放日榜单')
  await press(keeper, '15日')
  await expect.poll(() => card(keeper).textContent()).toBe(`15日 产品列表1、${second.jbxx_cpmc}2、稳健一号关闭`)
  await close(keeper)
  // Both products open on day 15, so it is the one day that can be tapped.
  expect(await shown(keeper).locator('.open-days :enabled').count()).toBe(1)
  await back(keeper)

  await openEntry(keeper, '应用', '清算日提醒人')
  await box(keeper, sample.employee.xm).tap()
  await saveSet(keeper)
  // Asking the server directly proves that the choice was stored and not merely ticked on the
  // page.
  const recipients = await signIn(sample.productManager.dlm).call('wd/cpglx', 'gettxr', {})
  expect(recipients).toMatchObject([{ xm: sample.employee.xm }])
})
