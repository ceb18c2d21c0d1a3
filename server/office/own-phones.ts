import { eq } from 'drizzle-orm'
import { hash } from 'node:crypto'
import type { Database } from './database'
import { ownPhones } from './schema'

const hashed = (mark: string) => hash('sha256', mark, 'base64url')

/** Notes the phone on which the user has signed in, by the mark that it sends. */
export function noteOwnPhone(db: Database, yhm: string, mark: string) {
  const row = { markHash: hashed(mark) }
  db.insert(ownPhones)
    .values({ yhm, ...row })
    .onConflictDoUpdate({ target: ownPhones.yhm, set: row })
    .run()
}

export function isOwnPhone(db: Database, yhm: string, mark: string): boolean {
  return db.select().from(ownPhones).where(eq(ownPhones.yhm, yhm)).get()?.markHash === hashed(mark)
}
