/*
 * Drives the notice operations from submission to deletion by calling them as several signed-in
 * people, and checks the answers, the badge counts and the lists. One office and one database
 * serve all the tests: `records` and `unread` are emptied before each, while other changes, such
 * as a moved member or a deleted account, stay for the tests after it. The helpers build on each
 * other: `submit` sends a staff notice, `filed` waits for it and finds its number, and `published`
 * also has the approver pass it. A notice must be passed before its readers can open it, so most
 * reading tests start from `published`.
 */
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { store } from '../../tests/pictures'
import { lineBreak } from '../../wire/operation'
import { staffUnits } from '../families/people/units.schema'
import { returnLeftBehind } from '../families/road/road'
import { records, users } from '../office/schema'
import { today } from '../office/time'
import { person, sample } from '../sample/organisation'
import { unread } from './schema'

const { office, signIn } = await openOffice()
const { db } = office
const author = signIn(sample.clerk.dlm)
const keeper = signIn('tangli')
const approver = signIn(sample.president.dlm)
const employee = signIn(sample.employee.dlm)
const outsider = signIn(sample.driver.dlm)
const customer = signIn(sample.customer.dlm)

const units = await author.call('xt/ygglx', 'allygbmcx', {})
/**
 * Finds a unit by the name the lists show, which is its path where several units share a name. A
 * name that is not there throws here, before any test runs with a wrong number.
 */
const unit = (name: string) => units.find(({ bmmc }) => bmmc === name)!.bmid
const staff = await author.call('xt/ygglx', 'allygcxuniorderxmfbm', { gjz: '' })
/**
 * The staff list has a row for each unit of a person, so somebody with two posts yields two keys,
 * joined by a comma as the audience fields expect. An unknown name yields an empty string.
 */
const keysOf = (name: string) => staff.flatMap(({ yhm, xm }) => (xm === name ? yhm : [])).join()
const [institutions] = await author.call('xt/ygglx', 'allygbmcxkh', {})
const month = () => today().slice(0, 7)

/**
 * All audience fields empty. It is spread before the changes, so a test names just the fields it
 * needs.
 */
const nobody = { xzyhstr: '', xzbmstr: '', xzkhyhstr: '', xzkhbmstr: '' }
const content = { hdzt: '放假通知', nrlx: '文字', hdnr: '周五放假', fjstr: '', spr: approver.yhm } as const

/**
 * The changes come last and win over the defaults. 王芳, who signs in as `employee`, is the reader
 * unless a test sets `xzyhstr` itself; another audience field alone adds to her and does not
 * replace her.
 */
const submit = (changes: object = {}, who = author) =>
  who.call('xx/tzx', 'tztjfbm', { fqr: who.key, ...content, ...nobody, xzyhstr: keysOf('王芳'), lx: 'yg', ...changes })
/**
 * Customer notices go through an operation of their own and have no default reader, so each test
 * has to name an audience.
 */
const toCustomers = (changes: object) =>
  author.call('xx/tzx', 'tztj', { fqr: author.key, ...content, ...nobody, lx: 'kh', ...changes })
const act = (who: Client, czbz: 'tzsptg' | 'chehui' | 'fbdelete' | 'yhmcktz', hdbh: string) =>
  who.call('xx/tzx', czbz, { hdbh, yhm: who.yhm })
const sendBack = (hdbh: string) => approver.call('xx/tzx', 'tzspth', { hdbh, yhm: approver.yhm, yj: '请写明日期' })
const unopened = (who: Client) => who.call('xx/tzx', 'alltzfbcxbyyhmwck', { yhm: who.yhm })
const logOf = (hdbh: string) => author.call('xx/tzx', 'ckqkcx', { hdbh })
/**
 * Maps each type code to its number. An entry with nothing waiting is absent, so no badges at all
 * is `{}` and not a set of zeros.
 */
const badges = ({ yhm }: Client) => Object.fromEntries(office.counts.own(yhm).map(({ lx, spcount }) => [lx, spcount]))

/**
 * The default is evaluated at each call, so every plain `filed()` submits a new notice. Submitting
 * answers just "cg", so the number is read from the top of the keeper's pending list; with several
 * pending, this needs the newest to come first.
 */
