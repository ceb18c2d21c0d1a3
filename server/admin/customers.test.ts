/*
 * Drives the customer operations through real calls to one office that the tests share, signed in
 * as the sample's product manager. What one test leaves behind the next one meets, so the first
 * deletes its customer and category again. That keeps the login name "xinke" free for the refusals
 * after it: were it taken, adding with a missing category would answer "cm" instead of "bd".
 */
import { expect, test } from 'vitest'
import { contentsOf, openOffice } from '../../tests/office'
import { faultOfCustomer } from '../../wire/admin/customers'
import { sample } from '../sample/organisation'

const { office, signIn, nobody } = await openOffice()
const keeper = signIn(sample.productManager.dlm)
const dlyhm = keeper.key

const customer = { dlm: 'xinke', khbh: '907', xm: '新客户', khjb: '1' }
const add = (changes: Partial<typeof customer>) => keeper.call('xt/ygglx', 'addkh', { ...customer, ...changes, dlyhm })
const change = (yhm: string, changes: Partial<typeof customer>) =>
  keeper.call('xt/ygglx', 'updatekh', { ...customer, ...changes, yhm, dlyhm })
const remove = (dyhm: string) => keeper.call('xt/ygglx', 'deletekh', { dyhm, yhm: dlyhm })
const reset = (yhm: string) => keeper.call('xt/ygglx', 'hfmmkh', { yhm, dlyhm })
const find = (gjz: string) => keeper.call('xt/ygglx', 'allygcxunikh', { gjz })
/**
 * The reply is "cg" and then the password, so cutting two characters leaves what the customer
 * types.
 */
const login = (reply: string) => nobody.call('xt/yhx', 'yhmlogin', { yhm: 'xinke', mm: reply.slice(2), cid: '' })

test('a customer is added, signs in, gets a new password, and must go before his category can', async () => {
  const khjb = (await keeper.call('xt/khlbglx', 'add', { mc: '私募', sx: 0, id: '', dlyhm })).slice(2)
  const first = await add({ khjb })
  expect(await login(first)).toMatch(/^TT.*kh$/)
  const [row] = await find('')
  // "907" comes ahead of the sample's four-digit numbers, because shorter numbers sort first; a
  // plain comparison of text would put "2002" before it.
  expect(row, 'in the order of numbers').toMatchObject({ khbh: '907', jblb: khjb, jbmc: '私募' })
  for (const gjz of ['新客', '907', 'xink']) expect(await find(gjz)).toEqual([row])
  expect(await keeper.call('xt/khlbglx', 'cx', {})).toMatchObject([{ lbcount: 1 }, { lbcount: 2 }, { lbcount: 2 }])

  expect(await change(row.yhm, { khjb, xm: '老客户' })).toBe('cg')
  expect(await keeper.call('xt/ygglx', 'khyhmcx', { yhm: row.yhm })).toEqual([{ ...row, xm: '老客户' }])
  expect(await login(await reset(row.yhm))).toMatch(/^TT/)
  // The reset has replaced the stored hash, so the first password no longer opens the account.
  expect(await login(first)).toBe('CW')

  const removeCategory = () => keeper.call('xt/khlbglx', 'delete', { id: khjb, dlyhm })
  // A category with a customer in it answers "sy"; once he is deleted, the same call succeeds.
  expect(await removeCategory()).toBe('sy')
  expect(await remove(row.yhm)).toBe('cg')
  expect(await removeCategory()).toBe('cg')
})

test.each([
  ['the login name of an employee', 'cm', () => add({ dlm: sample.employee.dlm })],
  ['a taken number', 'khbhcm', () => add({ khbh: '2002' })],
  ['a change to a taken login name', 'cm', () => change(sample.customer.yhm, { dlm: 'chengxin' })],
  ['a change to a taken number', 'khbhcm', () => change(sample.customer.yhm, { khbh: '2002' })],
  ['a level that is gone', 'bd', () => add({ khjb: '99' })],
  ['a new password for an employee', 'sb', () => reset(sample.administrator.yhm)],
  ['a change to an employee', 'sb', () => change(sample.administrator.yhm, {})],
  ['the deletion of an employee', 'sb', () => remove(sample.driver.yhm)],
])('%s is refused with %s and changes nothing', async (_, code, send) => {
  // A taken number or a missing category is noticed after the user row has been written, so equal
  // contents show that the refusal undid that too.
  const before = contentsOf(office)
  expect(await send()).toBe(code)
  expect(contentsOf(office)).toEqual(before)
})

test.each(['0', '012', '1.5', '-1', '1a'])('%s is no customer number, on the phone and here', async (khbh) => {
  expect(faultOfCustomer({ ...customer, khbh, khjb: '' })).toBe('客户编号请输入数字')
  await expect(add({ khbh })).rejects.toMatchObject({ status: 400 })
})

test.each([sample.hr, sample.customer])('$role sees no customers', async ({ dlm }) => {
  await expect(signIn(dlm).call('xt/ygglx', 'allygcxunikh', { gjz: '' })).rejects.toMatchObject({ status: 403 })
})
