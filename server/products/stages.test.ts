/*
 * Drives the three review stages of a product (elements, contract, accounts) through their
 * endpoints, as the people who write, approve and finally review them. The tests share one office
 * and its signed-in clients; hooks empty the products and their runs before each test and give
 * back rights and employment after it. Most tests build a product with productWith, move a run
 * through the helpers of at(), then compare reply codes, lists and open turns. Reading a list is
 * itself a step: it marks rows as seen, which stops a withdrawal and clears news, so the order of
 * calls within a test matters.
 */
import { and, eq, inArray, isNull } from 'drizzle-orm'
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { remove, store } from '../../tests/pictures'
import { formOf, passStage, sendStage, type Values } from '../../tests/stages'
import * as Column from '../../wire/office/columns'
import { lineBreak } from '../../wire/operation'
import { contractFolder, eachOf, investorKeys, type Section, sections } from '../../wire/products/fields'
import { stages } from '../../wire/products/stages'
import { reviewedProducts } from '../families/products/products'
import { investors, products } from '../families/products/schema'
import { returnLeftBehind } from '../families/road/road'
import { columnRights, records, turns, users } from '../office/schema'
import { today } from '../office/time'

const { office, signIn } = await openOffice()
const { db } = office
const people = ['zhulin', 'huangxiaolei', 'yangfan', 'qinling', 'xuwenbin', 'wangfang'].map(signIn)
const [writer, colleague, first, final, almighty, stranger] = people
const ofTheThree = inArray(columnRights.yhm, [writer.yhm, first.yhm, final.yhm])
/**
 * Taken once, before a test can delete any of them, so that afterEach can put back what is gone.
 */
const rights = db.select().from(columnRights).where(ofTheThree).all()

beforeEach(() => {
  for (const table of [records, investors, products]) db.delete(table).run()
})
afterEach(() => {
  // Undoes leave() for everybody. The rights below are inserted again whether or not a test
  // removed them, hence the conflict clause.
  db.update(users).set({ lgrq: null }).run()
  db.insert(columnRights).values(rights).onConflictDoNothing().run()
})

const named = { jbxx_cpmc: '稳健一号' }
/**
 * An empty cpid asks for a new product. The values default to the bare name, and the run goes to
 * the first approver whoever sends it.
 */
const send = (section: Section, cpid: string, values: Values = named, who = writer) =>
  sendStage(who, first, section, cpid, values)
const pass = (section: Section) => passStage(first, final, section)
const reviewed = () => reviewedProducts(office)[0]
/**
 * The kinds of the turns still open for a person, that is, those without an outcome.
 */
const turnsOf = ({ yhm }: Client) =>
  db
    .select()
    .from(turns)
    .where(and(eq(turns.yhm, yhm), isNull(turns.outcome)))
    .all()
    .map(({ lx }) => lx)

/**
 * Setting the date alone moves nothing; returnLeftBehind then hands on what was waiting for the
 * person.
 */
function leave({ yhm }: Client) {
  db.update(users).set({ lgrq: today() }).where(eq(users.yhm, yhm)).run()
  returnLeftBehind(office)
}

/** A product whose first stages have passed */
async function productWith(passed: number, values: Values = {}): Promise<string> {
  // The first send creates the product and its pass yields the key that the later stages use. With
  // passed = 0 the loop is skipped and the key stays empty, so a following send of the elements
  // starts a new product.
  let cpid = ''
  for (const section of sections.slice(0, passed)) {
    await send(section, cpid, { ...named, ...values })
    cpid = await pass(section)
  }
  return cpid
}

/**
 * Each list is paired with the person who asks for it. standing() names the filled lists in this
 * order, so its expected strings depend on it.
 */
const lists = [
  ...(['yhmwspcx', 'yhmspthcx', 'yhmsptgcxwrqall'] as const).map((czbz) => [writer, czbz] as const),
  ...(['spr1wspcx', 'spr1sptgcx', 'spr1zstgcx', 'spr2spthcx'] as const).map((czbz) => [first, czbz] as const),
  ...(['spr2wspcx', 'spr2sptgcx'] as const).map((czbz) => [final, czbz] as const),
]

