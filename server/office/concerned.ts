import { eq } from 'drizzle-orm'
import type { Database } from './database'
import { users } from './schema'

/** Which change concerns whom */
const changes = {
  'after insert on users': 'new.yhm',
  'after update on users': 'new.yhm',
  'before delete on users': 'old.yhm',
  'after update on records': 'new.sqr',
  'before delete on records': 'old.sqr',
}

/** How many people a line names */
const most = 3

/**
 * Finds out whom a piece of work concerns, for its line in the operation log. The database tells whose account or
 * whose record changes, so no operation has to.
 */
export class Concerned {
  /** Names by user id, while a piece of work runs */
  private touched?: Map<string, string>
  /** What the work that runs has said of itself */
  private told?: string

  constructor(private readonly db: Database) {
    db.$client.function('concerns', (yhm, xm) => void this.touched?.set(String(yhm), String(xm)))
    for (const [index, [change, yhm]] of Object.entries(changes).entries()) {
      const tell = `select concerns(yhm, xm) from users where yhm = ${yhm}`
      db.$client.exec(`create temp trigger concerns_${index} ${change} begin ${tell}; end`)
    }
  }

  /** Does the work of a user. It is about the other user whom its field `yhm` names, or else about those it touches. */
  watch<T>(by: string, fields: { yhm?: unknown }, work: () => T): { result: T; about: string } {
    // Read before the work, which may delete the account.
    const named = typeof fields.yhm === 'string' && fields.yhm !== by ? this.nameOf(fields.yhm) : undefined
    const outer = { touched: this.touched, told: this.told }
    this.told = undefined
    const touched = (this.touched = new Map<string, string>())
    try {
      const result = work()
      touched.delete(by)
      const names = [...touched.values()]
      const others = names.length > most ? `等${names.length}人` : ''
      return { result, about: this.told ?? named ?? names.slice(0, most).join('、') + others }
    } finally {
      Object.assign(this, outer)
    }
  }

  /** The work that runs says itself what it is about, where names would not tell what happened. */
  tell(about: string) {
    this.told = about
  }

  private nameOf(yhm: string) {
    return this.db.select({ xm: users.xm }).from(users).where(eq(users.yhm, yhm)).get()?.xm
  }
}
