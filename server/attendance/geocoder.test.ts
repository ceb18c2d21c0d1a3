/*
 * Calls the address lookup as a signed-in user while a map provider gives a set answer, and
 * compares both what the user is told and what the provider was asked. The key may show up neither
 * in an answer nor in a logged warning.
 */
import { expect, test, vi } from 'vitest'
import { found, geocoderKey, useMapProvider } from '../../tests/map-provider'
import { openOffice } from '../../tests/office'
import { log } from '../office/log'
import { settings } from '../office/settings'
import { sample } from '../sample/organisation'

const { signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const ask = (who = employee) => who.call('rs/kqqdx', 'getaddress', { jd: '120.21', wd: '30.24' })

// A missing part becomes an empty text, an objection is passed on with the key blotted out, and a
// page that is not JSON ends in the lookup's catch as {}.
test.each([
  ['an address', JSON.stringify(found), { mc: '远航贸易', dz: '江南大道588号' }],
  ['half an address', '{"status":0,"result":{"address":"公海"}}', { mc: '', dz: '公海' }],
  ['an objection', `{"status":311,"message":"key ${geocoderKey} 已过期"}`, { message: 'key *** 已过期' }],
  ['nonsense', `<h1>no such page: ${geocoderKey}</h1>`, {}],
])('the office hands on %s of its geocoder, but never the key', async (_, answer, told) => {
  const asked = await useMapProvider(answer)
  const warn = vi.spyOn(log, 'warn')
  expect(await ask()).toEqual(told)
  expect(asked).toEqual([`/ws/geocoder/v1/?location=30.24,120.21&key=${geocoderKey}`])
  const map = await employee.call('rs/kqqdx', 'getmap', {})
  expect(JSON.stringify([map, warn.mock.calls])).not.toContain(geocoderKey)
})

test('a customer can’t spend the key, and without a geocoder within reach nothing is known', async () => {
  expect(await ask()).toEqual({})
  const asked = await useMapProvider()
  await expect(ask(signIn(sample.customer.dlm))).rejects.toMatchObject({ status: 403 })
  // The connection to this port is expected to fail, which must look the same as having no
  // provider.
  settings.geocoder = 'http://127.0.0.1:1'
  expect(await ask()).toEqual({})
  // Neither the customer's refused call nor the failed one reached the provider.
  expect(asked).toEqual([])
})
