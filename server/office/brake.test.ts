/*
 * Tries the brake on password guessing, mostly through real sign-ins at two open offices, one
 * behind a proxy and one without, and twice on a `Brake` alone. Both offices serve the whole run
 * and keep what was used up, so the tests take different users or addresses. Attempts are sent in
 * crowds and their ends counted. As the brake's clock is frozen, no try comes back unless a test
 * moves it on.
 */
import { readFile } from 'node:fs/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openOffice } from '../../tests/office'
import { person, samplePassword } from '../sample/organisation'
import { Brake } from './brake'
import { hashesWaiting } from './hashes'
import { log } from './log'
import { hashPassword } from './passwords'
import { settings } from './settings'

const direct = await openOffice()
// Must stand between the two: the office opened above ignores forwarded addresses, the one below
// believes them.
settings.proxies = ['127.0.0.1']
const proxied = await openOffice()

// The brake's clock stands still, however long the hashes take.
beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** How a sign-in from an address ends: the code, and the seconds to wait if there are any. */
async function signIn(from: string, yhm: string, mm: string, { mark = '', at = proxied } = {}) {
  const reply = await fetch(`${at.address}/App_ashx/xt/yhx.ashx`, {
    method: 'POST',
    headers: { 'x-forwarded-for': from },
    body: new URLSearchParams({ czbz: 'yhmlogin', yhm, mm, cid: '', ...(mark && { mark }) }),
  })
  // A success carries a new session key, so only its code can be compared.
  return (await reply.text()).replace(/^TT.*/, 'TT')
}

/** Makes many attempts at once, and counts how they end. */
async function tally(length: number, attempt: (index: number) => Promise<unknown>) {
  const counts: Record<string, number> = {}
  // All attempts start before one is awaited, which is what a crowd needs. A refusal that is
  // thrown counts under its code, like an answer.
  const ends = Array.from({ length }, (_, index) => attempt(index).then(String, ({ code }) => code))
  for (const end of await Promise.all(ends)) counts[end] = (counts[end] ?? 0) + 1
  return counts
}

// The spaces added to the name are trimmed off, so all guesses fall on one key. Ten tries owe 600
// seconds, of which nine may stand open, which leaves 60 to wait: even the right password gets
// PF:60. A minute later exactly one try is back. The IPv6 addresses differ only after their fourth
// group, and so are one network, 2001:db8:0:0.
test.each([
  ['a user’s name', 'wangfang', () => '10.0.0.1', proxied],
  ['a name that nobody has', 'wangfan', () => '10.0.0.1', proxied],
  ['one IPv6 network', 'zhangwei', (index: number) => `2001:db8::${index + 1}:1`, proxied],
  ['made-up addresses before the true one', 'liuyang', (index: number) => `10.1.0.${index}, 10.0.0.1`, proxied],
  ['made-up addresses without a proxy', 'wangfang', (index: number) => `10.1.0.${index}`, direct],
])('ten guesses are looked at, then one a minute: %s', async (_, dlm, from, at) => {
  const guess = (index: number) => signIn(from(index), dlm + ' '.repeat(index), `guess${index}`, { at })
  expect(await tally(25, guess)).toEqual({ CW: 10, 'PF:60': 15 })
  expect(await signIn(from(0), dlm, samplePassword, { at })).toBe('PF:60')
  vi.advanceTimersByTime(60_000)
  expect(await tally(3, guess)).toEqual({ CW: 1, 'PF:60': 2 })
})

