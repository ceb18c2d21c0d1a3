/*
 * Measures an office with a long history in three steps, one after the other so that they don't
 * slow each other: polling, lists of requests, and sign-ins with passwords.
 */
import { today } from '../office/time'
import { Connection, type Sender } from './connection'
import { password } from './group'
import { type Bench, openBench, print, type Question, timeAnswers } from './harness'
import { approvers, fillHistory, people, requestsOfKind } from './history'
import { comparePolling } from './polling'

/** Polling, the lists of requests and sign-ins, in an office with a long history. */
export async function requests() {
  const bench = await openBench(fillHistory)
  await comparePolling(bench)
  await measureLists(bench)
  await measureSignIns(bench)
}

function measureLists({ port, phones }: Bench) {
  const managers = phones.slice(0, approvers.length)
  const hr = phones.slice(0, 1)
  const list =
    (czbz: string, readers: Sender[], xm = ''): Question =>
    (time) => {
      // Varies the question with `time`: 3 asks as reader 21, modulo their number, for the month
      // three back, from `rs/qjglx` because it is odd.
      const reader = readers[(time * 7) % readers.length]
      const month = new Date()
      // Sets the day to 1 along with the month. On 31 March, going back one month would otherwise
      // give 31 February, which rolls over into March.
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
    // Each connection strides by `atOnce`, so nobody signs in twice: the one starting at 3 takes
    // 3, 19, 35. `people` and `phones` must share an order and outlast the measurement.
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
