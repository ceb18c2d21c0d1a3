import { and, eq, lt, sql } from 'drizzle-orm'
import { type Database, prepared } from './database'
import { TurnedAway } from './refusals'
import { keptReplies } from './schema'
import { today } from './time'

const ofRequest = { yhm: sql.placeholder('yhm'), key: sql.placeholder('key') }

const finding = prepared((db) =>
  db
    .select({ reply: keptReplies.reply })
    .from(keptReplies)
    .where(and(eq(keptReplies.yhm, ofRequest.yhm), eq(keptReplies.key, ofRequest.key))),
)
const keeping = prepared((db) =>
  db.insert(keptReplies).values({ ...ofRequest, reply: sql.placeholder('reply'), day: sql.placeholder('day') }),
)

/**
 * A write whose answer got lost is done once, and its repeat hears what the first would have heard. The phone marks
 * both with the same idempotency key. A request without one is simply done, and a refused one leaves nothing to keep.
 */
export function repliesTo(db: Database, yhm: string, czbz: string, key?: string) {
  if (key !== undefined && !/^[\w-]{8,64}$/.test(key)) throw new TurnedAway(400, 'no valid idempotency key')
  // Prepared queries take their values past the columns' conversions.
  const request = { yhm: Number(yhm), key: `${key} ${czbz}` }
  return {
    earlier(): unknown {
      const kept = key && finding(db).get(request)
      return kept ? JSON.parse(kept.reply) : undefined
    },
    /** Belongs into the transaction of the write. */
    keep<Reply>(reply: Reply): Reply {
      if (key) keeping(db).run({ ...request, reply: JSON.stringify(reply), day: today() })
      return reply
    },
  }
}

/** A reply is kept on the day of its write and the three after it, which spans a weekend. */
export function forgetOldReplies(db: Database) {
  db.delete(keptReplies)
    .where(lt(keptReplies.day, sql`date(${today()}, '-3 days')`))
    .run()
}
