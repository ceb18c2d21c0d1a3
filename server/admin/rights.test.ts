/*
 * Tests who may hold, grant and distribute columns, and which leaders in charge an employee is
 * offered. Signed-in clients send real operations to one office that all tests share, so what one
 * test stores is still there for the next. A reply of 'cg' or a number means done, 'sb' and 'gly'
 * are refusals of the input, and a missing right rejects the call with status 403.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { certificateKinds } from '../../wire/admin/certificates'
import { leadersInCharge, supervision } from '../../wire/admin/leaders'
import { unitPosts } from '../../wire/admin/posts'
import { columnGrants } from '../../wire/admin/rights'
import { unitTree } from '../../wire/admin/units'
import type { Endpoint } from '../../wire/operation'
import { allColumns, holdsColumn } from '../office/rights'
import { users } from '../office/schema'
import { person, sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const admin = signIn(sample.administrator.dlm)
const clerk = signIn(sample.clerk.dlm)
const employee = signIn(sample.employee.dlm)
const departed = person('fangzhiming')

const keys = (people: { yhm: string }[]) => people.map(({ yhm }) => yhm).join(',')
const setColumns = ({ yhm }: { yhm: string }, yhmstr: string) =>
  admin.call('xt/ygglx', 'setyhmlmqx', { dlyhm: admin.key, yhm, yhmstr })
/**
 * Says who holds a column, whereas distribute below says who may grant it. Both replace the former
 * list and answer with the number of people.
 */
const grant = (who: Client, lmid: string, ...people: { yhm: string }[]) =>
  who.call('xt/ygglx', 'setlmyhmqx', { dlyhm: who.key, lmid, yhmstr: keys(people) })
const distribute = (lmid: string, ...people: { yhm: string }[]) =>
  admin.call('xt/ygglx', 'setlmyhmqxfp', { dlyhm: admin.key, lmid, yhmstr: keys(people) })

test('an employee without columns may look at the charts and the certificates, and nothing else', async () => {
  const endpoints: Record<string, Endpoint> = {
    bmglx: unitTree,
    gwglx: unitPosts,
    zgbmx: leadersInCharge,
    zsglx: certificateKinds,
    ygglx: { ...supervision, ...columnGrants },
  }
  const open: string[] = []
  for (const [endpoint, operations] of Object.entries(endpoints)) {
    for (const [czbz, { fields }] of Object.entries(operations)) {
      const form = new URLSearchParams({ czbz })
      for (const [name, { actor, accepts }] of Object.entries(fields)) {
        // Each field gets the first of these values that it accepts, so that the form is well made
        // and a 403 comes from the missing right.
        form.set(name, actor ? employee.key : [employee.yhm, 'qj', '公司下部门'].find(accepts)!)
      }
      // Any status but 403 counts as open, so an operation that is newly open to everybody fails
      // the test by its name.
      if ((await employee.request(`App_ashx/xt/${endpoint}.ashx`, form)).status !== 403) open.push(czbz)
    }
  }
  expect(open).toEqual(['bmtreegjzgw', 'bmtreegjzyg', 'cx'])
})

test('every column has a text of its own, and an employee’s set is replaced whole', async () => {
  const all = await admin.call('xt/ygglx', 'getalllm', {})
  expect(all.map(({ lmid }) => lmid)).toEqual(allColumns)
  expect(new Set(all.map(({ mcms }) => mcms)).size).toBe(all.length)

  const { yhm } = sample.driver
  expect(await setColumns({ yhm }, '8117,7105,8117')).toBe('cg')
  // 1 is no column, so the whole set is refused. The columns read below are still those of the
  // first call, in which 8117 came twice.
  expect(await setColumns({ yhm }, '7105,1')).toBe('sb')
  expect(await setColumns(sample.customer, '8103')).toBe('sb')
  const held = await admin.call('xt/ygglx', 'getqxlmbyyhm', { yhm })
  expect(held.map(({ mcms }) => mcms)).toEqual(['查询：人事：组织架构', '系统：驾驶员'])
})

