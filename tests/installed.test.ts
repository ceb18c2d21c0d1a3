/*
 * Runs phones against a copy of the built app that a test may damage, renew or give another
 * version, and checks what the installed app keeps, when it renews itself and which updates it
 * accepts. officeWithOwnApp makes the copy and hands out the tools to alter it; install adds a
 * phone whose service worker is in charge. The copy's folder goes into settings.appFolder, which
 * the whole module shares, so each new office points that setting at its own copy.
 */
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import manifest from '../phone/manifest.json'
import { settings } from '../server/office/settings'
import { sample } from '../server/sample/organisation'
import { sign } from '../tools/publisher.mjs'
import { trouble } from './bad-line'
import { answer, openEntry, row } from './hands'
import { openOffice } from './office'
import { openPhone } from './phone'

/**
 * Read once at loading, before a test moves the setting. Otherwise the second office would copy
 * the altered app of the first.
 */
const builtApp = settings.appFolder
const { dlm } = sample.administrator

/** An office with a copy of the app, which the test may change. */
async function officeWithOwnApp() {
  const app = (settings.appFolder = mkdtempSync(join(inject('dataFolders'), 'app-')))
  // The compressed twins are left out because change rewrites the plain file alone, and they would
  // still hold the old content.
  cpSync(builtApp, app, { recursive: true, filter: (file) => !/\.(br|gz)$/.test(file) })
  const place = await openOffice()
  // A text as `from` replaces its first occurrence only, and a pattern that matches nothing leaves
  // the file as it was without an error.
  const change = (file: string, from: string | RegExp, to: string) =>
    writeFileSync(join(app, file), readFileSync(join(app, file), 'utf8').replace(from, to))
  const serve = (version: number) => writeFileSync(join(app, 'version.txt'), String(version))
  const pack = (version: number, packed = '新版本') => {
    const file = join(place.office.folder, 'appwgt', `muhe-${version}.wgt`)
    // The signature is made for 新版本 whatever is packed behind it. With the default content the two
    // agree; with 假版本 the signature belongs to other bytes, as in a package changed after signing.
    writeFileSync(file, Buffer.concat([sign(Buffer.from('新版本')), Buffer.from(packed)]))
  }
  return { ...place, app, change, serve, pack }
}

/** The paths of all that the phone keeps, version by version. */
const kept = (page: Page) =>
  page.evaluate(async () => {
    // Gives one list for each cache, so a comparison with `[files]` also proves that no second
    // cache has come up.
    const versions = await Promise.all((await caches.keys()).map(async (name) => (await caches.open(name)).keys()))
    return versions.map((files) => files.map(({ url }) => new URL(url).pathname))
  })

async function install(address: string) {
  const phone = await openPhone(address, { provoked: /Failed to load resource/, worker: true })
  // ready resolves once a worker is active. The page was loaded before that, so it takes the
  // reload to put it under the worker's control.
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.page.reload()
  return phone
}

test('the installed app keeps its own files and no others, and opens without a network', async () => {
  const { address, app, close } = await officeWithOwnApp()
  const { page, signIn } = await install(address)
  const [files] = await kept(page)
  expect(files).toEqual(
    expect.arrayContaining(
      readdirSync(join(app, 'assets'))
        .filter((name) => /\.(js|css)$/.test(name))
        .map((name) => `/assets/${name}`),
    ),
  )
  expect(files.filter((file) => file.includes('pdf-'))).toEqual([])

  // Answers and the office's other files go past the worker.
  await signIn(dlm)
  const mend = await trouble(page, /allygcxuni/, (route) => route.abort())
  await openEntry(page, '系统', '企业员工')
  await page.getByText('加载失败，点击重试').waitFor()
  mend()
  await page.getByText('加载失败，点击重试').tap()
  await row(page, '司马长风').waitFor()
  await page.goto(`${address}/mhys/yhxy.html`)
  await page.getByText('一、账号').waitFor()
  expect(await kept(page)).toEqual([files])

  // With the server closed, the browser's own cache cleared and the network off, the worker's
  // cache is the one source left for the app.
  await close()
  const tools = await page.context().newCDPSession(page)
  await tools.send('Network.clearBrowserCache')
  await tools.detach()
  await page.context().setOffline(true)
  // The query makes this another address than the plain root, and the kept page must answer it all
  // the same.
  await page.goto(`${address}/?from=home`)
  // An image is found by its alternative text even when it is broken; decode fails unless the
  // picture itself has arrived.
  await page.getByAltText('沐禾办公').evaluate((image: HTMLImageElement) => image.decode())
  await signIn(dlm)
  await page.getByText('网络未连接，请核实！').waitFor()
})

