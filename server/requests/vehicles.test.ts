/*
 * Takes vehicle bookings through filing, allocation, acknowledgement and return, with the clock
 * held in March 2026. The helpers file a booking and find its id in the approver's waiting list,
 * then allocate a car and a driver or acknowledge the trip. Beside the plain course, the tests
 * cover the booking window, overlapping trips, approvers acting at the same moment, and settings
 * that change while a booking runs. All share one office, whose records, drivers and the van's
 * state are restored before each test.
 */
import { and, eq } from 'drizzle-orm'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { returnLeftBehind } from '../families/road/road'
import { columnRights, records, users } from '../office/schema'
import { sample } from '../sample/organisation'
import { cars, drivers } from './vehicles.schema'

// Only Date is replaced; timers stay real, so asynchronous calls go on by themselves while the
// date stands still.
vi.useFakeTimers({ toFake: ['Date'] })
afterAll(() => void vi.useRealTimers())

const { office, signIn } = await openOffice()
const { db } = office
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)
const driver = signIn(sample.driver.dlm)
const otherDriver = signIn('maxiaojun')
const clerk = signIn(sample.clerk.dlm)

/**
 * The first two cars in catalogue order, so the van comes before the saloon on the board by car.
 */
const [van, saloon] = await employee.call('xt/clglx', 'cx', {})

/** From and to which hour of a day in March */
const hours = (from: number, to: number, day = 28) => ({
  ksrq: `2026年03月${day}日 ${from}:00`,
  jsrq: `2026年03月${day}日 ${to}:00`,
})

/**
 * Gives each booking made by ask its own purpose text, unless the test supplies one.
 */
let trips = 0
/**
 * An spr inside changes wins over the second argument, since changes are spread last.
 */
const ask = (changes: object, spr = manager) =>
  employee.call('xt/clglx', 'clsytj', {
    sqr: employee.key,
    ...hours(12, 16),
    sysm: `第${++trips}趟`,
    clyq: '商务车',
    spr: spr.yhm,
    ...changes,
  })

/**
 * Relies on the approver's waiting list putting the newest booking last. Bookings for one approver
 * must therefore be filed one at a time, or the id could belong to another.
 */
async function booked(changes: object = {}, spr = manager) {
  expect(await ask(changes, spr)).toBe('cg')
  return (await spr.call('xt/clglx', 'sprwspcx', { yhm: spr.yhm })).at(-1)!.id
}

const allocate = (id: string, car = van, sj: Pick<Client, 'yhm'> = driver, who = manager) =>
  who.call('xt/clglx', 'sptg', { id, dlyhm: who.key, cl: car.ggid, sj: sj.yhm })
const acknowledge = (id: string, who = driver) => who.call('xt/clglx', 'spydtg', { id, dlyhm: who.key })
/**
 * The order of the arguments becomes the order of the drivers, and no arguments send an empty
 * text.
 */
const setDrivers = (...people: Client[]) =>
  clerk.call('xt/clglx', 'setcljsy', { dlyhm: clerk.key, yhmstr: people.map(({ yhm }) => yhm).join() })

/** The lists of March that hold a booking */
async function places() {
  const lists = [
    ...(['yhmwspcx', 'yhmsptgcx', 'yhmspthcx', 'yhmspydcx'] as const).map((czbz) => [employee, czbz] as const),
    ...(['sprwspcx', 'sprsptgcx', 'sprspthcx', 'sprspydcx'] as const).map((czbz) => [manager, czbz] as const),
    ...(['jsywydcx', 'jsyyydcx', 'sptgcx', 'spydcx'] as const).map((czbz) => [driver, czbz] as const),
  ]
  const riqi = '2026-03'
  const rows = await Promise.all(lists.map(([who, czbz]) => who.call('xt/clglx', czbz, { yhm: who.yhm, riqi })))
  // Keeps the names of the lists that have rows, in the order given above, and drops the rest.
  return lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : []))
}

