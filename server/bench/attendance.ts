/*
 * Measures attendance under load in two parts, each on a bench of its own with a freshly filled
 * office. The first lets two sender processes play a morning in which everybody clocks in, and
 * merges their reports. The second fills 257 days with clock-ins and explanations by SQL and times
 * the questions the board asks.
 */
import { sql } from 'drizzle-orm'
import { daysOf } from '../../wire/attendance/days'
import { attendanceMonths, clockInRecords, commonPositions, missedClockIns } from '../attendance/schema'
import { staff } from '../families/people/staff.schema'
import { units } from '../families/people/units.schema'
import type { Office } from '../office/office'
import { records } from '../office/schema'
import { today } from '../office/time'
import { inDays } from '../sample/at-work/workplace'
import { samplePositions } from '../sample/attendance'
import { fillGroup } from './group'
import { clearUp, openBench, print, quantile, type Question, reportOf, start, timeAnswers } from './harness'
import type { Rush, Rushed } from './rush'

export async function attendance() {
  await measureRush()
  clearUp()
  await measureBoard()
}

/** Makes every day of the last year an attendance day, with the sample's common positions. */
function openEveryDay({ db }: Office) {
  // The 367 days run from tomorrow back to 365 days ago and are then reduced to their months. With
  // tomorrow included, a run that passes midnight at the end of a month still finds its days open.
  const months = new Set(Array.from({ length: 367 }, (_, ago) => today(inDays(1 - ago)).slice(0, 7)))
  db.insert(attendanceMonths)
    .values([...months].map((month) => ({ month, days: daysOf(month) })))
    .run()
  db.insert(commonPositions).values(samplePositions).run()
}

async function measureRush(people = 30_000, minutes = 5, seconds = 25) {
  const { port, phones } = await openBench(async (office) => {
    await fillGroup(office, people)
    openEveryDay(office)
    // It is morning, whenever this is measured.
    const endless = { swsj8: '23:55', swsj12: '23:56', zwsj12: '23:57', xwsj13: '23:58', xwsj17: '23:59' }
    // All units get these times, so the morning lasts until 23:55 wherever an employee belongs.
    office.db.update(units).set(endless).run()
  })
  const senders = [start('rush.ts'), start('rush.ts')]
  const reports = await Promise.all(
    senders.map((sender, index) => {
      // Phones are dealt out in turn: with two senders one gets 0, 2, 4 and the other 1, 3, 5, so
      // no phone is used by both.
      const share = phones.filter((_, phone) => phone % senders.length === index)
      sender.send({ port, phones: share, minutes, seconds } satisfies Rush)
      return reportOf<Rushed>(sender)
    }),
  )
  // The durations are joined before the quantiles are taken, since a 99 % value cannot be worked
  // out from those of the two halves.
  const durations = reports.flatMap((report) => report.durations)
  const clockedIn = reports.reduce((sum, report) => sum + report.clockedIn, 0)
  // Longer than planned where the office fell behind
  const took = Math.max(...reports.map((report) => report.seconds))
  console.log(`\nThe morning rush: ${seconds} seconds out of the ${minutes} minutes in which ${people} people clock in`)
  // 30,000 people in 5 minutes make 100 clock-ins a second, the figure to hold this one against.
  print('clock-ins stored', `${Math.round(clockedIn / took)} a second`)
  print('requests, with the polling of all phones', `${Math.round(durations.length / took)} a second`)
  const [median, slow] = [0.5, 0.99].map((share) => quantile(share, durations).toFixed(1))
  print('all answers: median, 99 %', `${median} ms, ${slow} ms`)
}

/** Of a hundred clock-ins two are missing, three late and three in the field; everybody explains one a month. */
function fillYear({ db }: Office, days: string[]) {
  const [{ mc, dz, jd, wd }] = samplePositions
  db.transaction(() => {
    for (const [index, riqi] of days.entries()) {
      for (const [lx, sj] of Object.entries({ sw: '07:50:00', zw: '12:50:00', xw: '17:10:00' })) {
        // luck is drawn from 0 to 99 for each person and slot: 0 and 1 leave no row, 2 to 4 are
        // late, and 97 to 99 are in the field. The random order keeps the rows of a slot from
        // being stored by yhm.
        db.run(sql`
          insert into ${clockInRecords} (riqi, sj, yhm, lx, late, gzsx, qtgz, wz, dz, dzjd, dzwd, jd, wd)
          select ${riqi}, ${sj}, yhm, ${lx}, luck < 5, iif(luck > 96, '公出', '上班'), '上班',
            ${mc}, ${dz}, ${jd}, ${wd}, ${jd}, ${wd}
          from (select yhm, abs(random()) % 100 luck from ${staff} order by random()) where luck >= 2`)
      }
      // Each person's turn comes every 21 days, about the working days of a month. Over 257 days
      // that makes 12 or 13 explanations for each.
      db.run(sql`
        insert into ${records} (kind, sqr, riqi, state, filed, moved)
        select 'explanation', yhm, ${riqi.slice(0, 7)}, 'passed', ${riqi}, ${riqi}
        from ${staff} where yhm % 21 = ${index % 21}`)
    }
    // Takes up all records there are, so it has to run after the inserts above and in an office
    // whose records are only these explanations. The day of filing serves as both ends of the
    // span.
    db.run(sql`
      insert into ${missedClockIns} (id, ksrq, jsrq, lx, lx1, sm, splx)
      select id, filed, filed, '上班补签', '上班补签', '忘记打卡', '' from ${records}`)
  })
  // The number is counted rather than computed, as chance decides how many rows were left out.
  return db.$count(clockInRecords)
}

async function measureBoard() {
  // These days end yesterday. The day 300 days back, asked for below, lies before them but within
  // the year that openEveryDay covers: an attendance day without a single clock-in.
  const days = Array.from({ length: 257 }, (_, index) => today(inDays(index - 257)))
  let count = 0
  const { port, phones } = await openBench(async (office) => {
    await fillGroup(office)
    openEveryDay(office)
    count = await fillYear(office, days)
  })
  // Steps of 37 scatter the days, and as 257 is prime, 257 questions in a row touch every day
  // once. Each question also comes from another phone.
  const ofDay =
    (czbz: string, among = days): Question =>
    (time) => [phones[time], 'rs/kqqdx', { czbz, riqi: among[(time * 37) % among.length], yhm: phones[time].yhm }]
  await timeAnswers(`The board of a day among ${count} clock-ins of ${phones.length} people`, port, {
    'all clock-ins': ofDay('qbdkcx'),
    'who is missing': ofDay('wdkcx'),
    'who is missing when nobody came': ofDay('wdkcx', [today(inDays(-300))]),
    'who was late': ofDay('cddkcx'),
    'who was in the field': ofDay('qtdkcx'),
    "a person's own day": ofDay('getkqbyyhmriqi'),
  })
}
