import { and, asc, eq, inArray, sql } from 'drizzle-orm'
import type { Message } from '../../wire/office/account'
import type { Connection } from './connection'
import type { Database } from './database'
import { log } from './log'
import { messages } from './schema'

interface Queued extends Message {
  id: string
}

/** Messages that wait for users' phones to ask for them. */
export class Messages {
  private readonly waiting: { all(values: { yhm: string }): Queued[] }
  /** User and key of the messages that are in an answer, and may yet turn out not to have arrived */
  private readonly onTheirWay = new Set<string>()

  constructor(private readonly db: Database) {
    const { yhm, nr, id } = messages
    this.waiting = db
      .select({ id, nr })
      .from(messages)
      .where(eq(yhm, sql.placeholder('yhm')))
      .orderBy(asc(id))
      .prepare()
  }

  waitingFor(yhm: string): Queued[] {
    return this.waiting.all({ yhm }).filter(({ id }) => !this.onTheirWay.has(`${yhm} ${id}`))
  }

  /** Hands the user's messages out, once. Those that don't reach his phone wait for its next question. */
  async handOut(yhm: string, connection: Connection): Promise<Message[]> {
    if (!this.waitingFor(yhm).length || !(await connection.isOpen())) return []
    // Another question may have taken them meanwhile.
    const taken = this.waitingFor(yhm)
    void this.follow(
      yhm,
      taken.map(({ id }) => id),
      connection,
    )
    return taken.map(({ nr }) => ({ nr }))
  }

  private async follow(yhm: string, ids: string[], connection: Connection) {
    for (const id of ids) this.onTheirWay.add(`${yhm} ${id}`)
    try {
      if (!(await connection.hasCarriedAnswer())) return
      this.db
        .delete(messages)
        .where(and(eq(messages.yhm, yhm), inArray(messages.id, ids)))
        .run()
    } catch (error) {
      log.error(error, 'messages not deleted')
    } finally {
      for (const id of ids) this.onTheirWay.delete(`${yhm} ${id}`)
    }
  }
}
