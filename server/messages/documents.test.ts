/*
 * Drives the documents' operations through signed-in clients, from filing past an approver to the
 * readers, and the store where a keeper publishes at once. The checks rest on the answers, the
 * lists and the unread counts that each client sees. One office serves all tests, so the helpers
 * file what a test needs, and records are cleared in between. A refusal comes back as a short code
 * such as 'sb', while a call without the right to it is rejected with status 403.
 */
import { beforeEach, expect, test } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { store } from '../../tests/pictures'
import { records } from '../office/schema'
import { sample } from '../sample/organisation'
import { unread } from './schema'

const { office, signIn } = await openOffice()
const author = signIn(sample.clerk.dlm)
const otherClerk = signIn('tangli')
const approver = signIn(sample.president.dlm)
const employee = signIn(sample.employee.dlm)
const cashier = signIn(sample.cashier.dlm)
const driver = signIn(sample.driver.dlm)

/**
 * The first three categories in catalogue order. Later checks need the first to be 规章制度 and the
 * third to be 会议纪要.
 */
const [rules, appointments, minutes] = (await author.call('gw/gwlbx', 'cx', {})).map(({ ggid }) => ggid)
const [investment] = await author.call('xt/ygglx', 'allgscx', { gjz: '投资' })
const fjstr = await store(author, 'gwfj', '2020-06')

/**
 * Names people one by one, joined by commas. Called with nobody it leaves every field empty, which
 * is an audience that must be refused.
 */
const to = (...people: Client[]) => ({
  xzyhstr: people.map(({ yhm }) => yhm).join(),
  xzbmstr: '',
  xzkhyhstr: '',
  xzkhbmstr: '',
})
/**
 * The changes are spread last, so a test can replace any field, the readers included.
 */
const submit = (changes: object = {}) =>
  author.call('xx/gwx', 'tztjfbm', {
    fqr: author.key,
    hdzt: '差旅费管理办法',
    nrlx: rules,
    fjstr,
    spr: approver.yhm,
    ...to(employee, cashier),
    ...changes,
  })
const open = (who: Client, hdbh: string) => who.call('xx/gwx', 'yhmcktz', { hdbh, yhm: who.yhm })
const listOf = (who: Client, lbid = rules) => who.call('xx/gwx', 'alltzfbcxbyyhm', { lbid, yhm: who.yhm })
const readdress = (xghdbh: string, audience: ReturnType<typeof to>, who = author) =>
  who.call('xx/gwx', 'tzxgyhmbm', { ...audience, xghdbh, yhm: who.yhm })
const unreadOf = (...people: Client[]) => people.map(({ yhm }) => office.counts.total(yhm))

/**
 * Submitting answers only 'cg', so the key is read from the author's list of waiting documents. No
 * test has a second one waiting at that moment, so the first row is the new one.
 */
async function filed(changes?: object) {
  expect(await submit(changes)).toBe('cg')
  return (await author.call('xx/gwx', 'alltzdspcxyhm', { yhm: author.yhm }))[0].hdbh
}

async function published(changes?: object) {
  const hdbh = await filed(changes)
  expect(await approver.call('xx/gwx', 'tzsptg', { hdbh, yhm: approver.yhm })).toBe('cg')
  return hdbh
}

// Categories, users and the stored picture outlive this. A test that adds a category has to remove
// it itself.
beforeEach(() => {
  for (const table of [records, unread]) office.db.delete(table).run()
})

