/*
 * Drives a road with six stations, and the lists built on it, against a real database from
 * `openOffice`, so turns, badges, messages and periods are checked together as operations leave
 * them. Records are moved by the short helpers, which call the road as one sample person, and the
 * outcome is read back through lists, badges or a refusal's code. Reading is itself a step: a list
 * marks what waits for its reader as shown, so the order of reads and moves within a test matters.
 * All tests share one office, and only records and messages are emptied in between.
 */
import { eq } from 'drizzle-orm'
import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openOffice } from '../../../tests/office'
import type { Call } from '../../office/operations'
import { messages, records, turns, users } from '../../office/schema'
import { timestamp } from '../../office/time'
import { sample, type SamplePerson } from '../../sample/organisation'
import { listsOf } from './lists'
import { mostRecords, recordKey, returnLeftBehind, Road } from './road'

const { office } = await openOffice()
const { db } = office
// The road needs a table of its own kind beside `records`. The cascade lets the deletion of a
// record take its errand along, and the columns must match `errands` below.
db.$client.exec('create table errands (id integer primary key references records on delete cascade, what text)')

/** A road with everything that a kind of record may need. */
const errands = sqliteTable('errands', { id: recordKey(), what: text().notNull() })
/**
 * `draft` has no duty, so a record there is nobody's turn. `receipt` and `returned` share the code
 * bxxx, so a badge alone doesn't tell them apart.
 */
const road = new Road(
  'errand',
  errands,
  {
    draft: {},
    first: { duty: 'decide', lx: 'bxsp' },
    final: { duty: 'decide', lx: 'bxzssp' },
    payment: { duty: 'do', lx: 'bxcnxx' },
    receipt: { duty: 'answer', lx: 'bxxx' },
    returned: { duty: 'see', lx: 'bxxx', says: '已退回' },
  },
  'returned',
)
const lists = listsOf(road, { what: errands.what, first: road.status('first'), final: road.person('final') })

const as = ({ yhm, xm }: SamplePerson): Call => ({ office, db, caller: { yhm, xm, yhlx: 'yg' } })
const { employee, manager, leader, cashier, accountant, hr } = sample
const everybody = [employee, manager, leader, cashier, accountant, hr]

/** A step in its transaction, as an operation takes it; a refusal is answered with its code. */
function attempt(step: () => unknown): string {
  // The refusal has to leave the transaction as an exception before it is caught here, so that
  // whatever the step had written is rolled back.
  try {
    db.transaction(step)
    return 'cg'
  } catch (error) {
    return (error as { code: string }).code
  }
}

const file = (what = '出差', next = manager) => road.file(as(employee), { to: 'first', next: next.yhm }, { what })
const toFinal = (id: string) => road.pass(as(manager), id, { from: 'first', to: 'final', next: leader.yhm })
const toCashier = (id: string) => road.pass(as(leader), id, { from: 'final', to: 'payment', next: cashier.yhm })
const badges = () => everybody.flatMap(({ dlm, yhm }) => office.counts.todo(yhm).map(({ lx }) => `${dlm} ${lx}`))
/**
 * This goes through `show`: it stamps the reader's open turns among the rows, and ends those whose
 * duty is `see`.
 */
const read = (list: ReturnType<typeof lists.own>, who: SamplePerson, riqi?: string) =>
  list.read({ yhm: who.yhm, riqi }, as(who))

// Changes to `users` outlive a test.
beforeEach(() => [records, messages].forEach((table) => db.delete(table).run()))
afterEach(() => void vi.useRealTimers())

