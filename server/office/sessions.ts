import { eq } from 'drizzle-orm'
import { hash, randomBytes } from 'node:crypto'
import type { Database } from './database'
import { present } from './people'
import { sessions, users } from './schema'
import { today } from './time'

/** The signed-in user who sends a request. */
export interface Caller {
  yhm: string
  xm: string
  yhlx: 'yg' | 'kh'
}

/** The key that the phone sends with a request. */
export function keyOf({ headers }: { headers: { authorization?: string } }): string {
  return headers.authorization?.replace(/^Bearer /, '') ?? ''
}

const hashed = (key: string) => hash('sha256', key, 'base64url')

/**
 * Who is signed in, by the key that each phone sends. One phone per user: signing in elsewhere ends
 * the earlier session. The table is the truth; the map spares each request a query.
 */
export class Sessions {
  private readonly callers = new Map<string, Caller>()
  private readonly keyOfUser = new Map<string, string>()
  /** Day on which the table was read: anew each day, for those who have left meanwhile. */
  private day = ''

  constructor(private readonly db: Database) {}

  caller(key: string): Caller | undefined {
    if (this.day !== today()) this.read()
    return this.callers.get(hashed(key))
  }

  /** Signs the user in and returns the key for the phone to send. */
  open(caller: Caller, cid: string): string {
    const key = randomBytes(24).toString('base64url')
    const row = { keyHash: hashed(key), cid, since: new Date().toISOString() }
    this.db
      .insert(sessions)
      .values({ yhm: caller.yhm, ...row })
      .onConflictDoUpdate({ target: sessions.yhm, set: row })
      .run()
    this.forget(caller.yhm)
    this.remember(row.keyHash, caller)
    return key
  }

  /** Ends a user's session, as when he leaves the company. */
  end(yhm: string) {
    this.db.delete(sessions).where(eq(sessions.yhm, yhm)).run()
    this.forget(yhm)
  }

  private read() {
    this.day = today()
    this.callers.clear()
    this.keyOfUser.clear()
    const rows = this.db
      .select({ yhm: users.yhm, xm: users.xm, yhlx: users.yhlx, keyHash: sessions.keyHash })
      .from(sessions)
      .innerJoin(users, eq(users.yhm, sessions.yhm))
      .where(present())
      .all()
    for (const { keyHash, ...caller } of rows) this.remember(keyHash, caller)
  }

  private remember(keyHash: string, caller: Caller) {
    this.callers.set(keyHash, caller)
    this.keyOfUser.set(caller.yhm, keyHash)
  }

  private forget(yhm: string) {
    this.callers.delete(this.keyOfUser.get(yhm) ?? '')
    this.keyOfUser.delete(yhm)
  }
}