beforeEach(async () => {
  vi.setSystemTime(new Date('2026-03-27 10:20'))
  db.delete(records).run()
  // Setting drivers keeps the state of those already listed, so the rows must go first for
  // everyone to start as 可用.
  db.delete(drivers).run()
  // The van is the only car that a test puts out of service, so the others need no reset.
  db.update(cars).set({ zt: '可用' }).where(eq(cars.ggid, van.ggid)).run()
  await setDrivers(driver, otherDriver)
})

test('a booking gets a car and a driver, who acknowledges it, and stands in the lists of each state', async () => {
  const id = await booked()
  expect(await places()).toEqual(['yhmwspcx', 'sprwspcx'])
  // Run in sequence: the leader is not this booking's approver, the manager succeeds, and his
  // second try fails because the booking has already moved on to the driver.
  expect([await allocate(id, van, driver, leader), await allocate(id), await allocate(id)]).toEqual(['sb', 'cg', 'sb'])
  expect(office.counts.own(driver.yhm)).toEqual([{ lx: 'jsyxx', spcount: 1 }])
  expect(await places()).toEqual(['yhmsptgcx', 'sprsptgcx', 'jsywydcx', 'sptgcx'])
  expect([await acknowledge(id, otherDriver), await acknowledge(id)]).toEqual(['sb', 'cg'])
  expect(office.counts.own(employee.yhm)).toEqual([{ lx: 'clxx', spcount: 1 }])
  // The acknowledgement moves the booking from sprsptgcx to sprspydcx, as those two split the
  // approver's passed bookings by their present state.
  expect(await places()).toEqual(['yhmspydcx', 'sprspydcx', 'jsyyydcx', 'spydcx'])
})

test('a returned booking stays returned', async () => {
  const id = await booked()
  expect(await manager.call('xt/clglx', 'spth', { id, dlyhm: manager.key, yj: '请乘地铁' })).toBe('cg')
  expect(await allocate(id)).toBe('sb')
  expect(await places()).toEqual(['yhmspthcx', 'sprspthcx'])
})

// With today at 27 March, the window runs from the text of that day to the text of 4 April, both
// without a time. 3 April 23:59 sorts before the upper end and passes; 4 April 00:00 is longer
// than the bare day, sorts after it and gets dy7. Faults of the form itself are tested before the
// window and give sb.
test.each([
  ['yesterday', { ksrq: '2026年03月26日 23:59' }, 'dy7'],
  ['earlier today', { ksrq: '2026年03月27日 00:00' }, 'cg'],
  ['on the seventh day', { ksrq: '2026年04月03日 23:59', jsrq: '2026年04月09日 08:00' }, 'cg'],
  ['on the eighth day', { ksrq: '2026年04月04日 00:00', jsrq: '2026年04月09日 08:00' }, 'dy7'],
  ['that ends a year later', { jsrq: '2027年03月28日 16:00' }, 'sb'],
  ['of no length', hours(12, 12), 'sb'],
  ['with an approver who is none', { spr: driver.yhm }, 'sb'],
])('a trip %s', async (_, changes, reply) => {
  expect(await ask(changes)).toBe(reply)
})

test("the applicant's own manager is the first approver offered, and nobody is offered to himself", async () => {
  const offered = async (who: Client) => (await who.call('xt/clglx', 'sprcx', {})).map(({ yhm }) => yhm)
  // Only the first place is checked: holders of the approval column who don't manage the applicant
  // may follow.
  expect((await offered(employee))[0]).toBe(manager.yhm)
  expect(await offered(manager)).not.toContain(manager.yhm)
})