test('a column is granted by those to whom it is distributed, and its grants outlast that', async () => {
  await setColumns(clerk, '8113')
  expect(await distribute('1108', clerk, admin)).toBe('2')
  // The yhm sent is the administrator's, yet the answer goes by the caller: the clerk sees the one
  // column distributed to him.
  const columnsOf = (gjz: string) => clerk.call('xt/ygglx', 'getalllmbyfpyhmgjz', { yhm: admin.yhm, gjz })
  const holders = () => clerk.call('xt/ygglx', 'getqxyhbylmidyhm', { lmid: '1108', yhm: clerk.yhm })
  expect(await columnsOf('')).toMatchObject([{ lmid: '1108', yhmcount: (await holders()).length }])
  expect(await columnsOf('部门管理')).toEqual([])
  await expect(grant(clerk, '8103', clerk, admin)).rejects.toMatchObject({ status: 403 })

  for (const nobody of [departed, sample.customer, { yhm: '9' }]) expect(await grant(clerk, '1108', nobody)).toBe('sb')
  // The same person named twice counts once.
  expect(await grant(clerk, '1108', employee, employee)).toBe('1')
  expect(keys(await holders())).toBe(employee.yhm)
  expect(await columnsOf('审批')).toMatchObject([{ yhmcount: 1 }])

  // With nobody left to grant it, the clerk loses even the view of the holders, but the grants
  // themselves stay.
  expect(await distribute('1108')).toBe('0')
  await expect(holders()).rejects.toMatchObject({ status: 403 })
  expect(await admin.call('xt/ygglx', 'getalllmfp', {})).toContainEqual(
    expect.objectContaining({ lmid: '1108', yhmcount: 0 }),
  )
  // Who has left was on no screen, so no save took the column from him.
  const holding = [employee, departed, sample.manager].map(({ yhm }) => holdsColumn(office.db, yhm, 1108))
  expect(holding).toEqual([true, true, false])
})

test('the office can’t lock itself out, nor hand itself to somebody who is leaving', async () => {
  const leaving = person('renhao')
  // He is still employed today, but a day of departure, however far off, keeps him from counting
  // as the administrator who remains.
  office.db.update(users).set({ lgrq: '2999-01-01' }).where(eq(users.yhm, leaving.yhm)).run()
  const before = contentsOf(office)
  const replies = [await setColumns(admin, '8113'), await grant(admin, '8103'), await grant(admin, '8103', leaving)]
  expect(replies).toEqual(['gly', 'gly', 'gly'])
  // The check in rights.ts runs after the write, so equal contents show that a refused write is
  // undone.
  expect(contentsOf(office)).toEqual(before)
  expect(await grant(admin, '8103', sample.hr)).toBe('1')
  // The grant to sample.hr took 8103 from the administrator. He can take it back because mayGrant
  // asks whether 8103 was distributed to him, not whether he holds it.
  expect(await grant(admin, '8103', admin)).toBe('1')
})

test('leaders in charge are offered as they were set, supervisors first, and each kind has its own column', async () => {
  const hr = signIn(sample.hr.dlm)
  const set = (lx: 'qj' | 'bx', ...people: { yhm: string }[]) =>
    hr.call('xt/zgbmx', 'setzgld', { dlyhm: hr.key, lx, yhmstr: keys(people) })
  const offered = async () => keys(await employee.call('xt/zgbmx', 'getzgldyhm', { yhm: employee.yhm, lx: 'qj' }))
  expect(keys(await hr.call('xt/zgbmx', 'getzgld', { lx: 'qj' }))).not.toContain(departed.yhm)
  await expect(set('bx', hr)).rejects.toMatchObject({ status: 403 })

  const [first, second] = [person('jiangtao'), person('simachangfeng')]
  // The refused second call leaves the set of the first as it was, order included.
  expect([await set('qj', first, second), await set('qj', departed)]).toEqual(['cg', 'sb'])
  expect(await offered()).toBe(keys([first, second]))

  const [{ bmid }] = await hr.call('xt/bmglx', 'lastbmcx', { gjz: '投资部' })
  const supervise = ({ yhm }: { yhm: string }) => hr.call('xt/ygglx', 'updatezgbm', { bm: bmid, dlyhm: hr.key, yhm })
  expect([await supervise(second), await supervise(departed)]).toEqual(['cg', 'sb'])
  // By supervising the employee's unit, the second leader moves ahead of the first.
  expect(await offered()).toBe(keys([second, first]))
  expect(await hr.call('xt/ygglx', 'allygcxunizg', { gjz: '司马' })).toMatchObject([{ yhmzgcount: 1 }])
  expect(await set('qj')).toBe('cg')
  // Supervising alone is not enough: once the set is empty, the supervisor isn't offered either.
  expect(await offered()).toBe('')
})
