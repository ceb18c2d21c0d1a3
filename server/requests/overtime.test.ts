/*
 * Follows overtime requests through their two levels, the department's manager and then a leader
 * in charge, and checks who may skip the first. The tests run on one shared office, so each
 * decides what it files or is refused, which leaves the waiting lists empty for the next.
 */
import { expect, test } from 'vitest'
import { openOffice } from '../../tests/office'
import { sample } from '../sample/organisation'

const { signIn } = await openOffice()
const employee = signIn(sample.employee.dlm)
const manager = signIn(sample.manager.dlm)
const leader = signIn(sample.leader.dlm)

const riqi = '2026-03'
/**
 * The crew is named employee first. The first test expects the manager's name in front, because
 * the answer follows the staff list and not the order sent.
 */
const overtime = {
  ksrq: '2026年03月07日 18:00',
  jsrq: '2026年03月07日 21:00',
  xs: '3',
  sm: '季度报表',
  bjfj: '',
  yglx: '部门员工' as const,
  spr: manager.yhm,
  zgspr: 0,
  jbyhmstr: `${employee.yhm},${manager.yhm}`,
}

const ask = (changes: object = {}, who = employee) =>
  who.call('rs/jbglx', 'jbtj', { sqr: who.key, ...overtime, ...changes })
const waiting = (who: typeof employee) => who.call('rs/jbglx', 'sprwspcx', { yhm: who.yhm })
const pass = (id: string, who: typeof employee) => who.call('rs/jbglx', 'sptg', { id, dlyhm: who.key })
const passOn = (id: string, spr: string, who = manager) => who.call('rs/jbglx', 'sptg1', { id, spr, dlyhm: who.key })

test('the department passes a request on to a leader in charge, whose pass is the last', async () => {
  expect(await ask()).toBe('cg')
  const [request] = await waiting(manager)
  expect(request).toMatchObject({ sp1: '0', jbrxmstr: `${sample.manager.xm}、${sample.employee.xm}`, sp2zt: '未审批' })

  // At the department's station a plain pass is refused. The manager has to use `passOn` and name
  // the leader who decides next.
  expect(await pass(request.id, manager), 'the department alone is not enough').toBe('sb')
  expect(await passOn(request.id, employee.yhm), 'the applicant').toBe('sb')
  expect(await passOn(request.id, leader.yhm)).toBe('cg')
  expect(await passOn(request.id, leader.yhm), 'a second tap').toBe('sb')

  expect(await waiting(manager)).toEqual([])
  const [next] = await waiting(leader)
  expect(next).toMatchObject({ id: request.id, sp1: '1', spr1xm: sample.manager.xm, sp1zt: '已通过', sp2zt: '待审批' })
  expect(await pass(request.id, leader)).toBe('cg')
  const passed = await employee.call('rs/jbglx', 'yhmsptgcx', { yhm: employee.yhm, riqi })
  expect(passed).toMatchObject([{ id: request.id, spr2xm: sample.leader.xm, sp2zt: '已通过' }])
  // Both took part in the decision, so the passed request appears in the handled list of each.
  for (const who of [manager, leader]) {
    expect(await who.call('rs/jbglx', 'sprsptgcx', { yhm: who.yhm, riqi })).toMatchObject([{ id: request.id }])
  }
})

test("a manager's own request goes straight to a leader in charge", async () => {
  expect(await ask({ yglx: '部门经理', spr: 0, zgspr: leader.yhm }, manager)).toBe('cg')
  const [request] = await waiting(leader)
  // No department decided here, so its columns show the fixed words '部门审批' and '无需', and `sp1` is
  // already '1'.
  expect(request).toMatchObject({ sp1: '1', spr1xm: '部门审批', sp1zt: '无需', spr2xm: sample.leader.xm })
  expect(await pass(request.id, leader)).toBe('cg')
})

test('nobody else gets past his manager', async () => {
  // The form claims a manager's standing, but the server checks the caller himself and answers
  // 'fjl'.
  expect(await ask({ yglx: '部门经理', spr: 0, zgspr: leader.yhm })).toBe('fjl')
  expect(await waiting(leader)).toEqual([])
})

test('refuses staff who are not there or named twice, and no hours', async () => {
  // The id is valid and merely repeated, far beyond the 1000 people that one request may name.
  expect(await ask({ jbyhmstr: Array(32_000).fill(employee.yhm).join() })).toBe('sb')
  expect(await ask({ jbyhmstr: `${employee.yhm},${employee.yhm}` })).toBe('sb')
  expect(await ask({ xs: '0' })).toBe('sb')
  expect(await ask({ jbyhmstr: '' })).toBe('sb')
  // One unknown id spoils the request. The known colleague is not filed without the other.
  expect(await ask({ jbyhmstr: `${employee.yhm},999999` })).toBe('sb')
})
