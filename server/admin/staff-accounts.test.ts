/*
 * Tests the life of an employee's account: hiring, changing, posts, moves, passwords, departure,
 * return and deletion, and how far each kind of keeper may go. Helpers send the same forms as the
 * clients do, starting from a valid newcomer or from what is stored, so a case names only what it
 * changes. All but one of the tests share one office and its data, which is why each hire takes a
 * login name of its own. Refusals come back as short codes or as status 403, and expectRefusal
 * also checks that nothing was written.
 */
import { eq } from 'drizzle-orm'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import * as Column from '../../wire/office/columns'
import { columnAdministrators } from '../families/people/columns.schema'
import { postHistory } from '../families/people/staff.schema'
import { unitRefs } from '../families/people/units'
import { units } from '../families/people/units.schema'
import { returnLeftBehind } from '../families/road/road'
import { today } from '../office/time'
import { person, sample } from '../sample/organisation'
import { found } from './founding'

/**
 * The office lives for the whole run and isn't reset between tests. The client called nobody is
 * not signed in, and serves for logging in and for asking about somebody else's key.
 */
const { office, signIn, nobody } = await openOffice()
const administrator = signIn(sample.administrator.dlm)
const hr = signIn(sample.hr.dlm)
/** Keeps the staff of 投资部 */
const manager = signIn(sample.manager.dlm)

// One test below moves the clock forward. Without this, the tests after it would run on that later
// day.
afterEach(() => void vi.useRealTimers())

/**
 * Throws at once if the sample has no unit of this name, as [0] is then undefined.
 */
const unit = (name: string) => unitRefs(office.db, eq(units.bmmc, name))[0].bmid
const [investment, products, risk] = ['投资部', '产品部', '风控合规部'].map(unit)

const newcomer = {
  yggh: 'MH2001',
  sx: '7',
  xm: '新人',
  xb: '女' as const,
  sjh: '13700000000',
  rzrq: '2026年03月02日',
  ssbm: investment,
  fbm: '',
  bmjl: '',
}
type Changes = Partial<typeof newcomer & { dlm: string; zzrq: string; bz: string }>

/**
 * The changes come after the defaults and win over them, even over dlm. The key of the sender is
 * set last, so that no change can replace it.
 */
const add = (dlm: string, changes: Changes = {}, who = hr, czbz: 'add' | 'addbmyg' = 'add') =>
  who.call('xt/ygglx', czbz, { ...newcomer, dlm, ...changes, dlyhm: who.key })

/** A new employee, signed in. */
async function hire(dlm: string, changes: Changes = {}) {
  // The reply to a new account is 'cg' followed directly by its first password, so only the
  // beginning can be compared.
  expect(await add(dlm, changes)).toMatch(/^cg/)
  return signIn(dlm)
}

/**
 * Reads as the administrator, who isn't bound to one unit. The other units and the managed ones
 * come from calls of their own and are joined with commas, the shape in which a form sends them.
 */
async function stored(yhm: string) {
  const [account] = await administrator.call('xt/ygglx', 'ygyhmcx', { yhm })
  const keys = async (czbz: 'ygfbmcx' | 'bmjlcx') =>
    (await administrator.call('xt/ygglx', czbz, { yhm })).map(({ bmid }) => bmid).join()
  return { ...account, fbm: await keys('ygfbmcx'), bmjl: await keys('bmjlcx') }
}

/** Saves an employee's form as it opens, but for the changes. */
async function change(yhm: string, changes: Changes, who = hr, czbz: 'update' | 'updatebmyg' = 'update') {
  const account = await stored(yhm)
  // Two fields are read under one name and sent under another: ygsx goes out as sx, and rzsj as
  // rzrq. Anything not among the changes is sent back as stored, so a refusal or an effect comes
  // from the changes alone.
  const form = { ...account, sx: account.ygsx, rzrq: account.rzsj, ...changes }
  return who.call('xt/ygglx', czbz, { ...form, yhm, dlyhm: who.key })
}

