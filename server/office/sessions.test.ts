/*
 * A session can end by a newer sign-in, by signing out, by 30 days without use or by the user's
 * departure, and these tests go through each end. Most checks are polls over HTTP, which a dead
 * key gets refused with 401. Restarted offices and a look at the stored contents tell what the
 * table knows from what is only held in memory.
 */
import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { Client, contentsOf, openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'
import { createServer } from './http'
import { Office } from './office'
import { users } from './schema'
import { today } from './time'

const signOut = (phone: Client) => phone.call('xt/yhx', 'yhmzx', { dlyhm: phone.key })
const poll = (phone: Client) => phone.call('xt/yhx', 'yhmdbsycount', { dlyhm: phone.key })

afterEach(() => void vi.useRealTimers())

test('signing out ends the session of that phone, and no later one', async () => {
  const { signIn } = await openOffice()
  const older = signIn(sample.employee.dlm)
  const newer = signIn(sample.employee.dlm)
  // The newer sign-in has taken over the user's row, so the old key finds no session to end, and
  // the newer one must survive the attempt.
  await expect(signOut(older)).rejects.toMatchObject({ status: 401 })
  expect(await poll(newer)).toBe(0)
  expect(await signOut(newer)).toBe('cg')
  await expect(poll(newer)).rejects.toMatchObject({ status: 401 })
})

test('a session ends 30 days after its last use, which no request has to write', async () => {
  // Only the date is faked: timers run on, and requests over the network still need them.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-01 09:00') })
  const { office, address, close } = await openOffice()
  const phoneOf = ({ yhm }: { yhm: string }) => new Client(address, yhm, office.sessions.open(yhm, ''))
  const [used, unused] = [sample.employee, sample.manager].map(phoneOf)
  await poll(unused)

  // Thirty days before 03-31 is 03-01, the day on which both sessions were opened, so they just
  // stand. On 04-01 the limit is 03-02, and the unused one has ended.
  vi.setSystemTime('2026-03-31 09:00')
  const before = contentsOf(office)
  await poll(used)
  expect(contentsOf(office)).toEqual(before)
  vi.setSystemTime('2026-04-01 09:00')
  await expect(poll(unused)).rejects.toMatchObject({ status: 401 })
  expect(await unused.call('xt/yhx', 'ygyjdl', { dlyhm: unused.key })).toBe('sx')
  await close()

  // The use of 03-31 has to be in the table by now: 04-30 less 30 days is 03-31, which stands, and
  // 05-01 gives 04-01, which doesn't. The later day goes first, because finding the caller on
  // 04-30 counts as a new use.
  for (const [day, stands] of [
    ['2026-05-01', false],
    ['2026-04-30', true],
  ] as const) {
    vi.setSystemTime(`${day} 09:00`)
    const restarted = new Office(office.folder, office.modules)
    expect(!!restarted.sessions.caller(used.key), day).toBe(stands)
    restarted.close()
  }
})

test('the key of who has left ends at once, and does not come back with him', async () => {
  const { office, signIn } = await openOffice()
  const [leaving, staying] = [sample.employee, sample.manager].map(({ dlm }) => signIn(dlm))
  const setDeparture = (lgrq: string | null) => {
    office.db.update(users).set({ lgrq }).where(eq(users.yhm, leaving.yhm)).run()
    // Without this the caller read by the last poll would be served from memory until the day
    // changes.
    office.sessions.forget(leaving.yhm)
  }
  await poll(leaving)
  setDeparture(today())
  await expect(poll(leaving)).rejects.toMatchObject({ status: 401 })

  // A server that opens does the chores of the day.
  await (await createServer(office)).close()
  // He counts as present again and his last use is recent, so only the deletion of his row keeps
  // the old key dead.
  setDeparture(null)
  await expect(poll(leaving)).rejects.toMatchObject({ status: 401 })
  expect(await poll(staying)).toBe(0)
})
