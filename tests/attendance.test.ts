import gcoord from 'gcoord'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { settings } from '../server/office/settings'
import { sample } from '../server/sample/organisation'
import type { Point } from '../wire/attendance/places'
import { loseAnswer, trouble } from './bad-line'
import { fromOffice, headOffice, setClock } from './clocking'
import { answer, back, openEntry, pick, row, said, shown, swipe, tab } from './hands'
import { useMapProvider } from './map-provider'
import { openOffice } from './office'
import { openPhone, phoneOf } from './phone'

const { address } = await openOffice()

const button = (page: Page, name: string | RegExp) => shown(page).getByRole('button', { name })
const disc = (page: Page, text: string) => button(page, new RegExp(`^${text} \\d\\d:`))
const sees = (page: Page, text: string | RegExp) => shown(page).getByText(text).first().waitFor()
const wake = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** Turns the wheels of a day or a time, from the left, to its numbers. */
async function turn(page: Page, field: string | Locator, numbers: string) {
  await (typeof field === 'string' ? shown(page).getByLabel(field) : field).tap()
  const sheet = page.locator('.van-popup--bottom:visible')
  for (const [place, name] of numbers.split('-').entries()) {
    await sheet.locator('.van-picker-column').nth(place).getByRole('button', { name }).dispatchEvent('click')
  }
  await sheet.locator('.van-picker__confirm').tap()
  await sheet.waitFor({ state: 'hidden' })
}

/** Lets hours go by on a phone in which none of its timers ran. */
const passHours = (page: Page, hours: number) =>
  page.evaluate((hours) => {
    const { now } = Date
    Date.now = () => now() + hours * 3_600_000
  }, hours)

/** Carries a phone to a point, which its browser tells in the system of the satellites. */
async function carry(page: Page, { jd, wd }: Point) {
  const [longitude, latitude] = gcoord.transform([Number(jd), Number(wd)], gcoord.GCJ02, gcoord.WGS84)
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ longitude, latitude })
}

async function signInAt(point: Point, dlm: string) {
  const { page, signIn } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await signIn(dlm)
  await carry(page, point)
  await openEntry(page, '个人', '考勤签到')
  return page
}

test('a day: at the office, in the field, on the board, and what was missed explained at both levels', async () => {
  setClock('2026-03-09 07:58:00')
  const employee = await signInAt(fromOffice(400), sample.employee.dlm)
  const elsewhere: string[] = []
  employee.on('request', (request) => request.url().startsWith(address) || elsewhere.push(request.url()))
  await disc(employee, '上班打卡').tap()
  await answer(employee, '确定')
  await said(employee, '打卡成功')
  await row(employee, '打卡时间 07:58').getByText(`${headOffice.mc}【${headOffice.dz}】`).waitFor()

  // Her phone was dark all morning, and she is a kilometre away.
  setClock('2026-03-09 13:45:00')
  await carry(employee, fromOffice(1000))
  await wake(employee)
  await sees(employee, '位置不在范围内')
  await button(employee, '外勤打卡').tap()
  await sees(employee, /当前位置【经度:120\.2101\d+，纬度:30\.2548/)
  await button(employee, /13:45:\d\d --- 外勤打卡/).tap()
  await employee.getByText('请填写备注').waitFor()
  await pick(employee, '工作事项', '公出')
  await employee.getByPlaceholder('填写备注').fill('拜访客户')
  await button(employee, '--- 外勤打卡').tap()
  await answer(employee, '确定')
  await row(employee, '打卡时间: 13:45').getByRole('button', { name: '备注' }).tap()
  await sees(employee, '迟到-拜访客户')
  await button(employee, '关闭').tap()
  expect(elsewhere, 'requests of a map without settings').toEqual([])

  setClock('2026-03-10 09:00:00')
  await shown(employee).getByRole('tab', { name: '查询' }).tap()
  await expect.poll(() => row(employee, '未打卡').count()).toBe(3)
  await turn(employee, '2026-03-10', '2026-03-09')
  await sees(employee, '打卡时间: 13:45')
  await back(employee)

  const manager = await phoneOf(address, sample.manager.dlm)
  const openBoard = async () => {
    await openEntry(manager, '个人', '考勤公示')
    await turn(manager, '2026-03-10', '2026-03-09')
    await sees(manager, '全部考勤打卡：2')
  }
  await openBoard()
  const hers = row(manager, '王芳--投资部【未打：1次】')
  await hers.getByRole('button', { name: '请假详情' }).tap()
  await manager.getByText('无请假记录！').waitFor()
  await hers.getByRole('button', { name: '打卡详情' }).tap()
  await sees(manager, '2、公出-13:45')
  await button(manager, '关闭').tap()
  await button(manager, '考勤打卡迟到').tap()
  await sees(manager, '王芳--投资部【迟到-拜访客户-13:45】')
  await button(manager, '其他打卡').tap()
  await sees(manager, '王芳--投资部【公出：13:45】')
  await back(manager)

  await openEntry(employee, '应用', '未打卡说明')
  await tab(employee, '申请').tap()
  await button(employee, '提交审批').tap()
  await employee.getByText('请填写说明').waitFor()
  for (const end of ['开始', '结束']) {
    await turn(employee, `${end}日期`, '2026-03-09')
    await pick(employee, `${end}类型`, '下班补签')
  }
  await employee.getByLabel('说明*').fill('在客户处忘记打卡')
  await button(employee, '提交审批').tap()
  await said(employee, '已提交审核')

  const leader = await phoneOf(address, sample.leader.dlm)
  for (const approver of [manager, leader]) {
    await openEntry(approver, '审批', '未打卡审批', '1')
    await row(approver, '王芳-2026-03-09至2026-03-09').tap()
    await button(approver, '通过').tap()
    await answer(approver, '确定')
    if (approver === manager) {
      await manager.getByRole('radio', { name: sample.leader.xm }).tap()
      await answer(manager, '确认')
    }
    await said(approver, '审批通过成功')
  }
  await tab(employee, '申请通过').tap()
  await turn(employee, shown(employee).getByLabel('申请通过').locator('.period-field'), '2026-03')
  await row(employee, '下班补签-下班补签').tap()
  await sees(employee, `${sample.leader.xm}【已通过】`)

  await back(manager)
  await openBoard()
  await sees(manager, '张伟--投资部【未打：3次】')
  expect(await row(manager, '王芳').count()).toBe(0)
  await back(manager)
  await openEntry(manager, '查询', '考勤查询')
  await row(manager, '王芳，女').tap()
  await turn(manager, '2026-03-10', '2026-03-09')
  await sees(manager, '打卡时间 07:58')
})

