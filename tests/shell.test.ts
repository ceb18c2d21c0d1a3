/*
 * Checks what surrounds the screens: signing in and out, the home page with its badges, background
 * polling, the back key and the weight of the first load. Most tests share one office, while those
 * that compare its list of sessions as a whole open another. signInElsewhere makes a session
 * without a page and so plays the second device. Where polls or notices matter, the page's clock
 * is installed before the sign-in and moved by hand, so that they come when the test expects them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { messages } from '../server/office/schema'
import { person, sample, samplePassword } from '../server/sample/organisation'
import { putTurn } from './asking'
import { contentsOf, openOffice } from './office'
import { openPhone, phoneOf } from './phone'

const { office, address, signIn: signInElsewhere } = await openOffice()

const heading = (page: Page, name: string) => page.getByRole('heading', { name })
const button = (page: Page, name: string) => page.getByRole('button', { name })
/**
 * A tap toggles, so this ticks a box only where it was clear, as on a freshly opened login page.
 */
const tick = (page: Page, name: string) => page.getByRole('checkbox', { name }).tap()

/** What stands on the login page: login name, password, and how the two boxes stand. */
const loginForm = (page: Page) =>
  Promise.all([
    page.getByPlaceholder('请输入登录名').inputValue(),
    page.getByPlaceholder('请输入密码').inputValue(),
    page.getByRole('checkbox', { checked: true }).count(),
  ])

/** The sections of the tab home that shows, each with its title, its entries and their badges. */
const entries = (page: Page) =>
  page
    .locator('.launcher:visible')
    .evaluateAll((all) => all.map((one) => (one as HTMLElement).innerText.replace(/\n+/g, ' ')))

/**
 * Gives the names of the tabs that carry a dot, in page order; an empty list means that none does.
 */
const redDots = (page: Page) =>
  page
    .getByRole('tab')
    .filter({ has: page.locator('.van-badge--dot') })
    .allInnerTexts()

// Each element of waits puts one turn before the user, so a kind that is named twice counts twice:
// two qjsp give the 2 before 请假审批, and one bxzssp gives the 1 before 报销终审. The dots name the tabs
// that must draw attention, and home is the tab whose sections are compared, in order, with sees.
test.each([
  {
    who: sample.employee,
    waits: ['qjxx'],
    dots: ['个人'],
    home: '个人',
    sees: [
      '我的 个人信息 待办事宜 岗位职责 修改密码 注销系统',
      '人事 考勤公示 考勤签到 1 请假申请 加班申请 印章申请 采购申请 车辆申请 组织架构',
      '信息 通知查看 公文查看',
      '财务 报销申请',
      '员工计划 周 计 划 月 计 划 季度计划 半年计划 年度计划',
    ],
  },
  {
    who: sample.manager,
    // He holds no column for the last: what waits behind an entry shows it.
    waits: ['qjsp', 'qjsp', 'kqbqxx', 'bxzssp'],
    dots: ['应用', '审批'],
    home: '审批',
    sees: [
      '人事 2 请假审批 加班审批 车辆审批 印章审批 采购审批 未打卡审批',
      '财务 报销审批 1 报销终审',
      '部门计划 月 计 划 季度计划 半年计划 年度计划',
      '员工计划 周 计 划 月 计 划 季度计划 半年计划 年度计划',
    ],
  },
  {
    who: sample.administrator,
    waits: [],
    dots: [],
    home: '系统',
    sees: [
      '部门管理 部门设岗 岗位职责 企业员工 员工管理 部门员工 证书管理 栏目权限 主管部门 集团计划审批 公司计划权限 ' +
        '车辆管理 驾 驶 员 报销类别 采购类别 印章类别 报销审批人 客户类别 客户管理 栏目分配 ' +
        '请假主管领导 未打卡主管 加班主管领导 报销主管领导 印章主管领导',
    ],
  },
  {
    who: sample.customer,
    waits: ['tzxx'],
    dots: [],
    home: undefined,
    sees: ['我的 个人信息 修改密码 注销系统', '人事 组织架构', '信息 1 通知查看'],
  },
])('$who.role: own entries, badges and red dots', async ({ who, waits, dots, home, sees }) => {
  // The turns are stored before the page opens, so the first reading already has to show them.
  for (const lx of waits) putTurn(office, who.yhm, lx)
  const page = await phoneOf(address, who.dlm)
  await expect.poll(() => redDots(page)).toEqual(dots)
  // A customer has no tabs at all: nothing is tapped, and his sections stand directly on the home
  // page.
  expect(await page.getByRole('tab').count()).toBe(home ? 5 : 0)
  if (home) await page.getByRole('tab', { name: home }).tap()
  await expect.poll(() => entries(page)).toEqual(sees)
})

