/*
 * Runs the leave operations of 'rs/qjglx' from submission to decision, as an employee, a manager,
 * a leader in charge and a cashier who has no part in the request. The small helpers below build
 * the calls, and `leave` is a valid form from which each test departs by a few fields. The tests
 * share one office that is not emptied between them. The first test therefore counts exact totals,
 * while later ones take the newest waiting request or compare a list before and after.
 */
import { expect, test } from 'vitest'
import { openOffice } from '../../tests/office'
import { remove, store } from '../../tests/pictures'
import { today } from '../office/time'
import { person, sample } from '../sample/organisation'

const { signIn, office } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)
const stranger = signIn(sample.cashier.dlm)

/**
 * The month in which the sample leave begins, under which the monthly lists are asked for it.
 */
const riqi = '2026-03'
/**
 * The leave runs over the end of a month, so the tests can show that it is listed under its first
 * day's month and not under April. From 30 March 08:00 to 1 April 17:00 is 2 days and 9 hours, so
 * 2 days fit.
 */
const leave = {
  ksrq: '2026年03月30日 08:00',
  jsrq: '2026年04月01日 17:00',
  qjts: '2',
  qjxs: '0',
  qjlx: '事假' as const,
  qjsm: '回家探亲',
  bjfj: '',
  splx: '0' as const,
  splxmc: '->经理',
  spr: manager.yhm,
  zgspr: 0,
}

/**
 * Keeps the field names of the sample but loosens their values, so that a test can send what the
 * operation should refuse.
 */
type Form = { [K in keyof typeof leave]: string | number }
/**
 * The changes are spread last and so override the sample. The approver remains `manager` unless a
 * test changes it, whoever is asking.
 */
const ask = (changes: Partial<Form> = {}, who = employee) =>
  who.call('rs/qjglx', 'qjtj', { sqr: who.key, ...leave, ...(changes as object) })
const own = (czbz: 'yhmwspcx' | 'yhmsptgcx' | 'yhmspthcx', month = riqi) =>
  employee.call('rs/qjglx', czbz, { yhm: employee.yhm, riqi: month })
const waiting = (who = manager) => who.call('rs/qjglx', 'sprwspcx', { yhm: who.yhm })
const pass = (id: string, who = manager) => who.call('rs/qjglx', 'sptg', { id, dlyhm: who.key })
const sendBack = (id: string, yj: string, who = manager) => who.call('rs/qjglx', 'spth', { id, yj, dlyhm: who.key })
/**
 * An `lx` for which the answer has no row counts as 0.
 */
const count = async (czbz: 'dspcountcx' | 'dspyhmcountcx', lx: string, who = employee) =>
  (await who.call('xt/ygglx', czbz, { yhm: who.yhm })).find((row) => row.lx === lx)?.spcount ?? 0

test('a request waits for the chosen manager, who passes it, and its result counts until it is looked at', async () => {
  expect(await ask()).toBe('cg')
  const [request] = await waiting()
  expect(request).toMatchObject({ sqrxm: sample.employee.xm, qjsm: '回家探亲', spzt: '待审批' })
  expect(await own('yhmwspcx')).toHaveLength(1)
  expect(await own('yhmwspcx', today().slice(0, 7)), 'listed also in the month in which it was filed').toHaveLength(1)
  expect(await own('yhmwspcx', '2026-04')).toEqual([])
  expect(await count('dspcountcx', 'qjsp', manager)).toBe(1)

  expect(await pass(request.id)).toBe('cg')
  expect(await waiting()).toEqual([])
  expect(await count('dspcountcx', 'qjsp', manager)).toBe(0)
  expect(await manager.call('rs/qjglx', 'sprsptgcx', { yhm: manager.yhm, riqi })).toMatchObject([{ id: request.id }])

  // The count falls only when a list that shows the result is read. The returned list and the
  // April list are both read first to prove that neither uses it up.
  expect(await count('dspyhmcountcx', 'qjxx')).toBe(1)
  expect(await own('yhmspthcx')).toEqual([])
  expect(await count('dspyhmcountcx', 'qjxx'), 'the returned list does not show it').toBe(1)
  const passed = { id: request.id, sprxm: sample.manager.xm, spzt: '已通过' }
  expect(await own('yhmsptgcx', '2026-04'), 'another month neither shows it nor uses it up').toEqual([])
  expect(await count('dspyhmcountcx', 'qjxx')).toBe(1)
  expect(await own('yhmsptgcx')).toMatchObject([passed])
  expect(await count('dspyhmcountcx', 'qjxx')).toBe(0)
})

test('a returned request carries its advice back', async () => {
  await ask({ splx: '1', splxmc: '->主管领导', spr: 0, zgspr: leader.yhm })
  const [{ id }] = await waiting(leader)
  expect(await sendBack(id, '请先完成交接。', leader)).toBe('cg')
  expect(await own('yhmspthcx')).toMatchObject([{ id, thyj: '请先完成交接。', spzt: '已退回' }])
})