test('documents are listed by category and counted in all, and a reader is led to what is unread', async () => {
  const rule = await published()
  await published({ nrlx: appointments })
  await filed({ nrlx: minutes })
  // Two are published, one rule and one appointment, so allcount is 2 although the list of rules
  // has one row. The minutes still wait for approval and count nowhere.
  const row = { hdbh: rule, nrlx: '规章制度', wjcount: 1, allcount: 2 }
  expect(await author.call('xx/gwx', 'alltzfbcxyhm', { lbid: rules, yhm: author.yhm })).toMatchObject([row])
  expect(await approver.call('xx/gwx', 'alltzfbcxspyhm', { lbid: rules, yhm: approver.yhm })).toMatchObject([row])
  expect(await otherClerk.call('xx/gwx', 'alltzfbcxyhmcount', { yhm: otherClerk.yhm })).toEqual([{ allcount: 0 }])
  expect(office.counts.own(employee.yhm)).toEqual([{ lx: 'gwxx', spcount: 2 }])

  const offered = async (who: Client) =>
    (await who.call('gw/gwlbx', 'cxbyyhm', { yhm: who.yhm })).map(({ ggid }) => ggid)
  const ckrq = await open(employee, rule)
  expect(await listOf(employee)).toMatchObject([{ hdbh: rule, ckrq }])
  // Having opened the rule, the employee has only the appointment unread, so that category moves
  // to the front. The cashier has one unread in both, which leaves the catalogue's order.
  expect(await offered(employee)).toEqual([appointments, rules])
  expect(await offered(cashier)).toEqual([rules, appointments])
  expect(await offered(driver)).toEqual([])
})

test('new readers take the place of the old, and who has read stays known', async () => {
  const hdbh = await published()
  await published({ nrlx: minutes })
  const ckrq = await open(employee, hdbh)
  // Both documents went to the employee and the cashier. He has opened one of the two, she none.
  expect(unreadOf(employee, cashier, driver)).toEqual([1, 2, 0])

  // The second round names the same reader again and must not count the document twice for him.
  // The 1 left to the employee and to the cashier is the minutes.
  for (let time = 0; time < 2; time++) expect(await readdress(hdbh, to(driver))).toBe('cg')
  expect(unreadOf(employee, cashier, driver)).toEqual([1, 1, 1])
  expect([await listOf(employee), await listOf(cashier)]).toEqual([[], []])
  expect(await open(employee, hdbh)).toBe('sb')
  // The employee is no longer a reader but did open it, so his row stays. The cashier never did,
  // and hers is gone.
  expect(await author.call('xx/gwx', 'ckqkcx', { hdbh })).toMatchObject([
    { xm: sample.driver.xm, ckjgx: '未查看' },
    { xm: sample.employee.xm, ckrq },
  ])

  // His earlier opening counts again, so the document does not return as unread: his 1 is still
  // the minutes.
  await readdress(hdbh, to(driver, employee))
  expect(await listOf(employee)).toMatchObject([{ ckrq }])
  expect(unreadOf(employee, cashier, driver)).toEqual([1, 1, 1])
})

test('only its author changes the readers, only once it is published, and never to nobody', async () => {
  const [hdbh, waiting] = [await published(), await filed()]
  expect(await readdress(waiting, to(driver))).toBe('sb')
  expect(await readdress(hdbh, to(driver), otherClerk)).toBe('sb')
  expect(await readdress(hdbh, to())).toBe('sb')
  // The refused changes left no trace: the employee still has his one unread document and the
  // driver none.
  expect(unreadOf(employee, driver)).toEqual([1, 0])
})

test('a returned document raises no count, and comes back with the key of its category', async () => {
  const hdbh = await filed({ nrlx: minutes })
  // The operation of the same name under xx/tzx does not accept a document's key.
  expect(await approver.call('xx/tzx', 'tzsptg', { hdbh, yhm: approver.yhm })).toBe('sb')
  await approver.call('xx/gwx', 'tzspth', { hdbh, yhm: approver.yhm, yj: '缺第二页' })
  expect(unreadOf(author, approver)).toEqual([0, 0])
  // Lists show the category's name in nrlx, but the form needs the key to choose it again.
  expect(await author.call('xx/gwx', 'thzhuanfbcx', { hdbh })).toMatchObject([{ nrlx: minutes, fjstr }])
  // The new submission replaces the returned document, which therefore leaves the author's list of
  // returned ones.
  expect(await submit({ addorxg: 'xg', addorxghdbh: hdbh })).toBe('cg')
  expect(await author.call('xx/gwx', 'alltzspthcxyhm', { yhm: author.yhm })).toEqual([])
})

