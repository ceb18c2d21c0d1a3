import { and, eq, isNull } from 'drizzle-orm'
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, mkdtempSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { join } from 'node:path'
import { afterAll, expect, inject, test } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { Client } from '../../tests/office'
import { turns } from '../families/schema'
import { leaveRequests } from '../requests/schema'
import { person, sample, samplePassword } from '../sample/organisation'
import { Office } from './office'
import { operationLog } from './schema'

const folder = mkdtempSync(join(inject('dataFolders'), 'process-'))
cpSync(join(inject('dataFolders'), 'sample'), folder, { recursive: true })
const port = await freePort()

const office = new Office(folder)
const phones = ['wangfang', 'zhangwei', 'liuyang', 'yuchijiawen'].map((dlm) => {
  const { yhm } = person(dlm)
  return new Client(`http://127.0.0.1:${port}`, yhm, office.sessions.open(yhm, ''))
})
office.close()

let server: ChildProcess | undefined
afterAll(() => void server?.kill())

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  probe.close()
  return port
}

/** Starts the server as a process of its own, and returns what it prints as it goes on. */
async function start(): Promise<{ text: string }> {
  const env = { ...process.env, MUHE_DATA: folder, MUHE_HOST: '127.0.0.1', MUHE_PORT: String(port) }
  const child = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env })
  server = child
  const printed = { text: '' }
  await new Promise<void>((resolve, reject) => {
    const read = (chunk: Buffer) => {
      printed.text += chunk
      if (printed.text.includes('is open')) resolve()
    }
    child.stdout.on('data', read)
    child.stderr.on('data', read)
    child.on('exit', () => reject(new Error(printed.text)))
  })
  return printed
}

/** Files one request after another until the server is gone, and returns the texts of those that were answered. */
async function askWithoutPause(phone: Client, round: number): Promise<string[]> {
  const answered: string[] = []
  for (;;) {
    const text = `${phone.yhm}-${round}-${answered.length}`
    try {
      expect(await askForLeave(phone, sample.manager, text)).toBe('cg')
    } catch (error) {
      if (error instanceof TypeError) return answered
      throw error
    }
    answered.push(text)
  }
}

test('a kill at any moment loses no answered write, and leaves no half one', async () => {
  const answered: string[] = []
  for (let round = 1; round <= 4; round++) {
    await start()
    const asking = Promise.all(phones.map((phone) => askWithoutPause(phone, round)))
    await new Promise((resolve) => setTimeout(resolve, 100 + Math.random() * 200))
    server!.kill('SIGKILL')
    answered.push(...(await asking).flat())
  }
  expect(answered.length).toBeGreaterThan(20)

  const office = new Office(folder)
  const requests = office.db.select().from(leaveRequests).all()
  const waiting = and(eq(turns.lx, 'qjsp'), eq(turns.yhm, sample.manager.yhm), isNull(turns.outcome))
  const waitingTurns = office.db.select().from(turns).where(waiting).all()
  const lines = office.db.select().from(operationLog).where(eq(operationLog.cz, '提交请假申请')).all()
  office.close()

  const texts = requests.map(({ qjsm }) => qjsm)
  expect(texts).toEqual(expect.arrayContaining(answered))
  expect(new Set(texts).size, 'requests that stand there once').toBe(texts.length)
  expect(waitingTurns.map(({ request }) => request).sort()).toEqual(requests.map(({ id }) => id).sort())
  expect(lines.map(({ yhm }) => yhm).sort()).toEqual(requests.map(({ sqr }) => sqr).sort())
})

test('what was refused is logged without passwords and keys', async () => {
  const printed = await start()
  const [phone, other] = phones
  const send = (endpoint: string, form: Record<string, string>) =>
    phone.request(`App_ashx/${endpoint}.ashx`, new URLSearchParams(form))
  await send('xt/yhx', { czbz: 'yhmlogin', yhm: sample.employee.dlm, mm: samplePassword })
  await send('rs/qjglx', { czbz: 'sptg', id: '1', dlyhm: other.key })
  await expect.poll(() => printed.text).toMatch(/yhmlogin.*cid is missing[^]*sptg.*names another user/)
  for (const secret of [samplePassword, phone.key, other.key]) expect(printed.text).not.toContain(secret)
})