const on = ({ yhm }: { yhm: string }) => ({ yhm, dlyhm: administrator.key })
/**
 * Here dyhm is the person to be deleted and yhm carries the sender's key, unlike the other calls,
 * where yhm is the person and dlyhm the key.
 */
const remove = (dyhm: string, who = administrator) => who.call('xt/ygglx', 'delete', { dyhm, yhm: who.key })
const leave = (who: { yhm: string }, rq = today(), by = administrator) =>
  by.call('xt/ygglx', 'yglz', { ...on(who), rq })
const login = (yhm: string, mm: string) => nobody.call('xt/yhx', 'yhmlogin', { yhm, mm, cid: '' })
/**
 * Answers '' while the key is signed in, and 'sx' once its sign-in has been ended.
 */
const whyOut = ({ key }: Client) => nobody.call('xt/yhx', 'ygyjdl', { dlyhm: key })
const listed = (gjz: string) => hr.call('xt/ygglx', 'allygcxuni', { gjz })
const postsOf = (bmid: string) => administrator.call('xt/ygglx', 'bmgwcx', { bmid })
/**
 * One pair for each stay in a unit: its name and the last day, which is null while the stay goes
 * on.
 */
const history = ({ yhm }: Client) =>
  office.db
    .select()
    .from(postHistory)
    .where(eq(postHistory.yhm, yhm))
    .all()
    .map(({ gwbmmc, jsrq }) => [gwbmmc, jsrq])

/**
 * Compares the contents of the whole office, not just the account, so a write that was begun and
 * not undone fails the test too.
 */
async function expectRefusal(code: string, send: () => Promise<string>) {
  const before = contentsOf(office)
  expect(await send()).toBe(code)
  expect(contentsOf(office)).toEqual(before)
}

test('a new employee signs in with his first password, which is kept nowhere', async () => {
  // The blanks around the login name go. The main unit is named among the others as well, and must
  // not be stored twice.
  const reply = await add(' first ', { xm: '甄新', fbm: `${risk},${investment},${products}`, bmjl: risk })
  const password = reply.slice(2)
  expect(await login('first', password)).toMatch(/^TT/)
  // Searches every stored value for the plain password, the log of operations included.
  expect(JSON.stringify(contentsOf(office))).not.toContain(password)
  const [{ yhm }] = await listed('甄新')
  // The single sx of the form fills both orders, ygsx and ygsxbm. The other units come back
  // without the main one, and not in the order in which they were sent.
  expect(await stored(yhm)).toMatchObject({
    dlm: 'first',
    ygsx: 7,
    ygsxbm: 7,
    rzsj: '2026年03月02日',
    bmlj: '沐禾投资管理有限公司/投资部',
    gwid: '',
    ssbm: investment,
    fbm: `${products},${risk}`,
    bmjl: risk,
  })
  // The log keeps just the key of the new employee from the whole form.
  expect(contentsOf(office).operation_log).toContainEqual(
    expect.objectContaining({ cz: '新增员工', fields: JSON.stringify({ yhm }) }),
  )
})

test('a new account that is sent again brings the same password, for as long as that opens the account', async () => {
  const sending = hr.repeating()
  const send = (who = sending) => add('again', { xm: '重发' }, who)
  // Both go out before either is answered, so the second can't rely on a finished first.
  const [first, second] = await Promise.all([send(), send()])
  expect(second).toBe(first)
  expect(await login('again', first.slice(2))).toMatch(/^TT/)
  const rows = await listed('重发')
  expect(rows).toHaveLength(1)

  // A fresh sending with the same form is a new request, and finds the login name taken.
  expect(await send(hr.repeating())).toBe('cm')
  expect(await send(administrator), 'the same from somebody else').toBe('cm')
  // After the reset the first password no longer opens the account, so even the old sending gets
  // 'cm' instead of a useless password.
  await administrator.call('xt/ygglx', 'hfmm', on(rows[0]))
  expect(await send()).toBe('cm')
})

