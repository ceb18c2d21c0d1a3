/*
 * Plays purchases through with five people: an applicant, a manager, a purchaser, somebody he can
 * designate, and a stranger. `file` adds an item, which opens a draft, and submits it; the steps
 * then move the request from person to person while `listed` tells in whose lists it shows.
 * Records are deleted before each test, but categories and changes to users stay. The test that
 * makes the stranger leave therefore affects those after it.
 */
import { eq } from 'drizzle-orm'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { records, users } from '../office/schema'
import { today } from '../office/time'

const { office, signIn } = await openOffice()
/**
 * The order matters, since the next line gives each of them a role by position.
 */
const people = ['wangfang', 'lizhiqiang', 'fenghaiyan', 'xuwenbin', 'zhangwei'].map(signIn)
const [applicant, manager, purchaser, designated, stranger] = people
/**
 * The first category offered. Its `fzr` has to be the purchaser for the steps below to work.
 */
const [category] = await applicant.call('rs/cgglx', 'cgrcx', {})

beforeEach(() => void office.db.delete(records).run())

/**
 * With an empty `pc` the item opens a new draft. An id there adds it to that request.
 */
const add = (mc: string, more = {}) =>
  applicant.call('rs/cgglx', 'sxadd', { mc, je: 20, id: '', pc: '', dlyhm: applicant.key, ...more })
const form = {
  sqr: applicant.key,
  sm: '文具',
  bz: '',
  fj: '',
  spr: manager.yhm,
  cgr: category.fzr,
  lbid: category.ggid,
}
const submit = (changes = {}) => applicant.call('rs/cgglx', 'sqtj', { ...form, ...changes })
const withdraw = (id: string, who = applicant) => who.call('rs/cgglx', 'chehui', { id, yhm: who.yhm })
const take = (czbz: 'sptg' | 'qdwctg' | 'zdcgqdwctg' | 'yhmhq') => (id: string, who: Client) =>
  who.call('rs/cgglx', czbz, { id, dlyhm: who.key })
const handOver = (id: string, who: Client, cgr = designated.yhm) =>
  who.call('rs/cgglx', 'qdwcfhtg', { id, dlyhm: who.key, yj: '就近购买', cgr })

/**
 * A successful addition answers 'cg' followed by the id, so cutting off two characters leaves the
 * id.
 */
async function file(changes = {}): Promise<string> {
  const pc = (await add('签字笔')).slice(2)
  expect(await submit(changes)).toBe('cg')
  return pc
}

/**
 * `listed` joins the codes in this order, which the expected strings in the table below have to
 * follow.
 */
const lists = [
  [applicant, ['yhmwspcx', 'yhmsptgcx', 'yhmspthcx', 'yhmspwhqcx', 'yhmsphqcx']],
  [manager, ['sprwspcx', 'sprsptgcx']],
  [purchaser, ['qdrwspcx', 'zdqdrwspcx', 'qdrsptgcx', 'hqtgcx', 'cxsptgcx', 'cxhqtgcx']],
  [designated, ['cgrwspcx', 'cgrsptgcx', 'cgrhqtgcx']],
] as const
const list = (who: Client, czbz: (typeof lists)[number][1][number]) =>
  who.call('rs/cgglx', czbz, { yhm: who.yhm, riqi: today().slice(0, 7) })

/** The lists that hold anything */
async function listed(): Promise<string> {
  const holding: string[] = []
  for (const [who, codes] of lists) for (const czbz of codes) if ((await list(who, czbz)).length) holding.push(czbz)
  return holding.join(' ')
}

// Each step names who takes it, the action, and the lists that hold the request afterwards. The
// manager's approval is common to both ways and is put in front inside the test.
test.each([
  {
    by: 'the purchaser',
    steps: [
      [purchaser, take('qdwctg'), 'yhmspwhqcx sprsptgcx qdrsptgcx cxsptgcx'],
      [applicant, take('yhmhq'), 'yhmsphqcx sprsptgcx hqtgcx cxhqtgcx'],
    ] as const,
  },
  {
    by: 'somebody whom he designates',
    steps: [
      [purchaser, handOver, 'yhmsptgcx sprsptgcx zdqdrwspcx cgrwspcx'],
      [designated, take('zdcgqdwctg'), 'yhmspwhqcx sprsptgcx qdrsptgcx cxsptgcx cgrsptgcx'],
      [applicant, take('yhmhq'), 'yhmsphqcx sprsptgcx hqtgcx cxhqtgcx cgrhqtgcx'],
    ] as const,
  },
])('goods bought by $by: each step is one person’s, and the items stay', async ({ steps }) => {
  const id = await file()
  expect(await listed()).toBe('yhmwspcx sprwspcx')
  for (const [holder, step, after] of [[manager, take('sptg'), 'yhmsptgcx sprsptgcx qdrwspcx'] as const, ...steps]) {
    // Everybody else tries first, while the step is still open, so 'sb' is due to the person and
    // not to a step already taken.
    for (const who of people.filter((who) => who !== holder)) expect(await step(id, who)).toBe('sb')
    expect(await add('钢笔', { pc: id })).toBe('sb')
    // The calls run one after the other. The second finds the request moved on and is refused.
    expect([await step(id, holder), await step(id, holder)]).toEqual(['cg', 'sb'])
    expect(await listed()).toBe(after)
  }
  // Somebody with no part in the request may not read its items either.
  await expect(stranger.call('rs/cgglx', 'sxcx', { pc: id })).rejects.toThrow('403')
})

