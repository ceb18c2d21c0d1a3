/*
 * Takes plans of each kind through filing, approval, summary and grade, and checks who may do what
 * at each step. `openPlans` sets up an office with a fixed cast, and `planOf` binds a kind and a
 * day to the calls that its author, approver and reader make. Most tests share one office and keep
 * apart by using different years, because a period that is taken refuses a second plan. Tests that
 * dismiss or appoint somebody open an office of their own, since that would change the cast for
 * the others.
 */
import { eq } from 'drizzle-orm'
import { describe, expect, test } from 'vitest'
import { type Client, contentsOf, openOffice } from '../../tests/office'
import { store } from '../../tests/pictures'
import type { Sent } from '../../wire/operation'
import { type Level, planKind, type PlanKind, planKinds, subFolderOf } from '../../wire/plans/kinds'
import { firstMonthOf, periodOn, type PlanPeriod } from '../../wire/plans/periods'
import type { AuthorsOperations } from '../../wire/plans/plans'
import { unitRefs } from '../families/people/units'
import { returnLeftBehind } from '../families/road/road'
import { users } from '../office/schema'
import { today } from '../office/time'

const week = planKind('gr', 'week')

/** An office of its own, in which nobody has written a plan yet */
async function openPlans() {
  const { office, signIn, nobody } = await openOffice()
  const clients = new Map<string, Client>()
  // Signs each person in once for this office and returns the same client afterwards. `set`
  // returns the map, hence the `get` behind it.
  const as = (dlm: string) => clients.get(dlm) ?? clients.set(dlm, signIn(dlm)).get(dlm)!
  const unit = (path: string) => unitRefs(office.db).find(({ bmlj }) => bmlj === path)!.bmid
  // One author and one approver for each level; just `bm` and `gs` plans name a unit. The same
  // person can approve on one level and write on another, so a test that checks his counts needs
  // the earlier plans to be finished.
  const cast: Record<Level, { author: Client; approver: Client; bmid?: string }> = {
    gr: { author: as('wangfang'), approver: as('lizhiqiang') },
    bm: { author: as('lizhiqiang'), approver: as('gumingyuan'), bmid: unit('沐禾投资管理有限公司/投资部') },
    gs: { author: as('gumingyuan'), approver: as('simachangfeng'), bmid: unit('沐禾投资管理有限公司') },
    jt: { author: as('ouyangwenjing'), approver: as('simachangfeng') },
  }
  const reader = as('xuwenbin')

  /** The plan of a kind for the period of a day, and all that its people can do with it. */
  function planOf(kind: PlanKind, day = '2024-05-09') {
    const { endpoint, prefix } = kind
    const { author, approver, bmid } = cast[kind.level]
    // 9 May 2024, for example, gives "2024-05" and "第2周" for a week, but "2024" and "5" for a
    // month.
    const period = periodOn(kind, day)
    // Queries name a month by its first month, "2024-05", whereas a filing sends "2024" and "5".
    // The other kinds use the same pair for both.
    const asked = (period: PlanPeriod) => (kind.period === 'month' ? { riqi: firstMonthOf(kind, period) } : period)
    // The author's lists are asked for by `riqi` alone, so for weeks they cover a whole month.
    const own = (list: 'dshcx' | 'shtgcx' | 'shthcx' | 'dtjcx', riqi = period.riqi) =>
      author.call(endpoint, `${prefix}${list}`, { riqi, yhm: author.yhm })
    // The defaults make a valid filing and `fields` overrides them last, so a test names only what
    // it changes. `by` changes the sender, while unit and approver stay those of the cast.
    const send = (code: 'tj' | 'xg', fields: Partial<Sent<AuthorsOperations['tj']>> = {}, by = author) =>
      by.call(endpoint, `${prefix}${code}`, {
        yhm: by.key,
        ...period,
        ...(bmid && { bmid }),
        wznr: `${kind.word} 第一版`,
        fjstr: '',
        nrlx: '文字',
        spr: approver.yhm,
        jhbh: '0',
        ...fields,
      })
    return {
      author,
      approver,
      period,
      own,
      send,
      async file(fields?: Parameters<typeof send>[1]) {
        expect(await send('tj', fields)).toBe('cg')
        // Takes the first plan of the waiting list. Where two wait in one month, as in the test of
        // drafts below, this relies on the later one standing first.
        const [{ jhbh }] = await own('dshcx')
        return { jhbh, byAuthor: { jhbh, dlyhm: author.key }, byApprover: { jhbh, dlyhm: approver.key } }
      },
      waiting: (czbz: 'sprwspcx' | 'sprwpjcx') => approver.call(endpoint, czbz, { yhm: approver.yhm }),
      handled: (czbz: 'sprsptgcx' | 'sprspytgcx', of = period) =>
        approver.call(endpoint, czbz, { yhm: approver.yhm, ...asked(of) }),
      // Department plans are searched by the name of the unit, and those of the other levels,
      // companies included, by the name of the author.
      query: (keyword = '', of = period, by = reader) =>
        kind.level === 'bm'
          ? by.call(kind.endpoint, 'allsptgbmcx', { bmmc: keyword, ...asked(of) })
          : by.call(kind.endpoint, 'allsptgcx', { xm: keyword, ...asked(of) }),
    }
  }

  function dismiss({ yhm }: Client) {
    office.db.update(users).set({ lgrq: today() }).where(eq(users.yhm, yhm)).run()
    // The date of leaving moves no plan by itself here; this call returns what waited for him.
    returnLeftBehind(office)
  }
  // Keeps only the names of the lists that have something to do, without their numbers.
  const counted = ({ yhm }: Client) => office.counts.todo(yhm).map(({ lx }) => lx)

  return { office, nobody, as, unit, planOf, dismiss, counted }
}

