/*
 * Tests replacing an employee's portrait through its own endpoint, where the picture travels as
 * base64 inside a packed field. Each refusal is checked together with the portrait shown
 * afterwards, which must still be the earlier one.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { statfs } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { ownProfile } from '../../tests/details'
import { type Client, openOffice } from '../../tests/office'
import { png } from '../../tests/pictures'
import { packed, portraitEndpoint } from '../../wire/attachments/portraits'

vi.mock('node:fs/promises', { spy: true })

const { office, signIn, nobody } = await openOffice()
const employee = signIn('wangfang')
const customer = signIn('yuanhang')
const [first, second] = ['woman-1', 'woman-2'].map((name) => readFileSync(`server/sample/portraits/${name}.jpg`))

/**
 * The field `yhm` holds the key of the session here, not the user's id.
 */
const dataOf = (picture: Buffer, yhm = employee.key) =>
  packed({ img: `data:image/jpeg;base64,${picture.toString('base64')}`, czbz: 'gxtx', yhm })

async function send(who: Client, data: string) {
  const reply = await who.request(portraitEndpoint, new URLSearchParams({ data }))
  // A refusal such as `sb` arrives as text with a good status, and only real HTTP errors come back
  // as numbers.
  return reply.ok ? reply.text() : reply.status
}

async function portrait() {
  const reply = await nobody.request((await ownProfile(employee)).ygzp.slice(1))
  return Buffer.from(await reply.arrayBuffer())
}

test('a new portrait takes the place of the old one', async () => {
  await send(employee, dataOf(first))
  // The answer is `cg` followed by the name without its extension.
  const name = String(await send(employee, dataOf(second))).slice(2)
  expect(await portrait()).toEqual(second)
  // One file alone shows that the first portrait's was deleted.
  expect(readdirSync(join(office.folder, 'pictures'))).toEqual([`${name}.jpg`])
})

test.each([
  ['no JPEG', employee, dataOf(png), 'sb'],
  ['no picture', employee, dataOf(Buffer.from('<script>alert(1)</script>')), 'sb'],
  ['no JSON', employee, '{"img":', 400],
  ['the key of somebody else', signIn('zhangwei'), dataOf(second), 403],
  ['a customer', customer, dataOf(second, customer.key), 403],
  ['no sign-in', nobody, dataOf(second), 401],
])('an upload with %s is refused, and the portrait stays', async (_, who, data, refusal) => {
  await send(employee, dataOf(first))
  expect(await send(who, data)).toBe(refusal)
  expect(await portrait()).toEqual(first)
})

test('no portrait is stored on a disk that is nearly full', async () => {
  // The inner call runs before the replacement is queued, so it still gets real values.
  vi.mocked(statfs).mockResolvedValueOnce({ ...(await statfs(office.folder)), bavail: 1000 })
  expect(await send(employee, dataOf(second))).toBe('sb')
})