test('a wrong password and a departed employee are turned away', async () => {
  const { page, signIn } = await openPhone(address)
  await page.getByPlaceholder('请输入登录名').fill(sample.employee.dlm)
  await page.getByPlaceholder('请输入密码').fill('muhe')
  await page.getByPlaceholder('请输入密码').press('Enter')
  await page.getByText('用户名、密码错误，请核实！').waitFor()
  // After a refusal the login name stays, the password is emptied and neither box is ticked.
  expect(await loginForm(page)).toEqual([sample.employee.dlm, '', 0])

  await signIn(person('fangzhiming').dlm)
  await page.getByText('已经离职，禁止登录！').waitFor()
  await page.locator('.login__closed').waitFor()
})

// Each row pairs an answer of the login call with the text it must lead to. PF carries the seconds
// to wait, so PF:42 has to show as 42秒.
test.each([
  ['CW', '用户名、密码错误，请核实！'],
  ['WH', '系统维护中，请稍后登录系统！'],
  ['FF', '用户名、密码非法，请核实！'],
  ['LZ', '已经离职，禁止登录！'],
  ['PF:42', '尝试过于频繁，请42秒后再试！'],
  ['FM', '系统繁忙，请稍后再试！'],
])('an automatic sign-in that is refused with %s says why, and is the last', async (body, text) => {
  const { page, signIn } = await openPhone(address)
  await tick(page, '记住密码')
  await tick(page, '自动登录')
  await signIn(sample.employee.dlm)
  await heading(page, '我的').waitFor()

  // Set up only after a real sign-in, so that there is a remembered password to try. Only the
  // login call gets the invented answer; other calls to the same address fall through to the
  // office.
  await page.route('**/yhx.ashx', (route) =>
    route.request().postData()?.includes('yhmlogin') ? route.fulfill({ body }) : route.fallback(),
  )
  await page.reload()
  await page.getByText(text).waitFor()
  // The second reload shows that the automatic sign-in was given up: the form has to stand there
  // filled as expected.
  await page.reload()
  // Only CW, a wrong password, makes the phone forget it and clear both boxes. With the other
  // answers the password may still be right, so it stays, with one of the two boxes ticked.
  const kept = body === 'CW' ? ['', 0] : [samplePassword, 1]
  await expect.poll(() => loginForm(page)).toEqual([sample.employee.dlm, ...kept])
})

test('a user signs in on his own phone while somebody beside him guesses at his password', async () => {
  // An office of its own, because the sessions are compared as a whole and those of other tests
  // would spoil the result.
  const { office, address, nobody } = await openOffice()
  const { page, signIn } = await openPhone(address, { provoked: /status of 401/ })
  const { dlm, yhm } = sample.employee
  await signIn(dlm)
  await button(page, '注销系统').tap()
  await button(page, '确定').tap()
  // The sign-out must have reached the office first, or the old session could be mistaken for the
  // new one at the end.
  await expect.poll(() => contentsOf(office).sessions).toEqual([])

  const guess = () => nobody.call('xt/yhx', 'yhmlogin', { yhm: dlm, mm: 'muhe', cid: '' })
  // Fifteen guesses are sent at once, and at least one must be held off with PF; which one depends
  // on the order in which they are handled.
  expect(await Promise.all(Array.from({ length: 15 }, guess))).toContainEqual(expect.stringMatching(/^PF/))
  // The brake is on for this login name now, yet the phone that has signed in with it before must
  // get through at the first try.
  await signIn(dlm)
  await heading(page, '我的').waitFor()
  expect(contentsOf(office).sessions).toMatchObject([{ yhm: Number(yhm) }])
})

test('signing out waits for no answer, and no notice of a sign-in elsewhere follows it', async () => {
  const { page, signIn } = await openPhone(address, { provoked: /status of 401/ })
  await page.clock.install()
  // For the sign-out call the handler returns without answering, so that request hangs for good.
  // Every other call falls through to the office.
  await page.route('**/yhx.ashx', (route) => route.request().postData()?.includes('yhmzx') || route.fallback())
  await signIn(sample.employee.dlm)
  await button(page, '注销系统').tap()
  await page.getByText('确定注销系统吗？').waitFor()

  signInElsewhere(sample.employee.dlm)
  // The wait is set up before the clock moves, or the answer could pass unseen. It must be the
  // poll that says dl, which means the session has been replaced.
  const told = page.waitForResponse(
    async (reply) => !!reply.request().postData()?.includes('ygyjdl') && (await reply.text()) === 'dl',
  )
  await page.clock.runFor(15_500)
  await told
  // The question was still open when the poll reported the other sign-in. Confirming must lead to
  // the login form although the sign-out is never answered.
  await button(page, '确定').tap()
  await expect.poll(() => loginForm(page)).toEqual([sample.employee.dlm, '', 0])
  // Gives a late notice another second of page time to appear before its absence is checked.
  await page.clock.runFor(1000)
  expect(await page.getByText('此用户已在别处登录').count()).toBe(0)
})

