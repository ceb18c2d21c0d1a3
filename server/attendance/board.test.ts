/*
 * Plays days of March 2026 through the attendance board, setting the clock before requests because
 * a slot counts as missing only once it is over. The tests share one office and its database, and
 * mostly keep apart by using different days or people. Their order matters: the leave test
 * replaces the attendance days of March for the rest of the run, so the tests that use 2 to 5
 * March must come before it.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { clockIn, explain, setClock } from '../../tests/clocking'
import { type Client, openOffice } from '../../tests/office'
import { staff } from '../families/people/staff.schema'
import { users } from '../office/schema'
import { person, sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const colleague = signIn('zhangwei')
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)
const hr = signIn(sample.hr.dlm)

/**
 * Finds one person's row on the board, or undefined if he isn't listed. The colleague asks, as the
 * list is open to staff.
 */
async function missing(riqi: string, { yhm }: { yhm: string }) {
  return (await colleague.call('rs/kqqdx', 'wdkcx', { riqi })).find((row) => row.yhm === yhm)
}
const waiting = (who: Client) => who.call('rs/kqqdx', 'bqsprwspcx', { yhm: who.yhm })
/**
 * Takes the last request in the list and fails if none is waiting. The result holds the arguments
 * that a decision on it needs.
 */
const newest = async (who: Client) => ({ id: (await waiting(who)).at(-1)!.id, dlyhm: who.key })

test('a clock-in is missing once its slot is over', async () => {
  const riqi = '2026-03-02'
  setClock(`${riqi} 08:00:00`)
  await clockIn(employee, 'sw')
  const counts = async (time: string) => {
    setClock(time)
    return [(await missing(riqi, employee))?.countx, (await missing(riqi, colleague))?.countx]
  }
  // The employee has only the morning clock-in, the colleague none. The morning is over at 12:00,
  // the midday slot at 17:30 and the last one at midnight, so her count runs 0, 0, 0, 1, 2 and his
  // 0, 1, 1, 2, 3.
  expect(await counts(`${riqi} 11:59:59`)).toEqual([undefined, undefined])
  expect(await counts(`${riqi} 12:00:00`)).toEqual([undefined, 1])
  expect(await counts(`${riqi} 17:29:59`)).toEqual([undefined, 1])
  expect(await counts(`${riqi} 23:59:59`)).toEqual([1, 2])
  expect(await counts('2026-03-03 00:00:00')).toEqual([2, 3])
  // dkbz is 1 for somebody who clocked in at least once that day, and 0 for somebody who never
  // did.
  expect(await missing(riqi, employee)).toMatchObject({ xm: sample.employee.xm, bmmc: '投资部', dkbz: 1 })
  expect(await missing(riqi, colleague)).toMatchObject({ dkbz: 0 })
  expect(await colleague.call('rs/kqqdx', 'ydkcx', { riqi, yhm: employee.yhm })).toEqual([
    { gzsx: '上班', sj: '08:00' },
  ])
})

test('nobody is missing who did not have to clock in that day', async () => {
  setClock('2026-03-20 08:00:00')
  const [newcomer, leaver] = [person('xieting'), person('renhao')]
  // The two dates are stored in different forms, this one in Chinese and the departure below in
  // ISO. Both take effect on the 4th itself: the newcomer counts from that day, the leaver no
  // longer does.
  office.db.update(staff).set({ rzsj: '2026年03月04日' }).where(eq(staff.yhm, newcomer.yhm)).run()
  office.db.update(users).set({ lgrq: '2026-03-04' }).where(eq(users.yhm, leaver.yhm)).run()
  const listed = async (riqi: string) => {
    // The leader doesn't clock in on these days either, and still must not be listed.
    const rows = await Promise.all([newcomer, leaver, leader].map((who) => missing(riqi, who)))
    return rows.flatMap((row) => row?.xm ?? [])
  }
  expect(await listed('2026-03-03')).toEqual([leaver.xm])
  expect(await listed('2026-03-04')).toEqual([newcomer.xm])
  // The 8th is a Sunday, and on the 23rd no slot is over yet, as the clock stands at the 20th.
  for (const riqi of ['2026-03-08', '2026-03-23']) expect(await hr.call('rs/kqqdx', 'wdkcx', { riqi })).toEqual([])

  const administrator = signIn(sample.administrator.dlm)
  // The return takes the date of the clock, so it is set to the 11th for this call and then
  // forward again, to when the slots of all four days are over.
  setClock('2026-03-11 08:00:00')
  expect(await administrator.call('xt/ygglx', 'ygzg', { yhm: leaver.yhm, dlyhm: administrator.key })).toBe('cg')
  setClock('2026-03-20 08:00:00')
  const around = await Promise.all(['03', '04', '10', '11'].map((day) => missing(`2026-03-${day}`, leaver)))
  expect(around.map(Boolean), 'between his departure and his return').toEqual([true, false, false, true])
})

test('late clock-ins and those in the field are listed, and one that is both in both lists', async () => {
  const riqi = '2026-03-05'
  setClock(`${riqi} 08:30:00`)
  // At 08:30 he is on time. His note begins with the late mark, yet he must stay off the late
  // list, which goes by the stored flag and not by the text.
  await clockIn(manager, 'sw', { gzsx: '其它', qtgz: '迟到-写错了' })
  await clockIn(hr, 'sw')
  // One minute past 08:30 makes the next two late. The colleague is also in the field, so he
  // appears in both lists.
  setClock(`${riqi} 08:31:20`)
  await clockIn(employee, 'sw')
  await clockIn(colleague, 'sw', { gzsx: '公出', qtgz: '路演' })

  expect(await employee.call('rs/kqqdx', 'qbdkcx', { riqi })).toHaveLength(4)
  expect(await employee.call('rs/kqqdx', 'cddkcx', { riqi })).toMatchObject([
    { yhm: employee.yhm, qtgz: '迟到-上午上班', sj: '08:31' },
    { yhm: colleague.yhm, qtgz: '迟到-路演' },
  ])
  const inTheField = await employee.call('rs/kqqdx', 'qtdkcx', { riqi })
  expect(inTheField).toMatchObject([{ gzsx: '其它' }, { gzsx: '公出' }])
  // Rows of the field list come without their notes, which may say more than colleagues should
  // learn.
  expect(JSON.stringify(inTheField)).not.toContain('写错了')
})

