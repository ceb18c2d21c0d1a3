/*
 * Runs picture uploads, deletions and retitling against one open office, and reads the results
 * back as a list of sets. All tests share that office's database, so sets made by one test are
 * still there for the next. The first two tests therefore compare whole lists for two different
 * employees, while the later ones compare before and after or look for a single entry.
 */
import { expect, test } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { png, remove, upload } from '../../tests/pictures'
import { columnRights } from '../office/schema'

const { office, signIn, nobody } = await openOffice()
const hr = signIn('sunlihua')
const wangfang = signIn('wangfang')
const zhangwei = signIn('zhangwei')

/**
 * Spreading false adds nothing, so without an order the form lacks fjsx altogether and the set
 * starts at order 0.
 */
const add = (who: Client, yhm: string, fjmc: string, fjsx?: string) =>
  upload(who, 'xt/uploadfilex', { czbz: 'addgrfj', yhm, fjmc, ...(fjsx !== undefined && { fjsx }) }, png)

const del = (who: Client, yhm: string, imagePath: string) =>
  remove(who, 'xt/uploadfilex', { czbz: 'deletegrfj', yhm, imagePath })

/**
 * Keeps the rows in the order they were answered, since that order is part of what the tests
 * compare.
 */
const setsOf = async (yhm: string) =>
  (await hr.call('xt/ygglx', 'cxfjbtyhm', { yhm })).map(({ bt, sx, fjcount }) => [bt, sx, fjcount])

test('uploads fill an employee’s sets by title, and deletions empty them', async () => {
  const { yhm } = wangfang
  const first = await (await add(hr, yhm, '劳动合同', '2')).text()
  // The set exists by now with order 2, so this 5 is ignored; the list below still shows 2.
  const second = await (await add(hr, yhm, '劳动合同', '5')).text()
  await add(wangfang, yhm, '学历证书')
  expect(await setsOf(yhm)).toEqual([
    ['学历证书', 0, 1],
    ['劳动合同', 2, 2],
  ])
  // The last row is 劳动合同, because order 2 sorts after the 0 of 学历证书.
  const [{ btid }] = (await wangfang.call('xt/ygglx', 'cxfjbtyhm', { yhm })).slice(-1)
  expect(await wangfang.call('xt/ygglx', 'cxfjyhm', { yhm, btid })).toEqual([{ fj: first }, { fj: second }])
  expect((await nobody.request(`ygfj/${yhm}/${first}`)).status).toBe(200)

  // The owner may read her file and add to it, but not take a picture out.
  expect((await del(wangfang, yhm, first)).status).toBe(403)
  expect((await del(signIn('zhaohuimin'), yhm, first)).status).toBe(200)
  expect((await del(hr, yhm, second)).status).toBe(200)
  expect(await wangfang.call('xt/ygglx', 'cxfjyhm', { yhm, btid })).toEqual([])
  // A set outlives its last picture and is then listed with a count of 0.
  expect(await setsOf(yhm)).toContainEqual(['劳动合同', 2, 0])
})

test('a set takes another title and order, but never the title of another set', async () => {
  const { yhm } = zhangwei
  const fj = await (await add(hr, yhm, '体检', '1')).text()
  await add(hr, yhm, '身份证', '2')
  const [{ btid }] = await hr.call('xt/ygglx', 'cxfjbtyhm', { yhm })
  const change = (who: Client, btmc: string, btsx?: string) =>
    who.call('xt/ygglx', 'grfjbtxgcx', { yhm, btid, btmc, ...(btsx !== undefined && { btsx }) })

  expect(await change(hr, '体检报告', '3')).toEqual([{ fj, bt: '体检报告' }])
  // The clash is found before anything is written, so the order 4 is lost too and the set stays at
  // 3.
  expect(await change(hr, '身份证', '4')).toBe('sb')
  expect(await change(zhangwei, '入职体检报告')).toEqual([{ fj, bt: '入职体检报告' }])
  // A set's own title is no clash, and an empty order leaves the 3 in place.
  expect(await change(hr, '入职体检报告', '')).toHaveLength(1)
  expect(await setsOf(yhm)).toEqual([
    ['身份证', 2, 1],
    ['入职体检报告', 3, 1],
  ])
  // The set belongs to zhangwei, so together with the other owner's yhm it matches no row.
  expect(await hr.call('xt/ygglx', 'grfjbtxgcx', { yhm: wangfang.yhm, btid, btmc: '别人的' })).toBe('sb')
  await expect(change(wangfang, '别人的')).rejects.toMatchObject({ status: 403 })
})

// Lacking permission shows in the HTTP status, whereas a refused upload answers 200 with the text
// sb.
test.each([
  ['another employee’s file', zhangwei, wangfang.yhm, '合同', [403]],
  ['a set without a title', hr, wangfang.yhm, '', [200, 'sb']],
  ['the file of nobody', hr, '999999', '合同', [200, 'sb']],
])('nothing is stored in %s', async (_, who, yhm, fjmc, [status, text]) => {
  const sets = await setsOf(yhm)
  const reply = await add(who, yhm, fjmc)
  expect(reply.status).toBe(status)
  if (text) expect(await reply.text()).toBe(text)
  expect(await setsOf(yhm)).toEqual(sets)
})

test('a personal file is open to its owner, to HR, and to managers within their own units', async () => {
  const { yhm } = wangfang
  const fj = await (await add(hr, yhm, '身份证')).text()
  const [manager, otherManager] = [signIn('lizhiqiang'), signIn('caoyang')]
  // This row of column rights must not open her file to him, as the refusals below show.
  office.db.insert(columnRights).values({ yhm: zhangwei.yhm, lmid: '7105' }).run()
  for (const who of [wangfang, manager, signIn('gumingyuan')]) {
    expect(await who.call('xt/ygglx', 'cxfjbtyhm', { yhm })).toContainEqual(expect.objectContaining({ bt: '身份证' }))
  }
  for (const who of [zhangwei, otherManager]) {
    await expect(who.call('xt/ygglx', 'cxfjbtyhm', { yhm })).rejects.toMatchObject({ status: 403 })
    // Permission depends on yhm alone, so it doesn't matter whether this btid is one of hers.
    await expect(who.call('xt/ygglx', 'cxfjyhm', { yhm, btid: 1 })).rejects.toMatchObject({ status: 403 })
    expect((await del(who, yhm, fj)).status).toBe(403)
  }
  expect((await del(manager, yhm, fj)).status).toBe(200)
})
