import { type Browser, type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeEach, expect } from 'vitest'
import { samplePassword } from '../server/sample/organisation'

let browser: Promise<Browser> | undefined
/** Phones that the running test opened. One that the file opens beside its tests stays for all of them. */
let opened: BrowserContext[] = []
const troubles: string[] = []

beforeEach(() => void (opened = []))
afterEach(async () => {
  await Promise.all(opened.map((phone) => phone.close()))
  expect(troubles.splice(0), 'errors in the page').toEqual([])
})
afterAll(async () => (await browser)?.close())

const inHand = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true }

interface Kind {
  provoked?: RegExp
  /** In place of a phone's screen and finger */
  device?: BrowserContextOptions
  /** With the worker that keeps the app's files. Other tests spare themselves its downloads, as a phone without HTTPS does. */
  worker?: boolean
}

/** A phone that shows the app at the address. Any error in its page fails the test, but those that it provokes. */
export async function openPhone(address: string, { provoked, device = inHand, worker }: Kind = {}) {
  const root = process.getuid?.() === 0
  browser ??= chromium.launch({ executablePath: process.env.CHROMIUM, chromiumSandbox: !root })
  const context = await (
    await browser
  ).newContext({
    ...device,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
  })
  context.setDefaultTimeout(15_000)
  opened.push(context)
  if (!worker) await context.addInitScript('delete Navigator.prototype.serviceWorker')
  const page = await context.newPage()
  page.on('pageerror', (error) => troubles.push(error.stack ?? error.message))
  page.on('console', (message) => {
    if (message.type() !== 'error' || provoked?.test(message.text())) return
    troubles.push(`${message.text()} ${message.location().url}`)
  })
  await page.goto(address)
  return { page, signIn: (loginName: string, password?: string) => signIn(page, loginName, password) }
}

/** A phone on which the user has signed in. */
export async function phoneOf(address: string, loginName: string, password?: string): Promise<Page> {
  const { page, signIn } = await openPhone(address)
  await signIn(loginName, password)
  await page.getByRole('heading', { name: '我的' }).waitFor()
  return page
}

async function signIn(page: Page, loginName: string, password = samplePassword) {
  await page.getByPlaceholder('请输入登录名').fill(loginName)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', { name: '登录' }).tap()
}