test('the clock closes and opens slots also when its ticks didn’t come, and midnight begins a new day', async () => {
  setClock('2026-03-12 11:00:00')
  const page = await signInAt(headOffice, 'zhangwei')
  await disc(page, '上班打卡').waitFor()
  await passHours(page, 1)
  await row(page, '上午打卡开始').getByText('未打卡').waitFor()
  expect(await disc(page, '上班打卡').count()).toBe(0)
  await passHours(page, 11)
  await disc(page, '下班打卡').waitFor()

  setClock('2026-03-13 00:00:30')
  await passHours(page, 1)
  await sees(page, '2026-03-13')
  await disc(page, '上班打卡').waitFor()

  setClock('2026-03-14 08:00:00')
  await wake(page)
  await sees(page, '今天不是考勤日')
  expect(await button(page, '打卡未开始').isDisabled()).toBe(true)
})

test('a clock-in whose answer got lost shows all the same', async () => {
  setClock('2026-03-16 08:10:00')
  const page = await signInAt(headOffice, 'liuyang')
  await trouble(page, /^czbz=add&/, loseAnswer)
  await disc(page, '上班打卡').tap()
  await answer(page, '确定')
  await page.getByText('远程服务器连接失败！').waitFor()
  await sees(page, '打卡时间 08:10')
})

test('a phone without permission is told why, and the chosen position is remembered', async () => {
  setClock('2026-03-16 08:10:00')
  const page = await phoneOf(address, 'yuchijiawen')
  await page.context().grantPermissions([])
  await openEntry(page, '个人', '考勤签到')
  await sees(page, '未获得定位权限')
  expect(await disc(page, '请检查位置信息').isDisabled()).toBe(true)
  await carry(page, headOffice)
  await button(page, '重新定位').tap()
  await sees(page, '位置已在范围内')

  await button(page, '常用位置：').tap()
  await page.getByRole('button', { name: '宁波分公司【宁波市鄞州区宁穿路...' }).dispatchEvent('click')
  await page.getByRole('button', { name: '确认' }).tap()
  await sees(page, '位置不在范围内')
  await back(page)
  await page.evaluate(() => Object.defineProperty(window, 'isSecureContext', { value: false }))
  await openEntry(page, '个人', '考勤签到')
  await sees(page, '常用位置：宁波分公司')
  await sees(page, '请联系管理员启用 HTTPS')
})

