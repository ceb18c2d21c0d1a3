import { and, eq } from 'drizzle-orm'
import { hash, randomBytes } from 'node:crypto'
import type { Database } from './database'
import { TurnedAway } from './operations'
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
  /** Day on which the callers were read: anew each day, for those who have left meanwhile. */
  private day = today()

  constructor(private readonly db: Database) {}

  caller(key: string): Caller | undefined {
    if (this.day !== today()) {
      this.day = today()
      this.callers.clear()
    }
    return this.callers.get(key) ?? this.read(key)
  }

  /** The caller of what takes a sign-in */
  signedIn(key: string): Caller {
    const caller = this.caller(key)
    if (!caller) throw new TurnedAway(401, 'not signed in, or signed in elsewhere since')
    return caller
  }

  /** Signs the user in and returns the key for the phone to send. */
  open(yhm: string, cid: string): string {
    const key = randomBytes(24).toString('base64url')
    const row = { keyHash: hashed(key), cid, since: new Date().toISOString() }
    this.db
      .insert(sessions)
      .values({ yhm, ...row })
      .onConflictDoUpdate({ target: sessions.yhm, set: row })
      .run()
    this.forget(yhm)
    return key
  }

  /** Ends a user's session, as when he leaves the company. */
  end(yhm: string) {
    this.db.delete(sessions).where(eq(sessions.yhm, yhm)).run()
    this.forget(yhm)
  }

  /** Reads the user anew at his next request: after a change of his name or of his day of departure. */
  forget(yhm: string) {
    this.callers.delete(this.keyOfUser.get(yhm) ?? '')
    this.keyOfUser.delete(yhm)
  }

  private read(key: string): Caller | undefined {
    const caller = this.db
      .select({ yhm: users.yhm, xm: users.xm, yhlx: users.yhlx })
      .from(sessions)
      .innerJoin(users, eq(users.yhm, sessions.yhm))
      .where(and(eq(sessions.keyHash, hashed(key)), present()))
      .get()
    if (caller) {
      this.callers.set(key, caller)
      this.keyOfUser.set(caller.yhm, key)
    }
    return caller
  }
}
