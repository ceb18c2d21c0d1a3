/*
 * Signing in over HTTP, from the password to the key that the phone sends afterwards, and what
 * becomes of that key. All tests share one office that is opened here, so sessions and changes to
 * the employee carry over from one test to the next. The departure set for tomorrow stays in the
 * table too, but once the real clock is back he can still sign in today.
 */
import { eq } from 'drizzle-orm'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { Client, openOffice } from '../../tests/office'
import { sample, samplePassword } from '../sample/organisation'
import { Office } from './office'
import { users } from './schema'
import { today } from './time'

const { office, address, nobody } = await openOffice()
const { employee } = sample

const answerTo = (yhm: string, mm: string) => nobody.call('xt/yhx', 'yhmlogin', { yhm, mm, cid: '' })

async function signInOnPhone(): Promise<Client> {
  const reply = await answerTo(employee.dlm, samplePassword)
  // The reply is a code of two letters, one more character and then the fields, joined by "a,a".
  // The key can't be cut by that, since base64url has no comma.
  const [key, ...user] = reply.slice(3).split('a,a')
  expect(user).toEqual([employee.yhm, employee.xm, 'yg'])
  return new Client(address, employee.yhm, key)
}

/**
 * Answers with a code and not with a 401: empty while the session stands, "dl" when a newer
 * sign-in ended it, "sx" when it ended otherwise.
 */
const isOut = (phone: Client) => phone.call('xt/yhx', 'ygyjdl', { dlyhm: phone.key })
const pass = (phone: Client) => phone.call('rs/qjglx', 'sptg', { id: 1, dlyhm: phone.key })

afterEach(() => void vi.useRealTimers())

// The last two rows belong together: only the right password brings out that somebody has left,
// while a wrong one gets the same answer as for an unknown name.
test.each([
  ['blanks around the login name do no harm', ` ${employee.dlm} `, samplePassword, 'TT'],
  ['a wrong password', employee.dlm, 'muhe2025', 'CW'],
  ['no password', employee.dlm, '', 'CW'],
  ['an unknown name', 'wangfan', samplePassword, 'CW'],
  ['who has left the company', 'fangzhiming', samplePassword, 'LZ'],
  ['a guess at the password of who has left', 'fangzhiming', 'muhe2025', 'CW'],
])('%s', async (_, dlm, mm, code) => {
  expect((await answerTo(dlm, mm)).slice(0, 2)).toBe(code)
})

test('a new sign-in ends the one before, for good', async () => {
  const older = await signInOnPhone()
  expect(await isOut(older)).toBe('')
  const newer = await signInOnPhone()
  expect(await isOut(older)).toBe('dl')
  await expect(pass(older)).rejects.toMatchObject({ status: 401 })
  expect(await isOut(newer)).toBe('')
  // Any answer but a 401 will do here, as it shows that the request came past the check of the
  // key.
  expect(await pass(newer)).toBe('sb')

  // A second office on the same folder starts with empty maps, so it has to judge both keys by the
  // table.
  const restarted = new Office(office.folder, office.modules)
  expect(restarted.sessions.caller(older.key)).toBeUndefined()
  expect(restarted.sessions.caller(newer.key)).toMatchObject({ yhm: employee.yhm })
  restarted.close()

  // Whoever came in may have left again before the older phone asks.
  await newer.call('xt/yhx', 'yhmzx', { dlyhm: newer.key })
  // Sweeping drops replaced keys only after 30 days, so the older phone still hears that it was
  // replaced, and the newer one merely that its session is over.
  office.sessions.sweep()
  expect([await isOut(older), await isOut(newer)]).toEqual(['dl', 'sx'])
})

test('of two phones that sign in at the same moment one stays signed in', async () => {
  const phones = await Promise.all([signInOnPhone(), signInOnPhone()])
  // Either phone may win. Sorting puts the empty answer first whichever it was.
  expect((await Promise.all(phones.map(isOut))).sort()).toEqual(['', 'dl'])
})

test('who leaves is signed out on that day', async () => {
  const phone = await signInOnPhone()
  const tomorrow = new Date()
  tomorrow.setDate(tomorrow.getDate() + 1)
  office.db
    .update(users)
    .set({ lgrq: today(tomorrow) })
    .where(eq(users.yhm, employee.yhm))
    .run()
  // This also puts the caller into memory. When the clock moves on, the new day clears that map,
  // and the user is read again with his departure.
  expect(await isOut(phone)).toBe('')
  vi.useFakeTimers({ toFake: ['Date'], now: tomorrow })
  expect(await isOut(phone)).toBe('sx')
  await expect(pass(phone)).rejects.toMatchObject({ status: 401 })
  expect(await answerTo(employee.dlm, samplePassword)).toBe('LZ')
})

test('the stored files give neither passwords nor keys away', async () => {
  const { key } = await signInOnPhone()
  // SQLite may keep fresh rows in a file beside the database, such as a write-ahead log, so all
  // that share its name are searched.
  const files = readdirSync(office.folder).filter((name) => name.startsWith('office.db'))
  const stored = Buffer.concat(files.map((name) => readFileSync(join(office.folder, name))))
  // Finding the name proves that the search reads the stored rows. Without it the two checks below
  // would pass on empty files as well.
  expect(stored.includes(employee.xm)).toBe(true)
  expect(stored.includes(samplePassword)).toBe(false)
  expect(stored.includes(key)).toBe(false)
})

test('an unknown name takes about as long as a wrong password', async () => {
  const shortest: Record<string, number> = { wangfan: Infinity, [employee.dlm]: Infinity }
  for (let attempt = 0; attempt < 5; attempt++) {
    // The names take turns, so that a busy spell of the machine hits both alike.
    for (const dlm of Object.keys(shortest)) {
      const start = performance.now()
      await answerTo(dlm, 'muhe2025')
      // The shortest of five attempts is the one least disturbed by other work. Infinity as the
      // start lets the first attempt count.
      shortest[dlm] = Math.min(shortest[dlm], performance.now() - start)
    }
  }
  // Without the slow hash it takes a fiftieth, on a busy machine as well.
  expect(shortest.wangfan / shortest[employee.dlm]).toBeGreaterThan(0.2)
})