test.for([
  ['no name', { hdzt: '' }, 'sb'],
  ['no picture', { fjstr: '' }, 'sb'],
  ['a category that is not there', { nrlx: '999' }, 'wlb'],
] as const)('a document with %s is refused', async ([, changes, refusal]) => {
  expect(await submit(changes)).toBe(refusal)
})

/**
 * The store's form has lbid where the other has nrlx. It starts from an audience of nobody, so a
 * test names just the readers it means.
 */
const publishAtOnce = (hdzt: string, audience: object) =>
  author.call('gw/gwwjx', 'gwtj', { fbr: author.key, hdzt, fjstr, lbid: minutes, ...to(), ...audience })

test('the store shows its keepers all, and others what is addressed to them or to a unit above them', async () => {
  await publishAtOnce('投资纪要', { xzbmstr: investment.jblb })
  await publishAtOnce('出纳须知', to(cashier))
  await published({ nrlx: minutes })
  expect(await publishAtOnce('无人可看', {})).toBe('sb')
  const names = async (who: Client) =>
    (await who.call('gw/gwwjx', 'allgwfbcx', { lbid: minutes })).map(({ gwmc }) => gwmc)
  // The later one stands first. The minutes that went past the approver are of the same category
  // but appear for nobody, since they are not in the store.
  expect(await Promise.all([otherClerk, employee, cashier, driver].map(names))).toEqual([
    ['出纳须知', '投资纪要'],
    ['投资纪要'],
    ['出纳须知'],
    [],
  ])
  // A search by name is held to the same readers: the cashier is not told of a document addressed
  // to the investment unit.
  expect(await cashier.call('gw/gwwjx', 'allmcgwfbcx', { mc: '纪要' })).toEqual([])
  const [found] = await employee.call('gw/gwwjx', 'allmcgwfbcx', { mc: '纪要' })
  expect(found).toMatchObject({ lbmc: '会议纪要', fbr: author.yhm, fjcount: 1 })
  expect((await employee.request(`gwfj/${found.lbid}/${found.fjstr}`)).status).toBe(200)
})

test('the store raises no badge, which nothing could put out, and customers get nothing of it', async () => {
  const customer = signIn(sample.customer.dlm)
  const [{ jblb }] = await author.call('xt/ygglx', 'allygbmcxkh', {})
  expect(await publishAtOnce('告客户书', { ...to(cashier), xzkhbmstr: jblb, xzkhyhstr: customer.yhm })).toBe('cg')
  // The cashier is a reader, yet her count stays 0, because the store keeps no unread marks.
  expect(unreadOf(customer, cashier)).toEqual([0, 0])
  await expect(customer.call('gw/gwwjx', 'allmcgwfbcx', { mc: '' })).rejects.toMatchObject({ status: 403 })
})

test('a keeper deletes from the store and nowhere else, and a category stays while it is in use', async () => {
  const remove = (who: Client, gwid: string) => who.call('gw/gwwjx', 'fbdelete', { gwid, yhm: who.yhm })
  // This one went past an approver, so the store does not find it, even for a keeper.
  expect(await remove(author, await published())).toBe('sb')

  // The answer has two characters before the new key.
  const id = (await author.call('gw/gwlbx', 'add', { mc: '临时', sx: 9, dlyhm: author.key })).slice(2)
  const removeCategory = () => author.call('gw/gwlbx', 'delete', { id, dlyhm: author.key })
  await publishAtOnce('草案', { ...to(cashier), lbid: id })
  expect(await removeCategory()).toBe('sy')
  const [{ gwid }] = await cashier.call('gw/gwwjx', 'allgwfbcx', { lbid: id })
  // She may read the document, as the line before shows, but reading gives no right to delete.
  await expect(remove(cashier, gwid)).rejects.toMatchObject({ status: 403 })
  expect(await remove(otherClerk, gwid)).toBe('cg')
  expect(await removeCategory()).toBe('cg')
})
