/*
 * Drives a phone through lost answers, failing and hanging requests, double taps and awkward
 * input, and checks what its pages then show and what the office's database holds. Each test gets
 * a phone and an office of its own from phoneOnBadLine, so records don't carry over from one test
 * to the next. trouble picks requests by a pattern on their posted body, has to be installed
 * before the tap that sends them, and returns the function that ends it. Where a test files leave,
 * fillLeave prepares the form and the test decides when to submit.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { mostRecords } from '../server/families/road/road'
import { records } from '../server/office/schema'
import { sample } from '../server/sample/organisation'
import { askForLeave } from './asking'
import { loseAnswer, phoneOnBadLine, trouble } from './bad-line'
import { answer, back, endLeaveLater, openEntry, pick, row, said, shown, swipe, tab, type } from './hands'
import { contentsOf } from './office'
import { openPhone } from './phone'

/**
 * Returns the submit button untapped. No approver is picked here: the form is expected to fill
 * that in by itself once its lists have been read, so a submission that comes too early is
 * answered with a request to choose one.
 */
async function fillLeave(page: Page) {
  await openEntry(page, '个人', '请假申请')
  await tab(page, '申请').tap()
  await type(page, '请假天数', '2')
  await endLeaveLater(page)
  await page.getByLabel('请假说明').fill('发烧')
  return page.getByRole('button', { name: '提交审批' })
}

/**
 * A box at x 10 that is 100 wide gives 60. The button must be visible, because boundingBox gives
 * null for a hidden element.
 */
const middleOf = async (button: ReturnType<Page['locator']>) => {
  const { x, y, width, height } = (await button.boundingBox())!
  return [x + width / 2, y + height / 2] as const
}

test('a cover belongs to its own request, and a double tap neither sends twice nor hides the result', async () => {
  const { page } = await phoneOnBadLine(sample.employee.dlm)
  // Routes that are stored but neither continued nor aborted keep their requests pending, so the
  // test decides when each answer comes.
  const lists: Route[] = []
  const sent: Route[] = []
  await trouble(page, /yhmsptgcx/, (route) => lists.push(route))
  const slow = await trouble(page, /qjtj/, (route) => sent.push(route))
  const submit = await fillLeave(page)
  await submit.tap()
  const spot = await middleOf(submit)
  // The wait is set up before the request is let go, since waitForResponse misses a response that
  // has already arrived.
  const listed = page.waitForResponse((reply) => /yhmsptgcx/.test(reply.request().postData() ?? ''))
  await lists[0].continue()
  await listed
  await page.waitForTimeout(600)
  // A raw touch lands on whatever lies at that point by now. A locator's tap would wait for the
  // button to be free, and so could not imitate a careless second tap.
  await page.touchscreen.tap(...spot)
  // Gives a wrongly sent second request time to show up before the count is taken.
  await page.waitForTimeout(100)
  expect(sent).toHaveLength(1)
  await sent[0].continue()
  await said(page, '已提交审核')

  // Later submissions go straight through, while the lists stay held.
  slow()
  await type(page, '请假天数', '3')
  await page.getByLabel('请假说明').fill('复诊')
  await page.locator('.van-number-keyboard:visible').waitFor({ state: 'hidden' })
  // A second tap that comes the moment that the answer shows
  const second = await submit.evaluateHandle((button, [x, y]) => {
    // The promise settles once, at the first change to the page after which an alert exists, so
    // later changes can't replace that finding.
    const hitsButton = new Promise((resolve) => {
      const look = () =>
        document.querySelector('[role=alert]') && resolve(button.contains(document.elementFromPoint(x, y)))
      new MutationObserver(look).observe(document.body, { childList: true, subtree: true })
    })
    // evaluateHandle waits for a promise that is returned bare, and this one settles only after
    // the tap below. Wrapped in an object, it comes back while still pending.
    return { hitsButton }
  }, spot)
  await submit.tap()
  expect(await second.evaluate(({ hitsButton }) => hitsButton)).toBe(false)
})