const { office, nobody, as, unit, planOf, counted } = await openPlans()

// All in one office and for one day, so that each would meet the others if kinds mixed.
test.for(planKinds)('$word goes from its first word to its grade', async (kind) => {
  const { endpoint, prefix, word } = kind
  const { author, approver, period, own, send, file, waiting, handled, query } = planOf(kind)
  const { jhbh, byAuthor, byApprover } = await file()
  // The period is taken as soon as a plan waits for it.
  expect(await send('tj')).toBe('cz')
  expect(counted(approver)).toEqual([`${kind.level === 'gr' ? 'yg' : ''}${word}sp`])

  // Works only because the approver hasn't read his list yet. After he has, the same call answers
  // "yk" below.
  expect(await author.call(endpoint, `${prefix}ch`, byAuthor)).toBe('cg')
  expect(await own('dtjcx')).toMatchObject([{ jhbh, tj: '0' }])
  expect(await waiting('sprwspcx')).toEqual([])
  expect(await send('xg', { jhbh, wznr: '第二版' })).toBe('cg')

  // This reading does two things: it marks the plan as seen, and it keeps the round for the
  // outdated approval further down.
  const [seen] = await waiting('sprwspcx')
  expect(seen).toMatchObject({ jhbh, ...period, nr: '第二版', nian: 2024, yhm: author.yhm, tjrq: today(), sp: '0' })
  expect(await author.call(endpoint, `${prefix}ch`, byAuthor)).toBe('yk')
  expect(await approver.call(endpoint, 'spth', { ...byApprover, yj: '补充 Q3 目标' })).toBe('cg')
  expect(await own('shthcx')).toMatchObject([{ jhbh, thyy: '补充 Q3 目标' }])
  expect(counted(author)).toEqual([`${kind.level === 'gr' ? 'yg' : ''}${word}xx`])
  // A returned plan becomes a draft first and is then sent again with `xg`.
  expect(await author.call(endpoint, `${prefix}zrdtj`, byAuthor)).toBe('cg')
  expect(await send('xg', { jhbh, wznr: '第三版' })).toBe('cg')

  // The approver still holds the round from before the return. The third text has a newer one, so
  // he can't pass what he hasn't read.
  expect(await approver.call(endpoint, 'sptg', { ...byApprover, round: seen.round })).toBe('ygx')
  expect(await query()).toEqual([])
  const [{ round }] = await waiting('sprwspcx')
  expect(await approver.call(endpoint, 'sptg', { ...byApprover, round })).toBe('cg')
  expect(await own('shtgcx')).toMatchObject([{ jhbh, sp: '1', sprq: today(), zjtj: '0', thyy: '' }])
  // A passed plan waits for its grade only when the summary is there, and a grade before that is
  // refused.
  expect(await waiting('sprwpjcx')).toEqual([])
  expect(await approver.call(endpoint, 'pjtj', { ...byApprover, pjnr: '优秀' })).toBe('sb')

  expect(await author.call(endpoint, 'zjtj', { ...byAuthor, zjnr: '都完成了' })).toBe('cg')
  // The summary is given once, and the lists below still show the first text.
  expect(await author.call(endpoint, 'zjtj', { ...byAuthor, zjnr: '再写一次' })).toBe('sb')
  expect(await waiting('sprwpjcx')).toMatchObject([{ jhbh, zjlx: '1', zjnr: '都完成了', pjtj: '0' }])
  expect(await handled('sprspytgcx')).toEqual([])
  expect(await approver.call(endpoint, 'pjtj', { ...byApprover, pjnr: '良好' })).toBe('cg')

  const graded = [{ jhbh, nr: '第三版', zjtj: '1', zjrq: today(), pjtj: '1', pjnr: '良好', pjrq: today() }]
  // The author, the approver and the reader must all see the same finished plan.
  for (const list of [own('shtgcx'), handled('sprsptgcx'), handled('sprspytgcx'), query()]) {
    expect(await list).toMatchObject(graded)
  }
  expect([...counted(author), ...counted(approver)]).toEqual([])

  // It moved today, and still stands in no other period.
  const others = [
    today(),
    '2023-05-09',
    ...(kind.period === 'year' ? [] : ['2024-11-09']),
    ...(kind === week ? ['2024-05-01'] : []),
  ]
  // The days are chosen so that none falls into the period of 9 May 2024. November is left out for
  // a year plan, which covers it, and 1 May is used just for weeks, as it lies in week 1 and not
  // week 2.
  for (const other of others.map((day) => periodOn(kind, day))) {
    expect([...(await query('', other)), ...(await handled('sprsptgcx', other))]).toEqual([])
  }
  // A part of the name is enough: the author's name is sent without its first character.
  expect(await query(kind.level === 'bm' ? '投资' : (await query())[0].yhmxm.slice(1))).toHaveLength(1)
  // Each search ignores the other's key: an author's name finds no department plan, and a unit's
  // name finds nothing on the other levels.
  expect(await query(kind.level === 'bm' ? '李志强' : '投资')).toEqual([])
})