test('nobody piles records up: those that wait count however old they are, all others for a month', () => {
  const pile = (state: string, filed = timestamp()) => {
    db.delete(records).run()
    const record = { kind: 'errand', sqr: employee.yhm, riqi: '', state, filed, moved: filed }
    // One record short of the limit: the first `file` takes the last place, and the second is
    // refused with gd unless the pile doesn't count.
    db.insert(records)
      .values(Array(mostRecords - 1).fill(record))
      .run()
    return [attempt(() => file()), attempt(() => file())]
  }
  const longAgo = '2020-01-01 08:00:00'
  expect([pile('draft', longAgo), pile('returned', longAgo)].flat()).toEqual(['cg', 'cg', 'cg', 'cg'])
  for (const state of ['draft', 'returned']) expect(pile(state), state).toEqual(['cg', 'gd'])
  expect(pile('final', longAgo)).toEqual(['cg', 'gd'])
  // The pile of the employee is still full here, so this shows that each applicant has a limit of
  // his own.
  expect(attempt(() => road.file(as(cashier), { to: 'draft' }, { what: '别人的' }))).toBe('cg')
})

test('at every station one person has the record, is told so, and alone can move it', () => {
  const id = file()
  const steps = [
    [manager, 'bxsp', { from: 'first', to: 'final', next: leader.yhm }],
    [leader, 'bxzssp', { from: 'final', to: 'payment', next: cashier.yhm }],
    [cashier, 'bxcnxx', { from: 'payment', to: 'receipt' }],
    [employee, 'bxxx', { from: 'receipt', to: 'draft' }],
  ] as const
  for (const [holder, lx, way] of steps) {
    expect(badges()).toEqual([`${holder.dlm} ${lx}`])
    // This includes those who had the record at an earlier station.
    for (const who of everybody.filter((who) => who !== holder)) {
      expect(attempt(() => road.pass(as(who), id, way))).toBe('sb')
    }
    // The second try fails although the caller is the same, because the record no longer stands at
    // `from`.
    expect([1, 2].map(() => attempt(() => road.pass(as(holder), id, way)))).toEqual(['cg', 'sb'])
  }
  expect(badges()).toEqual([])
  expect(db.select().from(messages).all().slice(0, 2)).toMatchObject([
    { yhm: manager.yhm, nr: `报销审批：${employee.xm}` },
    { yhm: leader.yhm, nr: `报销终审：${employee.xm}` },
  ])
})

test('the applicant never decides on his own record, but may do the work on it', () => {
  expect(attempt(() => file('出差', employee))).toBe('sb')
  const id = file()
  toFinal(id)
  expect(attempt(() => road.pass(as(leader), id, { from: 'final', to: 'payment', next: employee.yhm }))).toBe('cg')
})

test('a turn is handed on to somebody else, never to oneself', () => {
  const id = file()
  toFinal(id)
  toCashier(id)
  const handTo = ({ yhm }: SamplePerson) =>
    attempt(() => road.handOn(as(cashier), id, { from: 'payment', to: 'payment', next: yhm }))
  // The station stays the same, so only the holder of the turn changes. The last attempt is
  // refused because the cashier, who still calls, has already given the turn to the accountant.
  expect([handTo(cashier), handTo(accountant), handTo(hr)]).toEqual(['sb', 'cg', 'sb'])
  expect(badges()).toEqual([`${accountant.dlm} bxcnxx`])
})

test('a record is withdrawn until its approver has read it, and sent again as if it were new', () => {
  const id = file()
  const withdraw = (who = employee) =>
    attempt(() => road.withdraw(as(who), id, { from: 'first', to: 'draft', read: 'yk' }))
  expect([withdraw(manager), withdraw()]).toEqual(['sb', 'cg'])
  expect(badges()).toEqual([])

  const send = (from: 'draft' | 'returned') => road.send(as(employee), id, { from, to: 'first', next: manager.yhm })
  send('draft')
  // This read is what makes the next withdrawal fail with yk.
  expect(read(lists.waiting('first'), manager)).toHaveLength(1)
  expect(withdraw()).toBe('yk')

  toFinal(id)
  // No `next` is named: the record goes back to the manager, who had passed it at `first`.
  road.sendBack(as(leader), id, { from: 'final', to: 'first' }, '请核实')
  expect(read(lists.waiting('first'), manager)).toMatchObject([{ thyj: '请核实', first: '待审批', final: leader.xm }])
  road.sendBack(as(manager), id, { from: 'first', to: 'returned' }, '缺发票')
  send('returned')
  expect(read(lists.own('first'), employee)).toMatchObject([{ thyj: '', first: '待审批', final: '' }])
  // Two conditions keep it out: his return belongs to an earlier round, and the record waits for
  // him again.
  expect(read(lists.handled('first', 'returned'), manager)).toEqual([])
  expect(badges()).toEqual([`${manager.dlm} bxsp`])
})

