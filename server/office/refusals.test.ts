/*
 * Tests that a bad request is turned away with the right status before its operation runs, whether
 * key, address, body, field or right is at fault. Where something might have been written, the
 * office's whole contents are compared before and after. The last two tests walk through the table
 * of endpoints, so an operation added there is covered without a test of its own.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { contentsOf, openOffice } from '../../tests/office'
import { endpoints } from '../../wire/endpoints'
import type { Operation } from '../../wire/operation'
import { modules } from '../modules'
import { sample } from '../sample/organisation'
import type { Answer } from './operations'
import { columnRights } from './schema'

const { office, address, signIn, nobody } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const customer = signIn(sample.customer.dlm)
const newcomer = signIn('liuyang')
// Leaves an employee who holds no column at all, so that rules by column must refuse him.
office.db.delete(columnRights).where(eq(columnRights.yhm, newcomer.yhm)).run()

/**
 * These forms have to be complete and valid: fields are checked before rights, and a faulty one
 * would give 400 where 403 is expected.
 */
const filing = `sqr=${newcomer.key}&sm=a&fj=&spr=1`
const seal = `czbz=sqtj&${filing}&qdr=1&syxs=用印&yzlb=1`
const purchase = `czbz=sqtj&${filing}&bz=&cgr=1&lbid=1`
const days = 'ksrq=2026-03-02&jsrq=2026-03-02&lx=上班补签&lx1=上班补签'
const explanation = `czbz=bqtj&${filing}&${days}&splx=0&splxmc=&bjfj=`
/**
 * Names the manager as the acting user. It fits his own sign-in, gives 403 with the employee's and
 * 401 without any.
 */
const pass = `czbz=sptg&id=1&dlyhm=${manager.key}`
/**
 * Lacks `riqi`, so it serves as the form with a missing field; other cases append the month, once,
 * twice or misspelt.
 */
const ownMonth = `czbz=yhmwspcx&yhm=${employee.yhm}`

test.each([
  ['no key', nobody, 'rs/qjglx', pass, 401],
  ['an unknown endpoint', employee, 'rs/qjgl', ownMonth, 404],
  ['an endpoint that every object has', employee, 'constructor/prototype', 'czbz=constructor', 404],
  ['no operation', employee, 'rs/qjglx', 'id=1', 404],
  ['an unknown operation', employee, 'rs/qjglx', 'czbz=sptg2', 404],
  ['two operations', manager, 'rs/qjglx', `czbz=sptg&${pass}`, 404],
  ['an operation that every object has', employee, 'rs/qjglx', 'czbz=constructor', 404],
  ['the operation __proto__', employee, 'rs/qjglx', 'czbz=__proto__', 404],
  ['a missing field', employee, 'rs/qjglx', ownMonth, 400],
  ['a repeated field', employee, 'rs/qjglx', `${ownMonth}&riqi=2026-03&riqi=2026-04`, 400],
  ['a month that is none', employee, 'rs/qjglx', `${ownMonth}&riqi=2026-3`, 400],
  ['more than a key', manager, 'rs/qjglx', `czbz=sptg&id=1 or 1=1&dlyhm=${manager.key}`, 400],
  ['another spelling of a key', manager, 'rs/qjglx', `czbz=sptg&id=01&dlyhm=${manager.key}`, 400],
  ['another user’s key in the acting field', employee, 'rs/qjglx', pass, 403],
  ['the list of another user', manager, 'rs/qjglx', `${ownMonth}&riqi=2026-03`, 403],
  ['the query without its column', employee, 'rs/qjglx', 'czbz=xmsptgcx&xm=&riqi=2026-03', 403],
  ['a seal request without its column', newcomer, 'cw/yzglx', seal, 403],
  ['a purchase without its column', newcomer, 'rs/cgglx', purchase, 403],
  ['an explanation without its column', newcomer, 'rs/kqqdx', explanation, 403],
  ['a customer among the staff', customer, 'xt/ygglx', 'czbz=userxmcx&gjz=', 403],
])('%s is refused and changes nothing', async (_, who, endpoint, form, status) => {
  const before = contentsOf(office)
  const reply = await who.request(`App_ashx/${endpoint}.ashx`, new URLSearchParams(form))
  expect(reply.status).toBe(status)
  // The case with another user's key sends the manager's, and the refusal must not repeat it.
  expect(await reply.text()).not.toContain(manager.key)
  expect(contentsOf(office)).toEqual(before)
})