test('the double of a tap reaches neither the menu nor the page that the first one opens', async () => {
  const { page } = await phoneOnBadLine(sample.administrator.dlm)
  await openEntry(page, '系统', '企业员工')
  await row(page, '郭岩').locator('.portrait').tap()
  for (const name of ['员工操作', '新增员工']) {
    // A cover left from the previous round would otherwise be found under the finger and prove
    // nothing about this one.
    await page.locator('.cover').waitFor({ state: 'detached' })
    const underFinger = await shown(page)
      .getByRole('button', { name })
      .evaluate(async (button: HTMLElement) => {
        // The position is read before the click, since the button may be gone or covered
        // afterwards.
        const { x, y } = button.getBoundingClientRect()
        button.click()
        // Even a timeout without a delay lets the work that the click has queued run before the
        // point is examined.
        await new Promise((resolve) => setTimeout(resolve))
        return document.elementFromPoint(x, y)?.className
      })
    expect(underFinger, name).toBe('cover')
    await back(page)
  }
})

test('after a lost answer a request is filed once, and a decided one leaves the list by itself', async () => {
  const { page, office, address } = await phoneOnBadLine(sample.employee.dlm)
  // The first submission is filed although the phone reports a failure, so the second tap repeats
  // work that is already done and must not add a record.
  const mended = await trouble(page, /qjtj/, loseAnswer)
  const submit = await fillLeave(page)
  await submit.tap()
  await page.getByText('远程服务器连接失败！').waitFor()
  mended()
  await submit.tap()
  await said(page, '已提交审核')
  expect(contentsOf(office).leave_requests).toHaveLength(1)
  await trouble(page, /yhmwspcx/, (route) => route.abort())
  // The click is dispatched directly because a tap would first wait until nothing covers the tab.
  await tab(page, '审批中').dispatchEvent('click')
  const [toast, message] = await Promise.all(
    ['远程服务器连接失败！', '已提交审核'].map(async (text) => (await page.getByText(text).boundingBox())!),
  )
  // y grows downwards: a message at y 100 that is 40 high demands a toast beyond 140.
  expect(toast.y, 'a toast stands below a message').toBeGreaterThan(message.y + message.height)

  const manager = await openPhone(address, { provoked: /Failed to load resource/ })
  await manager.signIn(sample.manager.dlm)
  await trouble(manager.page, /czbz=sptg/, loseAnswer)
  await openEntry(manager.page, '审批', '请假审批', '1')
  await row(manager.page, '病假').tap()
  await manager.page.getByText(`已选：${sample.employee.xm}：病假-2天0小时`).waitFor()
  await manager.page.getByRole('button', { name: '通过' }).tap()
  await answer(manager.page, '确定')
  await manager.page.getByText('远程服务器连接失败！').waitFor()
  // Stands for the network's return. Only the approval itself loses its answers, so the lists can
  // be read again, and the row has to leave without a tap.
  await manager.page.evaluate(() => dispatchEvent(new Event('online')))
  await shown(manager.page)
    .getByRole('tab', { name: /^审批通过\s*1$/ })
    .waitFor()
  await row(manager.page, '病假').waitFor({ state: 'detached' })
})

test('what an outage kept from being read is read at a tap, or by itself, and the draft stays', async () => {
  const { page, signIn, office } = await phoneOnBadLine(sample.manager.dlm)
  await askForLeave(signIn(sample.employee.dlm), sample.manager)
  let mended = await trouble(page, /sprwspcx/, (route) => route.fulfill({ status: 500 }))
  await openEntry(page, '审批', '请假审批', '1')
  await page.getByText('加载失败，点击重试').waitFor()
  mended()
  await page.getByText('加载失败，点击重试').tap()
  await row(page, '事假').waitFor()
  await back(page)

  await openEntry(page, '个人', '岗位职责')
  await page.getByRole('button', { name: '关闭', exact: true }).tap()
  // The dot needs one character, so requests with a posted body are aborted, and those without one
  // fall through.
  mended = await trouble(page, /./, (route) => route.abort())
  const submit = await fillLeave(page)
  await submit.tap()
  await page.getByText('请选择审批人').waitFor()
  mended()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  // The approver's name shows that the lists were read again; the draft is then submitted without
  // being filled in anew.
  await expect.poll(() => page.getByLabel('审批人').inputValue()).toBe(sample.leader.xm)
  await submit.tap()
  await said(page, '已提交审核')
  // One request is the employee's from the start of the test, the other is the manager's own.
  expect(contentsOf(office).leave_requests).toHaveLength(2)
})