// The trip beside them runs from 12:00 to 16:00 on 28 March. Both comparisons are strict, so 10:00
// to 12:00 is free, as 12:00 is not before 12:00, while 10:00 to 13:00 collides. Times compare as
// text, so hours need two digits.
test.each([
  ['ends as it begins', hours(10, 12), true],
  ['begins as it ends', hours(16, 18), true],
  ['reaches into it', hours(10, 13), false],
  ['lies within it', hours(13, 14), false],
  ['lasts for days around it', { ksrq: '2026年03月27日 18:00', jsrq: '2026年04月02日 08:00' }, false],
])('beside a trip, one that %s', async (_, span, isFree) => {
  const first = await booked()
  await allocate(first)
  // An acknowledged trip must block its car and driver just as one that still awaits the driver's
  // answer.
  await acknowledge(first)
  const id = await booked(span)
  const freeCars = await manager.call('xt/clglx', 'clsprcx', { id })
  const freeDrivers = await manager.call('xt/clglx', 'jsysprcx', { id })
  expect(freeCars.some(({ ggid }) => ggid === van.ggid)).toBe(isFree)
  expect(freeDrivers.some(({ yhm }) => yhm === driver.yhm)).toBe(isFree)
  // Car and driver are both taken here, but the car is looked at first, hence clzy and not sjzy.
  expect(await allocate(id)).toBe(isFree ? 'cg' : 'clzy')
})

test.each([
  ['one car', van, otherDriver, 'clzy'],
  ['one driver', saloon, driver, 'sjzy'],
])('of two approvers who give %s to overlapping trips at the same moment, one is refused', async (_, car, sj, code) => {
  // Each day carries its own pair, 12:00 to 16:00 and 15:00 to 18:00, so pairs don't disturb each
  // other and the race is run several times.
  const days = [27, 28, 29, 30, 31]
  const pairs = []
  // Filed one after another so that booked finds the right id; only the allocations are sent
  // together.
  for (const day of days) pairs.push([await booked(hours(12, 16, day)), await booked(hours(15, 18, day), leader)])
  const replies = await Promise.all(
    pairs.map(([his, hers]) => Promise.all([allocate(his), allocate(hers, car, sj, leader)])),
  )
  // Either approver may win, so each pair of replies is sorted before the comparison.
  expect(replies.map((pair) => pair.sort())).toEqual(days.map(() => ['cg', code]))
  expect(await manager.call('xt/clglx', 'clsycx7', { lx: '1' })).toHaveLength(days.length)
  // The refused half still waits for its approver: losing the race leaves no partly allocated
  // booking.
  const stillWaiting = await employee.call('xt/clglx', 'yhmwspcx', { yhm: employee.yhm, riqi: '2026-03' })
  expect(stillWaiting).toHaveLength(days.length)
})

test('the board holds the coming trips by car or by driver, then by their start', async () => {
  await allocate(await booked({ ...hours(12, 16, 27), sysm: '过去' }))
  await allocate(await booked({ ...hours(12, 16, 31), sysm: '甲' }), van, driver)
  await allocate(await booked({ ...hours(12, 16, 29), sysm: '乙' }), saloon, driver)
  await allocate(await booked({ ...hours(12, 16, 30), sysm: '丙' }), van, otherDriver)
  await booked({ sysm: '未分配' })
  // The trip of the 27th ended before this day and drops off the board, and the unallocated one
  // never stood on it.
  vi.setSystemTime(new Date('2026-03-28 09:00'))
  const board = async (lx: '1' | '2') =>
    (await manager.call('xt/clglx', 'clsycx7', { lx })).map(({ sysm }) => sysm).join('')
  // By car, the van's trips of the 30th and 31st come before the saloon's of the 29th. By driver,
  // the first one's trips of the 29th and 31st precede the other's of the 30th.
  expect([await board('1'), await board('2')]).toEqual(['丙甲乙', '乙甲丙'])
})

test('what is out of service is given to no trip, and a repeated switch does not flip back', async () => {
  const id = await booked()
  const dlyhm = clerk.key
  for (const _ of [1, 2]) {
    expect(await clerk.call('xt/clglx', 'clszzt', { id: van.ggid, dlyhm, zt: '停用' })).toBe('cg')
    expect(await clerk.call('xt/clglx', 'jsyszzt', { yhm: driver.yhm, dlyhm, zt: '停用' })).toBe('cg')
  }
  // The reversed order moves the driver to second place, yet he stays 停用.
  await setDrivers(otherDriver, driver)
  expect(await clerk.call('xt/clglx', 'jsycx', {})).toMatchObject([{ zt: '可用' }, { yhm: driver.yhm, zt: '停用' }])
  expect(await allocate(id, van, otherDriver)).toBe('clzy')
  // Someone who is not on the drivers' list gets the same answer as a driver out of service.
  expect([await allocate(id, saloon, driver), await allocate(id, saloon, clerk)]).toEqual(['sjzy', 'sjzy'])

  // Without zt these calls switch to the other state, which brings both back into service.
  await clerk.call('xt/clglx', 'clszzt', { id: van.ggid, dlyhm })
  await clerk.call('xt/clglx', 'jsyszzt', { yhm: driver.yhm, dlyhm })
  expect(await allocate(id)).toBe('cg')
})

