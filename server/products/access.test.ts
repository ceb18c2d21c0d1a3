/*
 * Tests how staff get to see a product: by a request that an approver passes for a window of time,
 * by a lasting viewing right, or by working on its contract. Signed-in clients call the real
 * operations; small helpers file and decide requests, places tells which lists hold one, and sight
 * collects what a user receives. Office and products are shared by the tests, while requests and
 * viewing rights are cleared and the clock is set before each.
 */
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { shelve } from '../../tests/product-shelf'
import * as Column from '../../wire/office/columns'
import { type Content, contents } from '../../wire/products/access'
import { eachOf, keysOf, productKeys } from '../../wire/products/fields'
import { isContractOpenTo } from '../families/products/sight'
import { viewingRights } from '../families/products/sight.schema'
import { returnLeftBehind } from '../families/road/road'
import { columnRights, records, users } from '../office/schema'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const colleague = signIn('zhangwei')
const approver = signIn(sample.productApprover.dlm)
const granter = signIn(sample.productManager.dlm)

/** Each value names its field, so that it is found wherever it travels. */
const cpid = shelve(office, {
  ...eachOf(productKeys, (key) => `<${key}>`),
  zhqr_cpclrq: '2024-05-06',
  investors: [{ tzzmc: '陈建华', tzzsfzh: '330100197001010000', tzzzhao: '6222000000001000' }],
})
const other = shelve(office, { jbxx_cpmc: '二号', investors: [{ tzzmc: '董美玲' }] })
/**
 * No stage of its review has passed, so it must not be requested, offered or granted.
 */
const unreviewed = shelve(office, { stagesPassed: 0 })

const riqi = '2031-03'
const itIs = (time: string) => vi.setSystemTime(`${riqi}-10 ${time}`)
// Only these two tables are emptied. Changes to users and columnRights last until the end of the
// run, so a test that makes them should pick people on whom no later test depends.
beforeEach(() => {
  itIs('09:30:00')
  office.db.delete(records).run()
  office.db.delete(viewingRights).run()
})
afterEach(() => void vi.useRealTimers())

/**
 * The clock starts at 09:30, inside this window, so a request opens its content as soon as it is
 * passed.
 */
const window = { ksrq: `${riqi}-10 09:00`, jsrq: `${riqi}-10 11:00` }
const ask = (changes: object = {}, who = employee) =>
  who.call('wd/cpglx', 'sqtj', { sqr: who.key, cpid, nr: contents[0], spr: approver.yhm, ...window, ...changes })
/**
 * These helpers return the reply, 'cg' for done or 'sb' for refused, without checking it. A test
 * that ignores the reply notices a failure only in what it asserts afterwards.
 */
const pass = (id: string, who = approver) => who.call('wd/cpglx', 'sqsptg', { id, dlyhm: who.key })
const sendBack = (id: string) => approver.call('wd/cpglx', 'sqspth', { id, dlyhm: approver.key, yj: '时间太长' })
const withdraw = (id: string, who = employee) => who.call('wd/cpglx', 'sqch', { id, yhm: who.yhm })
const remove = (id: string, who = employee) => who.call('wd/cpglx', 'sqdelete', { id, dlyhm: who.key })
const grant = (lmid: string, people: Client[], who = granter) =>
  who.call('wd/cpglx', 'setcpyhmqx', { dlyhm: who.key, lmid, yhmstr: people.map(({ yhm }) => yhm).join() })

/**
 * Filing answers without an id, so it is read from the applicant's waiting list. The first row is
 * the right one only while the employee has no other request waiting in that month; pass or remove
 * the earlier one first.
 */
async function filed(changes?: object) {
  expect(await ask(changes)).toBe('cg')
  return (await employee.call('wd/cpglx', 'sqyhmwspcx', { yhm: employee.yhm, riqi }))[0].id
}

/** The lists that hold a request */
async function places() {
  // Names come out in the order written here, the applicant's lists before the approver's, and
  // expectations must follow it. Reading is not neutral: once the approver's waiting list has been
  // fetched, the applicant can no longer withdraw.
  const lists = [
    ...(['sqyhmwspcx', 'sqyhmsptgcx', 'sqyhmspthcx', 'sqyhmspdtjcx'] as const).map((czbz) => [employee, czbz] as const),
    ...(['sqsprwspcx', 'sqsprsptgcx', 'sqsprspthcx'] as const).map((czbz) => [approver, czbz] as const),
  ]
  const readerOf = ({ yhm }: Client) => ({ yhm, riqi })
  const rows = await Promise.all(lists.map(([who, czbz]) => who.call('wd/cpglx', czbz, readerOf(who))))
  return lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : []))
}