test('a new build runs at the next start, and takes the place of the kept one only when it is whole', async () => {
  const { address, app, change } = await officeWithOwnApp()
  const { page } = await install(address)
  const keptPages = () =>
    page.evaluate(async () => {
      const pages = await Promise.all((await caches.keys()).map((cacheName) => caches.match('./', { cacheName })))
      return Promise.all(pages.filter(Boolean).map(async (kept) => /<title>(.*)</.exec(await kept!.text())![1]))
    })
  // Looks for a new worker and waits until it has either taken over or been given up: redundant is
  // the state of a worker whose installation failed. When there is no new worker, it returns at
  // once.
  const renew = () =>
    page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready
      await registration.update()
      const worker = registration.installing ?? registration.waiting
      while (worker && !['activated', 'redundant'].includes(worker.state)) {
        await new Promise((resolve) => (worker.onstatechange = resolve))
      }
    })

  change('index.html', '<title>沐禾办公', '<title>新版')
  // Names the build anew and puts a file at the head of its list that doesn't exist yet, so the
  // new worker can't complete its installation. `$1` keeps what stands between the name and the
  // list.
  change('worker.js', /"name":"\w+"(.*)"files":\[/, '"name":"new"$1"files":["assets/new.js",')
  await page.reload()
  // The reload shows the new page while the cache still holds the old one, as the next check
  // proves.
  expect(await page.title()).toBe('新版')
  await renew()
  expect(await keptPages()).toEqual(['沐禾办公'])

  writeFileSync(join(app, 'assets/new.js'), '')
  // Each round of the poll asks for the update again, now that the listed file exists. An empty
  // file is enough.
  await expect.poll(() => renew().then(keptPages)).toEqual(['新版'])
})

test('an update is taken as the publisher signed it, and refused when it was changed', async () => {
  const { address, serve, pack } = await officeWithOwnApp()
  const { page, signIn } = await openPhone(address)
  serve(999999)
  for (const [packed, end] of [
    ['新版本', '请安装完成升级！'],
    ['假版本', '安装升级文件失败[-1]：安装包签名无效'],
  ]) {
    pack(999999, packed)
    await signIn(dlm)
    await answer(page, '确定升级')
    await page.getByText(end).waitFor()
    await answer(page, '确定')
    // The app starts anew.
    await expect.poll(() => page.getByPlaceholder('请输入登录名').inputValue()).toBe('')
  }
})

test('only what a restart can reach is offered', async () => {
  const { app, nobody, serve, pack } = await officeWithOwnApp()
  const offer = async (ver: string) => (await nobody.call('xt/yhx', 'getappbanben', { ver }))[0]
  // All three packages lie ready throughout, and only version.txt changes. With 8 served, a phone
  // at 8 is offered nothing although 9 is packed, and a phone at 7 gets 8 and not 9.
  for (const version of [7, 8, 9]) pack(version)
  serve(9)
  expect(await offer('8')).toEqual({ cg: '1', wjm: 'muhe-9.wgt' })
  serve(8)
  expect(await offer('8')).toMatchObject({ cg: '0' })
  expect(await offer('7')).toEqual({ cg: '1', wjm: 'muhe-8.wgt' })
  rmSync(join(app, 'version.txt'))
  expect(await offer('7')).toMatchObject({ cg: '0' })
})

test('the newer version of a typed other office, which no restart brings, keeps nobody out', async () => {
  const { page, signIn } = await openPhone((await officeWithOwnApp()).address)
  const other = await officeWithOwnApp()
  // One above the app's own version, so the other office does have something newer. The page
  // itself still comes from the first office, and a restart would load it from there.
  const newer = Number(manifest.versionName) + 1
  other.serve(newer)
  other.pack(newer)
  await page.getByRole('button', { name: '服务器配置' }).tap()
  await page.getByLabel('端口').fill(new URL(other.address).port)
  await page.getByRole('button', { name: '修改' }).tap()
  await signIn(dlm)
  await page.getByRole('heading', { name: '我的' }).waitFor()
})

test('a screen whose style got lost opens whole at the next tap', async () => {
  const { page, signIn } = await openPhone((await officeWithOwnApp()).address, {
    provoked: /Failed to load|preload CSS/,
  })
  await page.route('**/assets/admin-*.css', (route) => route.abort(), { times: 1 })
  await signIn(dlm)
  await openEntry(page, '系统', '企业员工')
  await page.getByText('远程服务器连接失败！').waitFor()
  // The wait is set up before the tap, or the response could pass unseen. The route above aborted
  // one request only, so this one gets through.
  const style = page.waitForResponse('**/assets/admin-*.css')
  await openEntry(page, '系统', '企业员工')
  expect((await style).ok()).toBe(true)
  await row(page, '司马长风').waitFor()
})
