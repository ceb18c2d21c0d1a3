/*
 * Follows submitted details from the employee's form to the reviewer's decision and on to the
 * record. All tests share one office and one reviewer, `hr`, and mostly submit for different
 * employees so that they don't disturb each other. Their order matters: the first two expect exact
 * lists and counts for `hr`, while later ones leave submissions waiting.
 */
import { and, eq, ne } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { ownProfile, submitDetails } from '../../tests/details'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import * as Column from '../../wire/office/columns'
import { formOf } from '../../wire/personal/details'
import { isWhole } from '../../wire/personal/profile'
import { staff } from '../families/people/staff.schema'
import { perform } from '../office/perform'
import { columnRights } from '../office/schema'
import { sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const hr = signIn(sample.hr.dlm)

/**
 * Undefined when nothing of the employee's waits, since the reply is then an empty list.
 */
const inReview = async ({ yhm }: Client) => (await hr.call('xt/ygglx', 'dspygcxyhm', { yhm }))[0]
/**
 * Without a `round` in `more`, the decision applies to whatever waits at that moment.
 */
const pass = ({ yhm }: Client, more = {}) => hr.call('xt/ygglx', 'sptg', { dlyhm: hr.key, yhm, ...more })
const sendBack = ({ yhm }: Client, more = {}) => hr.call('xt/ygglx', 'spbtg', { dlyhm: hr.key, yhm, yj: '', ...more })
const counts = ({ yhm }: Client) => [...office.counts.approvals(yhm), ...office.counts.own(yhm)]

test('a submission changes the record only when it is passed, and its result is news once', async () => {
  const employee = signIn('wangfang')
  const { yhm } = employee
  const certificates = () => employee.call('xt/zsglx', 'cxbyyhm', { yhm })
  const before = { profile: await ownProfile(employee), certificates: await certificates() }
  // The certificates are sent as 3 before 1 on purpose: the replies below must list them in the
  // order of the catalogue, 1 before 3.
  const changes = { xjzd: '滨江区', jpdj: 'C1', zsstr: '3-2024年02月29日,1-2019年10月20日' }

  expect(await submitDetails(employee, changes)).toBe('cg')
  expect(await ownProfile(employee)).toMatchObject({ sfxg: '1', xjzd: before.profile.xjzd })
  expect(await inReview(employee)).toMatchObject({ xjzd: before.profile.xjzd, xjzd1: '滨江区' })
  expect(await hr.call('xt/zsglx', 'zspdxd', { yhm })).not.toBe('xd')
  expect([counts(hr), counts(employee)]).toEqual([[{ lx: 'ygsp', spcount: 1 }], []])

  expect(await sendBack(employee, { yj: '地址不全' })).toBe('cg')
  expect([counts(hr), counts(employee)]).toEqual([[], [{ lx: 'grxx', spcount: 1 }]])
  // Reading his own profile also marks the result as seen, which is why his count is empty a few
  // lines further down.
  expect(await ownProfile(employee)).toMatchObject({
    sfxg: '0',
    sfsp: '2',
    shyj: '地址不全',
    xjzd: before.profile.xjzd,
    returned: { details: { xjzd: '滨江区' }, certificates: [{ zsid: '1' }, { zsid: '3' }] },
  })
  expect(await certificates()).toEqual(before.certificates)
  expect(counts(employee)).toEqual([])
  expect(await inReview(employee)).toBeUndefined()

  // A returned submission doesn't block the next one, which takes its place.
  await submitDetails(employee, changes)
  expect(await pass(employee)).toBe('cg')
  // The count has to be taken before the profile is read, as the reading clears it.
  expect(counts(employee)).toEqual([{ lx: 'grxx', spcount: 1 }])
  expect(await ownProfile(employee)).toMatchObject({ sfxg: '0', sfsp: '1', shyj: '', xjzd: '滨江区', jpdj: 'C1' })
  expect(await certificates()).toMatchObject([{ zsid: '1' }, { zsmc: '中级会计师', riqi: '2024年02月29日' }])
})

test('a reviewer leaves his own details to a colleague, unless there is none', async () => {
  const colleague = signIn('zhaohuimin')
  const listed = async () => (await hr.call('xt/ygglx', 'dspygcx', {})).map(({ yhm }) => yhm)
  await submitDetails(hr, { tz: '51' })
  // Another reviewer exists here, so his own submission is neither passed, listed nor counted for
  // him.
  expect([await pass(hr), await listed(), counts(hr)]).toEqual(['sb', [], []])
  expect(await colleague.call('xt/ygglx', 'sptg', { dlyhm: colleague.key, yhm: hr.yhm })).toBe('cg')
  await ownProfile(hr)

  const others = and(eq(columnRights.lmid, String(Column.detailsReviewers)), ne(columnRights.yhm, hr.yhm))
  // With the rights of the others gone, `hr` is the only reviewer. The deleted rows are kept, to
  // be put back at the end for the tests that follow.
  const taken = office.db.delete(columnRights).where(others).returning().all()
  await submitDetails(hr, { tz: '52' })
  // The list is read first, because the pass takes the submission out of it.
  expect([await listed(), await pass(hr)]).toEqual([[hr.yhm], 'cg'])
  await ownProfile(hr)
  office.db.insert(columnRights).values(taken).run()
})

test('a decision holds for the submission that the reviewer has seen, and only once', async () => {
  const employee = signIn('zhangwei')
  await submitDetails(employee, { tz: '70' })
  const { round } = await inReview(employee)
  await sendBack(employee)
  await submitDetails(employee, { tz: '700' })
  // The round belongs to the returned submission, and the new one has the next number. Both
  // decisions are refused and leave it waiting, so the second refusal is tested on the same state.
  expect([await pass(employee, { round }), await sendBack(employee, { round })]).toEqual(['sb', 'sb'])
  expect(await sendBack(employee, { round: (await inReview(employee)).round })).toBe('cg')
  // Nothing waits any more, so even a decision without a round is refused.
  expect(await pass(employee)).toBe('sb')
})

test('while one waits, its repeat is that one, and another is refused', async () => {
  const employee = signIn('liuyang')
  const sending = employee.repeating()
  await submitDetails(sending, { tz: '55' })
  const waiting = await inReview(employee)
  // Only `tz` was changed, so the submitted certificates equal those in force.
  expect(await hr.call('xt/zsglx', 'zspdxd', { yhm: employee.yhm })).toBe('xd')
  // The repeat gets the first answer again, although `grxxupdate` refuses a new submission while
  // one waits.
  expect(await submitDetails(sending, { tz: '55' })).toBe('cg')
  expect(await submitDetails(employee, { tz: '56' })).toBe('sb')
  expect(await submitDetails(employee, { tz: '55', zsstr: '' })).toBe('sb')
  expect(await inReview(employee)).toEqual(waiting)
})

// In the first case the submission follows the number set meanwhile, and the pass keeps
// 13700000000. In the second the employee's own 13611111111 overwrites it.
test.each([
  ['left as it was', 'zhulin', {}, '13700000000'],
  ['changed too', 'yangfan', { sjh: '13611111111' }, '13611111111'],
])('a number that the administration sets meanwhile, and that the employee %s', async (_, dlm, changes, sjh) => {
  const employee = signIn(dlm)
  await submitDetails(employee, changes)
  // Written straight into the record after the submission, so that the number in force differs
  // from the one he saw.
  office.db.update(staff).set({ sjh: '13700000000' }).where(eq(staff.yhm, employee.yhm)).run()
  expect(await inReview(employee)).toMatchObject({ sjh: '13700000000', sjh1: sjh })
  await pass(employee)
  expect(await ownProfile(employee)).toMatchObject({ sjh })
})

// An answer of "sb" is a refusal by the operation itself; 400 and 403 arrive as errors with a
// status, hence the `catch` below. Certificate 99 finds no kind in the catalogue, and naming
// certificate 1 twice finds one kind for two entries.
test.each([
  [{ mz: '' }, 'sb'],
  [{ sg: '很高' }, 'sb'],
  [{ tz: '0' }, 'sb'],
  [{ csrq: '2130年03月07日' }, 'sb'],
  [{ sfzh: '330106199003071' }, 'sb'],
  [{ zsstr: '99-2020年03月09日' }, 'sb'],
  [{ zsstr: '1-2020年03月09日,1-2021年03月09日' }, 'sb'],
  [{ zsstr: '1-2021年02月29日' }, 400],
  [{ csrq: '19AB年03月07日' }, 400],
  [{ zssr: '02月30日' }, 400],
  [{ xl: '博士' }, 400],
  [{ yhm: sample.manager.yhm }, 403],
])('the submission %o is refused with %s', async (changes, refusal) => {
  const employee = signIn('renhao')
  // Comparing all contents shows that a refusal leaves nothing half written.
  const before = contentsOf(office)
  expect(await submitDetails(employee, changes).catch(({ status }) => status)).toBe(refusal)
  expect(contentsOf(office)).toEqual(before)
})

test('more certificates than a statement has parameters are refused like any unknown one', async () => {
  const { yhm, key } = signIn('renhao')
  const details = formOf((await hr.call('xt/ygglx', 'ygcxalluni', { yhm })).filter(isWhole)[0])
  // The 40,000 entries all name certificate 1, so at most one kind is found for them and the
  // counts differ. The answer must be "sb", not an error of the database.
  const zsstr = Array(40_000).fill('1-2020年03月09日').join()
  expect(await perform(office, 'xt/ygglx', { czbz: 'grxxupdate', yhm, ...details, zsstr }, key)).toBe('sb')
})

test('nobody but a reviewer reads or decides a submission, not even its employee', async () => {
  const employee = signIn('xieting')
  await submitDetails(employee)
  const form = { dlyhm: employee.key, yhm: employee.yhm, yj: '' }
  const operations = { ygglx: ['dspygcx', 'dspygcxyhm', 'sptg', 'spbtg'], zsglx: ['cxbyyhmsp', 'zspdxd'] }
  for (const [endpoint, codes] of Object.entries(operations)) {
    for (const czbz of codes) {
      // A plain request gives access to the status, and `czbz` names the failing operation in the
      // report.
      const reply = await employee.request(`App_ashx/xt/${endpoint}.ashx`, new URLSearchParams({ czbz, ...form }))
      expect(reply.status, czbz).toBe(403)
    }
  }
})
