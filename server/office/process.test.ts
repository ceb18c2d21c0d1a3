/*
 * Runs the server as a process of its own on a copy of the sample data, to see what survives a
 * kill, who may use the folder and what gets logged. The sign-ins are made beforehand by an office
 * within the test process, which must close before a server can open the same folder. The tests
 * share folder and port, so each has to end its server before the next one starts.
 */
import { and, eq, isNull } from 'drizzle-orm'
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { chmodSync, cpSync, mkdtempSync, statSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { join } from 'node:path'
import { afterAll, expect, inject, test } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { Client } from '../../tests/office'
import { leaveRequests } from '../families/road/leave.schema'
import { modules } from '../modules'
import { person, sample, samplePassword } from '../sample/organisation'
import { Office } from './office'
import { operationLog, records, turns } from './schema'

const folder = mkdtempSync(join(inject('dataFolders'), 'process-'))
cpSync(join(inject('dataFolders'), 'sample'), folder, { recursive: true })
const port = await freePort()

const office = new Office(folder, modules)
/**
 * Sign-ins are stored in the folder, so the servers started later accept these keys.
 */
const phones = ['wangfang', 'zhangwei', 'liuyang', 'yuchijiawen'].map((dlm) => {
  const { yhm } = person(dlm)
  return new Client(`http://127.0.0.1:${port}`, yhm, office.sessions.open(yhm, ''))
})
office.close()

const servers: ChildProcess[] = []
afterAll(() => servers.forEach((server) => server.kill()))

async function freePort(): Promise<number> {
  // Port 0 lets the system choose a free port. The probe gives it up again, and every server of
  // this file then listens there.
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  probe.close()
  return port
}

/** Starts the server as a process of its own, and returns it with what it prints as it goes on. */
async function start() {
  const env = { ...process.env, MUHE_DATA: folder, MUHE_HOST: '127.0.0.1', MUHE_PORT: String(port) }
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env })
  servers.push(server)
  const printed = { text: '' }
  // Settles on whichever comes first: the line that says the office is open, or the end of the
  // process. Once it has resolved, a later kill no longer rejects it.
  await new Promise<void>((resolve, reject) => {
    const read = (chunk: Buffer) => {
      printed.text += chunk
      // Searches all the text so far, since a chunk may end in the middle of the line.
      if (printed.text.includes('is open: http')) resolve()
    }
    server.stdout.on('data', read)
    server.stderr.on('data', read)
    server.on('close', () => reject(new Error(printed.text)))
  })
  return { server, printed }
}

/** Files one request after another until the server is gone, and notes the texts of those that were answered. */
async function askWithoutPause(phone: Client, round: number, answered: string[]) {
  for (let count = 1; ; count++) {
    // User, round and count make each text unique, so a request saved twice would show.
    const text = `${phone.yhm}-${round}-${count}`
    try {
      expect(await askForLeave(phone, sample.manager, text)).toBe('cg')
    } catch (error) {
      // fetch reports a broken connection as a TypeError. A wrong reply fails the expectation with
      // another error, which must not pass for the end of the server.
      if (error instanceof TypeError) return
      throw error
    }
    // Noted only after the answer: a request saved just before the kill may be in the database and
    // not in this list.
    answered.push(text)
  }
}

test('a kill at any moment loses no answered write, and leaves no half one', async () => {
  const answered: string[] = []
  for (let round = 1; round <= 4; round++) {
    const { server } = await start()
    const before = answered.length
    const asking = Promise.all(phones.map((phone) => askWithoutPause(phone, round, answered)))
    // Waits for at least six answers in this round, so that the kill falls among running writes.
    await expect.poll(() => answered.length).toBeGreaterThan(before + 5)
    await new Promise((resolve) => setTimeout(resolve, Math.random() * 100))
    // SIGKILL can't be handled, so the server's orderly closing doesn't run.
    server.kill('SIGKILL')
    // Ends when all phones have met the dead server; only then may the next round start.
    await asking
  }

  const office = new Office(folder, modules)
  const requests = office.db.select().from(leaveRequests).all()
  const waiting = and(eq(turns.lx, 'qjsp'), eq(turns.yhm, sample.manager.yhm), isNull(turns.outcome))
  const waitingTurns = office.db.select().from(turns).where(waiting).all()
  const lines = office.db.select().from(operationLog).where(eq(operationLog.cz, '提交请假申请')).all()
  const applicants = office.db.select({ sqr: records.sqr }).from(records).all()
  office.close()

  const texts = requests.map(({ qjsm }) => qjsm)
  // The saved texts may outnumber the answered ones, but none of the answered may be absent.
  expect(texts).toEqual(expect.arrayContaining(answered))
  expect(new Set(texts).size, 'requests that stand there once').toBe(texts.length)
  // A half write would leave a request without its open turn, or a turn without its request.
  expect(waitingTurns.map(({ record }) => record).sort()).toEqual(requests.map(({ id }) => id).sort())
  // Compares users, not records: each applicant needs as many log lines as he has records.
  expect(lines.map(({ yhm }) => yhm).sort()).toEqual(applicants.map(({ sqr }) => sqr).sort())
})

test('the data folder is kept from other users, and from a second server', async () => {
  // Opened to others on purpose, so that the start has to narrow the mode from 755 to 700.
  chmodSync(folder, 0o755)
  const { server } = await start()
  expect(statSync(folder).mode & 0o777).toBe(0o700)
  await expect(start()).rejects.toThrow('Another office is open')
  server.kill()
  // The next test needs the folder and the port free again.
  await once(server, 'close')
})

test('what was refused is logged without passwords and keys', async () => {
  const { printed } = await start()
  const [phone, other] = phones
  const send = (endpoint: string, form: Record<string, string>) =>
    phone.request(`App_ashx/${endpoint}.ashx`, new URLSearchParams(form))
  await send('xt/yhx', { czbz: 'yhmlogin', yhm: sample.employee.dlm, mm: samplePassword })
  await send('rs/qjglx', { czbz: 'sptg', id: '1', dlyhm: other.key })
  // `[^]*` also runs across line breaks, unlike `.*`, so the two refusals may stand in separate
  // lines, in this order.
  await expect.poll(() => printed.text).toMatch(/yhmlogin.*cid is missing[^]*sptg.*names another user/)
  for (const secret of [samplePassword, phone.key, other.key]) expect(printed.text).not.toContain(secret)
})
