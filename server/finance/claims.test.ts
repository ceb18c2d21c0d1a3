/*
 * Drives expense claims through the office's own calls, as seven signed-in people, and checks the
 * short reply codes, the lists on which a claim then appears and, for refusals, that the stored
 * contents are unchanged. One office serves all tests, so hooks clear the records before each test
 * and undo departures and the fake clock after it. Helpers build on each other: `add` puts an item
 * into a draft, `submit` sends the draft, `file` does both, and `walk` takes the claim through the
 * first entries of `steps`. A step works only when the claim stands with its person, so their
 * order matters.
 */
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { remove, store } from '../../tests/pictures'
import * as Column from '../../wire/office/columns'
import { holdersOf } from '../families/people/approvers'
import { batchItems } from '../families/road/batches.schema'
import { returnLeftBehind } from '../families/road/road'
import { columnRights, records, users } from '../office/schema'
import { today } from '../office/time'

const { office, signIn } = await openOffice()
const { db } = office
const people = ['wangfang', 'gumingyuan', 'shenpeifen', 'qianwei', 'hejing', 'zhangwei', 'lvfang'].map(signIn)
/**
 * Taken by position from the logins above: a login inserted in the middle gives everybody after it
 * another role.
 */
const [applicant, first, final, payer, cashier, stranger, accountant] = people

// The row in `claims` goes with its record, because `recordKey` cascades. A leftover draft would
// otherwise add its items to the next test's claim.
beforeEach(() => void db.delete(records).run())
afterEach(() => {
  vi.useRealTimers()
  // Nobody is left departed: a date set here by one test would make later ones fail, as a person
  // who has left can be given no turn.
  db.update(users).set({ lgrq: null }).run()
})

/**
 * Without a `pc` the item goes into the caller's current draft, which is begun if there is none.
 * The reply is "cg" followed by the record's key, so callers cut off two characters to get the
 * key.
 */
const add = (mc: string, je: string, more = {}, who = applicant) =>
  who.call('cw/bxglx', 'bxsxadd', { mc, je, id: '', pc: '', dlyhm: who.key, ...more })
const items = (pc: string, who = applicant) => who.call('cw/bxglx', 'bxsxxgcx', { pc })
/**
 * The total of 9999 is wrong on purpose. Claims filed with it are expected to show the sum of
 * their items, such as 35.5, so what the form says about the amount must not count.
 */
const form = { bxsm: '出差', bxje: '9999', fj: '', splx: '二级审批' as const, spr: first.yhm, fkspr: payer.yhm }
const submit = (changes = {}, who = applicant) => who.call('cw/bxglx', 'bxsqtj', { sqr: who.key, ...form, ...changes })
const resubmit = (pc: string, who = applicant) => who.call('cw/bxglx', 'bxsqxgtj', { pc, sqr: who.key, ...form })
const sendBack = (id: string, who = first, czbz: 'sp1th' | 'sp2th' = 'sp1th', yj = '缺发票') =>
  who.call('cw/bxglx', czbz, { id, dlyhm: who.key, yj })
/**
 * The default month is worked out at every call, so under a fake clock it follows the time that
 * the test has set.
 */
const list = (who: Client, czbz: ListCode, riqi = today().slice(0, 7)) =>
  who.call('cw/bxglx', czbz, { yhm: who.yhm, riqi })
type ListCode = (typeof lists)[number][1]

/**
 * The order counts: `listed` names the lists in this order, and the expected texts in `steps` are
 * compared with it literally.
 */
const lists = [
  ...(['yhmwspcx', 'yhmsptgcx', 'yhmspthcx', 'yhmspokcx', 'yhmspwhqcx', 'yhmsphqcx'] as const).map(of(applicant)),
  ...(['spr1wspcx', 'spr1sptgcx', 'spr1zstgcx', 'spr2spthcx'] as const).map(of(first)),
  ...(['spr2wspcx', 'spr2sptgcx'] as const).map(of(final)),
  ...(['fkwspcx', 'fkyspcx'] as const).map(of(payer)),
  ...(['cnwspcx', 'cnyspcx', 'cnysphqcx'] as const).map(of(cashier)),
  ...(['cxcnwspcx', 'cxcnyspcx', 'cxcnysphqcx'] as const).map(of(accountant)),
]
/**
 * A function declaration, because `lists` above calls it while the module is still loading; a
 * `const` arrow would not be initialised yet.
 */
