import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { Counts } from './counts'
import { type Database, openDatabase } from './database'
import { Messages } from './messages'
import { operationLog } from './schema'
import { type Caller, Sessions } from './sessions'
import { timestamp } from './time'

/** The group's office: its database, its files and who is signed in. */
export class Office {
  readonly db: Database
  readonly sessions: Sessions
  readonly counts: Counts
  readonly messages: Messages

  constructor(readonly folder: string) {
    mkdirSync(folder, { recursive: true })
    this.db = openDatabase(join(folder, 'office.db'))
    this.sessions = new Sessions(this.db)
    this.counts = new Counts(this.db)
    this.messages = new Messages(this.db)
  }

  /** Does the work in one transaction together with its line in the operation log. */
  record<T>(caller: Pick<Caller, 'yhm' | 'xm'>, cz: string, fields: object, work: () => T): T {
    return this.db.$client
      .transaction(() => {
        const result = work()
        this.db
          .insert(operationLog)
          .values({ yhm: caller.yhm, xm: caller.xm, cz, fields: JSON.stringify(fields), rqsj: timestamp() })
          .run()
        return result
      })
      .immediate()
  }

  close() {
    this.db.$client.close()
  }
}