test('a read that keeps failing while its siblings succeed is asked again at a calm pace, until it succeeds', async () => {
  const { page } = await phoneOnBadLine(sample.administrator.dlm)
  let asked = 0
  const mended = await trouble(page, /bmjlcx/, (route) => (asked++, route.abort()))
  await openEntry(page, '系统', '企业员工')
  const began = Date.now()
  await swipe(page, sample.employee.xm, '修改')
  // Each poll first announces the network and then looks, so the page is urged to read again far
  // more often than it should. If it obeyed each time, the third request would come well before
  // the two seconds demanded below.
  const withNetwork = <T>(look: () => T) =>
    expect.poll(() => page.evaluate(() => dispatchEvent(new Event('online'))).then(look), { timeout: 30_000 })
  await withNetwork(() => asked).toBeGreaterThanOrEqual(3)
  expect(Date.now() - began).toBeGreaterThanOrEqual(2000)
  mended()
  await withNetwork(() => shown(page).getByLabel('登录名').isVisible()).toBe(true)
})

test('who has piled up too many records is told so', async () => {
  const { page, office } = await phoneOnBadLine(sample.employee.dlm)
  const record = { kind: 'leave', sqr: sample.employee.yhm, riqi: '', state: 'approval', filed: '', moved: '' }
  // Brings the employee exactly to the limit in one insert, so the next request is the one
  // refused.
  office.db.insert(records).values(Array(mostRecords).fill(record)).run()
  const submit = await fillLeave(page)
  // Without this wait the form could complain about a missing approver before the office gets to
  // refuse.
  await expect.poll(() => page.getByLabel('审批人').inputValue()).not.toBe('')
  await submit.tap()
  await said(page, '此类记录过多')
})

test('the back key leaves a page whose lists hang', async () => {
  const { page } = await phoneOnBadLine(sample.employee.dlm)
  // The empty handler never settles the request, so the lists hang for the whole test. The pattern
  // covers operations such as yhmsptgcx and yhmwspcx.
  await trouble(page, /yhm\w+cx/, () => {})
  await openEntry(page, '个人', '请假申请')
  await shown(page).getByText('加载中...').first().waitFor()
  await back(page)
  await page.getByRole('heading', { name: '我的' }).waitFor()
})

test('the form says what is impossible, and the 31st becomes the last day of a shorter month', async () => {
  const { page } = await phoneOnBadLine(sample.employee.dlm)
  const submit = await fillLeave(page)
  await pick(page, '结束日期', '2049年')
  // The month is changed after the day: 31 March becomes February, which has 28 days in 2050. The
  // end was moved to 2049 before, so it now lies ahead of the start.
  await pick(page, '开始日期', '2050年', '03月', '31日', '02月')
  expect(await page.getByLabel('开始日期').inputValue()).toMatch(/^2050年02月28日/)
  await submit.tap()
  await page.getByText('结束日期不能早于开始日期').waitFor()
})

test('tab homes bear replies that are no lists, and a failed reading of the rights', async () => {
  const { page } = await phoneOnBadLine(sample.employee.dlm)
  const seal = page.getByRole('button', { name: '印章申请' })
  // The button has to be seen first, or the later wait for its absence could succeed before the
  // page has drawn anything.
  await seal.waitFor()
  const mended = await trouble(page, /getyhmlmqxgr/, (route) => route.fulfill({ status: 500 }))
  await page.getByRole('tab', { name: '个人' }).tap()
  await seal.waitFor({ state: 'detached' })
  mended()
  await trouble(page, /getyhmlmqx|countcx/, (route) => route.fulfill({ body: 'sb' }))
  await page.getByRole('tab', { name: '审批' }).tap()
  await shown(page).getByText('暂无数据').waitFor()
})