/** The operations of a stage's endpoint */
function at(section: Section) {
  const { endpoint, number } = stages[section]
  // The year is the first four characters of today's date unless a test asks for another.
  const list = (who: Client, czbz: (typeof lists)[number][1], riqi = today().slice(0, 4)) =>
    who.call(endpoint, czbz as 'yhmwspcx', { yhm: who.yhm, riqi })
  return {
    list,
    /** The run that was sent last, read without its approver's seeing it */
    sent: async (who = writer) => (await list(who, 'yhmwspcx'))[0],
    passOn: (id: string, spr = final, who = first, more = {}) =>
      who.call(endpoint, 'sp1tg', { id, dlyhm: who.key, spr: spr.yhm, ...more }),
    pass: (id: string, who = final, more = {}) => who.call(endpoint, 'sp2tg', { id, dlyhm: who.key, ...more }),
    sendBack: (id: string, who = first) => who.call(endpoint, 'sp1th', { id, dlyhm: who.key, yj: '请修改' }),
    object: (id: string, who = final) => who.call(endpoint, 'sp2th', { id, dlyhm: who.key, yj: '费率过高' }),
    withdraw: (id: string, who = writer) => who.call(endpoint, 'sqcheh', { id, yhm: who.yhm }),
    remove: (cpid: string, who = writer) => who.call(endpoint, 'deletesj', { cpid, yhm: who.yhm }),
    /** The lists that hold anything, then flags and advice of the first row among them */
    async standing() {
      // Asking for these lists marks their rows as seen. After standing(), a run that waits for
      // its first approver can no longer be withdrawn, and the writer's news of a pass is cleared.
      const rows = await Promise.all(lists.map(([who, czbz]) => list(who, czbz)))
      const [row] = rows.flat()
      // Three flags, then the advice of first approver and final reviewer: 100 is sent and
      // undecided, 110 passed on, 111 passed, and a 2 marks what was turned back. With no row the
      // five parts are undefined and join to an empty string.
      const run = (['tj', 'sp1', 'sp2', 'thyy1', 'thyy2'] as const).map((name) => row?.[`d${number}_${name}`]).join('')
      return [...lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : [])), run].join(' ')
    },
  }
}
/**
 * Relies on the order of sections: elements, contract, account.
 */
const [elements, contract, account] = sections.map(at)

const due = async (section: 'contract' | 'account', who = writer) =>
  (await who.call(stages[section].endpoint, 'htcpmccx', {})).map(({ cpid }) => cpid)

// Each row gives the section, how many stages must have passed before it, the kind of the writer's
// turn and the kind of the first approver's. The final reviewer's kind is the latter with a 2
// appended.
describe.for([
  ['elements', 0, 'wdcpxx', 'cpxxsp'],
  ['contract', 1, 'wdhtxx', 'htxxsp'],
  ['account', 2, 'wdzhxx', 'zhxxsp'],
] as const)('the stage %s', ([section, before, own, review]) => {
  const stage = at(section)
  async function begin() {
    expect(await send(section, await productWith(before))).toBe('cg')
    return stage.sent()
  }

  test('stands in the lists of its state, with its flags and the advice for who has it', async () => {
    const { id, cpid } = await begin()
    expect([await stage.standing(), turnsOf(first)]).toEqual(['yhmwspcx spr1wspcx 100', [review]])
    await stage.sendBack(id)
    expect(await stage.standing()).toBe('yhmspthcx 020请修改')
    // Contained rather than equal, because the unread news of an earlier stage's pass may still
    // stand among the writer's turns.
    expect(turnsOf(writer)).toContain(own)

    await send(section, cpid)
    // A returned run is sent again as the same run, so the id from the beginning still fits.
    await stage.passOn(id)
    expect([await stage.standing(), turnsOf(final)]).toEqual(['yhmwspcx spr1sptgcx spr2wspcx 110', [`${review}2`]])
    await stage.object(id)
    // An objection lies with the first approver, and until he sends it back none of the writer's
    // lists shows it.
    expect([await stage.standing(), turnsOf(first)]).toEqual(['spr2spthcx 112费率过高', [review]])
    // Passing on starts from the state 'first' alone, so an objected run can only go back to the
    // writer.
    expect(await stage.passOn(id)).toBe('sb')
    await stage.sendBack(id)
    // Both flags keep their 2, but the writer reads the first approver's advice and not the final
    // reviewer's.
    expect(await stage.standing()).toBe('yhmspthcx 022请修改')

    await send(section, cpid)
    // This works because nobody has opened the approver's list since the sending; a standing() in
    // between would turn the answer into 'yk'.
    expect(await stage.withdraw(id)).toBe('cg')
    expect(await stage.standing()).toBe('yhmspthcx 000')

    await send(section, cpid)
    await pass(section)
    expect(turnsOf(writer)).toContain(own)
    expect(await stage.standing()).toBe('yhmsptgcxwrqall spr1zstgcx spr2sptgcx 111')
    // The standing() just above opened the writer's list of passed runs, which used up the news.
    expect(turnsOf(writer)).not.toContain(own)
  })

  test('is moved by who has it alone, and on its own endpoint', async () => {
    const { id, cpid } = await begin()
    // The next stage, wrapping round from the accounts to the elements, so that the id is tried on
    // a foreign endpoint.
    const other = at(sections[(before + 1) % 3])
    const earlier = contentsOf(office)
    // The run waits for the first approver, so everybody else's moves fail, and so do a final
    // pass, an objection or a withdrawal by himself. Deleting fails even for the writer, as the
    // run has not come back.
    const replies = [
      ...[writer, final, almighty, stranger].flatMap((who) => [stage.passOn(id, final, who), stage.sendBack(id, who)]),
      ...[first, final].flatMap((who) => [stage.pass(id, who), stage.object(id, who), stage.withdraw(id, who)]),
      ...[writer, colleague].map((who) => stage.remove(cpid, who)),
      other.passOn(id),
      other.sendBack(id),
      other.withdraw(id),
    ]
    expect(new Set(await Promise.all(replies))).toEqual(new Set(['sb']))
    // Ownership is checked before the review state: the writer hears that his run is under review,
    // the colleague that it is not his. The stranger gets no reply code at all but a 403.
    expect([await send(section, cpid), await send(section, cpid, named, colleague)]).toEqual(['spz', 'tr'])
    await expect(send(section, cpid, named, stranger)).rejects.toThrow('403')
    // A refused move must leave no trace in any table.
    expect(contentsOf(office)).toEqual(earlier)
    expect(await stage.list(colleague, 'yhmwspcx')).toEqual([])
  })
})