/** All that a user gets of a product, by whichever operation he asks */
async function sight(who = employee, product = cpid) {
  const { yhm } = who
  // granted and summary are asked by user alone and cover all his products; content, investors and
  // archive depend on `product`. That is why checks on another product look only at the latter.
  return {
    granted: await who.call('wd/cpglx', 'sptgwdrqcx', { yhm }),
    content: await who.call('wd/zhglx', 'ckqxnrcx', { yhm, cpid: product }),
    summary: await who.call('wd/zhglx', 'sptgwdcx', { yhm }),
    investors: await who.call('wd/zhglx', 'tzzxxcxall', { pc: product }),
    archive: isContractOpenTo(office.db, yhm, product),
  }
}
const nothing = { granted: [], content: [], summary: [], investors: [], archive: false }

test('a request waits for its approver alone, opens nothing meanwhile, and is passed once', async () => {
  const id = await filed()
  expect(office.counts.approvals(approver.yhm)).toEqual([{ lx: 'wdsqsp', spcount: 1 }])
  expect(await approver.call('wd/cpglx', 'sqsprwspcx', { yhm: approver.yhm })).toMatchObject([
    { id, cpid, jbxx_cpmc: '<jbxx_cpmc>', ...window, sqrxm: sample.employee.xm, sprxm: sample.productApprover.xm },
  ])
  expect(await places()).toEqual(['sqyhmwspcx', 'sqsprwspcx'])
  expect(await sight()).toEqual(nothing)

  // The employee filed the request and the administrator was not named in it, so neither can pass
  // it.
  expect([await pass(id, employee), await pass(id, signIn(sample.administrator.dlm))]).toEqual(['sb', 'sb'])
  // The awaits in the array run from left to right, so the second pass and the return both meet a
  // request that is already passed.
  expect([await pass(id), await pass(id), await sendBack(id)]).toEqual(['cg', 'sb', 'sb'])
  expect(office.counts.own(employee.yhm)).toEqual([{ lx: 'wdsqxx', spcount: 1 }])
  expect(await places()).toEqual(['sqyhmsptgcx', 'sqsprsptgcx'])
  expect([await withdraw(id), await remove(id)], 'what was granted stays on record').toEqual(['sb', 'sb'])
})

test('a returned request has its advice, and opens nothing', async () => {
  await sendBack(await filed())
  expect(await places()).toEqual(['sqyhmspthcx', 'sqsprspthcx'])
  expect(await employee.call('wd/cpglx', 'sqyhmspthcx', { yhm: employee.yhm, riqi })).toMatchObject([
    { thyj: '时间太长' },
  ])
  expect(await sight()).toEqual(nothing)
})

test('the applicant withdraws a request until its approver has seen it, and can then delete it', async () => {
  const id = await filed()
  // Order matters: a pending request cannot be deleted and a colleague cannot withdraw it, and
  // only then does the applicant's own withdrawal turn it into a draft.
  expect([await remove(id), await withdraw(id, colleague), await withdraw(id)]).toEqual(['sb', 'sb', 'cg'])
  expect(await places()).toEqual(['sqyhmspdtjcx'])
  expect(await sight()).toEqual(nothing)
  expect([await pass(id), await remove(id, colleague), await remove(id)]).toEqual(['sb', 'sb', 'cg'])
  expect(await places()).toEqual([])

  const seen = await filed()
  // Called for its side effect: it fetches the approver's waiting list, which counts as having
  // seen the request, so the withdrawal answers 'yk'.
  await places()
  expect(await withdraw(seen)).toBe('yk')
})

test('a request comes back when its approver has left', async () => {
  const leaving = signIn(sample.productReviewer.dlm)
  await filed({ spr: leaving.yhm })
  // The first of March lies before the tests' clock, the tenth, so the approver counts as gone.
  office.db.update(users).set({ lgrq: '2031-03-01' }).where(eq(users.yhm, leaving.yhm)).run()
  returnLeftBehind(office)
  // The approver lists in places belong to another approver, who never got this request, so only
  // the applicant's list can show it.
  expect(await places()).toEqual(['sqyhmspthcx'])
})

// Each case changes one thing in a form that would otherwise pass. Where no client is given, the
// undefined falls back to the employee, the default of ask.
test.for<[string, object, Client?]>([
  ['that ends before it begins', { jsrq: `${riqi}-10 08:00` }],
  ['for a product that has not been reviewed', { cpid: unreviewed }],
  ['for no product', { cpid: '77' }],
  ['to somebody who decides on none', { spr: colleague.yhm }],
  ['of an approver to himself', {}, approver],
])('a request %s is refused', async ([, changes, who]) => {
  expect(await ask(changes, who)).toBe('sb')
})

