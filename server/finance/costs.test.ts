/*
 * Drives the cost record operations through signed-in clients against one office and checks the
 * answers, the to-do badges and the lists of the month. The office and its people are opened once
 * and shared by the tests, while the records and the settings of the branch companies are put back
 * before each. Most tests let `after` bring a record of the first branch company to some stage,
 * call `take` for a step by its usual actor or by somebody else, and then compare `own`, `badges`
 * and `holding`. The answer "cg" means that a step went through and "sb" that it was refused;
 * other codes name a particular reason.
 */
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { remove, store, upload } from '../../tests/pictures'
import { accountLine } from '../../wire/finance/costs'
import { accountMakers } from '../families/people/approvers.schema'
import { returnLeftBehind } from '../families/road/road'
import { records, users } from '../office/schema'
import { today } from '../office/time'
import { costPeople, sampleBranches } from '../sample/costs'
import { costBranches } from './costs.schema'

const { office, signIn, nobody } = await openOffice()
const { db } = office
/**
 * The keys are the words that `badges` puts before its codes, and their order is the order of its
 * result. The stage test also draws from here everybody who must be refused.
 */
const people = {
  clerk: signIn(costPeople.clerk),
  reviewer: signIn(costPeople.reviewer),
  head: signIn(sampleBranches[0].head),
  approver: signIn(costPeople.approver),
  payer: signIn(costPeople.payer),
  /** Holds none of the columns */
  newcomer: signIn('wangfang'),
}
const { clerk, reviewer, head, approver, payer, newcomer } = people
/**
 * Kept out of `people`, so no badge of his ever shows in an expected list.
 */
const keeper = signIn('xuwenbin')

/**
 * Must be read while the tests load, because the hook below empties the table and fills it again
 * from this copy.
 */
const settings = db.select().from(costBranches).all()
const [hangzhou, ningbo] = settings
const riqi = '2020-06'

// Records go before the branch companies, since a cost record refers to its branch company by key.
beforeEach(() => {
  db.delete(records).run()
  db.delete(costBranches).run()
  db.insert(costBranches).values(settings).run()
  // A null date makes present again whoever left in the test before.
  for (const { yhm } of Object.values(people)) leaves(yhm, null)
})
// One test sets a fake clock; doing this here restores the real one even if that test fails.
afterEach(() => void vi.useRealTimers())

/**
 * Only writes the date of leaving. A test that wants the open records of the person moved on calls
 * `returnLeftBehind` afterwards.
 */
const leaves = (yhm: string, lgrq: string | null = '2020-01-01') =>
  db.update(users).set({ lgrq }).where(eq(users.yhm, yhm)).run()
/**
 * Gives entries such as "clerk cbxx", one for each kind of open work a person has; who has none
 * adds nothing. An exact comparison therefore also proves that nobody else is waited for.
 */
const badges = () =>
  Object.entries(people).flatMap(([role, { yhm }]) => office.counts.todo(yhm).map(({ lx }) => `${role} ${lx}`))
const own = (who = clerk, month = riqi) => who.call('cw/cbglx', 'cbcxyhm', { yhm: who.yhm, riqi: month })
/**
 * The first row of a list for the month, or undefined if the list is empty. The cast only lets one
 * call type serve five lists; the code that is sent stays the given one.
 */
const rowOf = async (who: Client, czbz: 'cbcxyhm' | 'cbspcx' | 'cbsphqcx' | 'fkwspcx' | 'fkwhqcx') =>
  (await who.call('cw/cbglx', czbz as 'cbcxyhm', { yhm: who.yhm, riqi }))[0]
/**
 * `xxstr` takes one or more keys of branch companies, separated by commas.
 */
const begin = (xxstr: string, who = clerk) => who.call('cw/cbglx', 'cbtjfgs', { dlyhm: who.key, riqi, xxstr })

/**
 * The field `yhm` carries the month here, not a person. The answer is the name of the stored file,
 * or "sb" if the upload was refused.
 */