// The first twenty guesses use up ten of the thirty tries that the name has, as refused ones don't
// count. So twenty more pass from fresh addresses, and then it is PF:30.
test('guesses keep a user neither from another address nor, from however many, from his own phone', async () => {
  const own = { mark: 'a'.repeat(32) }
  expect(await signIn('10.0.1.1', 'linxiao', samplePassword, own)).toBe('TT')
  await tally(20, () => signIn('10.0.1.1', 'linxiao', 'guess'))
  expect(await signIn('10.0.1.1', 'hejing', samplePassword, { mark: 'b'.repeat(32) })).toBe('TT')
  expect(await signIn('10.0.1.2', 'linxiao', samplePassword)).toBe('TT')

  expect(await tally(25, (index) => signIn(`10.0.2.${index}`, 'linxiao', 'guess'))).toEqual({ CW: 20, 'PF:30': 5 })
  // This mark is known, but as the phone of another user, so it doesn't speak for this one.
  expect(await signIn('10.0.3.1', 'linxiao', samplePassword, { mark: 'b'.repeat(32) })).toBe('PF:30')
  expect(await signIn('10.0.1.1', 'linxiao', samplePassword, own)).toBe('TT')
  // Who has stolen the phone doesn't get far either.
  expect(await tally(12, () => signIn('10.0.1.1', 'linxiao', 'guess', own))).toEqual({ CW: 10, 'PF:60': 2 })
})

// Session and phone have separate keys with ten tries each. The thief uses up those of the
// session, and the owner's phone still has its own.
test('who has a user’s session guesses no faster at his old password, and doesn’t keep him out', async () => {
  const own = { mark: 'c'.repeat(32) }
  await signIn('10.0.5.1', 'tangli', samplePassword, own)
  const thief = proxied.signIn('tangli')
  const guess = () => thief.call('xt/yhx', 'xgmm', { yhm: thief.key, ymm: 'guess', xmm: 'spring' })
  expect(await tally(12, guess)).toEqual({ ycw: 10, 'PF:60': 2 })
  expect(await signIn('10.0.5.1', 'tangli', samplePassword, own)).toBe('TT')
})

// Right passwords give their try back, so a thousand leave no trace. After 200 wrong ones the next
// try is a second away, which is really slept, as only `performance` is faked. The frozen clock
// doesn't deduct that second: the next ten guesses wait 1 to 10 seconds, and the eleventh would
// need 11, beyond the longest wait.
test('an address is slowed by wrong passwords only, and an honest user behind it waits a moment', async () => {
  const brake = new Brake()
  const attempt = (dlm: string, isRight: boolean) => brake.check({ dlm, address: '10.0.0.1' }, async () => isRight)
  for (let count = 0; count < 1000; count++) expect(await attempt('honest', true)).toBe(true)
  expect(await tally(200, (index) => attempt(`name${index}`, false))).toEqual({ false: 200 })
  const start = Date.now()
  expect(await attempt('honest', true)).toBe(true)
  expect(Date.now() - start).toBeGreaterThan(900)
  expect(await tally(50, (index) => attempt(`other${index}`, false))).toEqual({ false: 10, 'PF:11': 40 })
})

test('a crowd of hashes holds up no file, has an end, and leaves room for people on their own phones', async () => {
  const attempt = (knownBy?: 'phone') =>
    new Brake().check({ dlm: 'wangfang', address: '10.0.0.1', knownBy }, async () => true)
  // Not awaited yet, so that the queue is full during the checks below.
  const crowd = tally(450, () => hashPassword('').then(() => 'hashed'))
  expect(hashesWaiting()).toBe(400)
  await expect(attempt()).rejects.toMatchObject({ code: 'FM' })
  expect(await attempt('phone')).toBe(true)
  // Node reads files on the same threads that can do hashing. That this ends while hashes still
  // wait shows that they don't take all of them.
  await readFile('package.json')
  expect(hashesWaiting()).toBeGreaterThan(0)
  // Keys stand in the order of the attempts: the first got their hash, and those beyond the queue
  // were refused.
  expect(Object.keys(await crowd)).toEqual(['hashed', 'FM'])
})

test('a wrong password is logged with user and address, and without anything that was typed', async () => {
  const warn = vi.spyOn(log, 'warn')
  await signIn('10.0.4.1', 'zhulin', 'muhe2025')
  // The password stands in the name's field here. It belongs to no user, so the line has an
  // address only.
  await signIn('10.0.4.2', samplePassword, 'zhulin')
  expect(warn.mock.calls).toEqual([
    [{ yhm: person('zhulin').yhm, ip: '10.0.4.1' }, 'wrong password'],
    [{ ip: '10.0.4.2' }, 'wrong password'],
  ])
})
