/*
 * Runs the archive's operations against one office that all these tests share. A product goes into
 * the database directly, the keeper gives it a folder and a folder within that, and files are
 * copied into the directory on the disk. Listing them gives them the rows by whose keys they are
 * granted, opened and logged. The first test expects whole lists to hold its own product alone, so
 * it must run before the others, which leave folders behind.
 */
import { eq } from 'drizzle-orm'
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { copyIn } from '../../tests/library-folders'
import { type Client, openOffice } from '../../tests/office'
import { products } from '../families/products/schema'
import { viewingRights } from '../families/products/sight.schema'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const keeper = signIn(sample.clerk.dlm)
const employee = signIn(sample.employee.dlm)
/** Holds the viewing right of each product that is `filled` */
const viewer = signIn('zhangwei')
/** Finds every product by the query, whose details don't lead to the archive */
const productManager = signIn(sample.productManager.dlm)

const dlyhm = keeper.key
let lastProduct = 100

/**
 * Returns a number of its own for each product, 101 for the first. One passed stage is enough for
 * the archive to take it, none is not.
 */
function product(stagesPassed = 3) {
  const cpid = String(++lastProduct)
  office.db
    .insert(products)
    .values({ cpid, stagesPassed, filed: '', jbxx_cpmc: `产品${cpid}` })
    .run()
  return cpid
}

/**
 * The name sent here is not stored: `add` keeps the number and the order, and lists take the name
 * from the product.
 */
const addProduct = (id: string) => keeper.call('wd/wjglx', 'add', { id, mc: '随便', sx: 1, dlyhm })
const addFolder = (ssggid: string, mc = '合同') => keeper.call('wd/wjglx', 'add2j', { ssggid, mc, sx: 1, dlyhm })
const filesOf = (ssggid: string, who = keeper) => who.call('wd/wjglx', 'wjfjcx', { ssggid })
/**
 * The level is the ending of the operation's name, and `lmid` is a key of that level: a product's
 * number, a folder's key or a file's.
 */
const grant = (level: '' | '2j' | '3j', lmid: string, who: Client) =>
  keeper.call('wd/wjglx', `setwjyhmqx${level}`, { dlyhm, lmid, yhmstr: who.yhm })

/** A product's folder, with a folder of two files in it. */
async function filled() {
  const cpid = product()
  await addProduct(cpid)
  office.db.insert(viewingRights).values({ yhm: viewer.yhm, lmid: cpid }).run()
  const ggid = (await addFolder(cpid)).slice(2)
  const directory = copyIn(office, 'wd/wjglx', ggid, { 'a.txt': '甲', 'b.txt': '乙' })
  // This first listing enters both files in the database; without it there would be no `wjid` to
  // grant.
  return { cpid, ggid, directory, files: await filesOf(ggid) }
}

test('a reviewed product gets one folder, which bears its present name', async () => {
  const [cpid, unreviewed] = [product(1), product(0)]
  const offered = async () => (await keeper.call('wd/wjglx', 'bfmccx', {})).map(({ cpid }) => cpid)
  expect(await offered()).toEqual([cpid])
  expect(await addProduct(unreviewed)).toBe('sb')
  expect(await addFolder(cpid)).toBe('sb')
  expect(await addProduct(cpid)).toBe(`cg${cpid}`)
  expect(await addProduct(cpid)).toBe('cm')
  expect(await offered()).toEqual([])

  // The product is renamed in its own table and `update` is sent the old name. Since `update`
  // writes the order alone, the list shows the new name with 7.
  office.db.update(products).set({ jbxx_cpmc: '新名称' }).where(eq(products.cpid, cpid)).run()
  await keeper.call('wd/wjglx', 'update', { id: cpid, mc: '旧名称', sx: 7, dlyhm })
  expect(await keeper.call('wd/wjglx', 'cx', {})).toEqual([{ ggid: cpid, mc: '新名称', sx: 7 }])

  // A product's folder comes back under the same key, so this grant would show as a count of 1 at
  // the end if it outlived the deletion.
  await grant('', cpid, employee)
  const id = (await addFolder(cpid)).slice(2)
  expect(await keeper.call('wd/wjglx', 'delete', { id: cpid, dlyhm })).toBe('sy')
  expect(await keeper.call('wd/wjglx', 'delete2j', { id, ssggid: cpid, dlyhm })).toBe('cg')
  expect(await keeper.call('wd/wjglx', 'delete', { id: cpid, dlyhm })).toBe('cg')
  await addProduct(cpid)
  expect(await keeper.call('wd/wjglx', 'getallwjmc', {})).toMatchObject([{ ggid: cpid, yhmcount: 0 }])
})