function of(who: Client) {
  // The type parameter keeps each code as a literal, so `ListCode` is the union of the codes and a
  // mistyped one doesn't compile.
  return <Code extends string>(czbz: Code) => [who, czbz] as const
}

/** The lists that hold anything */
async function listed(): Promise<string> {
  const rows = await Promise.all(lists.map(([who, czbz]) => list(who, czbz)))
  // `Promise.all` keeps the order of `lists`, so the index leads from a code to its rows. An empty
  // list yields an empty array, which `flatMap` drops, so no stray spaces get into the text.
  return lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : [])).join(' ')
}

async function file(changes = {}): Promise<string> {
  // Sends whatever else is in the applicant's draft too, so two claims must be filed one after the
  // other, not in parallel.
  const pc = (await add('出租车', '35.5')).slice(2)
  expect(await submit(changes)).toBe('cg')
  return pc
}

/**
 * Files each item under the first category of the catalogue. A payment is refused until this has
 * been done.
 */
async function fileItems(pc: string, who = cashier) {
  const [{ ggid: lb }] = await who.call('xt/bxlbglx', 'cx', {})
  for (const { ggid } of await items(pc)) await who.call('cw/bxglx', 'bxsxlbupdate', { id: ggid, lb, dlyhm: who.key })
}
const pay = (pc: string, changes = {}, who = cashier) =>
  who.call('cw/bxglx', 'fkfjxg', { yhm: who.yhm, pc, fkfs: '现金', fkrq: today(), fjstr: '', ...changes })

/** The steps of a claim of two levels: who takes each, and where the claim is listed afterwards */
const steps: [Client, (id: string, who: Client) => Promise<string>, string][] = [
  [
    first,
    (id, who) => who.call('cw/bxglx', 'sp1tg', { id, dlyhm: who.key, spr: final.yhm }),
    'yhmsptgcx spr1sptgcx spr2wspcx',
  ],
  [
    final,
    (id, who) => who.call('cw/bxglx', 'sp2tg', { id, dlyhm: who.key }),
    'yhmspokcx spr1zstgcx spr2sptgcx fkwspcx cxcnwspcx',
  ],
  [
    payer,
    (id, who) => who.call('cw/bxglx', 'fktg', { id, dlyhm: who.key, cnr: cashier.yhm }),
    'yhmspokcx spr1zstgcx spr2sptgcx fkyspcx cnwspcx cxcnwspcx',
  ],
  [
    cashier,
    (id, who) => fileItems(id, who).then(() => pay(id, {}, who)),
    'yhmspwhqcx spr1zstgcx spr2sptgcx fkyspcx cnyspcx cxcnyspcx',
  ],
  [
    applicant,
    (pc, who) => who.call('cw/bxglx', 'yhmhq', { pc, yhm: who.yhm }),
    'yhmsphqcx spr1zstgcx spr2sptgcx fkyspcx cnysphqcx cxcnysphqcx',
  ],
]
/**
 * Leaves the claim with the person of the next step: after 1 it waits for the final approver,
 * after 2 for the payment approver, after 3 for the cashier.
 */
async function walk(id: string, count: number) {
  for (const [who, step] of steps.slice(0, count)) expect(await step(id, who)).toBe('cg')
}

test('at every station one person moves a claim, and nobody changes what is to be paid', async () => {
  const fj = await store(applicant, 'bxfj')
  const id = await file({ fj })
  const [{ ggid }] = await items(id)
  expect(await listed()).toBe('yhmwspcx spr1wspcx')

  for (const [holder, step, after] of steps) {
    const before = contentsOf(office)
    const refused: string[] = [await resubmit(id, holder === applicant ? first : holder)]
    for (const who of people.filter((who) => who !== holder)) refused.push(await step(id, who))
    for (const who of [applicant, holder]) {
      refused.push(
        await add('晚餐', '900', { pc: id }, who),
        await who.call('cw/bxglx', 'bxsxupdate', { id: ggid, mc: '出租车', je: 355, pc: '', dlyhm: who.key }),
        await who.call('cw/bxglx', 'bxsxdelete', { ggid, dlyhm: who.key }),
        await who.call('cw/bxglx', 'deletesj', { pc: id, yhm: who.yhm }),
      )
    }
    // The refusals have different codes, so it is only checked that none of the replies begins
    // with "cg".
    expect(refused.filter((reply) => reply.startsWith('cg'))).toEqual([])
    const invoice = { czbz: 'deletefj', mlstr: 'bxfj', yhm: applicant.yhm, imagePath: fj }
    expect((await remove(applicant, 'uploadfileggx', invoice)).status).toBe(403)
    // A refusal code alone would not show that a call wrote something before it was refused;
    // comparing the contents does.
    expect(contentsOf(office)).toEqual(before)

    expect(await step(id, holder)).toBe('cg')
    expect(await listed()).toBe(after)
  }
  expect(await list(applicant, 'yhmsphqcx')).toMatchObject([{ bxje: '35.5', fjstr: fj, fkfs: '现金', sfhq: '是' }])
})