// The cases are functions, so each sends its request only when its test runs. A login name must be
// unique among employees and customers together, and the blank after the customer's name doesn't
// get round that. In the case with 改名 the new name is valid, but must not be saved when the
// managed unit is refused.
test.each([
  ['the login name of an employee', 'cm', () => add(sample.employee.dlm)],
  ['the login name of a customer', 'cm', () => change(sample.employee.yhm, { dlm: `${sample.customer.dlm} ` })],
  ['a unit that is gone', 'bd', () => add('nowhere', { fbm: '9999' })],
  ['a managed unit that is gone', 'bd', () => change(sample.employee.yhm, { xm: '改名', bmjl: '9999' })],
  ['the deletion of a customer', 'sb', () => remove(sample.customer.yhm)],
  ['the departure of a customer', 'sb', () => leave(sample.customer)],
  ['a new password for a customer', 'sb', () => administrator.call('xt/ygglx', 'hfmm', on(sample.customer))],
  ['the departure of the last administrator, however far ahead', 'gly', () => leave(administrator, '2099-01-01')],
  ['another day for somebody who has left', 'sb', () => leave(person('fangzhiming'), '2099-01-01')],
])('%s is refused with %s and changes nothing', (_, code, send) => expectRefusal(code, send))

test('the last administrator can’t be deleted, although no record names him', async () => {
  // Needs an office of its own: only here is the founder the one employee, with no record that
  // would refuse the deletion with 'sy' before the check for the last administrator matters.
  const { office, signIn } = await openOffice({ empty: true })
  const founder = signIn((await found(office))!.dlm)
  expect(await remove(founder.yhm, founder)).toBe('gly')
  expect(await founder.call('xt/ygglx', 'allygcxuni', { gjz: '' })).toHaveLength(1)
})

test('a changed account holds at once, also for a phone that is signed in', async () => {
  const employee = await hire('renamed')
  // Uses the key once before the change, so that what is checked below is a sign-in already in
  // use.
  await whyOut(employee)
  const changes = { dlm: 'renamed2', xm: '改名', zzrq: '2026年06月02日', bz: '一#123000#二' }
  expect(await change(employee.yhm, { ...changes, sx: '3' })).toBe('cg')
  // The form for the whole group writes ygsx, now 3, and leaves the order within the unit at the 7
  // from hiring.
  expect(await stored(employee.yhm)).toMatchObject({ ...changes, ygsx: 3, ygsxbm: 7 })
  expect(office.sessions.caller(employee.key)?.xm).toBe('改名')

  // The form of the unit does the reverse: its sx of 5 goes to ygsxbm, and ygsx stays 3. Its
  // remark is separate as well, so the manager reads an empty one while the administrator still
  // reads his own.
  expect(await change(employee.yhm, { sx: '5', bz: '' }, manager, 'updatebmyg')).toBe('cg')
  expect(await stored(employee.yhm)).toMatchObject({ ...changes, ygsx: 3, ygsxbm: 5 })
  expect(await manager.call('xt/ygglx', 'ygyhmcx', { yhm: employee.yhm })).toMatchObject([{ bz: '' }])

  expect(await administrator.call('xt/ygglx', 'qxkq', on(employee))).toBe('qxcg')
  expect(await listed('改名')).toMatchObject([{ sfkq: '不考勤' }])
  expect(await administrator.call('xt/ygglx', 'cjkq', on(employee))).toBe('cg')
  expect(await listed('改名')).toMatchObject([{ sfkq: '考勤' }])
})

