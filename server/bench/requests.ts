import type { ChildProcess } from 'node:child_process'
import { today } from '../office/time'
import { Connection, type Sender } from './connection'
import { password } from './group'
import { openBench, print, quantile, type Question, reportOf, start, timeAnswers } from './harness'
import { approvers, fillHistory, people, requestsOfKind } from './history'
import type { Poll } from './phones'

type Bench = Awaited<ReturnType<typeof openBench>>

/** Polling, the lists of requests and sign-ins, in an office with a long history. */
export async function requests() {
  const bench = await openBench(fillHistory)
  await comparePolling(bench)
  await measureLists(bench)
  await measureSignIns(bench)
}

/** The office and the bare route take short turns, so that whatever else the machine does slows both alike. */
async function comparePolling({ folder, port, phones }: Bench) {
  const barePort = await reportOf(start('bare.ts', folder))
  const pollers = [start('phones.ts'), start('phones.ts')]
  // The bare route knows no keys: its phones say who they are.
  const strangers = phones.map(({ yhm }) => ({ yhm, key: yhm }))
  await poll(pollers, port, phones)
  await poll(pollers, barePort, strangers)
  const rounds: { office: number; bare: number }[] = []
  while (rounds.length < 25) {
    rounds.push({ office: await poll(pollers, port, phones), bare: await poll(pollers, barePort, strangers) })
  }
  const office = quantile(
    0.5,
    rounds.map((round) => round.office),
  )
  const bare = quantile(
    0.5,
    rounds.map((round) => round.bare),
  )
  const ratio = quantile(
    0.5,
    rounds.map((round) => round.office / round.bare),
  )
  console.log(`\nBackground polling, ${phones.length} phones signed in`)
  print('the office', `${Math.round(office)} requests a second`)
  print('a bare route with the same queries', `${Math.round(bare)} requests a second`)
  print('the office in percent of the bare route', `${Math.round(100 * ratio)} %`)
}

/** Lets all phones poll a server as fast as it answers, and returns the requests a second. */
async function poll(pollers: ChildProcess[], port: number, phones: Sender[], seconds = 0.4): Promise<number> {
  const answered = pollers.map((poller, index) => {
    const share = phones.filter((_, phone) => phone % pollers.length === index)
    poller.send({ port, phones: share, connections: 32, seconds } satisfies Poll)
    return reportOf(poller)
  })
  return (await Promise.all(answered)).reduce((sum, count) => sum + count) / seconds
}

function measureLists({ port, phones }: Bench) {
  const managers = phones.slice(0, approvers.length)
  const hr = phones.slice(0, 1)
  const list =
    (czbz: string, readers: Sender[], xm = ''): Question =>
    (time) => {
      const reader = readers[(time * 7) % readers.length]
      const month = new Date()
      month.setMonth(month.getMonth() - (time % 24), 1)
      return [reader, time % 2 ? 'rs/qjglx' : 'rs/jbglx', { czbz, yhm: reader.yhm, riqi: today(month).slice(0, 7), xm }]
    }
  return timeAnswers(`Lists among ${2 * requestsOfKind} requests with a million turns`, port, {
    "an applicant's passed requests of a month": list('yhmsptgcx', phones),
    'what waits for an approver': list('sprwspcx', managers),
    'what an approver passed in a month': list('sprsptgcx', managers),
    'the passed requests of a name in a month': list('xmsptgcx', hr, people[0].xm.slice(0, 2)),
    "everybody's passed requests of a month": list('xmsptgcx', hr),
  })
}

async function measureSignIns({ port, phones }: Bench, seconds = 3, atOnce = 16) {
  const end = Date.now() + seconds * 1000
  let count = 0
  const signIn = async (_: unknown, first: number) => {
    const connection = new Connection(port)
    for (let next = first; Date.now() < end; next += atOnce, count++) {
      const form = { czbz: 'yhmlogin', yhm: people[next].dlm, mm: password, cid: '', mark: 'f'.repeat(32) }
      const reply = await connection.send(phones[next], 'xt/yhx', form)
      if (!reply.startsWith('TT')) throw new Error(`${form.yhm} was not signed in: ${reply}`)
    }
  }
  await Promise.all(Array.from({ length: atOnce }, signIn))
  console.log('\nSign-ins')
  print(`with passwords, ${atOnce} at a time`, `${Math.round(count / seconds)} a second`)
}