test('the endpoint of one kind moves no plan of another', async () => {
  const { author, approver, file } = planOf(planKind('gr', 'month'), '2022-01-01')
  const { byAuthor, byApprover } = await file()
  const { endpoint } = planKind('gr', 'quarter')
  // The approver and the state are right, so the wrong endpoint is the only reason for the
  // refusal.
  expect(await approver.call(endpoint, 'sptg', byApprover)).toBe('sb')
  expect(await author.call(endpoint, 'jhch', byAuthor)).toBe('sb')
})

// Each row changes one part of a valid filing. A value outside the form gives 400, an approver who
// was not offered "wspr", a unit that is not the author's "wbm", and missing content "sb".
test.for<[string, PlanKind, object, string | number]>([
  ['a sixth week', week, { zc: '第6周' }, 400],
  ['a year for a week', week, { riqi: '2021' }, 400],
  ['a month with a zero', planKind('gr', 'month'), { zc: '03' }, 400],
  ['a text that is too long', week, { wznr: '长'.repeat(5001) }, 400],
  ['no text', week, { wznr: '' }, 'sb'],
  ['no picture', week, { nrlx: '文字和图片' }, 'sb'],
  ['a picture that is not there', week, { nrlx: '图片', fjstr: 'a.png' }, 'sb'],
  ['an approver who was not offered', week, { spr: as('zhangwei').yhm }, 'wspr'],
  ['its author for approver', planKind('jt', 'year'), { spr: as('ouyangwenjing').yhm }, 'wspr'],
  ["another's department", planKind('bm', 'year'), { bmid: unit('沐禾投资管理有限公司/产品部') }, 'wbm'],
  ["another's company", planKind('gs', 'year'), { bmid: unit('沐禾实业发展有限公司') }, 'wbm'],
  ['the group for a company', planKind('gs', 'year'), { bmid: '101' }, 'wbm'],
])('a plan with %s changes nothing', async ([, kind, fields, refusal]) => {
  const before = contentsOf(office)
  // Nobody has filed for this day, so no refusal can come from a period that is taken.
  const sending = planOf(kind, '2021-03-01').send('tj', fields)
  expect(await sending.catch(({ status }) => status)).toBe(refusal)
  expect(contentsOf(office)).toEqual(before)
})