test('a name stands once within a product, and no change moves a folder to another', async () => {
  const [one, other] = [await filled(), await filled()]
  expect(await addFolder(one.cpid)).toBe('cm')
  const form = { id: one.ggid, mc: '备案', sx: 2, dlyhm }
  // The folder lies in `one`, so a form that names `other` is refused before anything is written.
  expect(await keeper.call('wd/wjglx', 'update2j', { ...form, ssggid: other.cpid })).toBe('sb')
  expect(await keeper.call('wd/wjglx', 'update2j', { ...form, ssggid: one.cpid })).toBe('cg')
  expect(await keeper.call('wd/wjglx', 'cx2j', { ssggid: one.cpid })).toMatchObject([{ ggid: one.ggid, mc: '备案' }])
  expect(await filesOf(one.ggid)).toEqual(one.files)
  expect(await keeper.call('wd/wjglx', 'delete2j', { id: one.ggid, ssggid: one.cpid, dlyhm })).toBe('sy')
})

test('a file that is taken out and put back keeps its place and its holders', async () => {
  const { ggid, directory, files } = await filled()
  // Both files start at 0 and stand by name. With 5, a.txt moves behind b.txt, and it must still
  // stand there when it returns.
  await keeper.call('wd/wjglx', 'updatewjsx', { id: files[0].wjid, ssggid: ggid, sx: 5, dlyhm })
  await grant('3j', files[0].wjid, employee)
  const listed = async () =>
    (await keeper.call('wd/wjglx', 'getallwjmc3j', { ssggid: ggid })).map(({ mc, yhmcount }) => `${mc} ${yhmcount}`)
  rmSync(join(directory, 'a.txt'))
  expect(await listed()).toEqual(['b.txt 0'])
  copyIn(office, 'wd/wjglx', ggid, { 'a.txt': '甲' })
  expect(await listed()).toEqual(['b.txt 0', 'a.txt 1'])
})

test.for([
  ['an employee who holds all three levels', employee, ['', '2j', '3j'], ['a.txt']],
  ['one who lacks the product', employee, ['2j', '3j'], []],
  ['one who lacks the folder', employee, ['', '3j'], []],
  ['one who lacks the file', employee, ['', '2j'], []],
  ['who sees the record and holds the folder', viewer, ['2j'], ['a.txt', 'b.txt']],
  ['who sees the record and lacks the folder', viewer, ['', '3j'], []],
  ['who can query the record and holds one file', productManager, ['', '2j', '3j'], ['a.txt']],
] as const)('what is listed for %s is all that he gets', async ([, who, levels, expected]) => {
  const { cpid, ggid, files } = await filled()
  // Every row makes a product of its own, so what an earlier row granted to the same person
  // doesn't count here.
  for (const level of levels) await grant(level, { '': cpid, '2j': ggid, '3j': files[0].wjid }[level], who)
  const { yhm } = who

  const held = (level: string) => (levels as readonly string[]).includes(level)
  expect((await who.call('wd/wjglx', 'cxbyyhmsq', { yhm })).some((row) => row.ggid === cpid)).toBe(held(''))
  expect(await who.call('wd/wjglx', 'cxbyyhm2jsq', { yhm, ssggid: cpid })).toHaveLength(held('') && held('2j') ? 1 : 0)

  const listed = await who.call('wd/wjglx', 'cxbyyhm3jsq', { yhm, ssggid: ggid })
  const fromRecord = await who.call('wd/wjglx', 'cxbyyhm2j', { yhm, ssggid: cpid })
  // The two ways are added up. The viewer without the product's grant gets nothing by the first
  // and both files by the second; a file that came by both would stand twice and fail the
  // comparison.
  if (fromRecord.length) listed.push(...(await filesOf(ggid, who)))
  else await expect(filesOf(ggid, who)).rejects.toThrow('403')
  expect(listed.map(({ wjmc }) => wjmc)).toEqual(expected)

  for (const { wjid, wjmc, wj } of files) {
    const isHis = (expected as readonly string[]).includes(wjmc)
    expect((await who.request(`wdwjfj/${wj}`)).status).toBe(isHis ? 200 : 403)
    // Serving a file writes no log, so the one entry expected below comes from this report. Where
    // it is refused, the log must stay empty.
    await who.call('wd/wjglx', 'wjfjckjl', { wjid, dlyhm: who.key }).catch(() => {})
    expect(await keeper.call('wd/wjglx', 'ckqkcx', { wjid })).toHaveLength(isHis ? 1 : 0)
  }
})