test('the number of levels is the applicant’s choice, and no approver is the applicant or decides twice', async () => {
  const passAlone = (id: string) => first.call('cw/bxglx', 'sp12tg', { id, dlyhm: first.key })
  const passTo = (id: string, { yhm }: Client, who = first) =>
    who.call('cw/bxglx', 'sp1tg', { id, dlyhm: who.key, spr: yhm })
  const [two, one] = [await file(), await file({ splx: '一级审批' })]
  // A claim of two levels can't be passed alone, one of a single level can't be passed on, and a
  // stranger can't be chosen as final approver.
  expect([await passAlone(two), await passTo(one, final), await passTo(two, stranger)]).toEqual(['sb', 'sb', 'wspr'])
  expect(await passAlone(one)).toBe('cg')
  expect(await list(payer, 'fkwspcx')).toMatchObject([{ id: one, spr2xm: '', sffk: '0' }])
  expect(await passTo(await file({ spr: final.yhm }), final, final)).toBe('wspr')

  const [, , own] = await Promise.all([first, payer, final].map((who) => add('机票', '800', {}, who)))
  // The same form fits only the third sender: the first names himself as approver and the second
  // as payment approver, while the final approver appears nowhere in it.
  expect([await submit({}, first), await submit({}, payer), await submit({}, final)]).toEqual(['wspr', 'wfkspr', 'cg'])
  // Here the clash shows only when the claim is passed on, since its applicant would become its
  // final approver.
  expect(await passTo(own.slice(2), final)).toBe('sb')
})

test('what the final approver objects to goes back through the first, is never hidden, and is sent again', async () => {
  // Only `Date` is faked; real timers go on running, so awaited calls are not held up.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-20 10:00') })
  const id = await file()
  await walk(id, 1)
  expect(await sendBack(id, final, 'sp2th', '超标')).toBe('cg')

  vi.setSystemTime(new Date('2026-03-02 10:00'))
  // The claim is of January and the list is asked for March: what still waits for somebody must
  // show whatever the month.
  expect(await list(first, 'spr2spthcx')).toMatchObject([{ id, thyy2: '超标' }])
  expect(await steps[0][1](id, first), 'he can only return it').toBe('sb')
  expect(await sendBack(id)).toBe('cg')

  vi.setSystemTime(new Date('2026-05-02 10:00'))
  expect(await listed()).toBe('yhmspthcx')
  const { splx, spr, fkspr } = form
  expect(await list(applicant, 'yhmspthcx')).toMatchObject([{ thyy1: '缺发票', splx, spr, fkspr }])
  await add('住宿', '300', { pc: id })
  // Has no `pc`, so it begins a new draft beside the returned claim. The claim therefore comes to
  // 35.5 + 300 = 335.5, and these 50 stay behind.
  await add('下次的餐费', '50')
  const sending = applicant.repeating()
  // The repeated call gets the first reply again.
  expect([await resubmit(id, sending), await resubmit(id, sending)]).toEqual(['cg', 'cg'])
  expect(await list(first, 'spr1wspcx')).toMatchObject([{ id, bxje: '335.5', spr2xm: '', thyj: '' }])
  expect(await items('')).toMatchObject([{ bxsx: '下次的餐费' }])

  await sendBack(id)
  expect(await applicant.call('cw/bxglx', 'deletesj', { pc: id, yhm: applicant.yhm })).toBe('cg')
  expect(await listed()).toBe('')
})

test('amounts add up to the cent', async () => {
  // Numbered names keep the items distinct, and awaiting each one fixes the order in which they
  // are read back.
  for (const [index, je] of ['0.1', '.2', '1.', '007.15', '0', '19.99'].entries()) await add(`第${index}项`, je)
  expect((await items('')).map(({ bxsxje }) => bxsxje)).toEqual(['0.1', '0.2', '1', '7.15', '0', '19.99'])
  await submit()
  // 0.1 + 0.2 + 1 + 7.15 + 0 + 19.99 = 28.44, which sums of binary fractions need not hit exactly.
  expect(await list(first, 'spr1wspcx')).toMatchObject([{ bxje: '28.44' }])
})