test('posts belong to their units, stay through a move, and are followed by the history', async () => {
  const employee = await hire('posted', { xm: '调岗', fbm: `${products},${risk}` })
  // Takes the first post of each of the three units.
  const [[investor], [productHead], [riskHead]] = await Promise.all([investment, products, risk].map(postsOf))
  const give = (zgw: string, fbmgw: string) =>
    administrator.call('xt/ygglx', 'yggwupdate', { ...on(employee), zgw, fbmgw })

  // The post belongs to another unit than his main one.
  await expectRefusal('bd', () => give(productHead.gwid, ''))
  // The text reads as unit, hyphen, post, so "--1" means the post -1, which is none. It is refused
  // all the same, because he doesn't work in that unit and no row changes.
  await expectRefusal('bd', () => give(investor.gwid, `${unit('总裁办')}--1`))
  expect(await give(investor.gwid, `${products}-${productHead.gwid},${risk}-${riskHead.gwid}`)).toBe('cg')
  // Clears the post in 风控合规部 only. 产品部 isn't named, so he keeps the post there, as the next line
  // shows.
  expect(await give(investor.gwid, `${risk}--1`)).toBe('cg')
  expect(await listed('调岗')).toMatchObject([{ bmmc: '投资部', gwmc: '部门经理', fgwmcstr: '产品部-部门经理' }])

  expect(await administrator.call('xt/ygglx', 'ygbmtz', { ...on(employee), ssbm: products, fbm: risk })).toBe('cg')
  // 产品部 turns from another unit into the main one, and the post he held there comes along.
  expect(await stored(employee.yhm)).toMatchObject({ ssbm: products, gwid: productHead.gwid, fbm: risk })
  // The stay in 投资部 ended with the move, and that in 风控合规部 when the post there was cleared,
  // although he still works in that unit.
  expect(history(employee)).toEqual([
    ['投资部', today()],
    ['产品部', null],
    ['风控合规部', today()],
  ])

  await leave(employee, '2099-01-01')
  expect(history(employee)[1]).toEqual(['产品部', '2099-01-01'])
  // The departure set for 2099 hasn't come yet, so it may be replaced. A day before the post began
  // is raised to the day of its beginning, here today.
  await leave(employee, '2020-01-01')
  expect(history(employee)[1], 'no end before the beginning').toEqual(['产品部', today()])
})

test('a new password signs its user out, unless he gave it to himself', async () => {
  const old = (await add('forgetful')).slice(2)
  const employee = signIn('forgetful')
  // Shows that the key is good before the reset, so that the 'sx' below can only come from the new
  // password.
  expect(await whyOut(employee)).toBe('')
  const reply = await administrator.call('xt/ygglx', 'hfmm', on(employee))
  expect(await whyOut(employee)).toBe('sx')
  expect(await login('forgetful', old)).toBe('CW')
  expect(await login('forgetful', reply.slice(2))).toMatch(/^TT/)

  // The exception: a reset of his own password leaves the administrator signed in.
  expect(await administrator.call('xt/ygglx', 'hfmm', on(administrator))).toMatch(/^cg/)
  expect(await whyOut(administrator)).toBe('')
})

test('an account goes with its sign-in, unless records name it', async () => {
  const [idle, busy] = [await hire('idle', { xm: '误录' }), await hire('busy')]
  // The request for leave is the record that keeps the account of its applicant from being
  // deleted.
  await askForLeave(busy, manager)
  await expectRefusal('sy', () => remove(busy.yhm))
  expect(await whyOut(idle)).toBe('')
  expect(await remove(idle.yhm, manager)).toBe('cg')
  expect(await whyOut(idle)).toBe('sx')
  expect(await listed('误录')).toEqual([])
})

test.each([
  ['today', 0],
  ['a later day', 3],
])('a departure on %s ends the sign-in then, and returns what waits for the person', async (_, days) => {
  // He is made a manager of the applicant's unit so that he can be asked to approve. The names
  // carry the number of days because both cases run in the same office.
  const approver = await hire(`leaving${days}`, { xm: `离职${days}`, bmjl: investment })
  const applicant = await hire(`staying${days}`)
  await askForLeave(applicant, approver)
  const returned = () => applicant.call('rs/qjglx', 'yhmspthcx', { yhm: applicant.yhm, riqi: today().slice(0, 7) })
  const day = new Date(Date.now() + days * 86_400_000)
  const sending = administrator.repeating()
  expect(await leave(approver, today(day), sending)).toBe('cg')

  // Until the day comes nothing changes: he stays signed in and the request still waits for him.
  // Then the clock is set to that day, and returnLeftBehind is called by hand.
  if (days) {
    expect(await whyOut(approver)).toBe('')
    expect(await returned()).toEqual([])
    vi.setSystemTime(day)
    returnLeftBehind(office)
  }
  expect(await whyOut(approver)).toBe('sx')
  expect(await returned()).toMatchObject([{ thyj: '审批人已离职，请重新提交' }])
  expect(await listed(`离职${days}`)).toEqual([])
  // A new departure of somebody who has left gets 'sb', as in the table of refusals above. The
  // same sending repeated gets its first answer again.
  expect(await leave(approver, today(day), sending), 'sent again').toBe('cg')
})

