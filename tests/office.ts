import { eq } from 'drizzle-orm'
import { randomUUID } from 'node:crypto'
import { cpSync, mkdtempSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { afterAll, inject } from 'vitest'
import { modules } from '../server/modules'
import { createServer } from '../server/office/http'
import { log } from '../server/office/log'
import { Office } from '../server/office/office'
import { sessions, users } from '../server/office/schema'
import type { Endpoints, OperationOf } from '../wire/endpoints'
import type { Reply, Sent } from '../wire/operation'
import type {} from './sample'

log.level = 'silent'

const closings: (() => Promise<void>)[] = []
afterAll(async () => void (await Promise.all(closings.map((close) => close()))))

/**
 * An office with the sample organisation, an empty one, or that of a backup, for this test file alone. It closes after
 * its tests.
 */
export async function openOffice({ empty = false, from = join(inject('dataFolders'), 'sample') } = {}) {
  const folder = mkdtempSync(join(inject('dataFolders'), 'office-'))
  if (!empty) cpSync(from, folder, { recursive: true })
  const office = new Office(folder, modules)
  const server = await createServer(office)
  await server.listen({ host: '127.0.0.1', port: 0 })
  const address = `http://127.0.0.1:${(server.server.address() as AddressInfo).port}`

  const close = async () => {
    server.server.closeAllConnections()
    await server.close()
    office.close()
  }
  closings.push(close)

  /** Signs in the user with this login name, without the wait for his password. */
  const signIn = (dlm: string) => {
    const user = office.db.select().from(users).where(eq(users.dlm, dlm)).get()
    if (!user) throw new Error(`The sample organisation has no user ${dlm}`)
    const key = office.sessions.open(user.yhm, '')
    // The sign-in lasts, to whatever day a test sets the clock.
    office.db.update(sessions).set({ used: '9999-12-31' }).where(eq(sessions.yhm, user.yhm)).run()
    return new Client(address, user.yhm, key)
  }
  return { office, address, signIn, nobody: new Client(address, '', ''), close }
}

/** Every row of the office's database, to compare what there was before and after. */
export function contentsOf({ db: { $client } }: Office): Record<string, unknown[]> {
  const tables = $client.prepare<[], string>(`select name from sqlite_schema where type = 'table'`).pluck().all()
  return Object.fromEntries(tables.map((table) => [table, $client.prepare(`select * from "${table}"`).all()]))
}

/** An answer with another status than 200 */
export class TurnedAway extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(`${status}: ${message}`)
  }
}

/** Talks to the server as the phone of one user does. */
export class Client {
  constructor(
    private readonly address: string,
    /** The user's id */
    readonly yhm: string,
    /** The key that the user's phone sends, also in fields that name the acting user */
    readonly key: string,
    private readonly idempotencyKey?: string,
  ) {}

  /** The same phone on a line that loses answers: an operation that it sends again from there is a repeat. */
  repeating(): Client {
    return new Client(this.address, this.yhm, this.key, randomUUID())
  }

  async call<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
    endpoint: E,
    czbz: C,
    fields: Sent<OperationOf<E, C>>,
  ): Promise<Reply<OperationOf<E, C>>> {
    const form = new URLSearchParams({ czbz })
    for (const [name, value] of Object.entries(fields)) form.set(name, String(value))
    const reply = await this.request(`App_ashx/${endpoint}.ashx`, form)
    if (reply.status !== 200) throw new TurnedAway(reply.status, await reply.text())
    const isJson = reply.headers.get('content-type')?.startsWith('application/json')
    return (await (isJson ? reply.json() : reply.text())) as Reply<OperationOf<E, C>>
  }

  /** Sends anything at all, also what no phone would; without a body it asks for a file. */
  request(path: string, body?: RequestInit['body']): Promise<Response> {
    const headers: Record<string, string> = this.key ? { authorization: `Bearer ${this.key}` } : {}
    if (this.idempotencyKey) headers['idempotency-key'] = this.idempotencyKey
    return fetch(`${this.address}/${path}`, { method: body ? 'POST' : 'GET', headers, body })
  }
}