test('writer, first approver and final reviewer are three people, each of his column', async () => {
  const offered = await almighty.call('wd/cpglx', 'bmsprcx', { yhm: almighty.yhm })
  // The person who asks is left out: almighty is offered to the writer below, but not to himself.
  expect(offered.map(({ yhm }) => yhm).sort()).toEqual([first.yhm, final.yhm])
  const proposed = await writer.call('wd/cpglx', 'bmsprcx', { yhm: writer.yhm })
  expect(proposed.map(({ yhm }) => yhm)).toEqual([first.yhm, final.yhm, almighty.yhm])
  for (const spr of [almighty, stranger]) expect(await sendStage(almighty, spr, 'elements', '', named)).toBe('wspr')
  // Submitting inserts the product before the approver is checked, so the empty table shows that a
  // refusal takes that insert back.
  expect(db.select().from(products).all()).toEqual([])

  await send('elements', '', named, almighty)
  const { id } = await elements.sent(almighty)
  // Here almighty is the writer and first the one passing it on, so neither can be the final
  // reviewer as well; the stranger is not among the reviewers.
  for (const spr of [almighty, first, stranger]) expect(await elements.passOn(id, spr)).toBe('wspr')
  expect(await elements.passOn(id)).toBe('cg')
})

test('a reviewer passes what he read, and what he has seen is not withdrawn', async () => {
  await send('elements', '')
  const { id, cpid, round } = await elements.sent()
  await elements.withdraw(id)
  await send('elements', cpid, { ...named, fyxx_glfl: '9' })
  // The round was read before the withdrawal and the new fee, so approving with it would pass
  // values that the approver has not read.
  expect(await elements.passOn(id, final, first, { round })).toBe('ygx')

  // Opening the list is what counts as having seen the run; no decision is needed to block the
  // withdrawal.
  await elements.list(first, 'spr1wspcx')
  expect(await elements.withdraw(id)).toBe('yk')
  await elements.passOn(id)
  expect(await elements.withdraw(id)).toBe('yk')
  // The final review checks the round as well, so the outdated one fails here too.
  expect(await elements.pass(id, final, { round })).toBe('ygx')
})

