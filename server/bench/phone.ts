import { type Browser, chromium, type Page } from 'playwright-core'
import { sections, type Tab, tabNames } from '../../wire/office/entries'
import type { Office } from '../office/office'
import { employeeAt, fillGroup, password } from './group'
import { clearUp, openBench, print, quantile } from './harness'
import { fillNotices } from './messages'
import { fillPlans } from './plans'
import { fillProducts, productReader } from './products'

/** An entry of a tab home, and the office in which it is opened */
interface Opening {
  what: string
  fill: (office: Office) => unknown
  entry: `${Tab}/${string}`
  /** Place of the employee who opens it; by default the first, who holds every column */
  by?: number
  /** What is there when the screen is; by default a row */
  shows?: string
}

const openings: Opening[] = [
  {
    what: 'the first entry, 请假申请',
    fill: (office) => fillGroup(office, 300),
    entry: 'gr/rs-qjsq',
    shows: '.van-empty',
  },
  { what: '企业员工 with 5,000 people', fill: fillGroup, entry: 'xt/qyyg' },
  { what: '通知查看 with 200 unread notices', fill: (office) => fillNotices(office, 300), entry: 'gr/tz-tzck', by: 2 },
  { what: '周计划 with 5,000 plans to query', fill: (office) => fillPlans(office, 2), entry: 'cx/jh-zjhcx' },
  { what: '产品要素汇总 with 1,000 products', fill: fillProducts, entry: 'yy/wd-wdck', by: productReader },
  { what: '数据交互 with 1,000 folders', fill: fillProducts, entry: 'yy/wd-wjgl' },
]

/** The app in a real browser. Each figure is that of a phone that has never seen the app, and keeps no files ahead. */
export async function phone() {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM,
    chromiumSandbox: process.getuid?.() !== 0,
  })
  console.log('\nA phone on a thin line (1.6 Mbit/s, 150 ms, a processor slowed four times): median of three')
  for (const opening of openings) {
    const { port } = await openBench(opening.fill)
    const address = `http://127.0.0.1:${port}/`
    if (opening === openings[0]) await measure('the sign-in screen', browser, (phone) => start(phone, address))
    await measure(opening.what, browser, (phone) => open(phone, address, opening))
    clearUp()
  }
  await browser.close()
}

async function measure(what: string, browser: Browser, use: (phone: Phone) => Promise<number>) {
  const durations: number[] = []
  let traffic: Traffic = []
  while (durations.length < 3) {
    const phone = await newPhone(browser)
    durations.push(await use(phone))
    traffic = [...phone.traffic]
    await phone.page.context().close()
  }
  const sumOf = (...types: string[]) => {
    const replies = traffic.filter(({ type }) => types.includes(type))
    return `${Math.round(replies.reduce((sum, { bytes }) => sum + bytes, 0) / 1024)} KB in ${replies.length}`
  }
  const seconds = (quantile(0.5, durations) / 1000).toFixed(2)
  print(what, `${seconds} s   script and style: ${sumOf('Script', 'Stylesheet')}, answers: ${sumOf('Fetch')}`)
}

async function start({ page, slowDown }: Phone, address: string) {
  await slowDown()
  await page.goto(address, { waitUntil: 'commit' })
  return timeUntil(page, '.login__submit')
}

async function open({ page, slowDown }: Phone, address: string, { entry, by = 0, shows = '.row-list li' }: Opening) {
  const [tab, src] = entry.split('/') as [Tab, string]
  const section = sections[tab].find(({ entries }) => entries.some((one) => one.src === src))!
  const { title } = section.entries.find((one) => one.src === src)!
  await page.goto(address)
  await page.getByPlaceholder('请输入登录名').fill(employeeAt(by).dlm)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', { name: '登录' }).tap()
  await page.getByRole('tab', { name: tabNames[tab] }).tap()
  const button = page
    .locator('.launcher:visible')
    .filter({ hasText: new RegExp(`^${section.title}`) })
    .getByRole('button', { name: new RegExp(`^\\d*\\s*${title}$`) })
  await button.scrollIntoViewIfNeeded()
  // The user looks for the entry, and the first poll passes.
  await page.waitForTimeout(1000)
  await slowDown()
  const [duration] = await Promise.all([timeUntil(page, `[data-route="pages/${entry}"] ${shows}`), button.tap()])
  return duration
}

/** From the next tap, or else from the start of the page, until the element is painted. The phone takes the time itself. */
const timeUntil = (page: Page, selector: string) =>
  page.evaluate<number>(`new Promise((resolve, reject) => {
    let from = 0
    addEventListener('click', (event) => (from = event.timeStamp), true)
    const painted = () => resolve(performance.now() - from)
    const look = () => (document.querySelector('${selector}') ? setTimeout(painted) : requestAnimationFrame(look))
    requestAnimationFrame(look)
    setTimeout(reject, 60000, 'nothing like ${selector} came')
  })`)

type Traffic = { type: string; bytes: number }[]
type Phone = Awaited<ReturnType<typeof newPhone>>

async function newPhone(browser: Browser) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    timezoneId: process.env.TZ,
    // What a worker fetches would not go over the thin line.
    serviceWorkers: 'block',
  })
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  /** What has come since the line became thin */
  const traffic: Traffic = []

  async function slowDown() {
    const types = new Map<string, string>()
    tools.on('Network.responseReceived', ({ requestId, type }) => types.set(requestId, type))
    tools.on('Network.loadingFinished', ({ requestId, encodedDataLength: bytes }) => {
      traffic.push({ type: types.get(requestId) ?? '', bytes })
    })
    await tools.send('Network.enable')
    const line = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }
    await tools.send('Network.emulateNetworkConditions', line)
    await tools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  }
  return { page, traffic, slowDown }
}
