import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { modules } from '../modules'
import { Office } from '../office/office'
import { today } from '../office/time'
import { Connection, type Sender } from './connection'
import { approvers, fillHistory, password, people, requestsOfKind } from './history'
import type { Poll } from './phones'

const folder = mkdtempSync(join(tmpdir(), 'muhe-bench-'))
const programs: ChildProcess[] = []
process.on('SIGINT', () => process.exit(1))
process.on('exit', () => {
  for (const program of programs) program.kill()
  rmSync(folder, { recursive: true, force: true })
})

const phones = await makeOffice()
const [port, barePort] = await Promise.all([start('office.ts'), start('bare.ts')].map(reportOf))
const pollers = [start('phones.ts'), start('phones.ts')]
await comparePolling()
await measureLists()
await measureSignIns()
process.exit()

/** Fills the data folder and signs everybody in. */
async function makeOffice(): Promise<Sender[]> {
  const office = new Office(folder, modules)
  await fillHistory(office)
  const phones = office.db.transaction(() =>
    people.map(({ yhm }) => ({ yhm, key: office.sessions.open(yhm, '') })),
  )
  office.close()
  return phones
}

/** Runs a program of this folder in a process of its own. When it fails, all ends. */
function start(name: string): ChildProcess {
  const file = fileURLToPath(new URL(name, import.meta.url))
  const program = fork(file, [folder], { execArgv: ['--import', 'tsx'] })
  program.on('exit', (code) => code && process.exit(code))
  programs.push(program)
  return program
}

async function reportOf(program: ChildProcess): Promise<number> {
  const [figure] = await once(program, 'message')
  return figure as number
}

/** The office and the bare route take short turns, so that whatever else the machine does slows both alike. */
async function comparePolling() {
  // The bare route knows no keys: its phones say who they are.
  const strangers = phones.map(({ yhm }) => ({ yhm, key: yhm }))
  await poll(port, phones)
  await poll(barePort, strangers)
  const rounds: { office: number; bare: number }[] = []
  while (rounds.length < 25) {
    rounds.push({ office: await poll(port, phones), bare: await poll(barePort, strangers) })
  }
  const office = quantile(0.5, rounds.map((round) => round.office))
  const bare = quantile(0.5, rounds.map((round) => round.bare))
  const ratio = quantile(0.5, rounds.map((round) => round.office / round.bare))
  console.log(`\nBackground polling, ${phones.length} phones signed in`)
  print('the office', `${Math.round(office)} requests a second`)
  print('a bare route with the same queries', `${Math.round(bare)} requests a second`)
  print('the office in percent of the bare route', `${Math.round(100 * ratio)} %`)
}

/** Lets all phones poll a server as fast as it answers, and returns the requests a second. */
async function poll(port: number, phones: Sender[], seconds = 0.4): Promise<number> {
  const answered = pollers.map((poller, index) => {
    const share = phones.filter((_, phone) => phone % pollers.length === index)
    poller.send({ port, phones: share, connections: 32, seconds } satisfies Poll)
    return reportOf(poller)
  })
  return (await Promise.all(answered)).reduce((sum, count) => sum + count) / seconds
}

async function measureLists() {
  const managers = phones.slice(0, approvers.length)
  const hr = phones.slice(0, 1)
  const lists = [
    { list: "an applicant's passed requests of a month", czbz: 'yhmsptgcx', readers: phones },
    { list: 'what waits for an approver', czbz: 'sprwspcx', readers: managers },
    { list: 'what an approver passed in a month', czbz: 'sprsptgcx', readers: managers },
    { list: 'the passed requests of a name in a month', czbz: 'xmsptgcx', readers: hr, xm: people[0].xm },
    { list: "everybody's passed requests of a month", czbz: 'xmsptgcx', readers: hr },
  ]
  console.log(`\nLists among ${2 * requestsOfKind} requests with a million turns: median, 99 %`)
  const connection = new Connection(port)
  for (const { list, czbz, readers, xm = '' } of lists) {
    const times: number[] = []
    while (times.length < 300) {
      const reader = readers[(times.length * 7) % readers.length]
      const month = new Date()
      month.setMonth(month.getMonth() - (times.length % 24), 1)
      const endpoint = times.length % 2 ? 'rs/qjglx' : 'rs/jbglx'
      const start = performance.now()
      await connection.send(reader, endpoint, { czbz, yhm: reader.yhm, riqi: today(month).slice(0, 7), xm })
      times.push(performance.now() - start)
    }
    print(list, `${quantile(0.5, times).toFixed(1)} ms, ${quantile(0.99, times).toFixed(1)} ms`)
  }
}

async function measureSignIns(seconds = 3, atOnce = 16) {
  const end = Date.now() + seconds * 1000
  let count = 0
  const signIn = async (_: unknown, first: number) => {
    const connection = new Connection(port)
    for (let next = first; Date.now() < end; next += atOnce, count++) {
      await connection.send(phones[next], 'xt/yhx', { czbz: 'yhmlogin', yhm: people[next].dlm, mm: password, cid: '' })
    }
  }
  await Promise.all(Array.from({ length: atOnce }, signIn))
  console.log('\nSign-ins')
  print(`with passwords, ${atOnce} at a time`, `${Math.round(count / seconds)} a second\n`)
}

function quantile(share: number, figures: number[]): number {
  return figures.toSorted((a, b) => a - b)[Math.floor(share * figures.length)]
}

function print(what: string, figure: string) {
  console.log(`  ${what.padEnd(44)}${figure}`)
}