test('passed leave shows beside who is missing, and colleagues learn nothing of anybody else', async () => {
  setClock('2026-03-20 08:00:00')
  // Makes Saturday the 7th an attendance day, because leave is shown only for somebody missing on
  // that day, and the leave asked for below falls on it.
  await hr.call('rs/kqqdx', 'setkqts', { tj1: '2026-03', tj2: '06，07，09，10，11，12，13' })
  const leaveOn = (riqi: string) => colleague.call('rs/kqqdx', 'wdkqjcx', { riqi, yhm: employee.yhm })
  await askForLeave(employee, manager)
  // The request is still waiting for the manager, and only passed leave is shown.
  expect(await leaveOn('2026-03-07')).toEqual([])
  const [{ id }] = await manager.call('rs/qjglx', 'sprwspcx', { yhm: manager.yhm })
  await manager.call('rs/qjglx', 'sptg', { id, dlyhm: manager.key })

  expect(await leaveOn('2026-03-07')).toEqual([
    { qjlx: '事假', ksrq: '2026年03月07日 18:00', jsrq: '2026年03月07日 21:00' },
  ])
  // She is missing on these days too, so the question is allowed and merely finds no leave.
  for (const riqi of ['2026-03-06', '2026-03-09']) expect(await leaveOn(riqi)).toEqual([])
  // The 8th is no attendance day, so nobody is missing and the question itself is refused.
  await expect(leaveOn('2026-03-08')).rejects.toMatchObject({ status: 403 })
  const customer = signIn(sample.customer.dlm)
  const hers = { riqi: '2026-03-07', yhm: employee.yhm }
  await expect(customer.call('rs/kqqdx', 'wdkqjcx', hers)).rejects.toMatchObject({ status: 403 })
})

test('an explanation makes up for its span once both levels have passed it, also one named backwards', async () => {
  setClock('2026-03-20 08:00:00')
  const days = ['09', '10', '11', '12', '13'].map((day) => `2026-03-${day}`)
  // Somebody with nothing missing has no row, which counts as 0 here.
  const counts = () => Promise.all(days.map(async (day) => (await missing(day, employee))?.countx ?? 0))
  // The span is sent as starting on the 12th and ending on the 10th. Each slot choice stays with
  // its own date when the ends are swapped: midday and evening with the 10th, morning with the
  // 12th.
  const backwards = { jsrq: days[1], lx: '上班补签', lx1: '中午补签+下班补签' } as const
  const sending = employee.repeating()
  for (const _ of ['sent', 'sent again']) expect(await explain(sending, manager, days[3], backwards)).toBe('cg')
  // One row, although the request was sent twice.
  expect(await waiting(manager)).toMatchObject([{ ksrq: days[1], sp: '0', spr2: '0', splx: '->经理->主管领导' }])

  // The manager can't finish the request by himself; he has to pass it on and name the leader.
  expect(await manager.call('rs/kqqdx', 'bqsptg', await newest(manager)), 'the manager alone').toBe('sb')
  expect(await manager.call('rs/kqqdx', 'bqsptg1', { ...(await newest(manager)), spr: leader.yhm })).toBe('cg')
  expect(await waiting(leader)).toMatchObject([{ sp: '1', spzt: '已通过', spr2: leader.yhm, sp2zt: '待审批' }])
  expect(await counts()).toEqual([3, 3, 3, 3, 3])
  expect(await leader.call('rs/kqqdx', 'bqsptg', await newest(leader))).toBe('cg')
  // Of three missing slots each, the 10th loses two and keeps 1, the 11th loses all, and the 12th
  // loses its morning and keeps 2. The 9th and 13th lie outside the span.
  expect(await counts()).toEqual([3, 1, 0, 2, 3])
})

test('an explanation goes straight to a leader too, and a returned one makes up for nothing', async () => {
  setClock('2026-03-20 08:00:00')
  expect(await explain(colleague, hr, '2026-03-09'), 'not his manager').toBe('sb')
  expect(await explain(colleague, leader, '2026-03-09', { splx: '1' })).toBe('cg')
  expect(await waiting(leader)).toMatchObject([{ splx: '->主管领导', spr: '0', spr2: leader.yhm }])

  await leader.call('rs/kqqdx', 'bqspth', { ...(await newest(leader)), yj: '请写明原因' })
  const returned = await colleague.call('rs/kqqdx', 'bqyhmspthcx', { yhm: colleague.yhm, riqi: '2026-03' })
  expect(returned).toMatchObject([{ thyj: '请写明原因', sp2zt: '已退回' }])
  // All three slots still count as missing, as a returned request explains none.
  expect(await missing('2026-03-09', colleague)).toMatchObject({ countx: 3 })
})

test('an explanation covers a month at most, whichever end has slipped', async () => {
  // An end in 2025 lies before the start, so the swapped span is a year long and fails just like
  // the one to 2050. From 1 to 31 March still fits.
  const until = (jsrq: string) => explain(hr, leader, '2026-03-01', { jsrq, splx: '1' })
  expect([await until('2050-03-01'), await until('2025-03-01'), await until('2026-03-31')]).toEqual(['sb', 'sb', 'cg'])
})