async function filed(submission = submit()) {
  expect(await submission).toBe('cg')
  return (await keeper.call('xx/tzx', 'alltzdspcx', {}))[0].hdbh
}

async function published(submission = submit()) {
  const hdbh = await filed(submission)
  expect(await act(approver, 'tzsptg', hdbh)).toBe('cg')
  return hdbh
}

// `unread` holds running totals for each person, so rows left over would add to the counts of the
// next test. The approver's leaving date is cleared because one test sets it, and later
// submissions need him present.
beforeEach(() => {
  for (const table of [records, unread]) db.delete(table).run()
  db.update(users).set({ lgrq: null }).where(eq(users.yhm, approver.yhm)).run()
})
// Runs after a failed test too, so a faked clock cannot leak into the next one.
afterEach(() => void vi.useRealTimers())

test('a notice reaches its reader once it is passed, and counts until he opens it', async () => {
  // A long text with a line break in it, to show that both come back to the reader unchanged.
  const hdnr = `第一行${lineBreak}${'长'.repeat(9000)}`
  const hdbh = await filed(submit({ hdnr }))
  expect(office.counts.approvals(approver.yhm)).toEqual([{ lx: 'xxtzsp', spcount: 1 }])
  expect(await unopened(employee)).toEqual([])
  expect(await act(employee, 'yhmcktz', hdbh)).toBe('sb')

  expect(await act(author, 'tzsptg', hdbh)).toBe('sb')
  expect(await act(approver, 'tzsptg', hdbh)).toBe('cg')
  // A notice can be passed once; a second pass would count it again for its readers.
  expect(await act(approver, 'tzsptg', hdbh)).toBe('sb')
  expect(await unopened(employee)).toMatchObject([{ hdbh, hdnr, fqr: author.yhm, fqrxm: '林晓', ckrq: '' }])
  expect(badges(employee)).toEqual({ tzxx: 1 })
  expect(await logOf(hdbh)).toEqual([{ ckjgx: '未查看', bmmc: '投资部', xm: '王芳', ckrq: '' }])

  const ckrq = await act(employee, 'yhmcktz', hdbh)
  // The second notice makes a repeated opening visible: the count goes from 1 to 0 on the first
  // opening and back to 1 here. If "yd" also counted down, the badge would be gone below.
  await published()
  expect(await act(employee, 'yhmcktz', hdbh)).toBe('yd')
  expect(badges(employee)).toEqual({ tzxx: 1 })
  expect(await unopened(employee)).toHaveLength(1)
  expect(await logOf(hdbh)).toMatchObject([{ ckjgx: '已查看', ckrq }])
  const own = await author.call('xx/tzx', 'alltzfbcxyhm', { riqi: month(), yhm: author.yhm, lx: 'yg' })
  // The total stands in every row, under a field named after the desk, here "yg".
  expect(own).toMatchObject([{ allcountyg: 2 }, { hdbh }])
  expect(await approver.call('xx/tzx', 'alltzfbcxspyhm', { riqi: month(), yhm: approver.yhm })).toHaveLength(2)
})

const investors = ['李志强', '王芳', '张伟', '刘洋', '尉迟嘉文', '黄晓磊']

// With `lx` "yg", `xzkhyhstr` carries units, though a customer notice uses the same field for
// customers. The expected names of the whole group pass through a Set because the staff list
// repeats whoever has two posts.
test.for([
  ['a department, with a second post and without who has left', { xzkhyhstr: unit('投资部') }, investors],
  ['a branch and all below it', { xzkhyhstr: unit('宁波分公司') }, ['上官云飞', '程璐', '丁志远', '夏雨晴']],
  ['a unit and one of its people', { xzkhyhstr: unit('投资部'), xzyhstr: keysOf('王芳') }, investors],
  ['somebody under both his units', { xzyhstr: keysOf('吕芳') }, ['吕芳']],
  [
    'the sets that are ticked',
    { mrxz1: true, mrxz1str: keysOf('何静'), mrxz2: false, mrxz2str: keysOf('钱伟') },
    ['何静'],
  ],
  ['the whole group', { xzjtstr: '1' }, [...new Set(staff.map(({ xm }) => xm))]],
  ['the group as a unit', { lx: 'khyg', xzbmstr: '101' }, [...new Set(staff.map(({ xm }) => xm))]],
] as const)('%s: each reads once', async ([, audience, readers]) => {
  const hdbh = await published(submit({ xzyhstr: '', ...audience }))
  // Names are sorted on both sides but not made unique on the left, so a reader entered twice
  // fails the test.
  expect((await logOf(hdbh)).map(({ xm }) => xm).sort()).toEqual([...readers].sort())
  expect(await unopened(customer)).toEqual([])
})

