/*
 * Checks units, posts, certificates, duties and charts through the calls a client makes. All tests
 * share one office opened at the start, and what one test makes is still there for the next, so
 * expectations look at a branch or at the end of a list where leftovers could disturb them. Most
 * helpers act as the administrator. Refusals come in two shapes: a short code as the reply, or a
 * rejected call with status 403. Where a refusal must leave no trace, the contents of the office
 * are compared before and after.
 */
import { expect, test } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import type { TreeNode } from '../../wire/admin/organisation'
import { person, sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const admin = signIn(sample.administrator.dlm)
const yhm = admin.key

/**
 * An empty bmid adds a unit and the reply is its key; with a bmid the unit is changed and the
 * reply is 'cg'.
 */
const saveUnit = (sjid: string, mc: string, bmid = '', sx = 1) =>
  admin.call('xt/bmglx', 'addupdateuni', { mc, sx, sjid, bmid, yhm, bmlx: '公司下部门' })
const deleteUnit = (bmid: string) => admin.call('xt/bmglx', 'delete', { bmid, yhm })
const savePost = (sjid: string, mc: string, id = '', sx = 1) =>
  admin.call('xt/gwglx', 'addupdateuni', { mc, sx, sjid, id, yhm })
const deletePost = (gwid: string) => admin.call('xt/gwglx', 'delete', { gwid, yhm })
const subUnits = (id: string) => admin.call('xt/bmglx', 'sjbmcxuni', { id })
const postsOf = (id: string, who = admin) => who.call('xt/gwglx', 'bmgwcx', { id })
/**
 * Takes the first hit among the lowest units, so the name has to be that of a unit without
 * sub-units.
 */
const unit = async (gjz: string) => (await admin.call('xt/bmglx', 'lastbmcx', { gjz }))[0].bmid

/** Every node with the names down to it. */
const flat = (nodes: TreeNode[] | string = [], above = ''): (TreeNode & { path: string })[] =>
  (nodes as TreeNode[]).flatMap((node) => [
    { ...node, path: above + node.name },
    ...flat(node.children, `${above}${node.name}/`),
  ])

test('units stand in their order with the numbers of their sub-units, and a name once under one parent', async () => {
  // The blanks round the name must be gone from the paths below. Order number 9 puts the company
  // behind the others, so the last two paths are its own.
  const company = await saveUnit('101', ' 物流公司 ', '', 9)
  // Made against their order, 2 before 1, so that the order of making can't pass for the order
  // asked for.
  const [second, first] = [await saveUnit(company, '仓储部', '', 2), await saveUnit(company, '综合管理部')]
  await saveUnit(second, '冷库组')
  // Differs from the existing name only by a blank at the end, which is trimmed before the names
  // are compared.
  expect(await saveUnit(company, '仓储部 ')).toBe('cm')
  expect(await saveUnit(company, '仓储部', first)).toBe('cm')
  // With 3 this unit moves behind the one with 2, which is why the list below begins with second.
  expect(await saveUnit(company, '运输部', first, 3)).toBe('cg')

  expect(await subUnits(company)).toEqual([
    { bmid: second, bmmc: '仓储部', bmsx: 2, bmlx: '公司下部门', xjbmidcount: 1 },
    { bmid: first, bmmc: '运输部', bmsx: 3, bmlx: '公司下部门', xjbmidcount: 0 },
  ])
  const lowest = await admin.call('xt/bmglx', 'lastbmcx', { gjz: '' })
  expect(lowest.slice(-2).map(({ bmlj }) => bmlj)).toEqual(['物流公司/仓储部/冷库组', '物流公司/运输部'])
  // The company has the word in its name but isn't a lowest unit, and its sub-units have it only
  // in their path: neither is a hit.
  expect(await admin.call('xt/bmglx', 'lastbmcx', { gjz: '物流' })).toEqual([])
  const branch = flat(await admin.call('xt/bmglx', 'bmtree', { id: second }))
  expect(branch.map(({ path }) => path)).toEqual(['仓储部', '仓储部/冷库组'])
})

test('the tree can’t be bent, and nothing in use is deleted', async () => {
  const [{ bmid: company }] = await subUnits('101')
  const [staffed, other] = [await unit('投资部'), await unit('产品部')]
  const [{ gwid: held }] = await postsOf(staffed)
  // A post that nobody holds: it gives the renaming below a name to collide with, and the unit
  // whose deletion is refused a post that must survive the attempt.
  await savePost(staffed, '实习生', '', 0)
  const before = contentsOf(office)
  // All attempts are made while this list is built, before the first reply is checked. 'sb' stands
  // for what can't be done, 'cm' for a name already taken and 'sy' for something in use.
  for (const [what, reply, code] of [
    ['a unit below its own sub-unit', await saveUnit(await unit('总裁办'), '总部', company), 'sb'],
    ['a unit below itself', await saveUnit(company, '总部', company), 'sb'],
    ['the group renamed', await saveUnit('101', '别的集团', '101'), 'sb'],
    ['a unit below none', await saveUnit('9999', '总部'), 'sb'],
    ['a post of no unit', await savePost('9999', '经理'), 'sb'],
    ['a post moved to another unit', await savePost(other, '经理', held), 'sb'],
    ['a post’s name twice', await savePost(staffed, '实习生', held), 'cm'],
    ['the group deleted', await deleteUnit('101'), 'sy'],
    ['a unit with sub-units deleted', await deleteUnit(company), 'sy'],
    ['a unit with staff deleted', await deleteUnit(staffed), 'sy'],
    ['a held post deleted', await deletePost(held), 'sy'],
  ]) {
    expect(reply, what).toBe(code)
  }
  expect(contentsOf(office)).toEqual(before)
})

test('an empty unit goes with its posts and supervisors, and no stale phone hits what is made after it', async () => {
  const gone = await saveUnit('101', '筹备组')
  const gonePost = await savePost(gone, '组长')
  const supervisor = { yhm: sample.president.yhm }
  // With a supervisor on the unit, the deletion has to clear that record too.
  await admin.call('xt/ygglx', 'updatezgbm', { ...supervisor, bm: gone, dlyhm: yhm })
  expect(await deleteUnit(gone)).toBe('cg')
  expect(await admin.call('xt/ygglx', 'zgbmcx', supervisor)).toEqual([])

  // If keys were given again, these two would take over the deleted ones, and the stale calls
  // below would hit them.
  await savePost(await saveUnit('101', '新公司'), '总经理')
  const before = contentsOf(office)
  expect([
    await saveUnit('101', '筹备处', gone),
    await saveUnit(gone, '一组'),
    await savePost(gone, '副组长'),
    await deletePost(gonePost),
    await deleteUnit(gone),
    await admin.call('xt/gwglx', 'gxgwzz', { dlyhm: yhm, gwid: gonePost, gwzz: '筹备' }),
    await admin.call('xt/ygglx', 'updatezgbm', { ...supervisor, bm: gone, dlyhm: yhm }),
  ]).toEqual(Array(7).fill('sb'))
  expect(await admin.call('xt/bmglx', 'bmtree', { id: gone })).toEqual([])
  expect(contentsOf(office)).toEqual(before)
})

test('a certificate that somebody holds stays, and the key of a deleted one is not given again', async () => {
  const add = (mc: string) => admin.call('xt/zsglx', 'add', { mc, sx: 0, dlyhm: yhm })
  const remove = (id: string) => admin.call('xt/zsglx', 'delete', { id, dlyhm: yhm })
  expect([await add('中级会计师'), await remove('1')]).toEqual(['cm', 'sy'])
  // The new key follows the first two characters of the reply.
  const gone = (await add('焊工证')).slice(2)
  expect(await remove(gone)).toBe('cg')
  await add('电工证')
  expect(await remove(gone)).toBe('sb')
  expect((await signIn(sample.employee.dlm).call('xt/zsglx', 'cx', {}))[0].mc).toBe('电工证')
})

test('who writes duties without keeping the posts reaches his own units alone', async () => {
  const [manager, employee] = [signIn(sample.manager.dlm), signIn(sample.employee.dlm)]
  for (const writer of [manager, employee]) {
    // Both get the same column, so what sets their answers apart below is their units.
    await admin.call('xt/ygglx', 'setyhmlmqx', { dlyhm: yhm, yhm: writer.yhm, yhmstr: '8126' })
  }
  // Sends the administrator's yhm whoever asks: the tree must follow the signed-in caller, not
  // this field.
  const treeOf = (who: Client) => who.call('xt/bmglx', 'bmtreegjzgwzz', { yhm: admin.yhm })
  expect(flat(await treeOf(manager)).map(({ name }) => name)).toEqual(['沐禾集团', '沐禾投资管理有限公司', '投资部'])
  expect(await treeOf(employee)).toBe('no')
  expect(await treeOf(admin)).toEqual(await admin.call('xt/bmglx', 'bmtreegjz', { gjz: '' }))

  const write = (gwid: string, gwzz: string) => manager.call('xt/gwglx', 'gxgwzz', { dlyhm: manager.key, gwid, gwzz })
  const own = (await postsOf(await unit('投资部'), manager)).find(({ gwmc }) => gwmc === '投资经理')!
  // 16 characters repeated 200 times make 3200, with a blank, full-width marks and # signs that
  // must all come back unchanged.
  const gwzz = '一、尽职 调查。#123000#'.repeat(200)
  expect(await write(own.gwid, gwzz)).toBe('cg')
  expect(await employee.call('xt/gwglx', 'grgwzzcxqb', { dlyhm: employee.yhm })).toMatchObject([{ gwzz }])

  const [{ gwid }] = await postsOf(await unit('产品部'))
  expect([await write(gwid, ''), await manager.call('xt/gwglx', 'gwzzcx', { gwid })]).toEqual(['sb', 'sb'])
  await expect(postsOf(await unit('产品部'), manager)).rejects.toMatchObject({ status: 403 })
})

test('the staff chart has present employees in each of their units, and the customers’ chart nobody', async () => {
  const nodes = flat(await signIn(sample.driver.dlm).call('xt/bmglx', 'bmtreegjzyg', { gjz: '' }))
  // An employee's node has two characters before his yhm in its id.
  const placesOf = (dlm: string) => nodes.filter(({ lx, id }) => lx === 'yh' && id.slice(2) === person(dlm).yhm)
  expect(placesOf('lvfang').map(({ path }) => path)).toEqual([
    '沐禾集团/集团总部/财务部/吕芳',
    '沐禾集团/沐禾实业发展有限公司/财务部/吕芳',
  ])
  expect(placesOf('fangzhiming')).toEqual([])
  // The two places of one employee end in the same yhm, so the characters before it must tell them
  // apart.
  expect(new Set(nodes.map(({ id }) => id)).size).toBe(nodes.length)

  const customer = signIn(sample.customer.dlm)
  const shown = flat(await customer.call('xt/bmglx', 'bmtreegjzgw', { gjz: '' }))
  // Without its employee nodes the staff chart must equal the customer's, in the same order.
  expect(shown.map(({ path }) => path)).toEqual(nodes.filter(({ lx }) => lx !== 'yh').map(({ path }) => path))
  await expect(customer.call('xt/bmglx', 'bmtreegjzyg', { gjz: '' })).rejects.toMatchObject({ status: 403 })
})