const addDocument = async (ggid: string, who = clerk, yhm = riqi) =>
  (await upload(who, 'cw/uploadfilecbx', { czbz: 'addfj', yhm, ggid })).text()
/**
 * Gives the HTTP status, because a refused deletion shows as 403 and not as a code in the text.
 */
const deleteDocument = async (imagePath: string, who = clerk) =>
  (await remove(who, 'cw/uploadfilecbx', { czbz: 'deletefj', yhm: riqi, imagePath })).status

/**
 * Who rightly takes each step as long as the settings are unchanged. After a change of people a
 * test names the new person to `take` itself, and the default then stands for the predecessor.
 */
const actors = {
  tjsh: clerk,
  chtj: clerk,
  cbdelete: clerk,
  shtg: reviewer,
  shth: reviewer,
  hqtg: head,
  hqth: head,
  fkshtg: approver,
  fktg: payer,
  hqtj: clerk,
}
type Step = keyof typeof actors
/**
 * Stored under the same folder names from which `fktg` attaches its voucher; a file stored
 * elsewhere is refused there.
 */
const voucher = await store(payer, 'cbfkfj', '1')

/**
 * Sends one set of fields for every step: `spr` matters to `tjsh`, `yj` to the two returns and
 * `fjstr` to `fktg`. No `zhxx` is among them, so the account is compared only where a test adds it
 * through `changes`, which override the rest.
 */
function take(czbz: Step, ggid: string, who = actors[czbz], changes = {}) {
  const fields = { ggid, dlyhm: who.key, riqi, spr: reviewer.yhm, yj: '请核对', fjstr: voucher, ...changes }
  return who.call('cw/cbglx', czbz, fields)
}

/** A record of the first branch company with one document, after these steps. */
async function after(...steps: Step[]): Promise<string> {
  // Harmless when the record exists already: a branch company that has one in the month is
  // skipped, so a second call of `after` goes on with the same record and only adds a document.
  await begin(hangzhou.ggid)
  const [{ ggid }] = await own()
  // Without a document `tjsh` would be refused.
  await addDocument(ggid)
  for (const step of steps) expect(await take(step, ggid), step).toBe('cg')
  return ggid
}

/**
 * Sends the whole form as it was loaded, with the changes on top. A later call thus takes back
 * what an earlier one changed unless it repeats it: after `{ zh: '6222' }`, a call with `{}`
 * restores the old account.
 */
const changeBranch = (changes: object, czbz: 'fgsadd' | 'fgsupdate' = 'fgsupdate') =>
  keeper.call('cw/cbglx', czbz, { ...hangzhou, dlyhm: keeper.key, ...changes })
/**
 * The new clerk travels in the field `fzr`, which in the settings of a branch company means the
 * head.
 */
const changeClerk = (czbz: 'lrzadd' | 'lrzupdate' | 'lrrdelete', fzr = '') =>
  keeper.call('cw/cbglx', czbz as 'lrzadd', { ggid: hangzhou.ggid, dlyhm: keeper.key, fzr })

/** The lists beside the clerk's that hold a record of the month. */
async function holding() {
  // Reading has an effect: once the reviewer's list has been fetched, the record counts as seen
  // and the clerk can't withdraw it any more.
  const lists = [
    [reviewer, 'cbspcx'],
    [head, 'cbsphqcx'],
    [approver, 'fkshwspcx'],
    [approver, 'fkshyspcx'],
    [payer, 'fkwspcx'],
    [payer, 'fkyspcx'],
    [payer, 'fkysphqcx'],
    [clerk, 'fkwhqcx'],
    [clerk, 'fkyhqcx'],
  ] as const
  const rows = await Promise.all(
    lists.map(([who, czbz]) => who.call('cw/cbglx', czbz as 'cbspcx', { yhm: who.yhm, riqi })),
  )
  // Joins the codes of the lists that aren't empty, in the order above, so a record waiting for
  // the head gives "cbspcx cbsphqcx".
  return lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : [])).join(' ')
}

