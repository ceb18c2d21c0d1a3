/*
 * Builds the phone app, serves it in front of a test office and opens its screens one after
 * another in a single page, gathering faults on the way. The visits entry is built together with
 * the app and imported into the running page, so it works on the app's own modules. The listeners
 * are attached before the first visit, and the list they fill is judged only once the last screen
 * has been open.
 */
import { join, relative } from 'node:path'
import { build, preview } from 'vite'
import { expect, inject, onTestFinished, test } from 'vitest'
import type { RouteName } from '../phone/pages'
import { costRecords } from '../server/finance/costs.schema'
import { sample } from '../server/sample/organisation'
import { fillWork } from '../server/sample/at-work'
import { entriesOf, tabs } from '../wire/office/entries'
import { openOffice } from './office'
import { phoneOf } from './phone'
import { store } from './pictures'

/** The app built with the checks of a development build, and with the means to open any of its screens. */
async function openApp(office: string) {
  // The build lands in the data folder of the run, so the teardown that deletes the folder removes
  // it too.
  const outDir = relative('phone', join(inject('dataFolders'), 'app'))
  // Entry names carry no hash, so that the page can import assets/visits.js by a fixed path.
  await build({
    logLevel: 'warn',
    build: {
      outDir,
      rolldownOptions: {
        input: { index: 'phone/index.html', visits: 'tests/visits.ts' },
        preserveEntrySignatures: 'allow-extension',
        output: { entryFileNames: 'assets/[name].js' },
      },
    },
  })
  // A key that starts with ^ is read as a regular expression: /qjfj/1.png goes to the office,
  // /assets/index.js stays with the preview server.
  const proxy = { '^/(App_ashx|mhys|ygzp|\\w+fj)/': office }
  const server = await preview({ build: { outDir }, preview: { host: '127.0.0.1', port: 0, proxy } })
  onTestFinished(() => server.close())
  return server.resolvedUrls!.local[0]
}

test('every screen opens without an error, a warning or a refused request', { timeout: 240_000 }, async () => {
  const { office, address, signIn } = await openOffice()
  await fillWork(office)
  const fj = await store(signIn(sample.administrator.dlm), 'qjfj')
  const page = await phoneOf(await openApp(address), sample.administrator.dlm)

  // Declared outside the loop because the listeners read it when a fault occurs; before the first
  // visit it is still undefined.
  let route: RouteName | undefined
  const faults: string[] = []
  page.on('response', (reply) => {
    if (reply.status() >= 400) faults.push(`${route}: ${reply.status()} ${reply.url()} ${reply.request().postData()}`)
  })
  page.on('pageerror', (error) => faults.push(`${route}: ${error.message}`))
  page.on('console', (message) => {
    if (['warning', 'error'].includes(message.type())) faults.push(`${route}: ${message.text()}`)
  })

  const visits = await page.evaluateHandle<typeof import('./visits')>(`import('./assets/visits.js')`)
  // Screens for a single cost need the keys of an existing record, so they are set before any
  // visit.
  const { id: ggid, riqi } = office.db.select().from(costRecords).get()!
  await visits.evaluate(({ cost }, record) => Object.assign(cost, record), { ggid, riqi })
  const all = await visits.evaluate(({ all }) => all)
  const entered = tabs.flatMap((tab) => entriesOf(tab).map(({ src }) => `pages/${tab}/${src}`))
  expect(
    entered.filter((route) => !all.includes(route as RouteName)),
    'entries without a screen',
  ).toEqual(['pages/gr/gr-zxxt'])
  for (route of all) {
    // Awaited one by one, or a fault would be booked on the wrong screen.
    await visits.evaluate(({ visit }, [route, fj]) => visit(route, fj), [route, fj] as const)
  }
  expect(faults).toEqual([])
})
