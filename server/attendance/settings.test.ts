/*
 * Tests the attendance settings through the calls a client makes: the days of a month, the working
 * times of units, categories with their responsible employees, and common positions. One office is
 * opened at the top and shared, so whatever a test stores is still there for the next. Changes are
 * made as hr; the employee feels their effect, and in the last test is refused when he tries them
 * himself.
 */
import { expect, test } from 'vitest'
import { clockIn, fromOffice, headOffice, setClock } from '../../tests/clocking'
import { contentsOf, openOffice } from '../../tests/office'
import { defaultTimes } from '../../wire/attendance/times'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const hr = signIn(sample.hr.dlm)

test('a month counts from Monday to Friday until it is set, be it to no day at all', async () => {
  const tj1 = '2028-02'
  const days = async () => (await hr.call('rs/kqqdx', 'getkqts', { tj1 })).map(({ riqixs }) => riqixs)
  const check = (day: string) => employee.call('rs/kqqdx', 'pdsftskq', { riqi: `${tj1}-${day}` })
  // February 2028 has 29 days and begins on a Tuesday: four full weeks give 20 working days, and
  // Tuesday the 29th makes 21. The 4th is a Friday, the 5th a Saturday.
  expect(await days()).toHaveLength(21)
  expect([await check('04'), await check('05')]).toEqual(['ok', 'no'])

  // Full-width commas, a wrong order and a repeated day are all accepted; the list comes back
  // sorted, with the 5th once.
  expect(await hr.call('rs/kqqdx', 'setkqts', { tj1, tj2: '29，05，05' })).toBe('cg')
  // This February has no 30th. The whole list is refused, so the 1st is not stored either and the
  // earlier days stay.
  expect(await hr.call('rs/kqqdx', 'setkqts', { tj1, tj2: '01，30' })).toBe('sb')
  expect(await days()).toEqual(['2028-02-05', '2028-02-29'])
  expect([await check('04'), await check('05')]).toEqual(['no', 'ok'])

  // An empty list is a setting of its own and does not bring the default of Monday to Friday back.
  await hr.call('rs/kqqdx', 'setkqts', { tj1, tj2: '' })
  expect(await days()).toEqual([])
})

test('a company’s times hold in its departments, with the default for each that it leaves empty', async () => {
  const { bmid } = (await hr.call('xt/bmglx', 'ejbmcxuni', {})).find(({ bmmc }) => bmmc === '沐禾投资管理有限公司')!
  const times = { swsj8: '09:00', swsj12: '', zwsj12: '', xwsj13: '', xwsj17: '18:00' }
  const save = (changes = {}) =>
    hr.call('xt/bmglx', 'updatekqsj', { bmid, ...times, kqlbid: 0, yhm: hr.key, ...changes })
  expect(await save()).toBe('cg')
  // The times must rise through the day, and equal ones are refused too: an xwsj13 of 18:00 meets
  // the xwsj17 of 18:00. Empty fields do not switch the check off, as swsj8 at 12:00 fails
  // although swsj12 is empty.
  for (const wrong of [{ swsj8: '12:00' }, { swsj12: '12:41' }, { zwsj12: '13:01' }, { xwsj13: '18:00' }]) {
    expect(await save(wrong), JSON.stringify(wrong)).toBe('sb')
  }
  for (const unknown of [{ kqlbid: 99 }, { bmid: 9999 }]) expect(await save(unknown)).toBe('sb')

  const timesOf = ({ yhm }: { yhm: string }) => hr.call('rs/kqqdx', 'getuserbyyhm', { yhm })
  // The two saved times reach the employee through his company; the three left empty are filled
  // from the defaults.
  expect(await timesOf(employee)).toEqual([{ ...defaultTimes, swsj8: '09:00', xwsj17: '18:00' }])
  // The change stays within that company, so hr still begins at 08:30.
  expect(await timesOf(hr)).toMatchObject([{ swsj8: '08:30' }])
})