test('a record is moved through every stage once, by one person alone, and stands in the lists of each', async () => {
  const ggid = await after()
  // The five digits are `tj`, `sp`, `hq`, `sffk` and `fkhq`, where 1 is done and 2 returned:
  // "10200" was submitted and then returned by the head. The payment approval leaves them at
  // "11100", so only badge and lists tell that stage from the one before.
  const stages: [step: Step, codes: string, badge: string, lists: string][] = [
    ['tjsh', '10000', 'reviewer cbsp', 'cbspcx'],
    ['shtg', '11000', 'head fgscbxx', 'cbspcx cbsphqcx'],
    ['hqth', '10200', 'reviewer cbsp', 'cbspcx'],
    ['shth', '02000', 'clerk cbxx', ''],
    ['tjsh', '10000', 'reviewer cbsp', 'cbspcx'],
    ['shtg', '11000', 'head fgscbxx', 'cbspcx cbsphqcx'],
    ['hqtg', '11100', 'approver cbfksp', 'cbspcx cbsphqcx fkshwspcx'],
    ['fkshtg', '11100', 'payer cbfkxx', 'cbspcx cbsphqcx fkshyspcx fkwspcx'],
    ['fktg', '11110', 'clerk cbfkhqxx', 'cbspcx cbsphqcx fkshyspcx fkyspcx fkwhqcx'],
    ['hqtj', '11111', '', 'cbspcx cbsphqcx fkshyspcx fkysphqcx fkyhqcx'],
  ]
  expect(badges()).toEqual(['clerk cbxx'])
  for (const [step, codes, badge, lists] of stages) {
    // The others try first, while the step is due. Had one of their refusals moved the record, the
    // rightful person would fail below.
    for (const other of Object.values(people).filter((who) => who !== actors[step])) {
      expect(await take(step, ggid, other), step).toBe('sb')
    }
    // Sent at the same time, one of the two must lose. Either may be first, hence the sorting.
    expect((await Promise.all([take(step, ggid), take(step, ggid)])).sort(), step).toEqual(['cg', 'sb'])
    const [{ tj, sp, hq, sffk, fkhq, thyy, hqthyy }] = await own()
    expect([tj + sp + hq + sffk + fkhq, badges().join(), await holding()], step).toEqual([codes, badge, lists])
    // A reason shows only directly after its own return: when the reviewer returns the record, the
    // one that the head gave before is gone.
    expect([thyy, hqthyy], step).toEqual([step === 'shth' ? '请核对' : '', step === 'hqth' ? '请核对' : ''])
  }
  expect(await own()).toMatchObject([
    { mc: '杭州分公司', years: 2020, months: 6, fjcount: 1, fzrxm: '宋建平', zh: hangzhou.zh, fkfj: voucher },
  ])
})

test('a branch company has one record in a month, begun by its clerk alone', async () => {
  expect(await begin(hangzhou.ggid, reviewer)).toBe('sb')
  // One key that isn't the clerk's is enough to refuse the whole request, even beside his own.
  expect(await begin(`${hangzhou.ggid},101`)).toBe('sb')
  const ggid = await after('tjsh', 'shtg', 'hqtg', 'fkshtg')
  expect(await clerk.call('cw/cbglx', 'cbcx', { riqi })).toEqual([{ fgsid: hangzhou.ggid, mc: '杭州分公司' }])
  // Ningbo is named twice and Hangzhou has its record already, so just one record is added and the
  // submitted one keeps its stage.
  expect(await begin(`${ningbo.ggid},${hangzhou.ggid},${ningbo.ggid}`)).toBe('cg')
  expect(await own()).toMatchObject([
    { ggid, tj: '1' },
    { fgsid: ningbo.ggid, tj: '0', fjcount: 0 },
  ])

  const query = (gjz: string, month = riqi) => payer.call('cw/cbglx', 'cxcbcx', { riqi: month, gjz })
  // The percent sign is searched for as a plain character and doesn't match every name.
  expect([(await query('')).length, await query('%'), await query('', '2020-07')]).toEqual([2, [], []])
  // Ningbo's record hasn't been passed by the head, so the query shows no account for it.
  expect(await query('宁波')).toEqual([expect.not.objectContaining({ zh: expect.anything() })])
})

