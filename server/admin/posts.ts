/*
 * Lists, adds, changes and deletes the posts of units, and lets the duties of a post be read and
 * written under a right of their own. Whoever keeps the posts reaches every unit, while a writer
 * of duties reaches only those that unitsBelow gives for him. Both rules meet in unitsWithDuties,
 * and the two operations on duties go through postWithDuties, which refuses before a row is
 * touched.
 */
import { and, asc, eq, inArray } from 'drizzle-orm'
import type { unitPosts } from '../../wire/admin/posts'
import * as Column from '../../wire/office/columns'
import { deleteForGood, freshKey } from '../families/catalogues/keys'
import { existingUnits, unitsBelow } from '../families/people/units'
import { posts, units } from '../families/people/units.schema'
import type { Answered, Call } from '../office/operations'
import { refuse, unlessTaken } from '../office/refusals'
import { holdsColumn } from '../office/rights'

const keeper = { column: Column.postSettings }
const writer = { column: Column.dutyWriters }

const keepsPosts = ({ db, caller }: Call) => holdsColumn(db, caller.yhm, keeper.column)

/** The keys of the units whose duties the caller may write: all for who keeps the posts too, else his own. */
export function unitsWithDuties(call: Call): Set<string> {
  // Without a condition where() filters nothing, so undefined stands for all units.
  const reached = keepsPosts(call) ? undefined : inArray(units.bmid, unitsBelow(call.caller.yhm))
  return new Set(
    call.db
      .select({ bmid: units.bmid })
      .from(units)
      .where(reached)
      .all()
      .map(({ bmid }) => bmid),
  )
}

/** A post whose duties the caller may write. */
function postWithDuties(gwid: string, call: Call) {
  const post = call.db.select().from(posts).where(eq(posts.gwid, gwid)).get()
  // A post that doesn't exist and one out of reach are refused alike.
  return post && unitsWithDuties(call).has(post.bmid) ? post : refuse()
}

export const postAnswers: Answered<typeof unitPosts> = {
  bmgwcx: {
    may: ({ id }, call) =>
      keepsPosts(call) || (holdsColumn(call.db, call.caller.yhm, writer.column) && unitsWithDuties(call).has(id)),
    read: ({ id }, { db }) =>
      db
        .select({ gwid: posts.gwid, gwmc: posts.gwmc, gwsx: posts.gwsx, gwzz: posts.gwzz })
        .from(posts)
        .where(eq(posts.bmid, id))
        .orderBy(asc(posts.gwsx), asc(posts.gwid))
        .all(),
  },
  addupdateuni: {
    may: keeper,
    log: '添加或修改岗位',
    write({ mc, sx, sjid, id }, { db }) {
      const values = { gwmc: mc.trim(), gwsx: Number(sx) }
      if (id) {
        // The unit has to match as well as the post. With the wrong unit no row is found, changes
        // is 0 and the answer is a refusal.
        const changing = db
          .update(posts)
          .set(values)
          .where(and(eq(posts.gwid, id), eq(posts.bmid, sjid)))
        return unlessTaken(() => changing.run()).changes ? 'cg' : refuse()
      }
      // The result is dropped: the call is here to check the unit before a key is drawn.
      existingUnits(db, sjid)
      const gwid = freshKey(db, posts.gwid)
      unlessTaken(() =>
        db
          .insert(posts)
          .values({ ...values, gwid, bmid: sjid })
          .run(),
      )
      // Adding answers with the new key, changing with 'cg'.
      return gwid
    },
  },
  delete: {
    may: keeper,
    log: '删除岗位',
    write({ gwid }, { db }) {
      deleteForGood(db, posts.gwid, gwid)
      return 'cg'
    },
  },
  gwzzcx: { may: writer, read: ({ gwid }, call) => [{ gwzz: postWithDuties(gwid, call).gwzz }] },
  gxgwzz: {
    may: writer,
    log: '修改岗位职责',
    write({ gwid, gwzz }, call) {
      call.db
        .update(posts)
        .set({ gwzz })
        .where(eq(posts.gwid, postWithDuties(gwid, call).gwid))
        .run()
      return 'cg'
    },
  },
}