test('a plan holds 5,000 characters, of which a line break is one', async () => {
  const { file, own } = planOf(planKind('gr', 'year'), '2020-01-01')
  // Each repeat is four characters and one line break and so counts as five, 5,000 in all,
  // although the raw text has 12,000.
  const wznr = '一二三四#123000#'.repeat(1000)
  await file({ wznr })
  expect(await own('dshcx')).toMatchObject([{ nr: wznr }])
})

test('a draft keeps its period taken, takes no other that is, and frees its own when deleted', async () => {
  // Weeks 1 and 2 of the same month, so both plans stand in the same lists of the author.
  const [first, second] = [planOf(week, '2019-02-01'), planOf(week, '2019-02-08')]
  await first.file()
  const { jhbh, byAuthor } = await second.file()
  // A waiting plan can't be deleted; it has to be withdrawn to a draft first.
  expect(await second.author.call(week.endpoint, 'zjhdelete', byAuthor)).toBe('sb')
  await second.author.call(week.endpoint, 'zjhch', byAuthor)
  expect(await second.send('tj')).toBe('cz')
  expect(await second.send('xg', { jhbh, ...first.period })).toBe('cz')
  // The refused change left the draft in its own week.
  expect(await second.own('dtjcx')).toMatchObject([second.period])
  expect(await second.author.call(week.endpoint, 'zjhdelete', byAuthor)).toBe('cg')
  expect(await second.send('tj')).toBe('cg')
})

test('a plan of another month that comes back stands in the list with which its screen opens', async () => {
  const { approver, file, own } = planOf(week, '2018-01-01')
  const { jhbh, byApprover } = await file()
  await approver.call(week.endpoint, 'spth', { ...byApprover, yj: '请补充' })
  // The list is asked for the current month and still shows the returned plan of January 2018.
  expect(await own('shthcx', today().slice(0, 7))).toMatchObject([{ jhbh, riqi: '2018-01' }])
})

test('colleagues neither read nor move a plan, and only who holds the column writes for a unit', async () => {
  const kind = planKind('gr', 'half')
  const { author, approver, file, send, query, period } = planOf(kind, '2017-01-01')
  const { jhbh, byAuthor, byApprover } = await file()
  const colleague = as('zhangwei')
  const his = { jhbh, dlyhm: colleague.key }
  // Lists and filings without the right to them fail with 403, while moves on a plan that isn't
  // the caller's answer "sb".
  await expect(colleague.call(kind.endpoint, 'jhdshcx', { riqi: '2017', yhm: author.yhm })).rejects.toThrow('403')
  await expect(colleague.call(kind.endpoint, 'sprwspcx', { yhm: approver.yhm })).rejects.toThrow('403')
  await expect(query('', period, colleague)).rejects.toThrow('403')
  await expect(planOf(planKind('bm', 'year'), '2017-01-01').send('tj', {}, colleague)).rejects.toThrow('403')
  expect(await colleague.call(kind.endpoint, 'sptg', his)).toBe('sb')
  expect(await author.call(kind.endpoint, 'sptg', byAuthor)).toBe('sb')
  expect(await colleague.call(kind.endpoint, 'jhch', his)).toBe('sb')

  // Makes the plan a draft, so that the colleague's `xg` is refused for his person and not for the
  // state. The approver hasn't read his list, so the withdrawal still works.
  await author.call(kind.endpoint, 'jhch', byAuthor)
  expect(await send('xg', { jhbh }, colleague)).toBe('sb')
  await send('xg', { jhbh })
  await approver.call(kind.endpoint, 'sptg', byApprover)
  expect(await colleague.call(kind.endpoint, 'zjtj', { ...his, zjnr: '代写' })).toBe('sb')
  await author.call(kind.endpoint, 'zjtj', { ...byAuthor, zjnr: '完成' })
  // The summary is there and the plan could be graded, but not by its own author.
  expect(await author.call(kind.endpoint, 'pjtj', { ...byAuthor, pjnr: '优秀' })).toBe('sb')
})

