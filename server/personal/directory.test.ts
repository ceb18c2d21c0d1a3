/*
 * Tries out who finds which employees, who reads how much of a record, and what taking somebody
 * back and the birthday lists do, through signed-in clients of one office. The tests share its
 * database: the grants at the top hold throughout, and changes to users and staff stay for the
 * tests that follow.
 */
import { eq } from 'drizzle-orm'
import { expect, onTestFinished, test, vi } from 'vitest'
import { openOffice } from '../../tests/office'
import type { StaffConditions } from '../../wire/personal/directory'
import { staff } from '../families/people/staff.schema'
import { columnRights, users } from '../office/schema'
import { today } from '../office/time'
import { person, sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const { db } = office
const hr = signIn(sample.hr.dlm)
const grant = (dlm: string, lmid: string) =>
  db
    .insert(columnRights)
    .values({ yhm: person(dlm).yhm, lmid })
    .run()
grant('renhao', '7105')
grant('xieting', '7112')

/**
 * Excludes nobody: '全部' and an empty text are both no condition, so a case names only what it
 * narrows.
 */
const anybody: StaffConditions = { xm: '', xb: '全部', bm: '', sjh: '', gw: '', xlcc: '全部', zs: '', zy: '' }
const names = (rows: { xm: string }[]) => rows.map(({ xm }) => xm).join(' ')

// ' 志 ' is trimmed and found inside a name, while '%' finds nobody, as it counts as a plain
// character. The names have to come in the order of the rows.
test.each<[Partial<StaffConditions>, string]>([
  [{ xm: ' 志 ' }, '李志强 罗志国 丁志远'],
  [{ xm: '%' }, ''],
  [{ bm: '宁波', xb: '女' }, '程璐 夏雨晴'],
  [{ bm: '实业', gw: '会计' }, '吕芳'],
  [{ gw: '顾问' }, '黄晓磊'],
  [{ sjh: '1023' }, '王芳'],
  [{ zs: '从业', bm: '投资部' }, '李志强 王芳 刘洋 尉迟嘉文'],
  [{ zs: '从业', xlcc: '研究生' }, '尉迟嘉文'],
  [{ bm: '投资部', zy: '会计' }, '王芳'],
])('%o finds "%s"', async (conditions, found) => {
  expect(names(await hr.call('xt/ygglx', 'ygxxtjcx', { ...anybody, ...conditions }))).toBe(found)
})

test.each([
  ['leads, with all below', 'songjianping', '宋建平 邓晓梅 曹阳 彭文博 袁野'],
  ['works in, if he leads none', 'xieting', '秦岭 谢婷'],
])('the unit list holds the units that its user %s', async (_, dlm, found) => {
  const user = signIn(dlm)
  const list = (yhm: string) => user.call('xt/ygglx', 'bmygxxtjcx', { ...anybody, yhm })
  expect(names(await list(user.yhm))).toBe(found)
  // The column alone isn't enough: with another user's yhm the list is refused.
  await expect(list(sample.president.yhm)).rejects.toMatchObject({ status: 403 })
})

test.each([
  ['HR', 'zhaohuimin', 'wangfang', 'whole'],
  ['his manager', 'lizhiqiang', 'wangfang', 'whole'],
  ['a reader of the chart', 'renhao', 'wangfang', 'short'],
  ['a reader of the chart, after he has left', 'renhao', 'fangzhiming', 'nothing'],
  ['a colleague with the unit list', 'xieting', 'qinling', 'short'],
  ['the manager of another unit', 'caoyang', 'wangfang', 'nothing'],
  ['a colleague', 'zhangwei', 'wangfang', 'nothing'],
  ['a customer', 'yuanhang', 'wangfang', 'nothing'],
])('of an employee’s record, %s (%s of %s) reads: %s', async (_, reader, owner, share) => {
  const [who, { yhm }] = [signIn(reader), person(owner)]
  // A refusal becomes an empty text here and undefined below, so that one set of checks fits all
  // readers.
  const profile = await who.call('xt/ygglx', 'ygcxalluni', { yhm }).then(JSON.stringify, () => '')
  const certificates = await who.call('xt/zsglx', 'cxbyyhm', { yhm }).catch(() => undefined)
  expect(profile.includes('1380000'), 'telephone').toBe(share !== 'nothing')
  // 'short' shows the telephone number, but neither these details nor the certificates.
  expect([/330106|西湖区/.test(profile), !!certificates]).toEqual([share === 'whole', share === 'whole'])
  // Refused even to HR and the manager, who may read the whole record by the other operation.
  await expect(who.call('xt/ygglx', 'ygcxuni', { yhm })).rejects.toMatchObject({ status: 403 })
})

test('who is taken back holds his post again, and has to sign in anew', async () => {
  const oldPhone = signIn('fangzhiming')
  const { yhm } = oldPhone
  // A day far ahead: 袁野 is still present but already on the list, before 方志明 because the latest
  // day comes first.
  db.update(users).set({ lgrq: '2999-01-01' }).where(eq(users.dlm, 'yuanye')).run()
  const departed = () => hr.call('xt/ygglx', 'lgygcx', {})
  expect(await departed()).toMatchObject([{ xm: '袁野' }, { xm: '方志明', lgrq: '2025-06-30' }])

  expect(await hr.call('xt/ygglx', 'ygzg', { yhm, dlyhm: hr.key })).toBe('cg')
  expect(names(await departed())).toBe('袁野')
  // The earlier post keeps its end on the leaving day, and a new entry without an end starts
  // today.
  expect(await hr.call('xt/gwglx', 'yhmjlgwcx', { yhm })).toMatchObject([
    { jsrq: '2025-06-30' },
    { gwmc: '部门经理', ksrq: today(), jsrq: '' },
  ])
  await expect(oldPhone.call('xt/ygglx', 'ygcxuni', { yhm })).rejects.toMatchObject({ status: 401 })
  expect(await signIn('fangzhiming').call('xt/ygglx', 'ygcxuni', { yhm })).toHaveLength(1)
  expect(await hr.call('xt/ygglx', 'ygzg', { yhm: sample.customer.yhm, dlyhm: hr.key })).toBe('sb')
})

// The list reads today;tomorrow;the week ahead. 王芳's 02月29日 is kept on 02月28日 in 2027 and on its
// own day in the leap year 2028. 刘洋's 03月06日 is in both cases the seventh day ahead, the last that
// counts.
test.each([
  ['2027-02-27', ';王芳、张伟;02月28日：王芳、张伟\n03月06日：刘洋'],
  ['2028-02-28', '张伟;王芳;02月29日：王芳\n03月06日：刘洋'],
  ['2027-12-31', ';唐丽;01月01日：唐丽'],
])('the birthdays on %s', async (day, list) => {
  db.update(staff).set({ zssr: '', csrq: '' }).run()
  // 王芳 has both dates: `zssr` goes first, or she would appear on 03月01日.
  for (const [dlm, zssr, csrq] of [
    ['wangfang', '02月29日', '1996年03月01日'],
    ['zhangwei', '', '1990年02月28日'],
    ['liuyang', '03月06日', ''],
    ['tangli', '01月01日', ''],
  ]) {
    db.update(staff)
      .set({ zssr, csrq })
      .where(eq(staff.yhm, person(dlm).yhm))
      .run()
  }
  // Only Date is faked, so real timers go on running while the office answers. The text has no
  // zone, so it means noon by the server's clock.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T12:00`) })
  onTestFinished(() => void vi.useRealTimers())
  expect(await hr.call('xt/ygglx', 'ygsr', {})).toBe(list)
  expect(await hr.call('xt/ygglx', 'yhmjtsr', {})).toBe(list.split(';')[0])
})

test('who is about to leave does not call that off himself', async () => {
  // A day still to come, so that HR remains present and may make the call.
  db.update(users).set({ lgrq: '9999-01-01' }).where(eq(users.yhm, hr.yhm)).run()
  const takeBack = (who: typeof hr) => who.call('xt/ygglx', 'ygzg', { yhm: hr.yhm, dlyhm: who.key })
  expect([await takeBack(hr), await takeBack(signIn('xuwenbin'))]).toEqual(['sb', 'cg'])
})
