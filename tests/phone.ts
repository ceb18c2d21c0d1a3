import { type Browser, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, expect } from 'vitest'
import { samplePassword } from '../server/sample/organisation'

let browser: Promise<Browser> | undefined
const troubles: string[] = []

afterEach(() => expect(troubles.splice(0), 'errors in the page').toEqual([]))
afterAll(async () => (await browser)?.close())

/** A phone that shows the app at the address. Any error in its page fails the test. */
export async function openPhone(address: string) {
  const root = process.getuid?.() === 0
  browser ??= chromium.launch({ executablePath: process.env.CHROMIUM, chromiumSandbox: !root })
  const context = await (await browser).newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
  })
  context.setDefaultTimeout(8_000)
  const page = await context.newPage()
  page.on('pageerror', (error) => troubles.push(error.stack ?? error.message))
  page.on('console', (message) => {
    if (message.type() === 'error') troubles.push(`${message.text()} ${message.location().url}`)
  })
  await page.goto(address)
  return { page, signIn: (loginName: string) => signIn(page, loginName) }
}

async function signIn(page: Page, loginName: string) {
  await page.getByPlaceholder('请输入登录名').fill(loginName)
  await page.getByPlaceholder('请输入密码').fill(samplePassword)
  await page.getByRole('button', { name: '登录' }).tap()
}