test('a manager who is moved no longer manages the units that he has left, but still the others', async () => {
  const [company, sales] = [unit('沐禾投资管理有限公司'), unit('销售部')]
  // He works in 投资部 and 风控合规部 and manages both, the company over them, and 产品部, where he doesn't
  // work.
  const moved = await hire('moved', { fbm: risk, bmjl: [company, investment, risk, products].join() })
  const move = async (ssbm: string) => {
    await administrator.call('xt/ygglx', 'ygbmtz', { ...on(moved), ssbm, fbm: '' })
    return (await stored(moved.yhm)).bmjl
  }
  // By moving to 风控合规部 alone he leaves just 投资部. The company is still over him, and 产品部 was never
  // among his workplaces, so both stay.
  expect(await move(risk)).toBe([company, products, risk].join())
  // 销售部 doesn't belong to that company, so 风控合规部 and the company go together, and only 产品部 is
  // left.
  expect(await move(sales)).toBe(products)
})

test('a manager, a supervisor and a leader in charge are in use', async () => {
  const [managing, supervising, leading] = [await hire('m', { bmjl: products }), await hire('s'), await hire('l')]
  await administrator.call('xt/ygglx', 'updatezgbm', { ...on(supervising), bm: risk })
  await administrator.call('xt/zgbmx', 'setzgld', { dlyhm: administrator.key, lx: 'yz', yhmstr: leading.yhm })
  // None of the three has any request to his name. The role alone makes the deletion answer 'sy'.
  for (const { yhm } of [managing, supervising, leading]) await expectRefusal('sy', () => remove(yhm))
})