test('customers are reached by their level or by name, and read as the staff does', async () => {
  const hdbh = await published(toCustomers({ xzkhbmstr: institutions.jblb, xzkhyhstr: person('chenjianhua').yhm }))
  expect(badges(customer)).toEqual({ tzxx: 1 })
  await act(customer, 'yhmcktz', hdbh)
  expect(badges(customer)).toEqual({})
  // Who has yet to read comes first, so the customer who has just opened it stands last. Customers
  // have no unit, and `bmmc` shows their level instead.
  expect((await logOf(hdbh)).map(({ ckjgx, bmmc, xm }) => `${ckjgx} ${bmmc} ${xm}`)).toEqual([
    '未查看 机构客户 宁波诚信建设集团有限公司',
    '未查看 个人客户 陈建华',
    '已查看 机构客户 杭州远航贸易有限公司',
  ])
  expect(await approver.call('xx/tzx', 'thzhuanfbcxbmckyh', { hdbh })).toMatchObject([{ mc: '机构客户' }])
  expect(await approver.call('xx/tzx', 'thzhuanfbcxygkhckyh', { hdbh })).toMatchObject([{ xm: '陈建华' }])
  // The author's list is kept by desk: a customer notice does not show up under "yg".
  expect(await author.call('xx/tzx', 'alltzfbcxyhm', { riqi: month(), yhm: author.yhm, lx: 'yg' })).toEqual([])
})

test('the approver sees each unit in the group of its kind, whichever field named it', async () => {
  const sales = '沐禾实业发展有限公司/杭州分公司/销售部'
  // Several units are called 销售部, so this one is found by its path.
  const xzbmstr = ['沐禾集团', '集团总部', '投资部', sales].map(unit).join()
  const hdbh = await filed(submit({ lx: 'khyg', xzbmstr, xzyhstr: keysOf('吕芳') }))
  const lists = ['jt', 'gsckyh', 'fgsgsbmckyh', 'fgsbmckyh', 'ygckyh'] as const
  const shown = await Promise.all(lists.map((list) => approver.call('xx/tzx', `thzhuanfbcx${list}`, { hdbh })))
  // The results stand in the order of `lists`. 吕芳 was named under both her units, so she gives two
  // rows, each with a path because both units are called 财务部.
  expect(shown.map((rows) => rows.map(({ bmmc }) => bmmc).sort())).toEqual([
    ['沐禾集团'],
    ['集团总部'],
    ['投资部'],
    [sales],
    ['沐禾实业发展有限公司/财务部', '集团总部/财务部'],
  ])
})

// The case without a reader fills fields that still name nobody: "0" does not mean the whole
// group, and the members of an unticked set are left out.
test.for([
  ['no subject', { hdzt: ' ' }, 'sb'],
  ['no text', { hdnr: lineBreak }, 'sb'],
  ['no picture', { nrlx: '图片' }, 'sb'],
  ['no reader', { xzyhstr: '', xzjtstr: '0', mrxz1: false, mrxz1str: keysOf('何静') }, 'sb'],
  ['a picture that is not there', { nrlx: '图片', fjstr: 'gone.png' }, 'wfj'],
  ['a unit that is not there', { xzbmstr: '999' }, 'wckr'],
  ['a customer among the staff', { xzyhstr: customer.yhm }, 'wckr'],
  ['an approver who is none', { spr: employee.yhm }, 'wspr'],
  ['nothing to replace', { addorxg: 'xg', addorxghdbh: '' }, 'xgcw'],
] as const)('a notice with %s is refused, and nothing is kept', async ([, changes, refusal]) => {
  const before = contentsOf(office)
  expect(await submit(changes)).toBe(refusal)
  expect(contentsOf(office)).toEqual(before)
})