test('a booking keeps its car and its driver, whatever becomes of the settings', async () => {
  const id = await booked()
  await allocate(id)
  // The car can't be deleted while a booking names it.
  expect(await clerk.call('xt/clglx', 'delete', { id: van.ggid, dlyhm: clerk.key })).toBe('sy')
  expect(await setDrivers()).toBe('cg')
  expect(await clerk.call('xt/clglx', 'getcljsy', {})).toEqual([])
  // His right to answer comes from the booking that waits for him, not from the drivers' list.
  expect(await acknowledge(id)).toBe('cg')
  const used = await clerk.call('xt/clglx', 'spydcx', { riqi: '2026-03' })
  expect(used).toMatchObject([{ clmc: van.mc, jsyxm: sample.driver.xm }])
})

test('settings, board and offers are closed to outsiders; who has a booking to decide needs no column', async () => {
  const approver = signIn('yangfan')
  const id = await booked({}, approver)
  const dlyhm = driver.key
  // Wrapped in functions, so each call starts only when its own expectation is there to receive
  // the rejection.
  for (const request of [
    () => driver.call('xt/clglx', 'clszzt', { id: van.ggid, dlyhm }),
    () => driver.call('xt/clglx', 'jsyszzt', { yhm: driver.yhm, dlyhm }),
    () => driver.call('xt/clglx', 'setcljsy', { yhmstr: '', dlyhm }),
    () => driver.call('xt/clglx', 'clsycx7', { lx: '1' }),
    () => driver.call('xt/clglx', 'clsprcx', { id }),
    () => employee.call('xt/clglx', 'sptgcx', { riqi: '2026-03' }),
  ]) {
    await expect(request()).rejects.toThrow('403')
  }
  // With this right gone, the board opens only through the booking that still waits for his
  // decision.
  db.delete(columnRights)
    .where(and(eq(columnRights.yhm, approver.yhm), eq(columnRights.lmid, '1114')))
    .run()
  // The reply is empty but not refused: his booking has no car yet, and the board shows allocated
  // trips only.
  expect(await approver.call('xt/clglx', 'clsycx7', { lx: '1' })).toEqual([])
  expect(await allocate(id, van, driver, approver)).toBe('cg')
})

test('a booking whose driver leaves before he has answered comes back to its approver, and frees its car', async () => {
  const leaving = signIn('renhao')
  await setDrivers(driver, leaving)
  await allocate(await booked(), van, leaving)
  db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, leaving.yhm)).run()
  // Called by hand, since the leaving date alone moves no booking.
  returnLeftBehind(office)
  const returned = await employee.call('xt/clglx', 'yhmwspcx', { yhm: employee.yhm, riqi: '2026-03' })
  // Back with the approver, the booking shows neither car nor driver. The applicant's detour is
  // empty; the explanation appears in the approver's list.
  expect(returned).toMatchObject([{ clmc: '', jsyxm: '', thyy: '', detour: '' }])
  expect(await manager.call('xt/clglx', 'sprwspcx', { yhm: manager.yhm })).toMatchObject([
    { detour: '司机已离职，请重新派车' },
  ])
  // The one who left is filtered out when the list is read, without the drivers being set again.
  expect(await clerk.call('xt/clglx', 'getcljsy', {})).toMatchObject([{ yhm: driver.yhm }])
  // A second booking for the same hours gets the same van, which shows that the returned one no
  // longer holds it.
  expect(await allocate(await booked())).toBe('cg')
})