test('a stage is offered and taken once the one before has passed, and its rows carry the reviewed ones', async () => {
  // A long text with line breaks, which has to come back unchanged in the contract's row further
  // down.
  const tzxx_tzfw = `股票 债券${lineBreak}`.repeat(1000)
  await send('elements', '', { ...named, tzxx_tzfw })
  const { cpid } = await elements.sent()
  expect([await due('contract'), await send('contract', cpid), reviewed()]).toEqual([[], 'wtg', undefined])
  await pass('elements')
  // With one stage passed the contract is due but the accounts are not. The stranger, who writes
  // no contracts, gets an empty list.
  expect([await due('contract'), await due('account'), await due('contract', stranger)]).toEqual([[cpid], [], []])

  // This change of name stays in review, so the contract's row below must still carry the old,
  // reviewed name.
  await send('elements', cpid, { jbxx_cpmc: '未审的新名称' })
  await send('contract', cpid, { cpht_zzjl: '500' })
  // A contract that is under way is no longer due. The accounts need two passed stages and the
  // product has one, while an unknown product fails outright.
  expect([await due('contract'), await send('account', cpid), await send('account', '999')]).toEqual([[], 'wtg', 'sb'])
  const row = await contract.sent()
  expect(row).toMatchObject({
    ...named,
    tzxx_tzfw,
    cpht_zzjl: '500',
    cpht_fxsj: '',
    d2_sqrxm: '朱琳',
    d2_spr1xm: '杨帆',
  })
  // The row carries the reviewed elements, but neither fields of the accounts nor the flags of the
  // other two stages.
  expect(Object.keys(row).filter((key) => /^(zhqr|d1|d3)_/.test(key))).toEqual([])

  await contract.withdraw(row.id)
  await contract.remove(cpid)
  // Deleting the contract's run leaves the product in place, since its elements still have a run,
  // and makes the contract due again.
  expect(await due('contract')).toEqual([cpid])
})

// Such values are rejected with a 400 instead of being answered with a reply code.
test.for<Values>([{ jbxx_cpmc: '' }, { jbxx_yzfs: '半开放' }, { tzxx_tzfw: '长'.repeat(10_001) }])(
  'elements that no form would send are turned away (%#)',
  (values) => expect(send('elements', '', { ...named, ...values })).rejects.toThrow('400'),
)

test('readers keep what was reviewed while a change waits, and when it is deleted', async () => {
  const [htfj, newer] = [await store(writer, 'wdhtfj', contractFolder), await store(writer, 'wdhtfj', contractFolder)]
  const cpid = await productWith(2, { cpht_zzjl: '500', htfj })
  // A contract can't refer to a picture that was never stored.
  expect(await send('contract', cpid, { htfj: 'none.png' })).toBe('sb')
  await send('contract', cpid, { cpht_zzjl: '900', htfj: newer })
  // Sending the change settles the unread news of the contract's own pass; the news of the
  // elements remains.
  expect([await contract.standing(), turnsOf(writer)]).toEqual(['yhmwspcx spr1wspcx 100', ['wdcpxx']])
  // The reviewed contract still refers to this file, so it must stay readable after its deletion
  // is asked for.
  await remove(writer, 'uploadfileggx', { czbz: 'deletefj', mlstr: 'wdhtfj', yhm: contractFolder, imagePath: htfj })
  expect((await writer.request(`wdhtfj/1/${htfj}`)).status).toBe(200)

  await contract.sendBack((await contract.sent()).id)
  // After the first deletion the newest run is the passed one, which is neither returned nor
  // withdrawn, so the second attempt fails.
  expect([await contract.remove(cpid), await contract.remove(cpid)]).toEqual(['cg', 'sb'])
  expect(await contract.standing()).toBe('yhmsptgcxwrqall spr1zstgcx spr2sptgcx 111')
  expect(reviewed()).toMatchObject({ cpht_zzjl: '500', htfj })

  await send('contract', cpid, { cpht_zzjl: '900', htfj: newer })
  await pass('contract')
  expect(reviewed()).toMatchObject({ ...named, cpht_zzjl: '900', htfj: newer })
  // One run of the elements and one of the contract: the final pass deletes the earlier passed run
  // that it replaces.
  expect(db.select().from(records).all()).toHaveLength(2)
})

