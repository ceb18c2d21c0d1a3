/*
 * Checks who is offered to approve a person's requests, plans and purchases. The manager cases
 * call `managersOf` directly, while leaders, name search and plan approvers go through endpoints
 * as a signed-in user. The first tests share one office, and the manager row that the second adds
 * stays in it, so the first table has to run before.
 */
import { inArray } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { openOffice } from '../../../tests/office'
import { planKind } from '../../../wire/plans/kinds'
import { person, sample } from '../../sample/organisation'
import { managersOf } from './approvers'
import { unitManagers } from './approvers.schema'
import { staffUnits, units } from './units.schema'

const { office, signIn } = await openOffice()
const names = (people: { xm: string }[]) => people.map(({ xm }) => xm)
const managers = (dlm: string) => names(managersOf(office.db, person(dlm).yhm))

// The search climbs level by level and stops at the first with anybody but the asker: 李志强 is
// passed over in his own department, so his company's 顾明远 answers.
test.each([
  ['an employee asks his manager, not the one who has left', 'wangfang', ['李志强']],
  ['a manager asks the manager of his company', 'lizhiqiang', ['顾明远']],
  ['who manages his department and his company asks above both', 'gumingyuan', ['欧阳文静']],
  ['who works in two units asks the manager of his main one first', 'huangxiaolei', ['杨帆', '李志强']],
  ['a customer has no manager', 'yuanhang', []],
])('%s', (_, dlm, expected) => {
  expect(managers(dlm)).toEqual(expected)
})

test('who manages both units of an employee is offered once', () => {
  const { yhm } = sample.manager
  const main = office.db
    .select()
    .from(staffUnits)
    .all()
    .find((row) => row.yhm === person('yangfan').yhm)!
  // The main unit now yields 李志强 and 杨帆, the other unit 李志强 again; the first mention keeps its
  // place, which turns the earlier order round.
  office.db.insert(unitManagers).values({ bmid: main.bmid, yhm }).run()
  expect(managers('huangxiaolei')).toEqual(['李志强', '杨帆'])
})

// The last case shows the order as set. A supervisor moves to the front and the rest keep that
// order: 顾明远, third there, leads for wangfang.
test.each([
  ['who supervises his unit', 'wangfang', ['顾明远', '欧阳文静', '郭岩', '罗志国', '蒋涛']],
  ['who supervises a company above one of his units', 'lvfang', ['罗志国', '欧阳文静', '郭岩', '顾明远', '蒋涛']],
  ['nobody in particular, and never himself', 'jiangtao', ['欧阳文静', '郭岩', '顾明远', '罗志国']],
])('leaders in charge of leave: first %s', async (_, dlm, expected) => {
  const user = signIn(dlm)
  expect(names(await user.call('xt/zgbmx', 'getzgldyhm', { yhm: user.yhm, lx: 'qj' }))).toEqual(expected)
})

test('finds present employees by any part of their names, in the order of a telephone book', async () => {
  const user = signIn(sample.employee.dlm)
  const found = async (gjz: string) => names(await user.call('xt/ygglx', 'userxmcx', { gjz }))
  expect(await found('明')).toEqual(['顾明远', '诸葛明'])
  // A percent sign is searched for literally, not as a wildcard that would match everybody.
  expect(await found('%')).toEqual([])
  const all = await found('')
  expect(all).toHaveLength(46)
  expect(all).not.toContain('方志明')
})

test('where only departments have managers, their plans and purchases go to who supervises them', async () => {
  // An office of its own, since the deletion below would upset the shared one.
  const { office, signIn } = await openOffice()
  const above = office.db
    .select({ bmid: units.bmid })
    .from(units)
    .where(inArray(units.bmlx, ['集团', '集团下公司']))
  office.db.delete(unitManagers).where(inArray(unitManagers.bmid, above)).run()
  for (const [dlm, expected] of Object.entries({ lizhiqiang: ['顾明远'], wangfang: ['李志强'] })) {
    const user = signIn(dlm)
    const { yhm } = user
    expect(names(await user.call(planKind('gr', 'week').endpoint, 'bmsprcx', { yhm }))).toEqual(expected)
    expect(names(await user.call('rs/cgglx', 'bmzgsprcx', { yhm }))).toEqual(expected)
  }
})