describe('whoever keeps accounts, and is no administrator,', () => {
  const [itHead, general] = ['zhugeming', sample.leader.dlm].map(signIn)
  const asUnit = (who: Client, yhm: string, changes: Changes) => change(yhm, changes, who, 'updatebmyg')
  const grant = ({ yhm }: Client, ...columns: number[]) =>
    administrator.call('xt/ygglx', 'setyhmlmqx', { ...on({ yhm }), yhmstr: columns.join() })

  // The codes tell the reasons apart: 'bz' for acting on himself, 'bm' for changing who manages
  // him, 'gl' for touching an administrator. A unit's managers decide on the requests of its
  // staff, so choosing them would let a keeper pick who decides on his own. Both forms are tried,
  // that of the unit and that of the whole group.
  test.each([
    ['rename himself', 'bz', () => asUnit(manager, manager.yhm, { xm: sample.leader.xm })],
    ['put off his day of entry', 'bz', () => change(hr.yhm, { rzrq: '2030年01月01日' })],
    ['delete himself', 'bz', () => remove(hr.yhm, hr)],
    ['take on a manager beside himself', 'bm', () => add('puppet', { bmjl: investment }, manager, 'addbmyg')],
    ['make his employee one', 'bm', () => asUnit(manager, sample.employee.yhm, { bmjl: investment })],
    [
      'take on one above himself',
      'bm',
      () => add('puppet', { bmjl: unit('沐禾投资管理有限公司') }, general, 'addbmyg'),
    ],
    ['do so through the form of the whole group', 'bm', () => add('puppet', { bmjl: unit('人力资源部') })],
    ['unseat his own manager', 'bm', () => change(person('zhaohuimin').yhm, { bmjl: '' })],
    ['change the login name of an administrator', 'gl', () => change(administrator.yhm, { dlm: 'mine' })],
    ['do so in his own unit', 'gl', () => asUnit(itHead, administrator.yhm, { dlm: 'mine' })],
    ['delete an administrator', 'gl', () => remove(administrator.yhm, hr)],
    [
      'supervise units by his own hand',
      'bz',
      () => hr.call('xt/ygglx', 'updatezgbm', { yhm: hr.yhm, dlyhm: hr.key, bm: '101' }),
    ],
  ])('can’t %s', (_, code, send) => expectRefusal(code, send))

  // The other side of these rules: an administrator's account isn't closed to the keepers
  // altogether, and an administrator may rename himself.
  test('corrects an administrator’s telephone number, and an administrator his own name', async () => {
    expect(await change(administrator.yhm, { sjh: '13622222222' })).toBe('cg')
    expect(await change(administrator.yhm, { xm: '许管理' }, administrator)).toBe('cg')
  })

  test.each([Column.administrators, Column.columnDistributors])(
    'takes no dismissed holder of %i back',
    async (column) => {
      const dismissed = await hire(`dismissed${column}`)
      await grant(dismissed, column)
      await leave(dismissed)
      // The columns are granted before the departure and outlast it, so taking him back would
      // bring their power back too. That is left to an administrator.
      const takeBack = (who: Client) => who.call('xt/ygglx', 'ygzg', { yhm: dismissed.yhm, dlyhm: who.key })
      await expectRefusal('gl', () => takeBack(hr))
      expect(await takeBack(administrator)).toBe('cg')
    },
  )

  test('takes nobody back who may grant the administrators’ column', async () => {
    const granter = await hire('granter')
    // Written straight into the table: he may grant the administrators' column without holding it,
    // which must count as much as holding it.
    office.db
      .insert(columnAdministrators)
      .values({ yhm: granter.yhm, lmid: String(Column.administrators) })
      .run()
    await leave(granter)
    await expectRefusal('gl', () => hr.call('xt/ygglx', 'ygzg', { yhm: granter.yhm, dlyhm: hr.key }))
  })

  test('gives no say to an account whose password he was told, which a colleague can', async () => {
    const maker = await hire('maker')
    await grant(
      maker,
      Column.staffKeepers,
      Column.leaveLeaderSettings,
      Column.claimApproverSettings,
      Column.supervisionSettings,
      Column.columnGranters,
    )
    // The reply with the first password goes to the maker, so he could sign in as the new employee
    // himself.
    await add('made', {}, maker)
    const { yhm } = signIn('made')
    const lead = (who: Client, yhmstr = yhm) => who.call('xt/zgbmx', 'setzgld', { dlyhm: who.key, lx: 'qj', yhmstr })
    const supervise = (bm: string) => maker.call('xt/ygglx', 'updatezgbm', { dlyhm: maker.key, yhm, bm })
    async function give(column: number) {
      const lmid = String(column)
      // The administrator distributes the column first, because otherwise the maker's grant would
      // fail with 403 and never reach the check for 'zj'.
      await administrator.call('xt/ygglx', 'setlmyhmqxfp', { dlyhm: administrator.key, lmid, yhmstr: maker.yhm })
      return maker.call('xt/ygglx', 'setlmyhmqx', { dlyhm: maker.key, lmid, yhmstr: yhm })
    }

    await expectRefusal('zj', () => lead(maker))
    await expectRefusal('zj', () => maker.call('xt/zgbmx', 'setcwbxspr', { dlyhm: maker.key, yhmstr: yhm }))
    // Both work in 投资部, so there the new account would supervise its maker. The same call for
    // 风控合规部 passes below.
    await expectRefusal('zj', () => supervise(investment))
    const costSettings = [Column.costBranchSettings, Column.costReviewerSettings, Column.costClerkSettings]
    for (const column of [Column.vehicleApprovers, Column.leaveLeaderSettings, ...costSettings])
      expect(await give(column), String(column)).toBe('zj')

    // A column outside withSay decides nothing on records, so the maker may grant it even to his
    // own account.
    expect([await supervise(risk), await give(Column.birthdayBoard)]).toEqual(['cg', '1'])
    // Somebody else may name the account as a leader. From then on it stands in the set, and the
    // maker can save the list with it and add another.
    expect([await lead(hr), await lead(maker, `${yhm},${general.yhm}`)]).toEqual(['cg', 'cg'])
  })
})