test('only the person whose turn it is decides, and only once', async () => {
  await ask()
  const [{ id }] = await waiting()
  expect(await pass(id, stranger)).toBe('sb')
  expect(await pass(id, employee)).toBe('sb')
  // Three decisions are sent at once. Whichever comes first moves the request on, and the other
  // two must find it already decided.
  const answers = await Promise.all([pass(id), sendBack(id, '不同意'), pass(id)])
  expect(answers.filter((answer) => answer === 'cg')).toHaveLength(1)
  expect(await pass('999999')).toBe('sb')
  // The pattern fits passing and returning alike, and `fields` narrows the count to this request.
  // A line written for one of the refused attempts on it would raise the count above 1.
  const log = office.db.$client.prepare(`select count(*) n from operation_log where cz like '%请假申请' and fields = ?`)
  expect(log.get(JSON.stringify({ id })), 'a refused decision leaves no line').toEqual({ n: 1 })
})

// These forms are well formed, so they are answered with 'sb' instead of an error status. 07:59 is
// one minute before the start at 08:00, and 3.5 days exceed the 2 days and 9 hours between the
// sample's dates. With `splx` '1' the approver is read from `zgspr`, where a manager is not
// accepted.
test.for<[string, Partial<Form>]>([
  ['an approver who manages another unit', { spr: stranger.yhm }],
  ['the applicant as approver', { spr: employee.yhm }],
  ['no approver', { spr: 0 }],
  ['a manager on the way to a leader in charge', { splx: '1', zgspr: manager.yhm }],
  ['a picture that was never stored', { qjlx: '病假', bjfj: 'a.jpg' }],
  ['an end before the start', { jsrq: '2026年03月30日 07:59' }],
  ['dates that were left untouched', { qjts: '0', qjxs: '3', jsrq: leave.ksrq }],
  ['more days than lie between its dates', { qjts: '3.5' }],
  ['an end on which the year’s wheel slipped', { jsrq: '2050年04月01日 17:00' }],
  ['no time at all', { qjts: '0', qjxs: '0.0' }],
])('refuses %s', async ([, changes]) => {
  // Compared with the state before, because other tests share this office and may have left
  // requests waiting.
  const before = await own('yhmwspcx')
  expect(await ask(changes)).toBe('sb')
  expect(await own('yhmwspcx')).toEqual(before)
})

test.for<Partial<Form>>([{ ksrq: '2026年02月31日 08:00' }, { qjts: '..' }, { qjxs: '1.2.3' }, { qjsm: ' \u3000' }])(
  'turns %o away',
  (changes) => expect(ask(changes)).rejects.toMatchObject({ status: 400 }),
)

test('a sick note can be added where there is none, and stays once the leave is decided', async () => {
  const [first, second] = [await store(employee, 'qjfj'), await store(employee, 'qjfj')]
  await ask({ qjlx: '病假' })
  // The newest request stands last in the waiting list.
  const { id } = (await waiting()).at(-1)!
  const add = (bjfj: string, who = employee) => who.call('rs/qjglx', 'qjtjfj', { sqr: who.key, id, bjfj })
  // Passed before a note is added, so the calls below meet a request that has been decided.
  await pass(id)
  expect(await add(await store(stranger, 'qjfj'), stranger)).toBe('sb')
  // The same addition made twice through `adding` is answered 'cg' both times, although the note
  // is already there by then. A new call with another picture gets 'sb', since a decided request
  // keeps the note it has.
  const adding = employee.repeating()
  expect([await add(first, adding), await add(first, adding), await add(second)]).toEqual(['cg', 'cg', 'sb'])
  // Deleting the picture itself must not become a way round that rule.
  const deletion = { czbz: 'deletefj', mlstr: 'qjfj', yhm: employee.yhm, imagePath: first }
  expect((await remove(employee, 'uploadfileggx', deletion)).status).toBe(403)
})

test('the query finds passed requests by any part of a name, for holders of its column', async () => {
  // Two requests in the same month, of which just the later is passed, so a query that also showed
  // waiting ones would find two.
  await ask({ ksrq: '2026年05月06日 08:00', jsrq: '2026年05月06日 17:00', qjts: '1' })
  await ask({ ksrq: '2026年05月07日 08:00', jsrq: '2026年05月07日 17:00', qjts: '1' })
  await pass((await waiting()).at(-1)!.id)
  const administrator = signIn(sample.administrator.dlm)
  const find = (xm: string) => administrator.call('rs/qjglx', 'xmsptgcx', { xm, riqi: '2026-05' })
  expect(await find('')).toHaveLength(1)
  // Without its first character the name is matched from the middle.
  expect(await find(sample.employee.xm.slice(1))).toHaveLength(1)
  // The percent sign is searched for as a character and not as a wildcard, which would have
  // matched everybody.
  expect(await find('%')).toEqual([])
  await expect(employee.call('rs/qjglx', 'xmsptgcx', { xm: '', riqi })).rejects.toMatchObject({ status: 403 })
})

test('nobody reads the lists of another', async () => {
  const { yhm } = employee
  await expect(stranger.call('rs/qjglx', 'yhmwspcx', { yhm, riqi })).rejects.toMatchObject({ status: 403 })
  // A customer can sign in too, but may not file leave.
  const customer = signIn(person('yuanhang').dlm)
  await expect(ask({}, customer)).rejects.toMatchObject({ status: 403 })
})