/**
 * A valid operation in the wrong format, so that nothing but the content type can be the reason
 * for the refusal.
 */
const asJson = JSON.stringify({ czbz: 'getappbanben', ver: '1' })

test.each([
  ['JSON', 'application/json', asJson],
  ['text', 'text/plain', 'czbz=getappbanben&ver=1'],
  ['parts without a boundary', 'multipart/form-data', 'czbz=addfj'],
  ['no kind', undefined, new Uint8Array(10)],
  ['nothing', undefined, undefined],
])('a body of %s is no form', async (_, type, body) => {
  // Without a type the header is left out. fetch itself adds text/plain to a string, so the case
  // without a kind sends bytes.
  const headers = { authorization: `Bearer ${employee.key}`, ...(type && { 'content-type': type }) }
  for (const endpoint of ['xt/yhx', 'uploadfileggx']) {
    const reply = await fetch(`${address}/App_ashx/${endpoint}.ashx`, { method: 'POST', headers, body })
    expect(reply.status, endpoint).toBe(415)
  }
})

test('a form of countless fields is turned away, and one with a long value is read', async () => {
  // The plus signs stand for spaces around the keyword, which must still find the manager.
  const ask = (more: string) =>
    fetch(`${address}/App_ashx/xt/ygglx.ashx`, {
      method: 'POST',
      headers: { authorization: `Bearer ${employee.key}`, 'content-type': 'application/x-www-form-urlencoded' },
      body: `czbz=userxmcx&gjz=+${encodeURIComponent(sample.manager.xm)}+&${more}`,
    })
  // The same keys go out first as 30,000 field names, about 270,000 characters, then as one value
  // of about 300,000. The sizes are close, so it is the number of fields that decides.
  const keys = Array.from({ length: 30_000 }, (_, index) => String(1_000_000 + index))
  expect((await ask(keys.join('=&'))).status).toBe(400)
  expect(await (await ask(`yhmstr=${keys.join('%2C')}`)).json()).toMatchObject([{ yhm: manager.yhm }])
})

test('a refusal repeats only the beginning of what was sent, and never as a page', async () => {
  const long = '<b>'.repeat(1000)
  // In turn: an unknown operation, two unknown addresses, and one whose `%ff` is no valid UTF-8.
  for (const reply of [
    await nobody.request('App_ashx/xt/yhx.ashx', new URLSearchParams({ czbz: long })),
    await nobody.request(`App_ashx/xt/${long}`, new URLSearchParams({ czbz: '' })),
    await nobody.request(long),
    await nobody.request(`%ff${long}`),
  ]) {
    expect(String(reply.status)).toMatch(/^4/)
    // As plain text, the repeated `<b>` is not taken for markup by a browser.
    expect(reply.headers.get('content-type')).toMatch(/^text\/plain/)
    expect((await reply.text()).length).toBeLessThan(250)
  }
})

/**
 * Joins each operation with its answer. One that has no answer would throw here, when `may` is
 * read.
 */
const operations = Object.entries(endpoints).flatMap(([endpoint, all]) =>
  Object.entries(all).map(([czbz, operation]) => {
    const answer = modules.answers[endpoint][czbz] as Answer<Operation>
    return { endpoint, czbz, fields: (operation as Operation).fields, may: answer.may }
  }),
)

test('a stranger can sign in, and nothing else', async () => {
  const open: string[] = []
  for (const { endpoint, czbz } of operations) {
    const reply = await nobody.request(`App_ashx/${endpoint}.ashx`, new URLSearchParams({ czbz }))
    // The form carries the code alone. Closed operations stop at the sign-in with 401, while open
    // ones get past it and fail, if at all, with another status.
    if (reply.status !== 401) open.push(czbz)
  }
  // In the order of the table. An operation that is opened to strangers has to be added here
  // deliberately.
  expect(open).toEqual(['yhmlogin', 'getappbanben', 'ygyjdl'])
})

test('who asks about a user is that user, or holds a column', () => {
  const about = operations.filter(({ fields }) => (fields.yhm ?? fields.dlyhm)?.names === 'records')
  // An empty list would let the next expectation pass without having looked at anything.
  expect(about).not.toEqual([])
  // The rules given as plain text never look at which user is asked about; objects and functions
  // can.
  expect(about.filter(({ may }) => typeof may === 'string')).toEqual([])
})
