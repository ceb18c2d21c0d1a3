import { randomUUID } from 'node:crypto'
import { setTimeout as pause } from 'node:timers/promises'
import { today } from '../office/time'
import { samplePositions } from '../sample/attendance'
import { Connection, type Sender } from './connection'
import { poll } from './poll'

/** So many seconds of the minutes within which all these phones clock in, each polling all along. */
export interface Rush {
  port: number
  phones: Sender[]
  minutes: number
  seconds: number
}

export interface Rushed {
  /** Of every answer, in milliseconds */
  durations: number[]
  clockedIn: number
  /** Until the last answer */
  seconds: number
}

/** Seconds between two polls of a phone. The first round is not measured: by eight the office has long been open. */
const pollingPeriod = 15

process.on('message', async ({ port, phones, minutes, seconds }: Rush) => {
  const rushed = { durations: [] as number[], clockedIn: 0 }
  const idle = Array.from({ length: 128 }, () => new Connection(port))
  const waiting: ((connection: Connection) => void)[] = []
  const begin = performance.now() + pollingPeriod * 1000

  /** An answer's time runs from when it was due to be asked for, so a slow office can't thin out the rush. */
  async function ask(phone: Sender, endpoint: string, fields: Record<string, string>, due = performance.now()) {
    const connection = idle.shift() ?? (await new Promise<Connection>((free) => waiting.push(free)))
    const answer = await connection.send(phone, endpoint, fields, fields.czbz === 'add' ? randomUUID() : '')
    if (due >= begin) rushed.durations.push(performance.now() - due)
    const next = waiting.shift()
    if (next) next(connection)
    else idle.push(connection)
    return answer
  }

  /** What the sign-in asks, from its opening to the clock-in that it shows. */
  async function clockIn(phone: Sender, due: number) {
    const { yhm } = phone
    const screen = (czbz: string, fields = {}, at?: number) => ask(phone, 'rs/kqqdx', { czbz, yhm, ...fields }, at)
    await Promise.all([
      ...['getcydz', 'getuserbyyhm', 'getkqbyyhm'].map((czbz) => screen(czbz, {}, due)),
      screen('gettime', { rq: '1' }, due).then(() => screen('pdsftskq', { riqi: today() })),
    ])
    const [{ mc: wz, dz, jd, wd }] = samplePositions
    const reply = await screen('add', { lx: 'sw', wz, dz, dzjd: jd, dzwd: wd, jd, wd, gzsx: '上班', qtgz: '上班' })
    if (!/^\d/.test(reply)) throw new Error(`A clock-in was refused: ${reply}`)
    rushed.clockedIn++
    await screen('getkqbyyhm')
  }

  /** Lets one phone after the other act, all within a period, whether earlier ones have their answers or not. */
  async function inTurn(from: number, period: number, act: (phone: Sender, due: number) => Promise<unknown>) {
    const acts: Promise<unknown>[] = []
    for (let due = from; due < begin + seconds * 1000; due = from + (acts.length * period * 1000) / phones.length) {
      while (due > performance.now()) await pause(due - performance.now())
      acts.push(act(phones[acts.length % phones.length], due))
    }
    await Promise.all(acts)
  }

  await Promise.all([
    inTurn(performance.now(), pollingPeriod, (phone, due) =>
      Promise.all(poll(phone).map(([endpoint, fields]) => ask(phone, endpoint, fields, due))),
    ),
    inTurn(begin, minutes * 60, clockIn),
  ])
  process.send!({ ...rushed, seconds: (performance.now() - begin) / 1000 } satisfies Rushed)
})
