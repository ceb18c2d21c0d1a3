/*
 * Checks when and where a clock-in is accepted, and what is stored of it. Before each case the
 * table is emptied and the clock set to a Monday at 08:00, so the morning slot is open and no
 * earlier clock-in gets in the way. An accepted clock-in replies with its time, a refused one with
 * a short code, and many cases need nothing more than this reply.
 */
import { beforeEach, expect, test } from 'vitest'
import { clockIn, fromOffice, headOffice, setClock } from '../../tests/clocking'
import { openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'
import { clockInRecords } from './schema'

const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const colleague = signIn('zhangwei')
const hr = signIn(sample.hr.dlm)
const customer = signIn(sample.customer.dlm)

const monday = '2026-03-09'
/**
 * Answers for the current day of the clock, so moving the date also changes what it finds.
 */
const stored = () => employee.call('rs/kqqdx', 'getkqbyyhm', { yhm: employee.yhm })

beforeEach(() => {
  office.db.delete(clockInRecords).run()
  setClock(`${monday} 08:00:00`)
})

// Lateness goes by whole minutes: 08:30:59 is on time, 08:31:00 is late. The morning slot ends at
// 12:00 but is taken until 12:09:59.
test.each([
  ['sw', '00:00:00', '上班', '上班'],
  ['sw', '08:30:59', '上班', '上班'],
  ['sw', '08:31:00', '上班', '迟到-上午上班'],
  ['sw', '12:09:59', '上班', '迟到-上午上班'],
  ['zw', '12:40:00', '上班', '上班'],
  ['zw', '13:30:59', '上班', '上班'],
  ['zw', '13:31:00', '上班', '迟到-下午上班'],
  ['xw', '17:30:00', '下班', '下班'],
  ['xw', '23:59:59', '下班', '下班'],
] as const)('%s at %s is stored as %s, %s, whatever the phone says', async (lx, time, gzsx, qtgz) => {
  setClock(`${monday} ${time}`)
  // 100 m away is still at the office. The note and place sent along are false, and neither may be
  // stored.
  const point = fromOffice(100)
  expect(await clockIn(employee, lx, { qtgz: '准时', wz: '总裁办', ...point })).toBe(`${monday} ${time}`)
  // Names come from the office's own position, while the coordinates stay those of the phone.
  const place = { wz: headOffice.mc, dz: headOffice.dz }
  expect(await stored()).toEqual([{ lx, rqsjstr: `${monday} ${time}`, gzsx, qtgz, ...place, ...point }])
})

// Ten minutes after its end a slot is closed for good: at 12:10 for the morning, at 17:40 for
// midday. After midnight an evening clock-in belongs to the new day, whose evening hasn't begun.
// The 8th is a Sunday.
test.each([
  ['sw', `${monday} 12:10:00`, 'yjs'],
  ['zw', `${monday} 12:39:59`, 'wks'],
  ['zw', `${monday} 17:40:00`, 'yjs'],
  ['xw', `${monday} 17:29:59`, 'wks'],
  ['xw', '2026-03-10 00:00:00', 'wks'],
  ['sw', '2026-03-08 08:00:00', 'fkqr'],
] as const)('%s at %s is refused with %s', async (lx, time, code) => {
  setClock(time)
  expect(await clockIn(employee, lx)).toBe(code)
  expect(await clockIn(employee, lx, { gzsx: '公出' }), 'in the field').toBe(code)
  expect(await stored()).toEqual([])
})

/**
 * The place visited lies 5000 m north of the office, so 5220 in the cases below means 220 m from
 * it.
 */
const faraway = fromOffice(5000)
const customers = { dzjd: faraway.jd, dzwd: faraway.wd, gzsx: '公出', qtgz: '拜访客户' } as const

test.each([
  ['550 m north of the office', fromOffice(550), monday],
  ['550 m east of it', fromOffice(0, 550), monday],
  ['560 m south of it', fromOffice(-560), 'fww'],
  ['560 m west of it', fromOffice(0, -560), 'fww'],
  ['at a common position that the phone made up', { ...faraway, dzjd: faraway.jd, dzwd: faraway.wd }, 'fww'],
  ['in the field, 220 m from the place', { ...customers, ...fromOffice(5220) }, monday],
  ['in the field, 225 m from it', { ...customers, ...fromOffice(5225) }, 'fww'],
  ['in the field without a note', { ...customers, ...faraway, qtgz: '' }, 'sb'],
  ['in the field without a place', { ...customers, ...faraway, wz: '', dz: ' ' }, 'sb'],
])('a clock-in %s', async (_, changes, reply) => {
  // Ten characters are the date of an accepted clock-in; a code is shorter and stays whole.
  expect((await clockIn(employee, 'sw', changes)).slice(0, 10)).toBe(reply)
})

test.each(['拜访客户', '迟到-拜访客户'])('the note %s of a late field clock-in is marked once', async (qtgz) => {
  setClock(`${monday} 09:00:00`)
  await clockIn(employee, 'sw', { ...customers, ...faraway, qtgz, wz: '远航贸易' })
  expect(await stored()).toMatchObject([{ gzsx: '公出', qtgz: '迟到-拜访客户', wz: '远航贸易' }])
})

test('a day holds one clock-in per slot, and the next day begins without any', async () => {
  const replies = await Promise.all([1, 2, 3].map(() => clockIn(employee, 'sw')))
  // Of three sent at once one is stored. Sorting puts it first, since digits come before letters.
  expect(replies.sort()).toEqual([`${monday} 08:00:00`, 'ydk', 'ydk'])
  setClock(`${monday} 15:00:00`)
  // The slot is long over, yet the reply is still ydk, which tells the employee that his clock-in
  // is there.
  expect(await clockIn(employee, 'sw'), 'repeated long after').toBe('ydk')

  setClock('2026-03-10 00:00:00')
  expect(await stored()).toEqual([])
  expect(await employee.call('rs/kqqdx', 'gettime', {})).toBe('00:00:00')
  expect(await clockIn(employee, 'sw')).toBe('2026-03-10 00:00:00')
})

test('nobody clocks in for another, and only who holds the query sees another’s clock-ins', async () => {
  // Even HR, who may look up others' clock-ins, can't make one for them.
  await expect(clockIn(hr, 'sw', { yhm: employee.yhm })).rejects.toMatchObject({ status: 403 })
  await expect(clockIn(customer, 'sw')).rejects.toMatchObject({ status: 403 })
  // An impossible latitude fails the check of the form with status 400, before any rule about
  // clock-ins.
  await expect(clockIn(employee, 'sw', { wd: '390.2459' })).rejects.toMatchObject({ status: 400 })

  await clockIn(employee, 'sw')
  const hers = { yhm: employee.yhm, riqi: monday }
  expect(await hr.call('rs/kqqdx', 'getkqbyyhmriqi', hers)).toHaveLength(1)
  for (const czbz of ['getkqbyyhm', 'getkqbyyhmriqi'] as const) {
    await expect(colleague.call('rs/kqqdx', czbz, hers)).rejects.toMatchObject({ status: 403 })
  }
})