test('the form offers the reviewed products, and the approvers but oneself', async () => {
  expect((await employee.call('wd/cpglx', 'getcpmccx', {})).map((row) => row.cpid)).not.toContain(unreviewed)
  const offered = async ({ yhm }: Client, who: Client) =>
    (await who.call('wd/cpglx', 'sqsprcx', { yhm: who.yhm })).some((person) => person.yhm === yhm)
  expect([await offered(approver, employee), await offered(approver, approver)]).toEqual([true, false])
})

test('who may apply no longer is offered no product', async () => {
  const former = signIn('renhao')
  // Takes all his columns away. The answer is then an empty list and not a refusal.
  office.db.delete(columnRights).where(eq(columnRights.yhm, former.yhm)).run()
  expect(await former.call('wd/cpglx', 'getcpmccx', {})).toEqual([])
})

/**
 * Which field names belong to each word that can occur in a content. cpht_qssj matches two
 * patterns, so it is sent with 合同 as well as with 账户.
 */
const fieldsOf = {
  基本: /^(jbxx|fyxx|tzxx|hzfxx)_|^cpxxbz$/,
  合同: /^cpht_/,
  账户: /^zhqr_|^cpht_qssj$/,
}

test.for(contents)('a grant of %s sends those sections and no other', async (nr) => {
  await pass(await filed({ nr }))
  // For '基本+合同' both words are found, so the expected keys are those that match either of the two
  // patterns.
  const patterns = Object.entries(fieldsOf).flatMap(([word, pattern]) => (nr.includes(word) ? pattern : []))
  const keys = productKeys.filter((key) => patterns.some((pattern) => pattern.test(key)))
  const values = eachOf(keys, (key) => (key === 'zhqr_cpclrq' ? '2024-05-06' : `<${key}>`))
  // Investors and archive come with the contract section alone, and even then the account number
  // tzzzhao is blanked. The year is sent with each grant, also where zhqr_cpclrq itself is not.
  const hasContract = nr.includes('合同')
  expect(await sight()).toEqual({
    granted: [{ ...values, cpid, jbxx_cpmc: '<jbxx_cpmc>', years: '2024', nr }],
    content: [{ nr }],
    summary: [],
    investors: hasContract ? [expect.objectContaining({ tzzsfzh: '330100197001010000', tzzzhao: '' })] : [],
    archive: hasContract,
  })
  expect(await sight(employee, other), 'of another product').toMatchObject({ content: [], investors: [] })
  expect(await sight(colleague), 'to another user').toEqual(nothing)
})

test('a window opens with its first hour and closes after its last, and windows add up while they overlap', async () => {
  await pass(await filed({ nr: '账户' }))
  await pass(await filed({ nr: '基本+合同', ksrq: `${riqi}-10 11:00`, jsrq: `${riqi}-10 12:00` }))
  // The last hour counts in full: the window until 11:00 stays open through 11:59:59, and the one
  // from 11:00 until 12:00 through 12:59:59. Both are open from 11:00:00 to 11:59:59, and the
  // joined content keeps a fixed order, whichever was filed first.
  for (const [time, nr] of [
    ['08:59:59'],
    ['09:00:00', '账户'],
    ['11:00:00', '基本+合同+账户'],
    ['11:59:59', '基本+合同+账户'],
    ['12:00:00', '基本+合同'],
    ['13:00:00'],
  ] as [string, Content?][]) {
    itIs(time)
    const seen = await sight()
    if (nr) expect(seen, time).toMatchObject({ granted: [{ nr }], content: [{ nr }] })
    else expect(seen, time).toEqual(nothing)
  }
})

test('investors are hidden from readers until the contract has passed', async () => {
  const young = shelve(office, { stagesPassed: 1, investors: [{ tzzmc: '陈建华' }] })
  await pass(await filed({ cpid: young }))
  await grant(young, [employee])
  // The grant itself is listed, so the missing investors are due to the contract stage and not to
  // a failed request or right.
  expect(await sight(employee, young)).toMatchObject({ granted: [{ years: '2025' }], investors: [] })
})