test('a change of the elements takes no later stage back, and a deleted product’s key is not given again', async () => {
  const cpid = await productWith(3, { zhqr_bz: '已开户' })
  await send('elements', cpid, { jbxx_cpmc: '新名称' })
  await pass('elements')
  // The count of passed stages is the larger of old and new, here max(3, 1) = 3, so the accounts'
  // values and standing survive.
  expect(db.select().from(products).get()).toMatchObject({ stagesPassed: 3, jbxx_cpmc: '新名称', zhqr_bz: '已开户' })

  await send('elements', '')
  const mistake = await elements.sent()
  await elements.withdraw(mistake.id)
  // Nothing of this product has ever passed, so it goes together with its only run, and its key
  // then leads nowhere.
  expect(await elements.remove(mistake.cpid)).toBe('cg')
  expect(await send('elements', mistake.cpid)).toBe('sb')
  await send('elements', '')
  expect((await elements.sent()).cpid).not.toBe(mistake.cpid)
})

test('the settlement date is the one that passed last, of the contract or of the accounts', async () => {
  const cpid = await productWith(2, { cpht_qssj: '2030-01-01' })
  expect(await writer.call('wd/zhglx', 'htcpmccx', {})).toEqual([{ cpid, ...named, cpht_qssj: '2030-01-01' }])
  await send('account', cpid, { cpht_qssj: '2031-02-02' })
  // The run shows the date that it asks for, while the product keeps the contract's date until the
  // accounts pass.
  expect([(await account.sent()).cpht_qssj, reviewed().cpht_qssj]).toEqual(['2031-02-02', '2030-01-01'])
  await pass('account')
  // Even the contract's passed run now shows the accounts' date, because the pass wrote it into
  // the product.
  expect((await contract.list(writer, 'yhmsptgcxwrqall'))[0].cpht_qssj).toBe('2031-02-02')
  // The date has the right form but is not in the calendar.
  await expect(send('contract', cpid, { cpht_qssj: '2031-02-30' })).rejects.toThrow('400')
})

test('a product holds its reviewed name and the one that it asks for', async () => {
  const cpid = await productWith(1)
  await send('elements', cpid, { jbxx_cpmc: '新名称' })
  const tryName = (jbxx_cpmc: string) => send('elements', '', { jbxx_cpmc }, colleague)
  // The first name is held by the passed run, the second by the waiting one. The trailing space
  // makes no difference, as names are compared trimmed.
  expect([await tryName('稳健一号'), await tryName('新名称 ')]).toEqual(['cm', 'cm'])
  // The pass deletes the run that held the old name, which frees it for the colleague. The writer
  // then can't change back to it.
  await pass('elements')
  expect(await tryName('稳健一号')).toBe('cg')
  expect(await send('elements', cpid)).toBe('cm')
})

test('a writer has one draft, which holds no name and is used up when it is sent', async () => {
  const save = (jbxx_cpmc: string, who = writer) => who.call('wd/cpglx', 'cpxxbc', formOf(who, first, { jbxx_cpmc }))
  const drafts = (who = writer) => who.call('wd/cpglx', 'yhmbccx', { yhm: who.yhm })
  await save('草稿')
  const [{ cpid }] = await drafts()
  // The same name in two drafts is no conflict, since drafts are left out of the search for
  // namesakes.
  expect([await save('稳健一号'), await save('稳健一号', colleague)]).toEqual(['cg', 'cg'])
  // The second save overwrote the first, so there is one draft with the same key.
  expect(await drafts()).toMatchObject([{ cpid, ...named }])
  expect([await elements.standing(), await send('elements', cpid, named, colleague)]).toEqual(['', 'tr'])

  // A name other than the draft's creates a new product and leaves the draft alone. Sending the
  // draft's own name, as next, uses up the draft.
  await send('elements', '', { jbxx_cpmc: '另一个' })
  expect(await drafts()).toHaveLength(1)
  await send('elements', '')
  expect(await drafts()).toEqual([])

  const [his] = await drafts(colleague)
  // The writer's run now holds the name, so the colleague can neither save nor send his draft
  // under it, though he had saved it before.
  expect([await save('稳健一号', colleague), await send('elements', his.cpid, named, colleague)]).toEqual(['cm', 'cm'])
  expect(await send('elements', his.cpid, { jbxx_cpmc: '稳健二号' }, colleague)).toBe('cg')
  expect(await drafts(colleague)).toEqual([])
})