test('pictures follow the period that is sent, and those of the summary are a list of their own', async () => {
  const { author, approver, file, own, send } = planOf(week, '2016-04-01')
  const folderOf = (riqi: string, { yhm } = author) => subFolderOf(week, { yhm, riqi })
  const isShown = async (riqi: string, fj: string) => (await nobody.request(`jhfj/${folderOf(riqi)}/${fj}`)).ok
  // Stored under March while the plan is filed for April, so the picture can only be shown there
  // if the filing moved it.
  const picture = await store(author, 'jhfj', folderOf('2016-03'))
  const { byAuthor, byApprover } = await file({ nrlx: '图片', wznr: '', fjstr: picture })
  expect(await isShown('2016-04', picture)).toBe(true)

  const colleague = as('zhangwei')
  const foreign = await store(colleague, 'jhfj', folderOf('2016-05', colleague))
  // One picture already belongs to the April plan, and the other lies in a colleague's folder.
  // Neither may be used for a new plan.
  for (const fjstr of [picture, foreign]) expect(await send('tj', { riqi: '2016-05', fjstr })).toBe('sb')
  // The refused filings have not moved the picture away.
  expect(await isShown('2016-04', picture)).toBe(true)

  await approver.call(week.endpoint, 'sptg', byApprover)
  const summary = await store(author, 'jhfj', folderOf('2016-04'))
  expect(await author.call(week.endpoint, 'zjtjtu', { ...byAuthor, fjstr: '' })).toBe('sb')
  expect(await author.call(week.endpoint, 'zjtjtu', { ...byAuthor, fjstr: summary })).toBe('cg')
  // `wjcount` stays 1 because the picture of the summary is not counted with those of the plan.
  expect(await own('shtgcx')).toMatchObject([{ fjstr: picture, wjcount: 1, zjlx: '2', fjzjstr: summary }])
})

test('when the approver leaves, what waited comes back and what he passed stays passed', async () => {
  const { planOf, dismiss } = await openPlans()
  // Three weeks with the same author and approver, one for each state in which his leaving can
  // find a plan.
  const [waits, passed, summarised] = ['2024-01-01', '2024-02-01', '2024-03-01'].map((day) => planOf(week, day))
  const { author, approver } = waits
  await waits.file()
  const [late, early] = [await passed.file(), await summarised.file()]
  for (const { byApprover } of [late, early]) await approver.call(week.endpoint, 'sptg', byApprover)
  await author.call(week.endpoint, 'zjtj', { ...early.byAuthor, zjnr: '完成' })

  dismiss(approver)
  // A passed plan still takes its summary, though nobody is left to grade it.
  expect(await author.call(week.endpoint, 'zjtj', { ...late.byAuthor, zjnr: '完成' })).toBe('cg')
  expect(await waits.own('shthcx')).toMatchObject([{ thyy: '审批人已离职，请重新提交' }])
  for (const { query } of [passed, summarised]) {
    // The empty `pjtj` marks a plan that ends without a grade; "0" would mean that the grade is
    // still to come. The approver's name stays.
    expect(await query()).toMatchObject([{ sp: '1', sprxm: '李志强', zjnr: '完成', pjtj: '', thyy: '' }])
  }
})

