/*
 * Drives the seal-request operations from the applicant's form to the stamped request, as several
 * signed-in people, and checks reply codes, counts and lists. One office is opened for the whole
 * run, and its records are emptied before each test. Small helpers send the calls: a request is
 * filed, its id is read back from the applicant's waiting list, and approver and keeper then act
 * on that id. Most checks compare which lists hold a row, because a request's state shows itself
 * there.
 */
import { eq } from 'drizzle-orm'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { type Client, openOffice } from '../../tests/office'
import { store } from '../../tests/pictures'
import { records, users } from '../office/schema'
import { sample } from '../sample/organisation'

/**
 * Shared by all tests below, so changes to users or categories outlive the test that makes them.
 */
const { office, signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const colleague = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)
const keeper = signIn(sample.sealKeeper.dlm)
const otherKeeper = signIn(sample.administrator.dlm)

const riqi = String(new Date().getFullYear())
/**
 * Read before any test adds a category, so it keeps meaning the same entry when a later one takes
 * first place.
 */
const [category] = await employee.call('cw/yzglx', 'yzlbcx', {})

/**
 * Changes are spread last: a test overrides one field of an otherwise acceptable form, and a
 * refusal can then only come from that field.
 */
const ask = (changes: object = {}, who = employee) =>
  who.call('cw/yzglx', 'sqtj', {
    sqr: who.key,
    sm: '增资协议',
    fj: '',
    spr: leader.yhm,
    qdr: keeper.yhm,
    syxs: '外带',
    yzlb: category.ggid,
    ...changes,
  })
const own = (czbz: 'yhmwspcx' | 'yhmsptgcx' | 'yhmspthcx' | 'yhmspokcx') =>
  employee.call('cw/yzglx', czbz, { yhm: employee.yhm, riqi })
const act = (who: Client, czbz: 'sp1tg' | 'sp2tg', id: string) => who.call('cw/yzglx', czbz, { id, dlyhm: who.key })
/**
 * These two operations take the request as ggid and the person as yhm, unlike the steps sent by
 * act.
 */
const undo = (who: Client, czbz: 'chehui' | 'deletesj', ggid: string) =>
  who.call('cw/yzglx', czbz, { ggid, yhm: who.yhm })

/**
 * Takes the first row of the employee's own waiting list, so the id is certain only while no other
 * request of his waits. Reading his list instead of the approver's also leaves the request unseen.
 */
async function filed(changes?: object, who = employee) {
  expect(await ask(changes, who)).toBe('cg')
  return (await own('yhmwspcx'))[0].id
}

/** The lists that hold a request */
async function places() {
  // The order here is the order of the names in the result, whichever reply comes first.
  const lists = [
    ...(['yhmwspcx', 'yhmsptgcx', 'yhmspthcx', 'yhmspokcx'] as const).map((czbz) => [employee, czbz] as const),
    ...(['sprwspcx', 'sprsptgcx'] as const).map((czbz) => [leader, czbz] as const),
    ...(['qdrwspcx', 'qdrsptgcx', 'yzqdtgcx'] as const).map((czbz) => [keeper, czbz] as const),
  ]
  const rows = await Promise.all(lists.map(([who, czbz]) => who.call('cw/yzglx', czbz, { yhm: who.yhm, riqi })))
  // An empty list adds an empty array, which flatMap drops. A freshly filed request thus gives
  // just yhmwspcx and sprwspcx.
  return lists.flatMap(([, czbz], index) => (rows[index].length ? czbz : []))
}

// Deletes the records only. Categories and leaving dates set by earlier tests remain.
beforeEach(() => void office.db.delete(records).run())

test('a request goes from the approver to the keeper, and stands in the lists of each state', async () => {
  const fj = [await store(employee, 'yzfj'), await store(employee, 'yzfj')].join()
  const sending = employee.repeating()
  const id = await filed({ fj }, sending)
  expect(await ask({ fj }, sending), 'sent again after a lost answer').toBe('cg')
  // The array must match in length too, so one row here shows that the repeated sending filed
  // nothing new.
  expect(await own('yhmwspcx')).toMatchObject([
    { ggid: id, syxs: '外带', yzlbmc: category.mc, fjstr: fj, sprxm: sample.leader.xm, qdrxm: sample.sealKeeper.xm },
  ])
  expect(await places()).toEqual(['yhmwspcx', 'sprwspcx'])

  expect(await act(keeper, 'sp2tg', id), 'before the approval').toBe('sb')
  expect(await act(leader, 'sp1tg', id)).toBe('cg')
  expect(office.counts.own(keeper.yhm)).toEqual([{ lx: 'yzqdxx', spcount: 1 }])
  expect(await places()).toEqual(['yhmsptgcx', 'sprsptgcx', 'qdrwspcx'])

  // Holding the keepers' column is not enough: the request waits for the keeper it was passed to.
  expect(await act(otherKeeper, 'sp2tg', id)).toBe('sb')
  expect(await act(keeper, 'sp2tg', id)).toBe('cg')
  expect(office.counts.own(employee.yhm)).toEqual([{ lx: 'yzxx', spcount: 1 }])
  expect(await places()).toEqual(['yhmspokcx', 'sprsptgcx', 'qdrsptgcx', 'yzqdtgcx'])
  expect(await undo(employee, 'deletesj', id), 'a completed use stays').toBe('sb')
})