test('a record is submitted with a document to one of the reviewers, and paid with one stored voucher', async () => {
  await begin(hangzhou.ggid)
  const [{ ggid }] = await own()
  expect(await take('tjsh', ggid)).toBe('sb')
  await addDocument(ggid)
  // The newcomer isn't one of the reviewers to choose from.
  expect(await take('tjsh', ggid, clerk, { spr: newcomer.yhm })).toBe('sb')
  await after('tjsh', 'shtg', 'hqtg', 'fkshtg')
  // One file doesn't exist, the other does but was stored in a different folder.
  for (const fjstr of ['none.png', await store(payer, 'qjfj')]) {
    expect(await take('fktg', ggid, payer, { fjstr })).toBe('sb')
  }
  // Two vouchers are rejected as a malformed request with status 400, before any answer code is
  // given.
  await expect(take('fktg', ggid, payer, { fjstr: `${voucher},${voucher}` })).rejects.toMatchObject({ status: 400 })
  expect(badges()).toEqual(['payer cbfkxx'])
})

test('a record is withdrawn until the reviewer has seen it, and deleted only while the clerk has it', async () => {
  const ggid = await after('tjsh', 'chtj')
  // The second withdrawal finds the record with the clerk already, which is a plain refusal and
  // not "yk".
  expect([await take('chtj', ggid), await holding()]).toEqual(['sb', ''])
  await take('tjsh', ggid)
  expect([await take('chtj', ggid, reviewer), await take('cbdelete', ggid)]).toEqual(['sb', 'sb'])
  // Called for its effect alone: it fetches the reviewer's list, and from then on the record is
  // seen.
  await holding()
  expect(await take('chtj', ggid)).toBe('yk')
  // First the record lies with the head, then it is back in review after his return. Both count as
  // seen, although the second is the stage from which a withdrawal starts.
  for (const step of ['shtg', 'hqth'] as const) {
    await take(step, ggid)
    expect(await take('chtj', ggid), step).toBe('yk')
  }
  await take('shth', ggid)
  expect([await take('cbdelete', ggid), await own(), badges()]).toEqual(['cg', [], []])
})

test('documents change only while the clerk has the record, and are listed to its people and the query', async () => {
  const ggid = await after()
  const documents = async (who = clerk) => (await who.call('cw/cbglx', 'cxfj', { ggid })).map(({ fj }) => fj)
  const [first] = await documents()
  const second = await addDocument(ggid)
  // The payer may read the documents from the start, but the head only once the record has come to
  // him, as the end of this test shows.
  expect(await documents(payer)).toEqual([first, second])
  await expect(documents(head)).rejects.toMatchObject({ status: 403 })

  const changesNothing = async (who: Client) => {
    // Compares the contents of the whole office, so a refused change may not leave a stray row or
    // file behind.
    const before = contentsOf(office)
    expect([await addDocument(ggid, who), await deleteDocument(first, who)]).toEqual(['sb', 403])
    expect(contentsOf(office)).toEqual(before)
  }
  await changesNothing(keeper)
  // The first upload names another month than that of the record, the second a record that doesn't
  // exist.
  expect([await addDocument(ggid, clerk, '2020-07'), await addDocument('999')]).toEqual(['sb', 'sb'])
  await take('tjsh', ggid)
  await changesNothing(clerk)
  await changesNothing(reviewer)

  // Takes the record by way of the head back to the clerk, who may then change its documents
  // again.
  for (const step of ['shtg', 'hqth', 'shth'] as const) await take(step, ggid)
  expect(await deleteDocument(first)).toBe(200)
  expect(await documents(head)).toEqual([second])
  // The file itself must be gone too, not just its entry in the list.
  const shown = async (fj: string) => (await nobody.request(`cbfj/${riqi}/${fj}`)).status
  expect([await shown(first), await shown(second)]).toEqual([404, 200])
})

