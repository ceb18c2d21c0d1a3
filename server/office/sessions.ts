import { and, eq, lt, notExists, type Placeholder, sql } from 'drizzle-orm'
import { hash, randomBytes } from 'node:crypto'
import { type Database, prepared } from './database'
import { TurnedAway } from './refusals'
import { present } from './people'
import { replacedKeys, sessions, users } from './schema'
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

/** A session ends when nobody has used it for 30 days. */
const longAgo = (day: string | Placeholder) => sql`date(${day}, '-30 days')`
const inUse = (day: string | Placeholder) => sql`coalesce(${sessions.used}, ${sessions.since}) >= ${longAgo(day)}`

/** After a start, and at midnight, every phone's session is read at once. */
const standingOn = prepared((db) => {
  const day = sql.placeholder('day')
  return db
    .select({ caller: { yhm: users.yhm, xm: users.xm, yhlx: users.yhlx }, used: sessions.used })
    .from(sessions)
    .innerJoin(users, eq(users.yhm, sessions.yhm))
    .where(and(eq(sessions.keyHash, sql.placeholder('keyHash')), present(day), inUse(day)))
})

/**
 * Who is signed in, by the key that each phone sends. One phone per user: signing in elsewhere ends
 * the earlier session. The table is the truth; the map spares each request a query.
 */
export class Sessions {
  private readonly callers = new Map<string, Caller>()
  private readonly keyOfUser = new Map<string, string>()
  /** Day on which the callers were read: anew each day, which tells who has left and who is still there. */
  private day = today()
  /** The second in which the day was last looked up: doing that for every request would slow polling down. */
  private second = 0
  /** By user, the day of use that the table has yet to learn: at midnight all phones bring a new one at once. */
  private readonly uses = new Map<string, string>()

  constructor(private readonly db: Database) {}

  caller(key: string): Caller | undefined {
    this.followDay()
    return this.callers.get(key) ?? this.read(key)
  }

  /** The caller of what takes a sign-in */
  signedIn(key: string): Caller {
    const caller = this.caller(key)
    if (!caller) throw new TurnedAway(401, 'not signed in, or signed in elsewhere since')
    return caller
  }

  /** Whether it was a newer sign-in that ended this one, and not a departure, a new password or the time. */
  wasReplaced(key: string): boolean {
    return !!this.db
      .select()
      .from(replacedKeys)
      .where(eq(replacedKeys.keyHash, hashed(key)))
      .get()
  }

  /** Signs the user in and returns the key for the phone to send. */
  open(yhm: string, cid: string): string {
    const key = randomBytes(24).toString('base64url')
    const row = { keyHash: hashed(key), cid, since: new Date().toISOString(), used: today() }
    const earlier = this.db.select({ keyHash: sessions.keyHash }).from(sessions).where(eq(sessions.yhm, yhm)).get()
    if (earlier)
      this.db
        .insert(replacedKeys)
        .values({ ...earlier, day: today() })
        .run()
    this.db
      .insert(sessions)
      .values({ yhm, ...row })
      .onConflictDoUpdate({ target: sessions.yhm, set: row })
      .run()
    this.forget(yhm)
    return key
  }

  /** Ends a user's session, as when he signs out or leaves the company. */
  end(yhm: string) {
    this.db.delete(sessions).where(eq(sessions.yhm, yhm)).run()
    this.forget(yhm)
  }

  /** Reads the user anew at his next request: after a change of his name or of his day of departure. */
  forget(yhm: string) {
    this.callers.delete(this.keyOfUser.get(yhm) ?? '')
    this.keyOfUser.delete(yhm)
  }

  /** Writes down which sessions were used since the last time. */
  saveUses() {
    if (!this.uses.size) return
    const save = this.db
      .update(sessions)
      .set({ used: sql`${sql.placeholder('used')}` })
      .where(eq(sessions.yhm, sql.placeholder('yhm')))
      .prepare()
    this.db.transaction(() => this.uses.forEach((used, yhm) => save.run({ yhm, used })))
    this.uses.clear()
  }

  /** Deletes the sessions that have ended by themselves, so that none comes back with a user who does. */
  sweep() {
    const standing = and(eq(users.yhm, sessions.yhm), present(), inUse(today()))
    this.db
      .delete(sessions)
      .where(notExists(this.db.select({ yhm: users.yhm }).from(users).where(standing)))
      .run()
    // By now these would have ended anyway.
    this.db
      .delete(replacedKeys)
      .where(lt(replacedKeys.day, longAgo(today())))
      .run()
  }

  private followDay() {
    const second = Math.floor(Date.now() / 1000)
    if (second === this.second) return
    this.second = second
    if (this.day === today()) return
    this.day = today()
    this.callers.clear()
  }

  private read(key: string): Caller | undefined {
    const found = standingOn(this.db).get({ keyHash: hashed(key), day: this.day })
    if (!found) return
    const { caller, used } = found
    this.callers.set(key, caller)
    this.keyOfUser.set(caller.yhm, key)
    if (!used || used < this.day) this.uses.set(caller.yhm, this.day)
    return caller
  }
}