test('a keeper hands a request to another keeper, who is named in it from then on', async () => {
  const id = await filed()
  await act(leader, 'sp1tg', id)
  const handTo = ({ yhm }: Client) => keeper.call('cw/yzglx', 'zdwcr', { id, dlyhm: keeper.key, spr: yhm })
  // The calls run one after another, and the successful one must be last, since the first keeper
  // has nothing to hand on after it.
  expect([await handTo(colleague), await handTo(keeper), await handTo(otherKeeper)]).toEqual(['sb', 'sb', 'cg'])
  expect(await own('yhmsptgcx')).toMatchObject([{ qdrxm: sample.administrator.xm }])
  expect([await act(keeper, 'sp2tg', id), await act(otherKeeper, 'sp2tg', id)]).toEqual(['sb', 'cg'])
  // The first keeper's handled list, qdrsptgcx, stays empty because he completed nothing, while
  // the general query still shows the use.
  expect(await places()).toEqual(['yhmspokcx', 'sprsptgcx', 'yzqdtgcx'])
})

test('the applicant withdraws a request until the approver has seen it, and deletes what came back', async () => {
  const unread = await filed()
  expect([await undo(colleague, 'chehui', unread), await undo(employee, 'chehui', unread)]).toEqual(['sb', 'cg'])

  const id = await filed()
  // This reading is what counts as seen: the same withdrawal that succeeded above now gets ykan.
  expect(await leader.call('cw/yzglx', 'sprwspcx', { yhm: leader.yhm })).toMatchObject([{ id }])
  expect([await undo(employee, 'chehui', id), await undo(employee, 'deletesj', id)]).toEqual(['ykan', 'sb'])
  await leader.call('cw/yzglx', 'spth', { id, dlyhm: leader.key, yj: '缺少附件' })
  expect(await own('yhmspthcx')).toMatchObject([{ thyy: '缺少附件' }, { thyy: '申请人撤回' }])

  // Naming someone else as yhm is turned away with 403. Giving one's own yhm gets as far as the
  // request and is answered sb.
  await expect(colleague.call('cw/yzglx', 'deletesj', { ggid: id, yhm: employee.yhm })).rejects.toThrow('403')
  expect(await undo(colleague, 'deletesj', id)).toBe('sb')
  for (const ggid of [id, unread]) expect(await undo(employee, 'deletesj', ggid)).toBe('cg')
  expect(await places()).toEqual([])
})

test.each([
  ['an approver who is no leader in charge of seals', { spr: colleague.yhm }],
  ['a keeper who keeps no seal', { qdr: colleague.yhm }],
  ['a category that is not there', { yzlb: 999 }],
  ['a paper that is not there', { fj: 'none.png' }],
])('refuses %s', async (_, changes) => {
  expect(await ask(changes)).toBe('sb')
  expect(await places()).toEqual([])
})

test('categories are kept by the holders of their column, and one that a request names stays', async () => {
  const entry = { mc: '发票专用章', sx: 0, id: '' }
  await expect(employee.call('xt/yzlbglx', 'add', { ...entry, dlyhm: employee.key })).rejects.toThrow('403')
  const dlyhm = keeper.key
  // The reply is a two-character code followed by the new id, so slicing off two characters leaves
  // the id.
  const id = (await keeper.call('xt/yzlbglx', 'add', { ...entry, dlyhm })).slice(2)
  expect((await employee.call('cw/yzglx', 'yzlbcx', {}))[0]).toMatchObject({ ggid: id })
  // Renaming to a name that another entry bears gives cm.
  expect(await keeper.call('xt/yzlbglx', 'update', { ...entry, id, mc: category.mc, dlyhm })).toBe('cm')
  await filed({ yzlb: id })
  expect(await keeper.call('xt/yzlbglx', 'delete', { id, dlyhm })).toBe('sy')
})

test('the approver is told when the keeper named in a request has left', async () => {
  const id = await filed({ qdr: otherKeeper.yhm })
  // Nothing resets this date, so tests placed after this one can't use this keeper as present.
  office.db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, otherKeeper.yhm)).run()
  expect(await act(leader, 'sp1tg', id)).toBe('lz')
  // The refusal leaves the request where it was, still waiting for the approver.
  expect(await places()).toEqual(['yhmwspcx', 'sprwspcx'])
})

test('the query holds a use of the seal in the year in which it was completed, and in no other', async () => {
  // Registered before the clock is moved, so real time returns even when an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  const id = await filed()
  await act(leader, 'sp1tg', id)
  const next = String(Number(riqi) + 1)
  // Filing and approval lie in one year and the stamping in the next, which tells the date of the
  // keeper's step from the earlier ones.
  vi.setSystemTime(new Date(`${next}-01-02 10:00`))
  await act(keeper, 'sp2tg', id)
  const inYear = (riqi: string) => keeper.call('cw/yzglx', 'yzqdtgcx', { riqi })
  expect([await inYear(riqi), await inYear(next)]).toMatchObject([[], [{ id }]])
})