test.each<[Step[]]>([[['hqtg']], [['hqtg', 'fkshtg']]])(
  'a change of the account takes a record back to the head after %j, and nothing else does',
  async (steps) => {
    const ggid = await after('tjsh', 'shtg', ...steps)
    const before = badges()
    // Saving the settings with the same account must leave the records where they are.
    expect([await changeBranch({}), badges()]).toEqual(['cg', before])

    expect(await changeBranch({ zh: '6222' })).toBe('cg')
    expect([await take('fkshtg', ggid), await take('fktg', ggid)]).toEqual(['sb', 'sb'])
    expect([badges(), await holding()]).toEqual([['head fgscbxx'], 'cbspcx cbsphqcx'])
    const waitsForHead = { tj: '1', sp: '1', hq: '0', sffk: '0', thyy: '', hqthyy: '', thyj: '', fzrxm: '宋建平' }
    expect(await rowOf(clerk, 'cbcxyhm')).toMatchObject({ ...waitsForHead, detour: '', zh: '6222' })
    expect(await rowOf(reviewer, 'cbspcx')).toMatchObject({ ...waitsForHead, detour: '' })
    // Once the payment was released to the payer he may have paid to the old account, so the head
    // is asked about that as well.
    const warning = steps.includes('fkshtg') ? /收款账户已变更.*是否已付款/ : /收款账户已变更/
    expect(await rowOf(head, 'cbsphqcx')).toMatchObject({ ...waitsForHead, detour: expect.stringMatching(warning) })

    for (const step of ['hqtg', 'fkshtg'] as const) expect(await take(step, ggid)).toBe('cg')
    expect(await rowOf(payer, 'fkwspcx')).toMatchObject({ zh: '6222', detour: '' })
    await take('fktg', ggid)
    // Puts the old account back into the settings. The paid record keeps 6222, because `hqtg`
    // copied the account into it.
    await changeBranch({})
    expect(await rowOf(clerk, 'fkwhqcx'), 'what was paid stays').toMatchObject({ zh: '6222' })
  },
)

test('nobody passes or pays a record for another account than the one that he saw', async () => {
  const ggid = await after('tjsh', 'shtg')
  await changeBranch({ skrxm: '钱伟' })
  for (const step of ['hqtg', 'fkshtg', 'fktg'] as const) {
    // The head's answer is compared with the settings, the two later ones with the account kept in
    // the record. The refused "bg" must leave the record in place, or the second call couldn't
    // succeed.
    const takeFor = (account: typeof hangzhou) => take(step, ggid, actors[step], { zhxx: accountLine(account) })
    expect([await takeFor(hangzhou), await takeFor({ ...hangzhou, skrxm: '钱伟' })], step).toEqual(['bg', 'cg'])
  }
})

test('the log tells the old and the new account', async () => {
  await changeBranch({ zh: '6222' })
  const [{ cz }] = await keeper.call('cx/cxggx', 'rizhicx', { gjz: '6222', riqi: today(), size: 1, jsy: 1 })
  expect(cz).toMatch(RegExp(`杭州分公司.*${accountLine(hangzhou)}.*${accountLine({ ...hangzhou, zh: '6222' })}`))
})

test('a record whose head has left is not one that he returned', async () => {
  await after('tjsh', 'shtg')
  leaves(head.yhm)
  returnLeftBehind(office)
  // `hq` is 0 and not 2 as after `hqth`, and there is no reason, so the departure doesn't read as
  // a return by the head. Only the reviewer is told of it.
  const waitsForReviewer = { tj: '1', sp: '0', hq: '0', hqthyy: '' }
  expect(await rowOf(clerk, 'cbcxyhm')).toMatchObject({ ...waitsForReviewer, detour: '' })
  expect(await rowOf(reviewer, 'cbspcx')).toMatchObject({
    ...waitsForReviewer,
    detour: expect.stringMatching('已离职'),
  })
})

