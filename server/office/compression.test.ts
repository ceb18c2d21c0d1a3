/*
 * Asks an open office for a long and a short answer under various `accept-encoding` headers, and
 * checks which encoding is chosen and that the content stays the same.
 */
import { expect, test } from 'vitest'
import { openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'

const { address, signIn } = await openOffice()
const { key, yhm } = signIn(sample.administrator.dlm)

const ask = (czbz: string, accepted: string) =>
  fetch(`${address}/App_ashx/xt/ygglx.ashx`, {
    method: 'POST',
    headers: { authorization: `Bearer ${key}`, 'accept-encoding': accepted },
    body: new URLSearchParams({ czbz, yhm, gjz: '', ipdk: 'office.example:60060' }),
  })

// Brotli wins where both are accepted, `q=0` forbids an encoding while `q=0.5` doesn't, and the
// last answer is too short to be worth packing.
test.each([
  ['allygcxuni', 'gzip, deflate, br, zstd', 'br'],
  ['allygcxuni', 'gzip, deflate', 'gzip'],
  ['allygcxuni', 'br;q=0, gzip;q=0.5', 'gzip'],
  ['allygcxuni', 'identity', null],
  ['dspcountcx', 'gzip, br', null],
])('%s for a phone that reads %s comes as %s, and says the same', async (czbz, accepted, encoding) => {
  const reply = await ask(czbz, accepted)
  expect(reply.headers.get('content-encoding')).toBe(encoding)
  expect(reply.headers.get('content-type')).toMatch(/^application\/json/)
  // `fetch` has unpacked the body already, so it can be compared with the plain one.
  expect(await reply.json()).toEqual(await (await ask(czbz, 'identity')).json())
})
