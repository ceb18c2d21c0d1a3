/*
 * Measures staff searches among 5,000 people and queries of a log of ten million lines. After the
 * filling, both sets of questions are timed one at a time. Then one connection repeats a search
 * that finds nothing while another polls, so the printed waits show how far such a search holds up
 * somebody else.
 */
import { certificates, staffCertificates } from '../families/people/staff.schema'
import type { Office } from '../office/office'
import { Connection } from './connection'
import { employeeAt, fillGroup, inserterFor } from './group'
import { openBench, print, type Question, quantile, timeAnswers } from './harness'

const days = 100
const linesOfDay = 100_000
/**
 * Day 50 of those that fillLog writes from 2025-01-01 on, so the log reaches about as far before
 * it as after it.
 */
const riqi = '2025-02-20'

function fillCertificates({ db }: Office) {
  const insert = inserterFor(db)
  // Every second employee, from index 0 to 4998, so the group must have its full 5,000 people.
  const holders = Array.from({ length: 2500 }, (_, index) => employeeAt(2 * index).yhm)
  db.transaction(() => {
    insert(
      certificates,
      Array.from({ length: 20 }, (_, index) => ({ mc: `第${index + 1}类从业资格证` })),
    )
    // Counts on the certificates above having the keys 1 to 20. Holder 0 gets 1, holder 19 gets
    // 20, and holder 20 gets 1 again.
    insert(
      staffCertificates,
      holders.map((yhm, index) => ({ yhm, zsid: String(1 + (index % 20)), riqi: '' })),
    )
  })
}

/** Day by day, so that the write-ahead log stays small: the lines alone take a gigabyte. */
function fillLog({ db: { $client } }: Office) {
  const fillDay = $client.prepare(`
    with recursive line(n) as (select 0 union all select n + 1 from line where n < ${linesOfDay - 1})
    insert into operation_log (yhm, xm, cz, about, fields, rqsj)
    select yhm, xm, iif(n % 10, '考勤签到', '通过请假申请'), iif(n % 10, '', '张伟华'), '{}',
      datetime('2025-01-01 08:00', ? || ' days', (n * 36000 / ${linesOfDay}) || ' seconds')
    from line cross join users on yhm = 10001 + n % 5000`)
  for (let day = 0; day < days; day++) fillDay.run(day)
}

export async function personal() {
  const { port, phones } = await openBench(async (office) => {
    await fillGroup(office)
    fillCertificates(office)
    fillLog(office)
  })
  const [hr, colleague] = phones
  const anybody = { xm: '', xb: '全部', bm: '', sjh: '', gw: '', xlcc: '全部', zs: '', zy: '' }
  const staff =
    (czbz: string, conditions = {}): Question =>
    () => [hr, 'xt/ygglx', { czbz, yhm: hr.yhm, ...anybody, ...conditions }]
  await timeAnswers('Finding colleagues among 5,000', port, {
    everybody: staff('ygxxtjcx'),
    'by name': staff('ygxxtjcx', { xm: '王伟' }),
    'by company': staff('ygxxtjcx', { bm: '第7实业' }),
    'by post, education and certificate': staff('ygxxtjcx', { gw: '经理', xlcc: '本科', zs: '从业' }),
    'in one’s own units': staff('bmygxxtjcx'),
    birthdays: staff('ygsr'),
  })

  // For the last pages, jsy is the number of lines that match: 100,000 for the whole day, and a
  // tenth of that for 请假, which only the approvals contain.
  const log =
    (czbz: string, gjz: string, jsy = 10): Question =>
    () => [hr, 'cx/cxggx', { czbz, gjz, riqi, size: '10', jsy: String(jsy) }]
  const searchInVain = log('rizhicx', '恢复密码')
  await timeAnswers('A day of 100,000 lines in a log of ten million', port, {
    'its count': log('rizhiallcx', ''),
    'its first page': log('rizhicx', ''),
    'its last page': log('rizhicx', '', linesOfDay),
    'the count for a name': log('rizhiallcx', '王伟华'),
    'the last page for an action': log('rizhicx', '请假', linesOfDay / 10),
    'the page for what no line holds': searchInVain,
  })

  // Two connections, so that a poll can be sent while a search is still unanswered.
  const [searching, polling] = [new Connection(port), new Connection(port)]
  let isSearching = true
  const searches = (async () => {
    for (let time = 0; time < 100; time++) await searching.send(...searchInVain(time))
    isSearching = false
  })()
  const waits: number[] = []
  // Each await lets the loop of searches go on in between. Polls follow one another without a
  // pause until the hundredth search is answered.
  while (isSearching) {
    const start = performance.now()
    await polling.send(colleague, 'xt/ygglx', { czbz: 'dspcountcx', yhm: colleague.yhm })
    waits.push(performance.now() - start)
  }
  await searches
  const figures = [0.5, 0.99].map((share) => `${quantile(share, waits).toFixed(1)} ms`)
  print('a colleague’s poll during such searches', figures.join(', '))
  for (const connection of [searching, polling]) connection.close()
}
