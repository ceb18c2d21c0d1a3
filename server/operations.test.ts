// Every operation, with values that the wire accepts and no phone would send.

import { isNull } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { type Client, openOffice } from '../tests/office'
import { endpoints } from '../wire/endpoints'
import type { Endpoint, Field } from '../wire/operation'
import { choices } from '../wire/personal/details'
import { planKind, planKinds } from '../wire/plans/kinds'
import { units } from './families/people/units.schema'
import { batchItems } from './families/road/batches.schema'
import { TurnedAway } from './office/refusals'
import { perform } from './office/perform'
import { records, turns, users } from './office/schema'
import { today } from './office/time'
import { fillWork } from './sample/at-work'
import { at } from './sample/at-work/workplace'

const { office, signIn } = await openOffice()
// Has to come before the keys below are read: `everybody`, `unitKeys` and `recordKeys` are taken
// once and don't follow later rows.
await fillWork(office)
const { db } = office

/** One function answers for all kinds of plans. These four stand for them: every level, and every form of period. */
const triedPlans = [planKind('gr', 'week'), planKind('bm', 'month'), planKind('gs', 'quarter'), planKind('jt', 'year')]
const untriedPlans = planKinds.filter((kind) => !triedPlans.includes(kind))
/**
 * An endpoint drops out only if it belongs to a kind of plan that isn't among the four; those that
 * have nothing to do with plans stay.
 */
const paths = Object.entries<Endpoint>(endpoints).filter(
  ([path]) => !untriedPlans.some(({ endpoint }) => endpoint === path),
)

/**
 * The name joins path and czbz, as in 'xt/yhx xgmm'. The lists of permitted operations further
 * down are written in the same form.
 */
const operations = paths.flatMap(([path, endpoint]) =>
  Object.entries(endpoint).map(([czbz, { fields }]) => ({ path, czbz, fields, name: `${path} ${czbz}` })),
)
type Listed = (typeof operations)[number]

const everybody = db.select().from(users).all()
/**
 * Keyed by yhm, since a turn names its user that way; clientOf finds the same clients by dlm.
 */
const clients = new Map(everybody.map(({ yhm, dlm }) => [yhm, signIn(dlm)]))
const clientOf = (dlm: string) => clients.get(everybody.find((user) => user.dlm === dlm)!.yhm)!

/** The same choices in every run */
let seed = 1
/**
 * From seed 1 the first step gives 48271, which picks index 1 of six values. The product stays far
 * below 2^53, so no digit is lost, and the seed never becomes 0, as the modulus is prime. Each
 * call moves the shared seed on, so a test that runs alone draws other forms than it does after
 * the others. An empty list would give undefined.
 */
const oneOf = <T>(values: T[]) => values[(seed = (seed * 48271) % 2147483647) % values.length]

const unitKeys = db
  .select()
  .from(units)
  .all()
  .map(({ bmid }) => bmid)
const recordKeys = db
  .select()
  .from(records)
  .all()
  .map(({ id }) => id)
/**
 * Users, units and records in one list, so that a field for one sort of key also gets keys of the
 * others.
 */
const keys = [...clients.keys(), ...unitKeys, ...recordKeys]
const many = (item: (index: number) => string) => Array.from({ length: 40_000 }, (_, index) => item(index)).join()

/** A field takes its usual value from the first of these groups of which it accepts any. */
const usual = [
  ['330102199003090011'],
  ['1', '2', '3'],
  [today(), today().slice(0, 7), today().slice(0, 4), at(1, '09:00'), at(2, '09:00'), `${today()} 09:00`],
  ['1990年03月09日', '03月09日', '09:00'],
  [
    ...Object.values(choices).flat(),
    '男',
    '全部',
    '病假',
    '部门员工',
    '部门经理',
    '用印',
    '基本',
    '现金',
    '一级审批',
    '二级审批',
    '开放式',
    '无分级',
    '否',
  ],
  ['文字', 'yg', 'khyg', 'kh', 'add', 'xg', 'true'],
  ['sw', 'xw', '上班', '公出', '上班补签', 'qj', 'bx', '公司下部门', '可用', 'a'.repeat(32), ''],
  ['第1周', '第2周', '第1季度', '全年', '文字', '图片', '优秀'],
]
/**
 * Candidates only: a field gets those that its `accepts` lets through. '1,1' repeats an item,
 * '0100-01-01' and '9999-12-31' lie far from any usual day, the row of quotes holds characters
 * with a meaning in SQL patterns, and the last ones are long: `many(String)` runs from 0 to 39999.
 */
const odd = [
  '',
  '0',
  '-1',
  '.5',
  '999999999',
  '999999999999999',
  '1,1',
  '0,1',
  '101-0',
  '101--1',
  '31，31',
  '1-1990年03月09日',
  '0000',
  '9999',
  '0000-01',
  '9999-12',
  '0100-01-01',
  '9999-12-31',
  '0100年01月01日 00:00',
  '9999年12月31日 23:59',
  ' ',
  '\0',
  `'"%_\\：`,
  '\u202e𠮷\ufffd',
  '__proto__',
  '长'.repeat(100_000),
  many(() => '1'),
  many(String),
  many((index) => `${index}-1990年03月09日`),
]

const accepted = new Map<Field, { usual: string[]; odd: string[] }>()
// Operations may share a Field object; the Set lets the long values run through its `accepts` only
// once.
for (const field of new Set(operations.flatMap(({ fields }) => Object.values(fields)))) {
  // `odd` goes in first so that it comes out first, apart from the usual groups.
  const [odds, ...groups] = [odd, ...usual].map((values) => values.filter(field.accepts))
  const usuals = groups.find((values) => values.length) ?? []
  // A field that accepts no odd value gets its usual ones instead, so formOf never draws from an
  // empty list of odd ones.
  accepted.set(field, { usual: usuals, odd: odds.length ? odds : usuals })
}

