/*
 * Checks a signed-in user's change of password: which one signs in afterwards, what two changes at
 * once lead to, and how guessing is slowed down. Each case takes another user, so a changed
 * password or wrong tries don't reach the next.
 */
import { expect, test } from 'vitest'
import { contentsOf, openOffice } from '../../tests/office'
import { samplePassword } from '../sample/organisation'

const { office, signIn, nobody } = await openOffice()

const signsIn = async (yhm: string, mm: string) =>
  (await nobody.call('xt/yhx', 'yhmlogin', { yhm, mm, cid: '' })).startsWith('TT')

test.each([
  ['wangfang', 'xgmm'],
  ['yuanhang', 'xgmmkh'],
] as const)('the new password of %s works at once, and the old one no longer', async (dlm, czbz) => {
  const user = signIn(dlm)
  const change = (ymm: string, xmm: string) => user.call('xt/yhx', czbz, { yhm: user.key, ymm, xmm })
  expect(await change('wrong', 'spring')).toBe('ycw')
  // The old password is right both times, so 'sb' is about the new one: five letters, then six
  // blanks.
  expect([await change(samplePassword, 'short'), await change(samplePassword, '      ')]).toEqual(['sb', 'sb'])
  expect(await change(samplePassword, 'spring &+')).toBe('cg')
  expect([await signsIn(dlm, samplePassword), await signsIn(dlm, 'spring &+')]).toEqual([false, true])
  // No table may hold the new password in plain text, the operation log included.
  expect(JSON.stringify(contentsOf(office))).not.toContain('spring')
})

test('of two changes at once, only the one that holds is reported as done', async () => {
  const user = signIn('zhangwei')
  const passwords = ['summer', 'winter']
  const replies = await Promise.all(
    passwords.map((xmm) => user.call('xt/yhx', 'xgmm', { yhm: user.key, ymm: samplePassword, xmm })),
  )
  // Either may win, so the replies are sorted here and the winner is found by its 'cg' below.
  expect(replies.toSorted()).toEqual(['cg', 'ycw'])
  expect(await signsIn('zhangwei', passwords[replies.indexOf('cg')])).toBe(true)
})

test('who finds a signed-in phone can’t guess the old password at full speed', async () => {
  const user = signIn('liuyang')
  const guess = (_: unknown, n: number) => user.call('xt/yhx', 'xgmm', { yhm: user.key, ymm: `no${n}`, xmm: 'spring' })
  const replies = await Promise.all(Array.from({ length: 14 }, guess))
  // At least one of the fourteen gets a number after 'PF:' instead of a verdict on its guess.
  expect(replies).toContainEqual(expect.stringMatching(/^PF:\d+$/))
})
