import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { modules } from '../modules'
import { Office } from '../office/office'
import { users } from '../office/schema'
import { Connection, type Sender } from './connection'

const folders: string[] = []
const programs: ChildProcess[] = []

/** Ends the programs of a measurement and deletes its data. */
export function clearUp() {
  for (const program of programs.splice(0)) program.kill()
  for (const folder of folders.splice(0)) rmSync(folder, { recursive: true, force: true })
}

/** Fills a throwaway data folder, signs everybody in, and opens the office in a process of its own. */
export async function openBench(fill: (office: Office) => unknown) {
  const folder = mkdtempSync(join(tmpdir(), 'muhe-bench-'))
  folders.push(folder)
  const office = new Office(folder, modules)
  await fill(office)
  const everybody = office.db.select({ yhm: users.yhm }).from(users).orderBy(users.yhm).all()
  const phones: Sender[] = office.db.transaction(() =>
    everybody.map(({ yhm }) => ({ yhm, key: office.sessions.open(yhm, '') })),
  )
  office.close()
  return { folder, phones, port: await reportOf(start('office.ts', folder)) }
}

export type Bench = Awaited<ReturnType<typeof openBench>>

/** Runs a program of this folder in a process of its own. When it fails, all ends. */
export function start(name: string, ...args: string[]): ChildProcess {
  const program = fork(fileURLToPath(new URL(name, import.meta.url)), args, { execArgv: ['--import', 'tsx'] })
  program.on('exit', (code) => code && process.exit(code))
  programs.push(program)
  return program
}

export async function reportOf<Report = number>(program: ChildProcess): Promise<Report> {
  const [report] = await once(program, 'message')
  return report as Report
}

/** Who asks what of which endpoint, the so-manieth time */
export type Question = (time: number) => [sender: Sender, endpoint: string, fields: Record<string, string>]

/** Asks each question many times, one after the other, and prints how long the answers took and how long they were. */
export async function timeAnswers(heading: string, port: number, questions: Record<string, Question>, times = 100) {
  console.log(`\n${heading}: median, 99 %`)
  const connection = new Connection(port)
  for (const [what, question] of Object.entries(questions)) {
    const durations: number[] = []
    const lengths: number[] = []
    while (durations.length < times) {
      const start = performance.now()
      lengths.push((await connection.send(...question(durations.length))).length)
      durations.push(performance.now() - start)
    }
    const [median, slow] = [0.5, 0.99].map((share) => quantile(share, durations).toFixed(1))
    print(what, `${median} ms, ${slow} ms`.padEnd(20) + `${(quantile(0.5, lengths) / 1024).toFixed(1)} KB`)
  }
  connection.close()
}

export function quantile(share: number, figures: number[]): number {
  return figures.toSorted((a, b) => a - b)[Math.ceil(share * figures.length) - 1]
}

export function print(what: string, figure: string) {
  console.log(`  ${what.padEnd(48)}${figure}`)
}