describe('who writes and who approves', () => {
  const names = (people: { xm: string }[]) => people.map(({ xm }) => xm)

  // Each row gives an author, the departments offered to him and the approvers for the first of
  // them.
  test.for([
    ['lizhiqiang', ['沐禾投资管理有限公司/投资部'], ['顾明远']],
    ['zhugeming', ['集团总部/信息技术部'], ['郭岩', '欧阳文静']],
    ['caoyang', ['沐禾实业发展有限公司/杭州分公司/销售部'], ['罗志国', '宋建平']],
    ['gumingyuan', ['沐禾投资管理有限公司/综合管理部'], ['欧阳文静']],
    ['lvfang', ['集团总部/财务部', '沐禾实业发展有限公司/财务部'], ['沈佩芬', '欧阳文静']],
  ] as const)('%s writes for %s, to %s', async ([dlm, departments, approvers]) => {
    const { endpoint } = planKind('bm', 'month')
    const author = as(dlm)
    const { yhm } = author
    const offered = await author.call(endpoint, 'jhbmcx', { yhm })
    expect(offered.map(({ bmlj }) => bmlj)).toEqual(departments)
    expect(names(await author.call(endpoint, 'bmsprcx', { bmid: offered[0].bmid, yhm }))).toEqual(approvers)
  })

  test('a company has whom the administrator appoints, unless he has left or would approve his own', async () => {
    const { as, unit, planOf, dismiss } = await openPlans()
    const [administrator, kind, bmid] = [as('xuwenbin'), planKind('gs', 'month'), unit('沐禾投资管理有限公司')]
    const { author, send } = planOf(kind)
    // `lx` "1" sets who answers for the company's plans, and "2" sets who approves them.
    const appoint = (lx: '1' | '2', { yhm }: Client, where = bmid, by = administrator) =>
      by.call('xt/bmglx', 'setgsjhfzrspr', { dlyhm: by.key, bmid: where, lx, yhmstr: yhm })
    const offered = () => author.call(kind.endpoint, 'bmsprcx', { yhm: author.yhm })

    await expect(appoint('2', as('guoyan'), bmid, author)).rejects.toThrow('403')
    expect(await appoint('2', as('guoyan'), unit('沐禾投资管理有限公司/投资部'))).toBe('sb')
    expect(await appoint('2', as('chenjianhua'))).toBe('sb')

    // The appointment itself is accepted, but the author's offer then shows "0" for no approver,
    // and sending the plan to himself is refused.
    expect(await appoint('2', author)).toBe('cg')
    expect(await offered()).toMatchObject([{ bmid, gsjhspr: '0' }])
    expect(await send('tj', { spr: author.yhm })).toBe('wspr')

    await appoint('2', as('guoyan'))
    expect(await offered()).toEqual([
      { bmid, bmmc: '沐禾投资管理有限公司', gsjhspr: as('guoyan').yhm, gsjhsprxm: '郭岩' },
    ])
    // An approver who has left disappears from the appointment as well, without anybody removing
    // him.
    dismiss(as('guoyan'))
    expect(await administrator.call('xt/bmglx', 'getgsfzrspr', { bmid })).toMatchObject([
      { gsjhfzrxm: '顾明远', gsjhfzrbmmc: '综合管理部', gsjhspr: '0', gsjhsprxm: '' },
    ])

    // The author no longer answers for the company, so it isn't offered to him at all.
    await appoint('1', as('luozhiguo'))
    expect(await offered()).toEqual([])
  })

  test("the group's approvers are those of its set", async () => {
    const { as } = await openPlans()
    const [administrator, author] = [as('xuwenbin'), as('ouyangwenjing')]
    const yhmstr = [author, as('guoyan')].map(({ yhm }) => yhm).join()
    await administrator.call('xt/zgbmx', 'setjtjhspr', { dlyhm: administrator.key, yhmstr })
    // The author belongs to the set too, but is not offered to himself.
    expect(names(await author.call(planKind('jt', 'year').endpoint, 'bmsprcx', { yhm: author.yhm }))).toEqual(['郭岩'])
  })
})
