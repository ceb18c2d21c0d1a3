/*
 * Tests that a marked request which is sent again runs once and hears its first reply. Calls
 * through one `repeating()` client count as repeats of each other, while the same call through
 * another client is a new request. The office is shared and the leave requests add up from test to
 * test, so later counts are taken relative to a start value.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { Client, contentsOf, openOffice } from '../../tests/office'
import { sample, samplePassword } from '../sample/organisation'
import { forgetOldReplies } from './replies'

const { office, address, signIn } = await openOffice()
const [employee, manager, leader] = [sample.employee, sample.manager, sample.leader].map(({ dlm }) => signIn(dlm))
const leaves = () => contentsOf(office).leave_requests.length

// Puts the real clock back even if the test that moves it has failed.
afterEach(() => void vi.useRealTimers())

test('a repeat changes nothing and hears what the first heard; an equal request is another one', async () => {
  const asking = employee.repeating()
  await Promise.all([askForLeave(asking, manager), askForLeave(asking, manager)])
  expect(leaves()).toBe(1)
  await askForLeave(employee.repeating(), manager)
  await askForLeave(employee, manager)
  expect(leaves()).toBe(3)

  const [{ id }] = await manager.call('rs/qjglx', 'sprwspcx', { yhm: manager.yhm })
  const pass = (who: Client) => who.call('rs/qjglx', 'sptg', { id, dlyhm: who.key })
  const passing = manager.repeating()
  expect(await pass(passing)).toBe('cg')
  const passed = contentsOf(office)
  // The repeat hears the first "cg" again, whereas a new request finds the turn already taken and
  // hears "sb".
  expect([await pass(passing), await pass(manager.repeating())]).toEqual(['cg', 'sb'])
  expect(contentsOf(office)).toEqual(passed)
})

test('a repeated return does not hit the record that was sent again meanwhile', async () => {
  const added = await employee.call('cw/bxglx', 'bxsxadd', { mc: '车票', je: 9, id: '', pc: '', dlyhm: employee.key })
  // The reply is a code of two characters followed by the new id.
  const id = added.slice(2)
  const [{ yhm: fkspr }] = await employee.call('cw/bxglx', 'fksprcx', { yhm: employee.yhm })
  const form = { sqr: employee.key, bxsm: '出差', bxje: 9, fj: '', splx: '一级审批', spr: leader.yhm, fkspr } as const
  const returning = leader.repeating()
  const sendBack = () => returning.call('cw/bxglx', 'sp1th', { id, yj: '缺发票', dlyhm: leader.key })

  await employee.call('cw/bxglx', 'bxsqtj', form)
  expect(await sendBack()).toBe('cg')
  expect(await employee.call('cw/bxglx', 'bxsqxgtj', { ...form, pc: id })).toBe('cg')
  // Sent again after the record was filed anew. If it ran a second time, the record would go back
  // once more and be absent from the leader's list below.
  expect(await sendBack()).toBe('cg')
  expect(await leader.call('cw/bxglx', 'spr1wspcx', { yhm: leader.yhm })).toMatchObject([{ id }])
})

test('a key is that of one user, for some days', async () => {
  const withKey = ({ yhm, key }: Client, idempotencyKey = 'the-same-key') =>
    new Client(address, yhm, key, idempotencyKey)
  const before = leaves()
  const askAfter = (days: number, who = employee) => {
    // Fakes the date alone, as halted timers could stall the requests. `Date.now()` is the faked
    // time from the second call on, so the days add up: 0, 0, 3, 4.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 86_400_000 })
    forgetOldReplies(office.db)
    return askForLeave(withKey(who), manager).then(() => leaves() - before)
  }
  // The other user's equal key counts as new (2), the reply is still known after three days (2)
  // and forgotten after four (3).
  expect([await askAfter(0), await askAfter(0, signIn('liuyang')), await askAfter(3), await askAfter(1)]).toEqual([
    1, 2, 2, 3,
  ])
  await expect(askForLeave(withKey(employee, 'k'.repeat(5000)), manager)).rejects.toMatchObject({ status: 400 })
})

test('a repeated change of password is not told that the old one is wrong, and no password is kept', async () => {
  const administrator = signIn(sample.administrator.dlm)
  const changing = administrator.repeating()
  const change = () => changing.call('xt/yhx', 'xgmm', { yhm: changing.key, ymm: samplePassword, xmm: 'another2026' })
  // Run again, the change would fail, as the old password no longer fits.
  expect([await change(), await change()]).toEqual(['cg', 'cg'])

  const reset = await administrator.repeating().call('xt/ygglx', 'hfmm', { yhm: leader.yhm, dlyhm: administrator.key })
  // This reply holds the new password after its code, so it must not be kept although the request
  // was marked.
  expect(JSON.stringify(contentsOf(office))).not.toContain(reset.slice(2))
})