test('nobody approves his own notice, nor writes one without the column', async () => {
  const both = signIn(sample.administrator.dlm)
  expect(await both.call('xx/tzx', 'sprcx', { yhm: both.yhm })).not.toContainEqual(
    expect.objectContaining({ yhm: both.yhm }),
  )
  // Leaving him off the list of approvers is not enough, as a form can name anybody; submitting
  // has to check it again.
  expect(await submit({ spr: both.yhm }, both)).toBe('wspr')
  await expect(submit({}, employee)).rejects.toMatchObject({ status: 403 })
  await expect(employee.call('xt/ygglx', 'allygcxuniorderxmkh', {})).rejects.toMatchObject({ status: 403 })
})

test('who is no reader gets nothing of a notice, and a reader not its audience', async () => {
  const hdbh = await published()
  expect(await unopened(outsider)).toEqual([])
  expect(await outsider.call('xx/tzx', 'alltzfbcxbyyhm', { riqi: month(), yhm: outsider.yhm })).toEqual([])
  expect(await act(outsider, 'yhmcktz', hdbh)).toBe('sb')
  // Kept as functions so that each call starts when its rejection is awaited. Promises started
  // together could reject before anything handles them.
  for (const asking of [
    () => outsider.call('xx/tzx', 'alltzfbcxbyyhmwck', { yhm: employee.yhm }),
    () => outsider.call('xx/tzx', 'alltzfbcx', { riqi: month() }),
    () => outsider.call('xx/tzx', 'thzhuanfbcx', { hdbh }),
    () => employee.call('xx/tzx', 'thzhuanfbcxygckyh', { hdbh }),
    () => employee.call('xx/tzx', 'ckqkcx', { hdbh }),
  ]) {
    await expect(asking()).rejects.toMatchObject({ status: 403 })
  }
  // Nor by way of the documents
  expect(await outsider.call('xx/gwx', 'ckqkcx', { hdbh })).toEqual([])
  // The employee does read this notice, so the refusal must come from its kind and not from a
  // missing reader.
  expect(await employee.call('xx/gwx', 'yhmcktz', { hdbh, yhm: employee.yhm })).toBe('sb')
})

test('it is withdrawn until the approver has seen it, and deleted by its author or a keeper', async () => {
  const [first, second] = [await filed(), await filed()]
  expect(await act(employee, 'chehui', first)).toBe('sb')
  expect(await act(keeper, 'chehui', first)).toBe('cg')
  // Fetching his own pending list is what marks the notices as seen. From then on withdrawing
  // answers "ykan".
  await approver.call('xx/tzx', 'alltzdfbcxyhmdsp', { yhm: approver.yhm })
  expect(await act(author, 'chehui', second)).toBe('ykan')
  expect(await act(author, 'fbdelete', second)).toBe('sb')
  // A withdrawn notice lands among the returned ones with an empty reason, and from there it can
  // be deleted.
  expect(await keeper.call('xx/tzx', 'alltzspthcx', {})).toMatchObject([{ hdbh: first, thyj: '' }])
  expect(await act(approver, 'fbdelete', first)).toBe('sb')
  expect(await act(keeper, 'fbdelete', first)).toBe('cg')
})

test('a return counts on the entry of its desk until that lists it, also when the approver has left', async () => {
  await sendBack(await filed())
  await sendBack(await filed(submit({ lx: 'khyg' })))
  await filed(toCustomers({ xzkhyhstr: customer.yhm }))
  db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, approver.yhm)).run()
  returnLeftBehind(office)
  // Of the three returned notices two count: the staff one sent back and the customer one left
  // behind by the approver. The "khyg" one has no entry with a count.
  expect(badges(author)).toEqual({ xxtzspth: 1, xxtzspthkh: 1 })
  const returned = await author.call('xx/tzx', 'alltzspthcxyhm', { yhm: author.yhm, lx: 'yg' })
  expect(returned).toMatchObject([{ thyj: '请写明日期' }])
  expect(badges(author)).toEqual({ xxtzspthkh: 1 })
})