describe('the administrator of a unit', () => {
  const shared = person('huangxiaolei')
  const takeOn = (changes: Changes) => add('outside', changes, manager, 'addbmyg')
  const keep = (yhm: string, changes: Changes, who = manager) => change(yhm, changes, who, 'updatebmyg')

  test('is offered his own units and their people, whomever he names', async () => {
    // The president is named in the request, but the answers go by the caller, so the manager
    // still gets only his own unit.
    const asked = { gjz: '', yhm: sample.president.yhm }
    expect(await manager.call('xt/bmglx', 'lastbmcxyhm', asked)).toMatchObject([{ bmid: investment }])
    const names = (await manager.call('xt/ygglx', 'allygcxunibmwu', asked)).map(({ xm }) => xm)
    expect(names).toEqual(expect.arrayContaining([sample.employee.xm, shared.xm]))
    expect(names).not.toContain(sample.productManager.xm)
    expect(names).not.toContain(person('fangzhiming').xm)
  })

  test('takes people on, sends them to other units, and corrects those whom he shares', async () => {
    // A whole chain with one account: taken on in his unit, then renamed and sent to another unit
    // in one form, then made a manager there by a leader who stands above that unit.
    expect(await add('own', {}, manager, 'addbmyg')).toMatch(/^cg/)
    expect(await keep(signIn('own').yhm, { dlm: 'own2', ssbm: risk })).toBe('cg')
    expect(await keep(signIn('own2').yhm, { bmjl: risk }, signIn(sample.leader.dlm)), 'below him').toBe('cg')
    // A shared employee has his main unit elsewhere, but his telephone number may be corrected
    // from here.
    expect(await keep(shared.yhm, { sjh: '13611111111' })).toBe('cg')
  })

  // These requests concern people within the caller's reach, so they pass the check of rights and
  // are refused with 'fw' for what the form asks.
  test.each([
    ['take somebody on elsewhere', () => takeOn({ fbm: risk })],
    ['take on a manager of the group', () => takeOn({ bmjl: '101' })],
    ['make his employee manager elsewhere', () => keep(sample.employee.yhm, { fbm: risk, bmjl: risk })],
    ['take a shared employee from his main unit', () => keep(shared.yhm, { ssbm: investment, fbm: products })],
    ['delete a shared employee', () => remove(shared.yhm, manager)],
    ['unseat the head of the group', () => keep(sample.president.yhm, { bmjl: '' }, signIn('simachangfeng'))],
    ['rename her login', () => keep(sample.president.yhm, { dlm: 'mine' }, signIn('simachangfeng'))],
    ['rename her', () => keep(sample.president.yhm, { xm: '某人' }, signIn('simachangfeng'))],
  ])('can’t %s', async (_, send) => {
    // Compares the accounts, the personal records, the workplaces and the managers.
    const { users, staff, staff_units, unit_managers } = contentsOf(office)
    expect(await send()).toBe('fw')
    expect(contentsOf(office)).toMatchObject({ users, staff, staff_units, unit_managers })
  })

  const ownEmployee = { yhm: sample.employee.yhm, dlyhm: manager.key }
  // Here the right itself is missing, for the person or for the operation, so the call is rejected
  // with 403 instead of answered with a code. The fields sent are valid, which leaves the right as
  // the only reason.
  test.each([
    ['read a stranger’s account', () => manager.call('xt/ygglx', 'ygyhmcx', { yhm: hr.yhm })],
    ['fetch a stranger into his unit', () => keep(hr.yhm, { fbm: investment })],
    ['delete a stranger', () => remove(hr.yhm, manager)],
    ['use the form of the whole group', () => change(sample.employee.yhm, {}, manager)],
    ['add through it', () => add('outside', {}, manager)],
    ['reset a password', () => manager.call('xt/ygglx', 'hfmm', ownEmployee)],
    ['record a departure', () => manager.call('xt/ygglx', 'yglz', { ...ownEmployee, rq: today() })],
  ])('has no right to %s', (_, send) => expect(send()).rejects.toMatchObject({ status: 403 }))
})