test('with a map provider the field has tiles and an address, and a place too far is refused', async () => {
  await useMapProvider()
  settings.company = { ...headOffice, mc: '<b>沐禾</b>' }
  setClock('2026-03-17 08:10:00')
  const page = await signInAt(fromOffice(3000), 'xieting')
  await button(page, '外勤打卡').tap()
  await sees(page, '远航贸易【江南大道588号】')
  await shown(page).locator('.leaflet-tile-loaded').first().waitFor()

  const choose = async (move: (sheet: Locator) => Promise<void>) => {
    await page.getByLabel('打卡位置').tap()
    const sheet = page.locator('.place-chooser')
    await move(sheet)
    await sheet.getByRole('button', { name: '确定' }).tap()
    await sheet.waitFor({ state: 'hidden' })
  }
  await choose(async (sheet) => {
    await sheet.getByRole('button', { name: 'Zoom out' }).tap()
    await sheet.locator('.map-view').tap({ position: { x: 370, y: 20 } })
  })
  await button(page, '--- 外勤打卡').tap()
  await page.getByText('不在范围内，请重新选择打卡位置').waitFor()

  await choose(async (sheet) => {
    await sheet.getByLabel('名称').fill('客户仓库')
    await sheet.getByRole('button', { name: '当前位置' }).tap()
    await sheet.getByText(/纬度:30\.2728/).waitFor()
  })
  await page.getByPlaceholder('填写备注').fill('盘点')
  await button(page, '--- 外勤打卡').tap()
  await answer(page, '确定')
  await row(page, '打卡时间 08:10').getByText('客户仓库【').waitFor()

  await page.context().clearPermissions()
  await page.context().grantPermissions([])
  await wake(page)
  await page.getByText('请检查位置信息状态！').waitFor()
  await button(page, '查看定位').tap()
  await sees(page, '<b>沐禾</b>')
})

test('HR sets days, categories, times and places', async () => {
  const { page, signIn } = await openPhone(address, { provoked: /ERR_FAILED/ })
  await signIn(sample.hr.dlm)
  // The calendar opens on the phone's own month. From a 31st the next one must not be skipped.
  await page.evaluate(() => {
    globalThis.Date = new Proxy(Date, {
      construct: (date, given) => Reflect.construct(date, given.length ? given : ['2027-01-31T10:00']),
    })
  })

  await openEntry(page, '应用', '考勤天数')
  await button(page, '2027-01-04').waitFor()
  await page.route('**/App_ashx/**', (route) => route.abort())
  await button(page, '下个月').tap()
  await button(page, '加载失败').waitFor()
  expect(await button(page, '确定选择').isDisabled(), 'a month that was not read').toBe(true)
  await page.unrouteAll()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  for (const day of ['2027-02-06', '2027-02-01']) await button(page, day).tap()
  await button(page, '确定选择').tap()
  await said(page, '操作成功')
  await button(page, '上个月').tap()
  await button(page, '下个月').tap()
  await sees(page, /^02，03，04，05，06，08，/)
  await back(page)

  await openEntry(page, '应用', '考勤类别')
  await swipe(page, '行政班', '修改')
  await button(page, '赵慧敏--人力资源部').waitFor()
  await button(page, '+添加').tap()
  await page.getByLabel('名称').fill('夜班')
  await page.getByLabel('顺序').fill('3')
  await button(page, '确定添加').tap()
  await page.getByText('请选择负责人！').waitFor()
  await page.getByRole('checkbox', { name: '曹阳' }).tap()
  await button(page, '确定添加').tap()
  await row(page, '夜班【曹阳】').waitFor()
  await back(page)

  await openEntry(page, '应用', '考勤时间')
  await swipe(page, '集团总部', '修改')
  await turn(page, '上午上班时间', '13')
  await button(page, '确定修改').tap()
  await page.getByText('上午下班时间须晚于上午上班时间').waitFor()
  await turn(page, '上午上班时间', '09')
  await pick(page, '考勤类别', '夜班')
  await button(page, '确定修改').tap()
  await row(page, '集团总部-夜班').getByText('09:30-12:00-12:40-13:30-17:30').waitFor()
  await back(page)

  await carry(page, fromOffice(9000))
  await openEntry(page, '应用', '常用位置')
  await button(page, '+添加位置').tap()
  await page.getByText(/纬度:30\.3268/).waitFor()
  await answer(page, '确定')
  await page.getByText('请选择！').waitFor()
  await page.getByLabel('名称').fill('仓库')
  await page.getByLabel('经度').fill('31.2304')
  await page.getByLabel('纬度').fill('121.4737')
  await answer(page, '确定')
  await page.getByText('经度或纬度不是有效的数字').waitFor()
  await page.getByLabel('经度').fill('121.4737')
  await page.getByLabel('纬度').fill('31.2304')
  await page.locator('.place-chooser .map-view').tap({ position: { x: 300, y: 20 } })
  await answer(page, '确定')
  await page.locator('.place-chooser').waitFor({ state: 'hidden' })
  await row(page, '仓库').getByText('经度:121.4737，纬度:31.2304').waitFor()
  await swipe(page, '仓库', '删除')
  await answer(page, '确定')
  await said(page, '删除成功')
  await row(page, '仓库').waitFor({ state: 'hidden' })
})
