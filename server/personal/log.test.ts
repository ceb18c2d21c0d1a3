/*
 * Checks what a line of the operation log says, and that paging through a long day neither loses
 * nor repeats a line. The first test reads the lines that its own calls leave; the paging works on
 * 25,000 lines put into a day in 2020, where no such call adds any.
 */
import { desc } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { openOffice } from '../../tests/office'
import { operationLog } from '../office/schema'
import { person, sample } from '../sample/organisation'

const { office, signIn } = await openOffice()
const { db } = office
const hr = signIn(sample.hr.dlm)

const page = (gjz: string, riqi: string, jsy = 10) => hr.call('cx/cxggx', 'rizhicx', { gjz, riqi, size: 10, jsy })

async function newestLines(count = 1) {
  // The newest line itself tells which day to ask for. The lines inserted below have lower ids, as
  // module code runs before the tests.
  const { rqsj } = db.select().from(operationLog).orderBy(desc(operationLog.id)).get()!
  return (await page('', rqsj.slice(0, 10))).slice(0, count).map(({ xm, cz }) => `${xm}：${cz}`)
}

test('a line says whom it concerns: an applicant, a named user, a deleted account', async () => {
  const manager = signIn(sample.manager.dlm)
  await askForLeave(signIn('wangfang'), manager)
  expect(await newestLines()).toEqual(['王芳：提交请假申请'])
  const [{ id }] = await manager.call('rs/qjglx', 'sprwspcx', { yhm: manager.yhm })
  await manager.call('rs/qjglx', 'sptg', { id, dlyhm: manager.key })
  expect(await newestLines()).toEqual(['李志强：通过请假申请：王芳'])

  const administrator = signIn(sample.administrator.dlm)
  await administrator.call('xt/ygglx', 'cjkq', { yhm: person('zhangwei').yhm, dlyhm: administrator.key })
  expect(await newestLines()).toEqual(['许文彬：参加考勤：张伟'])
  await administrator.call('xt/ygglx', 'hfmm', { yhm: person('renhao').yhm, dlyhm: administrator.key })
  // Here `dyhm` is the one deleted and `yhm` the one who acts. The line has to name 任浩 although
  // his account is gone.
  await administrator.call('xt/ygglx', 'delete', { dyhm: person('renhao').yhm, yhm: administrator.key })
  expect(await newestLines(2)).toEqual(['许文彬：删除员工：任浩', '许文彬：恢复员工密码：任浩'])
})

// More lines than are searched at once, seven in a second, and some just before and just after their day
const lines = 25_000
// Integer division puts seven lines into each second: n from -7 to -1 gives -1, the last second of
// 2020-03-08, and n from 0 to 6 gives midnight. The last line, 24999, falls at second 3571. Adding
// 7 keeps the dividend from being negative, which would round towards zero.
db.$client.exec(`
  with recursive line(n) as (select -7 union all select n + 1 from line where n < ${lines - 1})
  insert into operation_log (xm, cz, about, fields, rqsj)
  select iif(n % 2, '王芳', '李四'), '动作' || n, iif(n % 1000 = 0, '张伟', ''), '{}',
    datetime('2020-03-09', ((n + 7) / 7 - 1) || ' seconds')
  from line
  union all select '王芳', '次日', '张伟', '{}', '2020-03-10 00:00:00'`)

// '000：张伟' reaches from the action into the name; it fits 1000 to 24000 but not 0, hence 24 and
// not 25. The end 0 asks for an empty page, and 30 of 25 for a short one.
test.each([
  ['', lines, [10, 10_000, 10_010, 20_010, lines]],
  [' 王芳 ', lines / 2, [5000, 5010, lines / 2 + 10]],
  ['张伟', 25, [10, 20, 30, 0]],
  ['000：张伟', 24, [30]],
  ['%', 0, [10]],
])('the pages for "%s" hold each of the day’s %i lines in its place', async (gjz, total, ends) => {
  // The same lines built without the database, turned round because the log shows the newest
  // first.
  const found = Array.from(
    { length: lines },
    (_, n) => `${n % 2 ? '王芳' : '李四'}：动作${n}${n % 1000 ? '' : '：张伟'}`,
  )
    .filter((line) => line.includes(gjz.trim()))
    .reverse()
  expect(await hr.call('cx/cxggx', 'rizhiallcx', { gjz, riqi: '2020-03-09' })).toBe(total)
  for (const jsy of ends) {
    const rows = await page(gjz, '2020-03-09', jsy)
    expect(rows.map(({ xm, cz }) => `${xm}：${cz}`)).toEqual(found.slice(jsy - 10, jsy))
  }
})

test('the log is closed without its column', async () => {
  const search = { gjz: '', riqi: '2020-03-09', size: 10, jsy: 10 }
  for (const czbz of ['rizhiallcx', 'rizhicx'] as const) {
    await expect(signIn('zhangwei').call('cx/cxggx', czbz, search)).rejects.toMatchObject({ status: 403 })
  }
})