test('what waits from an earlier month stands in the present one, and stays there once it is dealt with', async () => {
  // Only the date is faked; real timers keep running, so the requests can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2020-07-03 10:00') })
  const ggid = await after('tjsh')
  const months = async () => {
    const all = ['2020-05', '2020-06', '2020-07', '2020-08', '2020-09']
    const lists = await Promise.all(all.map((riqi) => reviewer.call('cw/cbglx', 'cbspcx', { yhm: reviewer.yhm, riqi })))
    return all.filter((_, index) => lists[index].length)
  }
  vi.setSystemTime(new Date('2020-09-03 10:00'))
  // The record belongs to June, reached the reviewer in July and still waits in September. August,
  // which merely passed meanwhile, doesn't list it.
  expect(await months()).toEqual(['2020-06', '2020-07', '2020-09'])
  await take('shtg', ggid)
  vi.setSystemTime(new Date('2020-10-03 10:00'))
  await take('hqtg', ggid)
  // September remains because the reviewer dealt with it then; what the head does in October
  // changes nothing for him.
  expect(await months()).toEqual(['2020-06', '2020-07', '2020-09'])
})

test.each<[string, Step[], string, Step]>([
  ['fzr', ['tjsh', 'shtg'], 'fgscbxx', 'hqtg'],
  ['fkspr', ['tjsh', 'shtg', 'hqtg'], 'cbfksp', 'fkshtg'],
  ['fkr', ['tjsh', 'shtg', 'hqtg', 'fkshtg'], 'cbfkxx', 'fktg'],
])('a new %s finds the open work, and does it without the column', async (role, steps, lx, step) => {
  const ggid = await after(...steps)
  expect(await changeBranch({ [role]: newcomer.yhm })).toBe('cg')
  // `take` still uses the predecessor here, who must be refused although he holds the column.
  expect([badges(), await take(step, ggid)]).toEqual([[`newcomer ${lx}`], 'sb'])
  const fjstr = step === 'fktg' ? await store(newcomer, 'cbfkfj', '1') : ''
  expect(await take(step, ggid, newcomer, { fjstr })).toBe('cg')
})

test.each<[Step[], Step[], string]>([
  [[], [], 'cbxx'],
  [['tjsh'], ['shth'], 'cbxx'],
  [['tjsh', 'shtg', 'hqtg', 'fkshtg'], ['fktg'], 'cbfkhqxx'],
  [['tjsh', 'shtg', 'hqtg', 'fkshtg', 'fktg'], [], 'cbfkhqxx'],
])('a clerk who is new after %j sees the record, and has it after %j', async (before, later, lx) => {
  const ggid = await after(...before)
  expect(await changeClerk('lrzupdate', newcomer.yhm)).toBe('cg')
  expect(await own(newcomer)).toMatchObject([{ ggid }])
  // Where `later` is empty the record lies with the clerk already, and the successor has it at
  // once. Otherwise it comes to him with the next step that leads to the clerk.
  for (const step of later) await take(step, ggid)
  expect(badges()).toEqual([`newcomer ${lx}`])
})

test('a new clerk withdraws what his predecessor submitted, and changes its documents', async () => {
  const ggid = await after('tjsh')
  await changeClerk('lrzupdate', newcomer.yhm)
  const [{ fj }] = await newcomer.call('cw/cbglx', 'fjxgcx', { ggid })
  expect([await take('chtj', ggid), await take('chtj', ggid, newcomer)]).toEqual(['sb', 'cg'])
  expect([await deleteDocument(fj), await deleteDocument(fj, newcomer)]).toEqual([403, 200])
  expect(await addDocument(ggid, newcomer)).toMatch(/\.png$/)
})

test('a clerk who is struck off begins nothing more, and keeps his records until the next one comes', async () => {
  await after()
  // A second clerk can't be added while there is one; he has to be struck off or replaced.
  expect([await changeClerk('lrzadd', newcomer.yhm), await changeClerk('lrrdelete')]).toEqual(['cm', 'cg'])
  expect(await keeper.call('cw/cbglx', 'bflrrcx', {})).toMatchObject([{ bmid: hangzhou.ggid }])
  expect(await keeper.call('cw/cbglx', 'lrrcx', {})).toMatchObject([{ ggid: ningbo.ggid, yhm: clerk.yhm, xm: '吕芳' }])
  // The right to begin hangs on the settings and ends at once, but the open record still needs
  // somebody, so it stays with the old clerk.
  expect([await begin(hangzhou.ggid), (await own()).length, badges()]).toEqual(['sb', 1, ['clerk cbxx']])
  expect([await changeClerk('lrzadd', newcomer.yhm), badges()]).toEqual(['cg', ['newcomer cbxx']])
})

