import { and, eq, gt, isNull, or } from 'drizzle-orm'
import type { Database } from '../../office/database'
import { users } from '../../office/schema'
import { today } from '../../office/time'
import { postHistory } from './staff.schema'
import { posts, staffUnits, units } from './units.schema'

/**
 * Brings an employee's post history up to date, after his posts or his day of departure have changed: what he gave
 * up ends today, what he took on begins today, and what he holds ends on the day on which he leaves.
 */
export function followPosts(db: Database, yhm: string) {
  const now = today()
  const { lgrq } = db.select({ lgrq: users.lgrq }).from(users).where(eq(users.yhm, yhm)).get()!
  const unrecorded = db
    .select({ gwbmmc: units.bmmc, gwmc: posts.gwmc })
    .from(staffUnits)
    .innerJoin(units, eq(units.bmid, staffUnits.bmid))
    .innerJoin(posts, eq(posts.gwid, staffUnits.gwid))
    .where(eq(staffUnits.yhm, yhm))
    .all()
  const running = and(eq(postHistory.yhm, yhm), or(isNull(postHistory.jsrq), gt(postHistory.jsrq, now)))

  for (const { id, gwbmmc, gwmc, ksrq } of db.select().from(postHistory).where(running).all()) {
    const place = unrecorded.findIndex((post) => post.gwbmmc === gwbmmc && post.gwmc === gwmc)
    if (place >= 0) unrecorded.splice(place, 1)
    const end = place < 0 ? now : lgrq
    // A departure that is recorded late may lie before the day on which the post was.
    const jsrq = end && end < ksrq ? ksrq : end
    db.update(postHistory).set({ jsrq }).where(eq(postHistory.id, id)).run()
  }
  if (lgrq && lgrq <= now) return
  for (const post of unrecorded)
    db.insert(postHistory)
      .values({ yhm, ...post, ksrq: now, jsrq: lgrq })
      .run()
}
