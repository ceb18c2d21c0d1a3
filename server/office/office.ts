import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { FastifyInstance } from 'fastify'
import { join } from 'node:path'
import { Brake } from './brake'
import { Concerned } from './concerned'
import { Counts, type PendingList } from './counts'
import { type Database, openDatabase } from './database'
import { makeDataFolder } from './folder'
import { Messages } from './messages'
import { operationLog } from './schema'
import { Secrets } from './secrets'
import { type Caller, Sessions } from './sessions'
import { timestamp } from './time'

/** What the areas bring to the office, which knows none of them by itself. */
export interface Modules {
  /** Who answers each endpoint, by its path and the operation's code */
  answers: Record<string, Record<string, unknown>>
  /** What is counted as waiting for somebody, beside his turns */
  pendingLists: PendingList[]
  /** Addresses beside those of the operations: uploads and stored files */
  addresses: ((server: FastifyInstance, office: Office) => Promise<void>)[]
  /** What is done when the office opens, and when a new day begins */
  chores: ((office: Office) => void)[]
  /** Where values lie that `secrets` has sealed */
  sealedColumns: SQLiteColumn[]
}

/** Who does what no user asked for */
export const theOffice = { yhm: '', xm: '系统' }

/** The group's office: its database, its files and who is signed in. */
export class Office {
  readonly db: Database
  readonly sessions: Sessions
  readonly counts: Counts
  readonly messages: Messages
  readonly secrets: Secrets
  readonly brake = new Brake()
  readonly concerned: Concerned

  constructor(
    readonly folder: string,
    readonly modules: Modules,
    secretsKey = join(folder, 'secrets.key'),
  ) {
    makeDataFolder(folder)
    this.db = openDatabase(join(folder, 'office.db'))
    this.secrets = new Secrets(secretsKey, this.db, modules.sealedColumns)
    this.sessions = new Sessions(this.db)
    this.counts = new Counts(this.db, modules.pendingLists)
    this.messages = new Messages(this.db)
    this.concerned = new Concerned(this.db)
  }

  /** Does the work in one transaction together with its line in the operation log. */
  record<T>(caller: Pick<Caller, 'yhm' | 'xm'>, cz: string, fields: object, work: () => T): T {
    return this.db.$client
      .transaction(() => {
        const { result, about } = this.concerned.watch(caller.yhm, fields, work)
        this.db
          .insert(operationLog)
          .values({ yhm: caller.yhm, xm: caller.xm, cz, about, fields: JSON.stringify(fields), rqsj: timestamp() })
          .run()
        return result
      })
      .immediate()
  }

  close() {
    this.db.$client.close()
  }
}