test('nobody is appointed to decide on what he enters or has submitted', async () => {
  expect(await changeBranch({ fzr: clerk.yhm })).toBe('br')
  // The approver decides on this branch company's payments and so can't enter its costs.
  expect(await changeClerk('lrzupdate', approver.yhm)).toBe('br')
  const ggid = await after('tjsh')
  await changeClerk('lrzupdate', newcomer.yhm)
  // He is no longer the clerk, but the record he submitted has yet to pass the head.
  expect(await changeBranch({ fzr: clerk.yhm })).toBe('br')
  for (const step of ['shtg', 'hqtg'] as const) await take(step, ggid)
  // The head has passed it by now, so that post is free to him, while the payment approval is
  // still to come.
  expect([await changeBranch({ fkspr: clerk.yhm }), await changeBranch({ fzr: clerk.yhm })]).toEqual(['br', 'cg'])
  expect(badges()).toEqual(['approver cbfksp'])
})

test('who keeps the settings gives no part to an account that he made, unless it has that part already', async () => {
  const made = [newcomer, head].map(({ yhm }) => ({ yhm, maker: approver.yhm }))
  db.insert(accountMakers).values(made).run()
  const save = (czbz: 'fgsadd' | 'fgsupdate', changes: object) =>
    approver.call('cw/cbglx', czbz, { ...hangzhou, ...changes, dlyhm: approver.key })
  const fzr = newcomer.yhm
  // The head already has a part in the branch company, but not this one, so it counts as newly
  // given.
  expect([await save('fgsupdate', { fzr }), await save('fgsupdate', { fkspr: head.yhm })]).toEqual(['zj', 'zj'])
  expect(await approver.call('cw/cbglx', 'lrzupdate', { ggid: hangzhou.ggid, fzr, dlyhm: approver.key })).toBe('zj')
  // Passes although the head's account was made by the caller, because he keeps the part he had.
  expect(await save('fgsupdate', { zh: '6222' })).toBe('cg')
  db.delete(costBranches).run()
  expect(await save('fgsadd', { fzr })).toBe('zj')
})

test('a new payer is told that his predecessor may have paid', async () => {
  const ggid = await after('tjsh', 'shtg', 'hqtg', 'fkshtg')
  expect(await changeBranch({ fkr: newcomer.yhm })).toBe('cg')
  expect(await newcomer.call('cw/cbglx', 'fkwspcx', { yhm: newcomer.yhm })).toMatchObject([
    { ggid, detour: expect.stringContaining('核实是否已付款') },
  ])
})

test('who keeps the settings passes no account that he has set himself', async () => {
  const save = (changes: object) =>
    approver.call('cw/cbglx', 'fgsupdate', { ...hangzhou, ...changes, dlyhm: approver.key })
  const fzr = approver.yhm
  // Changing the account is allowed to him, and becoming head is not if the same save changes the
  // account.
  expect([await save({ zh: '6222' }), await save({ zh: '6222', fzr })]).toEqual(['cg', 'fzr'])
  expect(await changeBranch({ fzr })).toBe('cg')
  // As head he may still change other settings, such as the payer.
  expect([await save({ fzr, zh: '6222' }), await save({ fzr, fkr: newcomer.yhm })]).toEqual(['fzr', 'cg'])
})

