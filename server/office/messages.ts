import { asc, eq, sql } from 'drizzle-orm'
import type { Message } from '../../wire/office/account'
import type { Database } from './database'
import { messages } from './schema'

/** Messages that wait for users' phones to ask for them. */
export class Messages {
  private readonly waiting: { all(values: { yhm: string }): Message[] }

  constructor(private readonly db: Database) {
    const { yhm, nr, id } = messages
    this.waiting = db
      .select({ nr })
      .from(messages)
      .where(eq(yhm, sql.placeholder('yhm')))
      .orderBy(asc(id))
      .prepare()
  }

  /** Hands the user's messages out, once. */
  handOut(yhm: string): Message[] {
    const waiting = this.waiting.all({ yhm })
    if (waiting.length) this.db.delete(messages).where(eq(messages.yhm, yhm)).run()
    return waiting
  }
}