test('a deleted record takes its turns along, and its key is not given out again', () => {
  const id = file()
  expect(attempt(() => road.remove(as(employee), id, 'returned'))).toBe('sb')
  road.sendBack(as(manager), id, { from: 'first', to: 'returned' }, '不同意')
  expect([manager, employee].map((who) => attempt(() => road.remove(as(who), id, 'returned')))).toEqual(['sb', 'cg'])
  expect(db.select().from(turns).all()).toEqual([])
  expect(Number(file())).toBeGreaterThan(Number(id))
})

test('kinds that share a table move only their own records', () => {
  // Both roads have a station `first`, and the record does wait for the manager there, so only the
  // kind can tell them apart.
  const other = new Road('other errand', errands, { first: { duty: 'decide', lx: 'qjsp' }, done: {} }, 'done')
  const id = file()
  expect(other.get(db, id)).toBeUndefined()
  expect(attempt(() => other.pass(as(manager), id, { from: 'first', to: 'done' }))).toBe('sb')
})

test('a period holds what began and moved in it; what waits stands in the present one, and stays there', () => {
  // Only the date is faked, so real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-31 10:00') })
  const id = road.file(as(employee), { riqi: '2025-12', to: 'first', next: manager.yhm }, { what: '出差' })
  vi.setSystemTime(new Date('2026-03-02 10:00'))
  road.sendBack(as(manager), id, { from: 'first', to: 'returned' }, '不同意')
  const holding = (list: ReturnType<typeof lists.own>, who: SamplePerson, periods: string[]) =>
    periods.filter((riqi) => read(list, who, riqi).length)

  vi.setSystemTime(new Date('2026-05-02 10:00'))
  // None of these periods may find the record, since finding it would end the employee's turn;
  // hence the badge is still there afterwards.
  expect(holding(lists.own('returned'), employee, ['2026-02', '2026-04', '2026-06', '2024'])).toEqual([])
  expect(badges()).toEqual([`${employee.dlm} bxxx`])
  // May is the present month, so the waiting record appears, and the same read marks it as seen in
  // May.
  expect(holding(lists.own('returned'), employee, ['2026-05'])).toEqual(['2026-05'])
  expect(badges()).toEqual([])

  vi.setSystemTime(new Date('2026-06-02 10:00'))
  const moved = ['2025', '2026', '2025-12', '2026-01', '2026-03']
  const periods = [...moved, '2026-02', '2026-04', '2026-05', '2026-06']
  // 2025-12 comes from `riqi`, 2026-01 from the start of the manager's turn, 2026-03 from the
  // return, and 2026-05 from the employee's look at it. June is missing because nothing waits any
  // more.
  expect(holding(lists.own('returned'), employee, periods)).toEqual([...moved, '2026-05'])
  // The employee's look in May is no movement for other readers.
  expect(holding(lists.handled('first', 'returned'), manager, periods)).toEqual(moved)
})

test('what waits for somebody who has left goes back to its applicant, and nothing new goes to him', () => {
  const [waiting, passed] = [file(), file('培训')]
  toFinal(passed)
  // Nothing undoes this, so tests that need the manager must stand above this one.
  db.update(users).set({ lgrq: '2020-01-01' }).where(eq(users.yhm, manager.yhm)).run()
  returnLeftBehind(office)
  // The way back leads to the manager, who has left, so the record ends at `returned` instead and
  // keeps the leader's reason.
  road.sendBack(as(leader), passed, { from: 'final', to: 'first' }, '请核实')
  expect(read(lists.own('returned'), employee)).toMatchObject([
    { id: passed, thyj: '请核实' },
    { id: waiting, thyj: '审批人已离职，请重新提交' },
  ])
  expect(attempt(() => file('体检'))).toBe('sb')
})