test('the app works with a typed other office, runs no foreign script, and shows in no frame', async () => {
  // The page comes from the shared office but is pointed at this one, which differs only in its
  // port.
  const other = await openOffice()
  const { page, signIn } = await openPhone(address, { provoked: /script-src|frame-ancestors/ })
  await button(page, '服务器配置').tap()
  await page.getByLabel('端口').fill(new URL(other.address).port)
  await button(page, '修改').tap()
  await signIn(sample.employee.dlm)
  await page.getByText('用户协议').tap()
  await page.frameLocator('iframe').getByText('一、账号').waitFor()
  // The session lies in the other office, which proves that the typed port was used for the
  // sign-in.
  expect(contentsOf(other.office).sessions).toHaveLength(1)

  // Runs inside the page. decode() rejects when a picture can't be loaded, so the evaluation
  // itself is the check.
  const loadPicture = (src: string) => Object.assign(new Image(), { src }).decode()
  await page.evaluate(loadPicture, `${other.address}/static/img/mh.png`)
  // Pictures from the other office are allowed, but neither a script from there nor one written
  // into the page may run.
  await expect(page.addScriptTag({ url: `${other.address}/worker.js` })).rejects.toThrow()
  await expect(page.addScriptTag({ content: 'document.title = ""' })).rejects.toThrow('Content Security Policy')

  // The wait comes before the change of the frame, because the browser may report the refusal at
  // once.
  const refused = page.waitForEvent('console', (message) => message.text().includes('frame-ancestors'))
  await page.locator('iframe').evaluate((frame, src) => frame.setAttribute('src', src), address)
  await refused
})

test('a remembered password signs in by itself, lies encrypted, and is forgotten with the sign-out', async () => {
  const { page, signIn } = await openPhone(address, { provoked: /status of 401/ })
  await tick(page, '记住密码')
  await tick(page, '自动登录')
  await signIn(sample.employee.dlm)
  await heading(page, '我的').waitFor()

  const kept = await page.evaluate(async () => {
    // Turns a database request into a promise. Only success is handled, so a failed request would
    // show as a timeout of the test.
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)))
    const database = await answer(indexedDB.open('secrets'))
    const rows = await answer(database.transaction('secrets').objectStore('secrets').getAll())
    database.close()
    // Rows with data hold the encrypted values, and decoding replaces bytes that aren't text
    // instead of failing. A key that could be exported would turn up in readableKeys, so that list
    // has to be empty.
    return {
      settings: JSON.stringify(localStorage),
      secrets: rows.filter((row) => row.data).map(({ data }) => new TextDecoder().decode(data)),
      readableKeys: rows.filter((row) => row instanceof CryptoKey && row.extractable),
    }
  })
  expect(kept).toEqual({
    settings: expect.not.stringContaining(samplePassword),
    secrets: [expect.not.stringContaining(samplePassword)],
    readableKeys: [],
  })

  // The first reload must sign in with nothing typed. After the sign-out only the login name is
  // left, and the second reload shows that nothing was kept in storage to try again.
  await page.reload()
  await heading(page, '我的').waitFor()
  await button(page, '注销系统').tap()
  await button(page, '确定').tap()
  await expect.poll(() => loginForm(page)).toEqual([sample.employee.dlm, '', 0])
  await page.reload()
  await expect.poll(() => loginForm(page)).toEqual([sample.employee.dlm, '', 0])
})