test('the two passwords reach writer and reviewers, and stand nowhere in the database', async () => {
  const secrets = { zhqr_glrzhmm: 'admin / 口令-4711', zhqr_zjhzry: 'pay / Geheim-0815' }
  const cpid = await productWith(2)
  await send('account', cpid, secrets, writer.repeating())
  // Each reader gets the passwords in clear: the first approver here, the writer after a return,
  // and the final reviewer after the pass.
  expect(await account.list(first, 'spr1wspcx')).toMatchObject([secrets])
  await account.sendBack((await account.sent()).id)
  expect(await account.list(writer, 'yhmspthcx')).toMatchObject([secrets])
  await send('account', cpid, secrets)
  await pass('account')
  expect(await account.list(final, 'spr2sptgcx')).toMatchObject([secrets])
  expect(reviewed()).toMatchObject(secrets)
  // They are sealed before the run is stored, so a search through the contents of the whole
  // database must not find them.
  expect(JSON.stringify(contentsOf(office))).not.toMatch(/口令-4711|Geheim/)
})

test('what waits for a reviewer who leaves goes to the nearest who can carry on', async () => {
  await send('elements', '')
  const { id } = await elements.sent()
  await elements.passOn(id)
  leave(final)
  // The run falls back to the first approver, with his own pass undone and a note telling him to
  // choose another final reviewer.
  expect(await elements.list(first, 'spr1wspcx')).toMatchObject([{ d1_sp1: '0', detour: '终审人已离职，请另选终审人' }])
  await elements.passOn(id, almighty)
  leave(first)
  // The first approver has left by now, so the objection skips him and reaches the writer, with
  // the final reviewer's words in the place of the first approver's advice.
  await elements.object(id, almighty)
  expect(await elements.list(writer, 'yhmspthcx')).toMatchObject([{ d1_thyy1: '费率过高' }])
})

test.for([
  ['has left', () => leave(writer)],
  [
    'writes no longer',
    () =>
      db
        .delete(columnRights)
        .where(and(eq(columnRights.yhm, writer.yhm), eq(columnRights.lmid, String(Column.elementWriters))))
        .run(),
  ],
] as const)('the products of a writer who %s are taken over by a colleague, in any year', async ([, stop]) => {
  // One product that has passed and two that were returned: the first may be changed but not
  // deleted by whoever takes over, the others may be either.
  const passed = await productWith(1)
  const returned: string[] = []
  for (const jbxx_cpmc of ['退回一', '退回二']) {
    await send('elements', '', { jbxx_cpmc })
    const { id, cpid } = await elements.sent()
    await elements.sendBack(id)
    returned.push(cpid)
  }
  const inHand = async (who: Client) => {
    // Returned runs are asked for with the year 2100 and still expected, so the year must not hide
    // what waits for somebody's work.
    const rows = [await elements.list(who, 'yhmsptgcxwrqall'), await elements.list(who, 'yhmspthcx', '2100')]
    return rows.flat().map(({ jbxx_cpmc }) => jbxx_cpmc)
  }
  // As long as the writer can carry on himself, a colleague neither sees nor deletes his runs.
  expect([await inHand(colleague), await elements.remove(returned[0], colleague)]).toEqual([[], 'sb'])

  stop()
  // The passed product comes first because inHand asks for that list first; the returned ones
  // follow, newest first.
  expect([await inHand(colleague), await inHand(stranger)]).toEqual([['稳健一号', '退回二', '退回一'], []])
  for (const [cpid, who] of [
    [passed, colleague],
    [returned[0], stranger],
  ] as const)
    expect(await elements.remove(cpid, who)).toBe('sb')
  expect(await elements.remove(returned[0], colleague)).toBe('cg')
  expect(await send('elements', returned[1], { jbxx_cpmc: '退回二' }, colleague)).toBe('cg')
  expect(await send('elements', passed, named, colleague)).toBe('cg')
  expect(await elements.list(first, 'spr1wspcx')).toMatchObject([{ d1_sqrxm: '黄晓磊' }, { d1_sqrxm: '黄晓磊' }])
  // Almighty could have taken the product over before, but the colleague's run has made it his.
  expect([await inHand(almighty), await send('elements', passed, named, almighty)]).toEqual([[], 'tr'])
})