test.each(['1.2.3', '.', '', '-5', '1e3', '1.005', '1000000000'])('the amount "%s" changes nothing', async (je) => {
  const before = contentsOf(office)
  expect(await add('出租车', je)).toBe('sb')
  // There was no draft before, so a refused first item must not leave an empty one behind either.
  expect(contentsOf(office)).toEqual(before)
})

test('a repeated item is added once, and a second equal ride when the user has seen the first', async () => {
  const replies = []
  // `tms` says how many equal items the user has already seen. The second 0 meets one item and the
  // second 1 meets two, so both count as repeats and get "cm".
  for (const tms of [0, 0, 1, 1]) replies.push((await add('出租车', '35', { tms })).slice(0, 2))
  expect(replies).toEqual(['cg', 'cm', 'cg', 'cm'])
  const [{ ggid }] = await items('')
  const change = { id: ggid, mc: '出租车', je: 36, pc: '', dlyhm: applicant.key }
  expect(await applicant.call('cw/bxglx', 'bxsxupdate', change)).toMatch(/^cg/)
  expect(await items('')).toMatchObject([{ bxsxje: '36' }, { bxsxje: '35' }])
})

test('a repeated submission files nothing; another one needs items of its own', async () => {
  expect(await submit()).toBe('wsx')
  const id = (await add('出租车', '35.5')).slice(2)
  const sending = applicant.repeating()
  await submit({}, sending)
  await walk(id, 2)
  // The repeated sending gets its old "cg" although the claim has moved on, while a fresh one
  // finds the draft gone and gets "wsx".
  expect([await submit({}, sending), await submit()]).toEqual(['cg', 'wsx'])
  expect(await list(first, 'spr1wspcx')).toEqual([])
  const next = await file()
  expect(await list(first, 'spr1wspcx')).toMatchObject([{ id: next }])
})

test('a claim begins in the month in which it is sent', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-20 10:00') })
  await add('出租车', '35')
  vi.setSystemTime(new Date('2026-02-02 10:00'))
  await submit()
  expect(await list(applicant, 'yhmwspcx', '2026-01')).toEqual([])
})

test('a paid claim is added up in the month of its payment alone, which is not one to come', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-20 10:00') })
  const id = await file()
  await walk(id, 3)
  await fileItems(id)
  // Joins the months in which a list has rows, so an expected "2026-02" also proves that the other
  // three are empty.
  const months = async (who: Client, czbz: ListCode) => {
    const all = ['2026-01', '2026-02', '2026-03', '2026-04']
    const rows = await Promise.all(all.map((riqi) => list(who, czbz, riqi)))
    return all.filter((_, index) => rows[index].length).join()
  }

  vi.setSystemTime(new Date('2026-03-02 10:00'))
  expect.soft(await pay(id, { fkrq: '2026-03-03' })).toBe('sb')
  expect(await pay(id, { fkrq: '2026-02-27' })).toBe('cg')
  // Filed in January and entered in March, the claim counts in February, the month of `fkrq`. The
  // applicant's confirmation in April must not shift it.
  expect([await months(cashier, 'cnyspcx'), await months(accountant, 'cxcnyspcx')]).toEqual(['2026-02', '2026-02'])
  vi.setSystemTime(new Date('2026-04-02 10:00'))
  await steps[4][1](id, applicant)
  expect([await months(cashier, 'cnysphqcx'), await months(accountant, 'cxcnysphqcx')]).toEqual(['2026-02', '2026-02'])
})

test('items are open to the people of the claim, and to the query once it lists the claim', async () => {
  const readers = async (id: string) => {
    // Reading without the right rejects instead of replying with a code, hence `allSettled`.
    const replies = await Promise.allSettled(people.map((who) => items(id, who)))
    return people.filter((_, index) => replies[index].status === 'fulfilled')
  }
  const id = (await add('出租车', '35')).slice(2)
  expect(await readers(id)).toEqual([applicant])
  await expect(stranger.call('cw/bxglx', 'bxsxcx', { pc: '', sqr: applicant.yhm })).rejects.toThrow('403')
  await submit()
  // The payment approver is already named in the form but can't read the items before the claim
  // reaches him.
  expect(await readers(id)).toEqual([applicant, first])
  await expect(applicant.call('rs/cgglx', 'sxcx', { pc: id })).rejects.toThrow('403')
  await walk(id, 2)
  // After two steps the claim is on the accountant's query list, which opens its items to those
  // with the query as well.
  expect(await readers(id)).toEqual(people.filter((who) => who !== stranger))
})