test('edited again it replaces the returned one, which nobody can pass any more', async () => {
  const fjstr = await store(author, 'tzfj', '2020-06')
  const hdbh = await filed(submit({ nrlx: '图片', fjstr, xzyhstr: '', mrxz3: true, mrxz3str: keysOf('何静') }))
  const again = { nrlx: '图片', fjstr, addorxg: 'xg', addorxghdbh: hdbh }
  // Still with the approver, so it cannot be replaced yet; that takes a return first.
  expect(await submit(again)).toBe('xgcw')
  await sendBack(hdbh)
  expect(await author.call('xx/tzx', 'thzhuanfbcx', { hdbh })).toMatchObject([{ fjstr, wjcount: 1, spr: approver.yhm }])
  // The ticked set comes back for editing as plain members, since its keys were merged into the
  // audience on submission.
  expect(await author.call('xx/tzx', 'thzhuanfbcxyg', { hdbh })).toMatchObject([{ bmidyhm: keysOf('何静') }])
  expect(await submit(again, keeper)).toBe('xgcw')
  expect(await submit({ ...again, xzyhstr: '' })).toBe('sb')

  await published(submit(again))
  expect(await act(approver, 'tzsptg', hdbh)).toBe('sb')
  expect(await keeper.call('xx/tzx', 'alltzspthcx', {})).toEqual([])
  expect(await unopened(employee)).toMatchObject([{ fjstr }])
  // A picture is served under the folder of its own kind only: the same name under `gwfj` is not
  // found.
  expect((await employee.request(`tzfj/${month()}/${fjstr}`)).status).toBe(200)
  expect((await employee.request(`gwfj/${month()}/${fjstr}`)).status).toBe(404)
})

test('a reader finds it in the month of its publication and in that of his reading', async () => {
  // Only `Date` is faked; real timers keep running, so awaited work that depends on them does not
  // hang. Months count from 0, so this is 31 January.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 0, 31) })
  const hdbh = await published()
  vi.setSystemTime(new Date(2031, 2, 2, 8, 30))
  expect(await unopened(employee)).toMatchObject([{ fqrq: '2031年01月31日', fbrqxs: '2031年01月31日' }])
  expect(await act(employee, 'yhmcktz', hdbh)).toBe('2031-03-02 08:30')
  const listed = (riqi: string) => employee.call('xx/tzx', 'alltzfbcxbyyhm', { riqi, yhm: employee.yhm })
  // Passed in January and opened on 2 March, it is listed in both months but not in February
  // between them.
  expect((await Promise.all(['2031-01', '2031-02', '2031-03'].map(listed))).map(({ length }) => length)).toEqual([
    1, 0, 1,
  ])
})

test('a saved set is its author’s own, and follows a member who moves', async () => {
  const set = (who: Client, lx: '1' | '2') => who.call('xx/tzx', 'gettzyhmmr', { yhm: who.yhm, lx })
  const save = (xzyhstr: string) => author.call('xx/tzx', 'tztjygmr', { yhm: author.yhm, lx: '2', xzyhstr })
  expect(await save(keysOf('谢婷'))).toBe('cg')
  // The refused save leaves the earlier set in place, as the list after the move shows.
  expect(await save('101-999')).toBe('wckr')
  expect([await set(author, '1'), await set(keeper, '2')]).toEqual([[], []])
  const { yhm } = person('xieting')
  // Moves her directly in the table. The saved set still holds the old unit, yet must show her
  // under the new one.
  db.update(staffUnits)
    .set({ bmid: unit('产品部') })
    .where(eq(staffUnits.yhm, yhm))
    .run()
  expect(await set(author, '2')).toEqual([{ ssbm: unit('产品部'), yhm, xm: '谢婷', bmmc: '产品部' }])
  await save('')
  expect(await set(author, '2')).toEqual([])
})

test('an account that has only read can be deleted', async () => {
  const { yhm } = person('dongmeiling')
  const hdbh = await published(toCustomers({ xzkhyhstr: `${yhm},${customer.yhm}` }))
  // Rows that name the account as a reader must not block its deletion. The log then lists the
  // other customer alone.
  db.delete(users).where(eq(users.yhm, yhm)).run()
  expect(await logOf(hdbh)).toMatchObject([{ xm: sample.customer.xm }])
})

test('the tables that grow with the readers are stored in the order of their keys', () => {
  // `wr` is set for SQLite tables made WITHOUT ROWID, whose rows lie in the tree of the primary
  // key, so a lookup by key needs no second search.
  const tables = db.$client.prepare(`select name from pragma_table_list where wr`).pluck().all()
  expect(tables).toEqual(expect.arrayContaining(['readers', 'unread']))
})
