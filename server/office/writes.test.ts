/*
 * Checks that a write and its line in the operation log stand or fall together, by comparing what
 * the office's tables hold before and after a call. One office serves all the tests, so rows of an
 * earlier test stay; a test that compares takes its own starting state first.
 */
import { expect, test } from 'vitest'
import { askForLeave, askForOvertime } from '../../tests/asking'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)
const president = signIn(sample.president.dlm)

const pass = (id: string, who: Client) => who.call('rs/qjglx', 'sptg', { id, dlyhm: who.key })

test('each write leaves one line in the operation log, and a refused one changes nothing', async () => {
  const { operation_log: earlier } = contentsOf(office)
  await askForLeave(employee, manager)
  const [{ id }] = await manager.call('rs/qjglx', 'sprwspcx', { yhm: manager.yhm })
  const waiting = contentsOf(office)
  // The request waits for the manager, so the leader gets 'sb'. Comparing with `waiting` shows
  // that a refusal leaves no log line either.
  expect(await pass(id, leader)).toBe('sb')
  expect(contentsOf(office)).toEqual(waiting)
  expect(await pass(id, manager)).toBe('cg')
  // toMatchObject also compares the length of an array, so a third line, say for the refused call,
  // would fail here.
  expect(contentsOf(office).operation_log.slice(earlier.length)).toMatchObject([
    { xm: sample.employee.xm, cz: '提交请假申请', fields: `{"spr":"${manager.yhm}","zgspr":"0"}` },
    { xm: sample.manager.xm, cz: '通过请假申请', fields: `{"id":"${id}"}` },
  ])
})

test('a write that is refused halfway leaves nothing of its first half', async () => {
  await askForOvertime(leader, president)
  const [{ id }] = await president.call('rs/jbglx', 'sprwspcx', { yhm: president.yhm })
  const before = contentsOf(office)
  // Passes the request on with its own applicant, the leader, as `spr`, which is answered with
  // 'sb'.
  const toTheApplicant = { id, spr: leader.yhm, dlyhm: president.key }
  expect(await president.call('rs/jbglx', 'sptg1', toTheApplicant)).toBe('sb')
  expect(contentsOf(office)).toEqual(before)
})

test('nothing is written without its line in the operation log', async () => {
  const { leave_requests: before } = contentsOf(office)
  const { $client } = office.db
  // Makes each insert into the log fail, so the leave request has to be undone along with it.
  $client.exec(`create trigger full before insert on operation_log begin select raise(abort, 'disk full'); end`)
  await expect(askForLeave(employee, manager, '看病')).rejects.toMatchObject({ status: 500 })
  // The tests below write to the same office and would fail with the trigger in place.
  $client.exec('drop trigger full')
  expect(contentsOf(office).leave_requests).toEqual(before)
})

test('a key that a form repeats stands in the operation log once', async () => {
  const administrator = signIn('xuwenbin')
  // 100,000 keys, of which only two differ: the log has to hold just these two.
  const yhmstr = Array(50_000).fill(`${leader.yhm},${president.yhm}`).join()
  expect(await administrator.call('xt/zgbmx', 'setzgld', { lx: 'yz', yhmstr, dlyhm: administrator.key })).toBe('cg')
  expect(contentsOf(office).operation_log.at(-1)).toMatchObject({
    fields: `{"yhmstr":"${leader.yhm},${president.yhm}"}`,
  })
})

test('a sign-in stores no push client id of any length', async () => {
  const signingIn = employee.call('xt/yhx', 'yhmlogin', { yhm: 'renhao', mm: '', cid: 'x'.repeat(900_000) })
  await expect(signingIn).rejects.toMatchObject({ status: 400 })
})