test('who writes or reviews a contract sees its investors before it has passed, and a successor sees them too', async () => {
  const [writer, successor] = [signIn('huangxiaolei'), signIn(sample.hr.dlm)]
  const [first, otherFirst] = [signIn('liuyang'), signIn(sample.accountant.dlm)]
  const rights = [
    [successor, Column.contractWriters],
    [first, Column.contractApprovers],
    [otherFirst, Column.contractApprovers],
  ] as const
  for (const [{ yhm }, lmid] of rights)
    office.db
      .insert(columnRights)
      .values({ yhm, lmid: String(lmid) })
      .run()
  const young = shelve(office, { stagesPassed: 1, investors: [{ tzzmc: '陈建华', tzzzhao: '6222' }] })
  const form = { ...eachOf(keysOf('contract'), () => ''), cpid: young, sqr: writer.key, spr: first.yhm }
  expect(await writer.call('wd/htglx', 'htxxtj', form)).toBe('cg')

  // One string for each person, in the order given; it is empty when he gets no investors or only
  // blanked numbers.
  const accountsSeenBy = (...people: Client[]) =>
    Promise.all(people.map(async (who) => (await sight(who, young)).investors.map(({ tzzzhao }) => tzzzhao).join()))
  // The writer and the approver he chose see the investors. Holding the same column is not enough
  // while those two are there.
  expect(await accountsSeenBy(writer, first, otherFirst, successor)).toEqual(['6222', '6222', '', ''])
  expect((await sight(first, other)).investors, 'of another product').toEqual([])
  office.db.update(users).set({ lgrq: '2031-03-01' }).where(eq(users.yhm, writer.yhm)).run()
  // With the writer gone, another holder of the writers' column takes his place. The chosen
  // approver is still present, so the other approver goes on seeing nothing.
  expect(await accountsSeenBy(otherFirst, successor)).toEqual(['', '6222'])
})

test('a viewing right opens the whole record of its product, until it is taken away', async () => {
  // The reply is the number of people who now hold the right.
  expect(await grant(cpid, [employee, colleague])).toBe('2')
  expect(await granter.call('wd/cpglx', 'getallcpmc', {})).toEqual(
    expect.arrayContaining([
      { cpid, jbxx_cpmc: '<jbxx_cpmc>', yhmcount: 2 },
      { cpid: other, jbxx_cpmc: '二号', yhmcount: 0 },
    ]),
  )
  expect(await sight()).toMatchObject({
    summary: [{ cpid, fyxx_glfl: '<fyxx_glfl>', cpht_mjzh: '<cpht_mjzh>', zhqr_zjhzry: '<zhqr_zjhzry>' }],
    investors: [{ tzzmc: '陈建华' }],
    archive: true,
  })
  // Each shelved value carries its field's name, so searching the whole reply for '<htfj>' finds
  // that field wherever it might have been sent.
  expect(JSON.stringify(await sight()), 'a name that would outlast the right').not.toContain('<htfj>')
  expect((await sight(employee, other)).investors).toEqual([])

  // A grant replaces the product's whole list: naming only the colleague takes the right from the
  // employee.
  expect(await grant(cpid, [colleague])).toBe('1')
  expect(await granter.call('wd/cpglx', 'getqxyhbycpid', { lmid: cpid })).toMatchObject([{ yhm: colleague.yhm }])
  expect(await sight()).toEqual(nothing)
  expect(await grant(unreviewed, [employee])).toBe('sb')
})

test('nobody asks in the name of another, or does without the column what its holders do', async () => {
  // The employee gets both a passed request and a viewing right, so there is something that the
  // colleague could wrongly receive.
  await pass(await filed())
  await grant(cpid, [employee])
  const { yhm } = employee
  // Here the colleague gives his own name and key, so the refusal comes from the column he lacks;
  // the other field sets borrow the employee's yhm.
  const own = { yhm: colleague.yhm, dlyhm: colleague.key, yhmstr: colleague.yhm, lmid: cpid, kfr: '1' }
  for (const [endpoint, fields, codes] of [
    ['wd/cpglx', { yhm, riqi }, 'sptgwdrqcx sqyhmsptgcx sqsprwspcx'],
    ['wd/zhglx', { yhm, cpid }, 'sptgwdcx ckqxnrcx'],
    ['wd/cpglx', own, 'getallcpmc getqxyhbycpid setcpyhmqx gettxr settxr qsrbdcx'],
    ['wd/zhglx', own, 'sptgwdcxjbxx sptgwdcxfyxx sptgwdcxdsfxx sptgwdcxzhxx'],
    ['wd/wjglx', own, 'getkfr getkfrcpxx'],
  ] as const) {
    for (const czbz of codes.split(' ')) {
      // The raw request exposes the HTTP status: these calls must end in 403, not in an 'sb' reply
      // or an empty list.
      const reply = await colleague.request(`App_ashx/${endpoint}.ashx`, new URLSearchParams({ czbz, ...fields }))
      expect(reply.status, czbz).toBe(403)
    }
  }
})