test('a payment needs categories and, but in cash, a voucher; then it stays as it is', async () => {
  const id = await file()
  await walk(id, 3)
  expect(await pay(id)).toBe('sb')
  await fileItems(id)
  expect(await pay(id, { fkfs: '银行转账' })).toBe('sb')

  // The claim waits for her, whatever has become of her columns.
  const columns = db.delete(columnRights).where(eq(columnRights.yhm, cashier.yhm)).returning().all()
  const transfer = { fkfs: '银行转账', fjstr: await store(cashier, 'bxfkfj', '2019') }
  // The deleted rows were kept by `returning`, so her rights come back as they were, for this test
  // and the later ones.
  db.insert(columnRights).values(columns).run()
  const paying = cashier.repeating()
  expect([await pay(id, transfer, paying), await pay(id, transfer, paying), await pay(id)]).toEqual(['cg', 'cg', 'sb'])
  expect(await list(applicant, 'yhmspwhqcx')).toMatchObject([{ fkfs: '银行转账', fkfjstr: transfer.fjstr }])

  const [{ ggid: used }, { ggid: lb }] = await payer.call('xt/bxlbglx', 'cx', {})
  const [{ ggid, lbmc }] = await items(id)
  expect(lbmc).toBe('交通费')
  expect(await cashier.call('cw/bxglx', 'bxsxlbupdate', { id: ggid, lb, dlyhm: cashier.key })).toBe('sb')
  // The category is in use by the filed items, so it can't be deleted.
  expect(await payer.call('xt/bxlbglx', 'delete', { id: used, dlyhm: payer.key })).toBe('sy')
})

test('what somebody had who has left goes to the nearest who can carry on, and a released claim stays with finance', async () => {
  const [his, coming, released] = [await file(), await file(), await file()]
  // The three now wait for the payment approver, the final approver and the cashier, so each
  // departure below strikes a different station.
  await walk(his, 2)
  await walk(coming, 1)
  await walk(released, 3)
  const leave = (...people: { yhm: string }[]) => {
    for (const { yhm } of people) db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, yhm)).run()
    // Moves nothing by itself until called: it looks for open turns of people whose `lgrq` is
    // today or earlier, and 2020 is past under any clock used here.
    returnLeftBehind(office)
  }
  const standing = (id: string) => db.select().from(records).where(eq(records.id, id)).get()

  leave(cashier)
  expect(await list(payer, 'fkwspcx')).toMatchObject([
    { id: his },
    { id: released, detour: expect.stringContaining('出纳人已离职') },
  ])
  expect(await list(applicant, 'yhmspthcx')).toEqual([])

  leave(payer)
  expect(await steps[1][1](coming, final)).toBe('wfkspr')
  const [colleague] = holdersOf(db, Column.claimPaymentApprovers)
  // Both claims have passed to another holder of the payment column, who was not chosen by the
  // applicant.
  expect(office.counts.approvals(colleague.yhm)).toEqual([{ lx: 'bxfksp', spcount: 2 }])

  leave(final)
  expect(await list(first, 'spr1wspcx')).toMatchObject([{ id: coming, detour: '终审人已离职，请另选终审人' }])
  expect(await list(applicant, 'yhmwspcx')).toMatchObject([{ id: coming, thyj: '', detour: '', spr2xm: '' }])

  leave(...holdersOf(db, Column.claimPaymentApprovers))
  // With no holder left, the unreleased claim returns to the applicant. The released one has no
  // station where anybody could carry on, so it stays where it is.
  expect([his, released].map(standing)).toMatchObject([{ state: 'returned' }, { state: 'unpaid' }])
})

test('a batch of a thousand items takes no further one, and its items can still be changed', async () => {
  const record = (await add('出租车', '35.5')).slice(2)
  // Written straight to the table, which saves 998 calls and the check for repeated items. With
  // the one above that makes 999, so one more fits and the next is refused.
  db.insert(batchItems)
    .values(Array(998).fill({ record, mc: '餐费', hundredths: 100 }))
    .run()
  expect([await add('住宿', '1'), await add('机票', '1')]).toEqual([`cg${record}`, 'sb'])
  const [{ ggid: id }] = await items(record)
  const changed = { mc: '出租车', je: '36', id, pc: record, dlyhm: applicant.key }
  expect(await applicant.call('cw/bxglx', 'bxsxupdate', changed)).toBe(`cg${record}`)
})