test('a category keeps its responsible employees in their order, and stays while a unit has it', async () => {
  const form = { mc: '夜班', sx: 0, fzr: `${employee.yhm},${hr.yhm}`, dlyhm: hr.key }
  const add = (changes = {}) => hr.call('rs/kqqdx', 'lbadd', { ...form, ggid: '', ...changes })
  // Nobody at all, a customer, and a list with one unknown id among good ones: one bad entry
  // spoils the whole list.
  for (const fzr of ['', sample.customer.yhm, `${hr.yhm},999999`]) expect(await add({ fzr })).toBe('sb')
  // Two characters of result code precede the new ggid, which the rest of the test needs.
  const ggid = (await add()).slice(2)
  expect(await add()).toBe('cm')
  expect((await hr.call('rs/kqqdx', 'lbcxfzr', {}))[0]).toMatchObject({ ggid, fzr: form.fzr, xm: '王芳、孙丽华' })
  // An update replaces the list of responsible employees instead of adding to it.
  await hr.call('rs/kqqdx', 'lbupdate', { ...form, ggid, fzr: hr.yhm })
  expect(await hr.call('rs/kqqdx', 'getlbfzr', { ggid })).toEqual([{ yhm: hr.yhm, xm: '孙丽华', bmmc: '人力资源部' }])

  const [unit] = await hr.call('xt/bmglx', 'ejbmcxuni', {})
  // Gives the unit a category first and then tries to delete the tested one, so the outcome
  // depends on whether the unit still holds it. A kqlbid of '0' takes the category away.
  const removeAfterGiving = async (kqlbid: string) => {
    await hr.call('xt/bmglx', 'updatekqsj', { ...unit, kqlbid, yhm: hr.key })
    return hr.call('rs/kqqdx', 'lbdelete', { ggid, dlyhm: hr.key })
  }
  expect(await removeAfterGiving(ggid)).toBe('sy')
  expect(await removeAfterGiving('0')).toBe('cg')
})

test('a common position stands once, and takes clock-ins until it is deleted', async () => {
  const depot = { mc: '仓库', dz: '', ...fromOffice(9000) }
  const add = (place: typeof depot) => hr.call('rs/kqqdx', 'setcydz', place)
  // Another name at the same point clashes, and on the next line the same name and address at a
  // point slightly off.
  expect(await add({ ...headOffice, mc: '总部' })).toBe('cm')
  expect(await add({ ...headOffice, ...fromOffice(10) })).toBe('cm')
  expect(await add(depot)).toBe('cg')

  setClock('2026-03-09 08:00:00')
  // The place named and the position of the phone are the same point here, so distance cannot be
  // the reason for a refusal.
  const there = { dzjd: depot.jd, dzwd: depot.wd, jd: depot.jd, wd: depot.wd }
  expect(await clockIn(employee, 'sw', there)).toBe('2026-03-09 08:00:00')
  const { id, dzmc } = (await employee.call('rs/kqqdx', 'getcydz', {})).at(-1)!
  expect(dzmc).toBe('仓库')
  expect(await hr.call('rs/kqqdx', 'deletecydz', { id, dlyhm: hr.key })).toBe('cg')
  // The same point is refused once the position is gone. hr clocks in this time, because the
  // employee already has his morning entry for that day.
  expect(await clockIn(hr, 'sw', there)).toBe('fww')
})

test('an employee changes none of it', async () => {
  const before = contentsOf(office)
  const [unit] = await hr.call('xt/bmglx', 'ejbmcxuni', {})
  const dlyhm = employee.key
  // allSettled lets all five attempts run to their end, where Promise.all would stop at the first
  // rejection.
  const attempts = await Promise.allSettled([
    employee.call('rs/kqqdx', 'setkqts', { tj1: '2026-03', tj2: '' }),
    employee.call('rs/kqqdx', 'setcydz', { mc: '我家', dz: '', ...fromOffice(20_000) }),
    employee.call('rs/kqqdx', 'deletecydz', { id: 1, dlyhm }),
    employee.call('rs/kqqdx', 'lbdelete', { ggid: 2, dlyhm }),
    employee.call('xt/bmglx', 'updatekqsj', { ...unit, swsj8: '11:00', yhm: dlyhm }),
  ])
  for (const attempt of attempts) expect(attempt).toMatchObject({ reason: { status: 403 } })
  // The status alone would not show whether something was written before the refusal, so the
  // contents are compared as well.
  expect(contentsOf(office)).toEqual(before)
})