describe('investors', () => {
  // The presence of an id decides between changing and adding; the remaining investor fields are
  // sent empty.
  const save = (pc: string, tzzmc: string, id = '', who = writer, tzje = '100.5') =>
    who.call('wd/htglx', id ? 'tzzxxupdate' : 'tzzxxadd', {
      ...eachOf(investorKeys, () => ''),
      tzzmc,
      tzje,
      id,
      pc,
      dlyhm: who.key,
    })
  const listed = (pc: string, who = writer) => who.call('wd/htglx', 'tzzxxcx', { pc, sqr: who.yhm })
  const drop = (ggid: string, who = writer) => who.call('wd/htglx', 'tzzxxdelete', { ggid, dlyhm: who.key })

  test('have one name each within a product, and outlast a run of its contract', async () => {
    // The second product needs another name, as a reviewed name can't be held twice.
    const [cpid, other] = [await productWith(1), await productWith(1, { jbxx_cpmc: '二号' })]
    expect([await save(cpid, '陈'), await save(cpid, '董'), await save(other, '陈')]).toEqual(
      [cpid, cpid, other].map((pc) => `cg${pc}`),
    )
    const [chen, dong] = await listed(cpid)
    expect([await save(cpid, '陈'), await save(cpid, '陈', dong.ggid)]).toEqual(['cm', 'cm'])
    // An investor may be saved under the name that is already his. An id sent with another
    // product's key is refused, so nobody is moved between products.
    expect([await save(cpid, '陈', chen.ggid), await save(other, '董', dong.ggid)]).toEqual([`cg${cpid}`, 'sb'])
    expect([await drop(chen.ggid), await drop(chen.ggid), await save('999', '陈')]).toEqual(['cg', 'sb', 'sb'])

    await send('contract', cpid)
    await contract.withdraw((await contract.sent()).id)
    await contract.remove(cpid)
    // Investors belong to the product and not to a run of its contract, so deleting the run leaves
    // them.
    expect(await listed(cpid)).toEqual([dong])
  })

  test('are kept by who writes the contract, and shown to its reviewers', async () => {
    const cpid = await productWith(1)
    await save(cpid, '陈')
    await send('contract', cpid)
    const [chen] = await listed(cpid)
    for (const who of [colleague, first, stranger]) {
      await expect(listed(cpid, who)).rejects.toThrow('403')
      await expect(save(cpid, '董', '', who)).rejects.toThrow('403')
      await expect(save(cpid, '董', chen.ggid, who)).rejects.toThrow('403')
    }
    // The request names the investor alone and not the product, and is answered with a reply code
    // instead of a 403.
    expect(await drop(chen.ggid, colleague)).toBe('sb')
    const shownTo = (who: Client) => who.call('wd/htglx', 'tzzxxcxall', { pc: cpid })
    expect([await shownTo(first), await shownTo(stranger)]).toEqual([[chen], []])

    await pass('contract')
    leave(writer)
    // With the writer gone the colleague takes over the contract, and its investors with it.
    expect(await drop(chen.ggid, colleague)).toBe('cg')
  })

  test('stay as its reviewers read them while the contract is under review', async () => {
    const cpid = await productWith(1)
    await save(cpid, '陈')
    const [chen] = await listed(cpid)
    const changes = async () => [await save(cpid, '董'), await save(cpid, '程', chen.ggid), await drop(chen.ggid)]
    await send('contract', cpid)
    const { id } = await contract.sent()
    // The run passes through 'first', 'final' and 'objected', and in each the three changes are
    // refused. The last move returns it to the writer, after which the same changes succeed.
    for (const move of [contract.passOn, contract.object, contract.sendBack]) {
      expect([await changes(), await listed(cpid)]).toEqual([['spz', 'spz', 'spz'], [chen]])
      await move(id)
    }
    expect(await changes()).toEqual([`cg${cpid}`, `cg${cpid}`, 'cg'])
  })

  test('and the passwords are no longer told to who has lost his columns', async () => {
    const cpid = await productWith(3, { zhqr_zjhzry: 'pay / 4711' })
    await save(cpid, '陈')
    const shown = async () => [
      await account.standing(),
      ...(
        await Promise.all([writer, first, final].map((who) => who.call('wd/zhglx', 'tzzxxcxall', { pc: cpid })))
      ).flat(),
    ]
    // One string from standing() and one investor row for each of the three people.
    expect(await shown()).toHaveLength(4)

    await send('account', cpid)
    await pass('account')
    db.delete(columnRights).where(ofTheThree).run()
    // The news of the pass is still his to see, or its badge would stay.
    expect([await shown(), await shown()]).toEqual([['yhmsptgcxwrqall 111'], ['']])
  })

  test.for(['1.2.3', '.', ''])('have a number for an amount, not "%s"', async (tzje) => {
    await expect(save(await productWith(1), '陈', '', writer, tzje)).rejects.toThrow('400')
  })
})