test('the background brings messages, and ends the sign-in when the user signs in elsewhere', async () => {
  const { page, signIn } = await openPhone(address, { provoked: /status of 401/ })
  await page.clock.install()
  // Time stands still from here on, so a notice changes only when the test moves the clock or taps
  // it.
  await page.clock.pauseAt(Date.now() + 60_000)
  await signIn(sample.employee.dlm)
  await heading(page, '我的').waitFor()
  const bar = page.locator('.notice')
  await bar.getByText('今天生日员工').waitFor()

  // Measured before the messages come and compared at the end, since notices must not push the
  // page about.
  const room = await page.locator('.office').boundingBox()
  const { yhm } = sample.employee
  // Written straight into the table, so the page can learn of them only by asking the office.
  office.db
    .insert(messages)
    .values([
      { yhm, nr: '请假已通过' },
      { yhm, nr: '有新的公文' },
    ])
    .run()
  await page.clock.runFor(500)
  // One at a time, each for a moment or until it is tapped, within the title bar.
  await bar.getByText('还有2条').waitFor()
  // Four seconds end the turn of the notice that shows. The first message takes its place and
  // leaves one waiting, so 还有2条 becomes 还有1条.
  await page.clock.runFor(4000)
  expect(await bar.innerText()).toBe('【在线】你有新的消息：请假已通过。还有1条')
  const { y, height } = (await bar.boundingBox())!
  expect(y + height).toBeLessThan(46)
  // The clock is not moved here, so it is the tap that brings the second message.
  await bar.tap()
  await bar.getByText('【在线】你有新的消息：有新的公文。').waitFor()
  await page.clock.runFor(4000)
  expect(await bar.count()).toBe(0)
  expect(await page.locator('.office').boundingBox()).toEqual(room)
  // The steps that follow rely on ordinary time running again.
  await page.clock.resume()

  signInElsewhere(sample.employee.dlm)
  await page.clock.runFor(15_500)
  await page.getByText('此用户已在别处登录').waitFor()
  // Declining to sign in again leaves the name alone on the form, and the notices of the ended
  // session must be gone.
  await button(page, '取消').tap()
  await expect.poll(() => loginForm(page)).toEqual([sample.employee.dlm, '', 0])
  expect(await page.getByText('【在线】').count()).toBe(0)

  // Who goes on working needn't wait for the next poll to be told.
  const polled = page.waitForResponse((reply) => !!reply.request().postData()?.includes('ygyjdl'))
  await signIn(sample.employee.dlm)
  // Once this poll is over, the next is some way off, so the news has to come from what the tap on
  // the tab asks for.
  await polled
  signInElsewhere(sample.employee.dlm)
  await page.getByRole('tab', { name: '审批' }).tap()
  await page.getByText('此用户已在别处登录').waitFor()
})

test('the back key closes what is open, one thing at a time', async () => {
  const page = await phoneOf(address, sample.employee.dlm)
  // Goes through the browser history, as the back key of a phone does.
  const back = () => page.evaluate(() => history.back())

  await button(page, '岗位职责').tap()
  await page.getByText('投资部-投资经理岗位职责：').waitFor()
  await back()
  await page.getByText('投资部-投资经理岗位职责：').waitFor({ state: 'hidden' })

  await page.getByText('用户协议').tap()
  await page.frameLocator('iframe').getByText('一、账号').waitFor()
  await back()
  await button(page, '注销系统').tap()
  await page.getByText('确定注销系统吗？').waitFor()
  await back()
  await page.getByText('确定注销系统吗？').waitFor({ state: 'hidden' })
  // The home page must still be there: a step too many would have left it.
  await heading(page, '我的').waitFor()
})

test('the login page needs at most 100 KB of script and style, and an entry few files more', async () => {
  const { page, signIn } = await openPhone(address)
  // Lists the scripts and styles loaded so far. encodedBodySize is the size before decompression,
  // so 51,200 bytes of compressed code count as 50 KB.
  const code = () =>
    page.evaluate(() =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => /\.(js|css)$/.test(name))
        .map(({ name, encodedBodySize }) => ({ name, size: encodedBodySize / 1024 })),
    )
  const sizeOf = (files: { size: number }[]) => files.reduce((sum, { size }) => sum + size, 0)
  await button(page, '登录').waitFor()
  // What the page fetches ahead, once it shows, is not waited for.
  const html = await (await fetch(address)).text()
  // Only files named in the page's own HTML count as needed for the start.
  const start = (await code()).filter(({ name }) => html.includes(new URL(name).pathname))
  // The lower bound catches a filter that matches nothing, whose sum of 0 would pass the upper
  // one.
  expect(sizeOf(start)).toBeGreaterThan(50)
  expect(sizeOf(start)).toBeLessThan(100)

  await signIn(sample.employee.dlm)
  await heading(page, '我的').waitFor()
  const before = (await code()).length
  await button(page, '请假申请').tap()
  await page.getByRole('tab', { name: '审批中' }).waitFor()
  // Entries are listed by the time they started, so those past the earlier count were loaded for
  // this screen.
  const entry = (await code()).slice(before)
  expect(entry.length).toBeLessThanOrEqual(10)
  expect(sizeOf(entry)).toBeLessThan(30)
})
