/*
 * Answers requests about one employee: his profile, customer entries, certificates and earlier
 * posts. In each operation `may` settles whether the caller gets an answer, and `read` then
 * fetches the rows. Whoever may read the file gets the whole profile. A caller whom a screen
 * merely leads to the colleague gets a shortened one, so `ygcxalluni` asks for the right to the
 * file in both steps.
 */
import { and, asc, eq, sql } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import type * as operations from '../../wire/personal/profile'
import { customerCategories, customers } from '../families/people/customers.schema'
import { readsFileOf } from '../families/people/staff-access'
import { postHistory } from '../families/people/staff.schema'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { isPresent } from '../office/people'
import { holdsColumn } from '../office/rights'
import { users } from '../office/schema'
import { certificatesOf, inUnitsOf, profileOf } from './record'

/**
 * The reader goes first and the employee whose file it is second; both are a `yhm`, so the
 * compiler would not notice a swap.
 */
const readsFile = ({ yhm }: { yhm: string }, { db, caller }: Call) => readsFileOf(db, caller.yhm, yhm)

/** Whether a screen leads the user to a colleague: the chart of all staff, or the list of his own units. */
function finds(db: Database, user: string, yhm: string): boolean {
  // This comes before both screens, so neither leads to somebody who is not present. Readers of
  // the file are unaffected, because `may` asks `readsFileOf` first.
  if (!isPresent(db, yhm)) return false
  if (holdsColumn(db, user, Column.staffChart)) return true
  const inHisList = and(eq(users.yhm, yhm), inUnitsOf(db, user))
  // The column alone is not enough: the colleague must also match the condition for the user's
  // units.
  return (
    holdsColumn(db, user, Column.unitStaffQuery) && !!db.select({ yhm: users.yhm }).from(users).where(inHisList).get()
  )
}

/**
 * The fields are named one by one, so that a field added to the whole profile stays out of the
 * short one until somebody adds it here.
 */
function shortened(profile: operations.StaffProfile): operations.ShortProfile {
  const { yhm, xm, xb, yggh, bmmc, gwmc, fgwmcstr, ygzp, sjh, yjlxr, yjdh } = profile
  return { yhm, xm, xb, yggh, bmmc, gwmc, fgwmcstr, ygzp, sjh, yjlxr, yjdh }
}

export const profiles: Answered<typeof operations.profiles> = {
  ygcxalluni: {
    may: ({ yhm }, { db, caller }) => readsFileOf(db, caller.yhm, yhm) || finds(db, caller.yhm, yhm),
    read({ ipdk, yhm }, { db, caller }) {
      const profile = profileOf(db, yhm, ipdk)
      if (!profile) return []
      return [readsFileOf(db, caller.yhm, yhm) ? profile : shortened(profile)]
    },
  },
  ygcxunikh: {
    may: { anyUser: 'yhm' },
    // The left join keeps a customer whose category is not found, and `coalesce` then gives an
    // empty name instead of null.
    read: ({ yhm }, { db }) =>
      db
        .select({
          khbh: customers.khbh,
          xm: users.xm,
          jbmc: sql<string>`coalesce(${customerCategories.mc}, '')`,
          dlm: users.dlm,
        })
        .from(customers)
        .innerJoin(users, eq(users.yhm, customers.yhm))
        .leftJoin(customerCategories, eq(customerCategories.ggid, customers.jblb))
        .where(eq(customers.yhm, yhm))
        .all(),
  },
}

export const heldCertificates: Answered<typeof operations.heldCertificates> = {
  cxbyyhm: { may: readsFile, read: ({ yhm }, { db }) => certificatesOf(db, yhm) },
}

export const heldPosts: Answered<typeof operations.heldPosts> = {
  yhmjlgwcx: {
    may: readsFile,
    // Posts that began on the same day keep a fixed order by `id`. A missing `jsrq` goes out as an
    // empty text.
    read: ({ yhm }, { db }) =>
      db
        .select()
        .from(postHistory)
        .where(eq(postHistory.yhm, yhm))
        .orderBy(asc(postHistory.ksrq), asc(postHistory.id))
        .all()
        .map((post) => ({ ...post, jsrq: post.jsrq ?? '' })),
  },
}