test('nothing goes to somebody who has left, and a record that was released stays with its approver', async () => {
  const ggid = await after('tjsh', 'shtg', 'hqtg')
  leaves(payer.yhm)
  expect([await take('fkshtg', ggid), await changeBranch({ zh: '6222' })]).toEqual(['lz', 'lz'])
  // The head is now the payer too, so his departure below concerns a record waiting for payment.
  expect([await changeBranch({ fkr: head.yhm }), await take('fkshtg', ggid)]).toEqual(['cg', 'cg'])

  await changeClerk('lrzupdate', newcomer.yhm)
  leaves(head.yhm)
  returnLeftBehind(office)
  expect(await approver.call('cw/cbglx', 'fkshwspcx', { yhm: approver.yhm })).toMatchObject([
    { detour: expect.stringContaining('付款人已离职') },
  ])
  // The departed payer is still in the settings, so the approver can't release the record again;
  // and the new clerk doesn't have it to delete.
  expect([await take('fkshtg', ggid), await take('cbdelete', ggid, newcomer)]).toEqual(['lz', 'sb'])
})

test.each<[string, Step[], Client, string]>([
  ['fzr', ['tjsh', 'shtg', 'hqtg'], approver, 'fgscbxx'],
  ['fkspr', ['tjsh', 'shtg', 'hqtg', 'fkshtg'], payer, 'cbfksp'],
])('a departure brings nothing back to a %s who was replaced since', async (role, steps, leaving, lx) => {
  // The record waits one stage after the replaced person. When its holder leaves it falls back a
  // stage, and must go to whoever has the post now.
  await after(...steps)
  expect(await changeBranch({ [role]: newcomer.yhm })).toBe('cg')
  leaves(leaving.yhm)
  returnLeftBehind(office)
  expect(badges()).toEqual([`newcomer ${lx}`])
})

test('a departure takes a record past a new head who has submitted it', async () => {
  await after('tjsh', 'shtg', 'hqtg')
  await changeClerk('lrzupdate', newcomer.yhm)
  // The former clerk becomes head after the head's approval. Falling back, the record would reach
  // the man who submitted it, so it goes on to the present clerk.
  expect(await changeBranch({ fzr: clerk.yhm })).toBe('cg')
  leaves(approver.yhm)
  returnLeftBehind(office)
  expect(badges()).toEqual(['newcomer cbxx'])
})

test('a branch company is set up once, and stays while it has records', async () => {
  const drop = () => keeper.call('cw/cbglx', 'fgsdelete', { ggid: hangzhou.ggid, dlyhm: keeper.key })
  const offered = async () => (await keeper.call('cw/cbglx', 'bffgscx', {})).map(({ bmmc }) => bmmc)
  const ggid = await after()
  // The settings exist already, and a single draft is enough to keep them from being deleted.
  expect([await changeBranch({}, 'fgsadd'), await drop(), await offered()]).toEqual(['cm', 'sy', []])
  await take('cbdelete', ggid)
  expect([await drop(), await drop(), await offered()]).toEqual(['cg', 'sb', ['杭州分公司']])

  const customer = signIn('yuanhang')
  expect([await changeBranch({ ggid: '101' }, 'fgsadd'), await changeBranch({ fkr: customer.yhm }, 'fgsadd')]).toEqual([
    'sb',
    'sb',
  ])
  // Blanks around the account are cut off before it is stored.
  expect(await changeBranch({ zh: ' 6222 ' }, 'fgsadd')).toBe('cg')
  expect((await keeper.call('cw/cbglx', 'fgscx', {}))[0]).toMatchObject({
    zh: '6222',
    xm: '宋建平',
    bmmc: '综合管理部',
    fkrxm: '何静',
  })
})

test.each([
  'fgscx',
  'bffgscx',
  'fgsadd',
  'fgsupdate',
  'fgsdelete',
  'lrrcx',
  'bflrrcx',
  'lrzadd',
  'lrzupdate',
  'lrrdelete',
  'setcbspr',
  'cxcbcx',
])('%s needs its column', async (czbz) => {
  // `lrr` may be null, which a form can't carry. The rest serves all the listed operations, and
  // the request is sent raw to read its status.
  const { lrr, ...branch } = hangzhou
  const form = new URLSearchParams({ ...branch, czbz, dlyhm: head.key, yhmstr: head.yhm, riqi, gjz: '' })
  expect((await head.request('App_ashx/cw/cbglx.ashx', form)).status).toBe(403)
})