/** A form in which most values make sense, so that the others get far. `meant` holds those of certain fields. */
function formOf({ czbz, fields }: Listed, client: Client, meant: Record<string, string[]>) {
  const empty = { fbm: [''], bmjl: [''], fj: [''], bjfj: [''], fjstr: [''] }
  // Later entries win: `meant` can replace the client's own yhm as well as the empty texts.
  const likely: typeof meant = { yhm: [client.yhm], ssbm: unitKeys, ...empty, ...meant }
  const values = Object.entries(fields).map(([name, field], _, { length }) => {
    if (field.actor) return [name, client.key]
    const { usual, odd } = accepted.get(field)!
    // The form is built inside the `try` of tryAll, so a new field that no usual group fits shows
    // up among the failures.
    if (!usual.length) throw new Error(`No usual value for the field ${name} of ${czbz}`)
    const sensible = likely[name]?.filter(field.accepts)
    const ordinary = sensible?.length ? sensible : usual
    // Draws a group first, then a value from it. With three fields there are six groups: one odd,
    // one of keys or odd again, and four ordinary, so a field stays ordinary in four of six draws.
    // More fields mean more ordinary groups, which keeps the strange values below two a form on
    // average. Keys aren't filtered by `accepts`.
    return [name, oneOf(oneOf([odd, field.names ? keys : odd, ...Array<string[]>(length + 1).fill(ordinary)]))]
  })
  return { czbz, ...Object.fromEntries(values) }
}

/** Tries the operations, each time on the office as it was. Returns those that let the caller in, and what failed. */
async function tryAll(client: Client, tried: Listed[], times: number, meant = {}) {
  const [admitted, failures] = [new Set<string>(), new Set<string>()]
  for (const operation of tried) {
    for (let time = 0; time < times; time++) {
      // The transaction stays open across the `await` on the one connection, so the tries have to
      // run one after another.
      db.$client.exec('begin')
      try {
        await perform(office, operation.path, formOf(operation, client, meant), client.key)
        // One try that gets through is enough. An operation that turned the caller away each time
        // ends up in neither list.
        admitted.add(operation.name)
      } catch (error) {
        // Being turned away is a proper answer; any other error is a failure. The cut keeps values
        // of 100,000 characters out of the report.
        if (!(error instanceof TurnedAway)) failures.add(`${operation.name}: ${String(error).slice(0, 200)}`)
      } finally {
        db.$client.exec('rollback')
      }
    }
  }
  return { admitted: [...admitted], failures: [...failures] }
}

const ofAnyone = ['yhmlogin', 'getappbanben', 'ygyjdl'].map((czbz) => `xt/yhx ${czbz}`)
const ofCustomers = [
  ...ofAnyone,
  ...['yhmzx', 'loginyhmxxts', 'yhmdbsycount', 'yhmdbsycx', 'xgmm', 'xgmmkh'].map((czbz) => `xt/yhx ${czbz}`),
  ...['getyhmlmqx', 'getyhmlmqxgr', 'dspcountcx', 'dspyhmcountcx', 'ygcxunikh'].map((czbz) => `xt/ygglx ${czbz}`),
  'xt/bmglx bmtreegjzgw',
  ...['alltzfbcxbyyhmwck', 'alltzfbcxbyyhm', 'yhmcktz'].map((czbz) => `xx/tzx ${czbz}`),
]

test.for([
  ['a customer', 'chenjianhua', ofCustomers],
  ['who has left', 'fangzhiming', ofAnyone],
] as const)('%s gets at no operations but those named for him', { timeout: 120_000 }, async ([, dlm, his]) => {
  const { admitted, failures } = await tryAll(clientOf(dlm), operations, 20)
  expect(failures).toEqual([])
  // Holds both ways: an operation missing from the list fails, and so does a listed one that let
  // him in at none of its 20 tries. The copy keeps `sort` from reordering the shared list.
  expect(admitted.sort()).toEqual([...his].sort())
})

test.for([
  ['an employee', 'wangfang'],
  ['a manager', 'lizhiqiang'],
  ['who holds every column', 'xuwenbin'],
])('no form of %s makes an operation fail', { timeout: 300_000 }, async ([, dlm]) => {
  expect((await tryAll(clientOf(dlm), operations, 20)).failures).toEqual([])
})

test('nor does any form on a record by the one whose turn it is', { timeout: 300_000 }, async () => {
  const open = db.select().from(turns).where(isNull(turns.outcome)).all()
  const items = db.select().from(batchItems).all()
  const onRecords = operations.filter(({ fields }) => fields.id ?? fields.ggid ?? fields.hdbh ?? fields.pc)
  // The Map keeps one open turn, the last, for each pair of lx and station, so that each sort of
  // turn is tried once.
  for (const { record, yhm, lx } of new Map(open.map((turn) => [turn.lx + turn.station, turn])).values()) {
    const plan = planKinds.find(({ writing, approval }) => lx === writing.lx || lx === approval.lx)
    const tried = plan ? operations.filter(({ path, fields }) => path === plan.endpoint && fields.jhbh) : onRecords
    // The record's own key, and that of its first batch item if it has one, since operations may
    // ask for either.
    const id = [
      record,
      ...items
        .filter((item) => item.record === record)
        .slice(0, 1)
        .map(({ ggid }) => String(ggid)),
    ]
    // The same keys under each name that an operation may use for them; formOf drops those that a
    // field doesn't accept.
    const { failures } = await tryAll(clients.get(yhm)!, tried, 10, {
      id,
      ggid: id,
      hdbh: id,
      pc: [record],
      jhbh: [record],
    })
    expect(failures).toEqual([])
  }
})