test('a request is withdrawn until its approver has read it, and sent again with its items', async () => {
  const id = await file()
  expect([await withdraw(id, manager), await withdraw(id)]).toEqual(['sb', 'cg'])
  // Nobody has bought yet, so `qdrxm` shows the person in charge of the category.
  expect(await list(applicant, 'yhmspthcx')).toMatchObject([{ thyy: '申请人撤回', sprxm: '李志强', qdrxm: '冯海燕' }])
  // Withdrawing also takes the request out of the manager's count and adds nothing to the
  // applicant's.
  expect(office.counts.total(applicant.yhm) + office.counts.total(manager.yhm)).toBe(0)

  expect(await add('签字笔', { pc: id, tms: 1 }), 'a name stands once').toBe('cm')
  expect(await applicant.call('rs/cgglx', 'sqxgtj', { ...form, pc: id, bz: '急用' })).toBe('cg')
  // Reading the waiting list marks the request as read, which is why the withdrawal that follows
  // answers 'ykan'. In the first round the manager had not opened the list.
  expect(await list(manager, 'sprwspcx')).toMatchObject([{ id, bz: '急用', thyy: '' }])
  expect(await withdraw(id)).toBe('ykan')

  await manager.call('rs/cgglx', 'spth', { id, dlyhm: manager.key, yj: '库里还有' })
  const [{ ggid }] = await applicant.call('rs/cgglx', 'sxcx', { pc: id })
  // Its only item is removed, and a request without items cannot be sent again.
  await applicant.call('rs/cgglx', 'sxdelete', { ggid, dlyhm: applicant.key })
  expect(await applicant.call('rs/cgglx', 'sqxgtj', { ...form, pc: id })).toBe('wsx')
})

test('approver and purchaser are those who are offered', async () => {
  const id = (await add('签字笔')).slice(2)
  expect(await submit({ spr: stranger.yhm })).toBe('wspr')
  expect([await submit({ cgr: applicant.yhm }), await submit({ lbid: 999 })]).toEqual(['wcgr', 'wcgr'])
  await submit()
  // Handing over is possible only at the purchaser's station, so the manager has to pass the
  // request first.
  await take('sptg')(id, manager)
  // The purchaser cannot designate himself, nor somebody who is not among those offered.
  for (const { yhm } of [purchaser, stranger]) expect(await handOver(id, purchaser, yhm)).toBe('wcgr')
})

test('a category whose purchaser has left takes nothing until it has a new one', async () => {
  const entry = { mc: '绿植', sx: 9, dlyhm: purchaser.key }
  const lbid = (await purchaser.call('rs/cgglx', 'lbadd', { ...entry, ggid: '', fzr: stranger.yhm })).slice(2)
  const appoint = ({ yhm }: Client) => purchaser.call('rs/cgglx', 'lbupdate', { ...entry, ggid: lbid, fzr: yhm })
  const id = await file({ lbid, cgr: stranger.yhm })
  // A leaving date in the past makes the stranger absent while the category still names him.
  office.db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, stranger.yhm)).run()

  expect(await applicant.call('rs/cgglx', 'cgrcx', {})).not.toContainEqual(expect.objectContaining({ ggid: lbid }))
  // A pass needs a purchaser who is present, so the request stays with the manager. The one who
  // left cannot be appointed again.
  expect([await take('sptg')(id, manager), await appoint(stranger)]).toEqual(['wcgr', 'wcgr'])
  // A category that a request refers to cannot be deleted.
  expect(await purchaser.call('rs/cgglx', 'lbdelete', { ggid: lbid, dlyhm: purchaser.key })).toBe('sy')
  // The new person in charge is looked up at the moment of the pass, so the waiting request goes
  // to him although it was filed under the old one.
  expect([await appoint(purchaser), await take('sptg')(id, manager)]).toEqual(['cg', 'cg'])
  expect(await list(purchaser, 'qdrwspcx')).toMatchObject([{ id, qdrxm: '冯海燕' }])
})

test('the query holds goods in the month in which they were bought, and in no other', async () => {
  // Registered before the clock is changed, so the real time returns even when an expectation
  // fails.
  onTestFinished(() => void vi.useRealTimers())
  const all = ['2026-01', '2026-02', '2026-03']
  const months = async (czbz: 'cxsptgcx' | 'cxhqtgcx') => {
    const rows = await Promise.all(all.map((riqi) => purchaser.call('rs/cgglx', czbz, { riqi })))
    return rows.map(({ length }) => length)
  }
  vi.setSystemTime(new Date('2026-01-20 10:00'))
  // One request is bought by the purchaser himself and the other by the person he designates, as
  // each way ends at a different station.
  const [own, handed] = [await file(), await file()]
  for (const id of [own, handed]) await take('sptg')(id, manager)
  await handOver(handed, purchaser)

  vi.setSystemTime(new Date('2026-02-20 10:00'))
  await take('qdwctg')(own, purchaser)
  await take('zdcgqdwctg')(handed, designated)
  // Filed, approved and handed on in January, bought in February. Handing on does not count as
  // buying, so January stays 0.
  expect(await months('cxsptgcx')).toEqual([0, 2, 0])
  vi.setSystemTime(new Date('2026-03-20 10:00'))
  for (const id of [own, handed]) await take('yhmhq')(id, applicant)
  // Signing in March does not move them: the signed list still has them under February.
  expect(await months('cxhqtgcx')).toEqual([0, 2, 0])
})
