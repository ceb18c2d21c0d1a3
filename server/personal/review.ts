/*
 * Takes the details that employees submit about themselves and lets reviewers pass or return them.
 * `grxxupdate` stores a submission beside the record in state "0"; `decide` moves it to "1" or
 * "2", and only a pass copies it into the record. An employee has one stored submission at most,
 * and a new one replaces it once it is decided. When he reads his own record in `ygcxuni`, the
 * result counts as seen and leaves `pendingSubmissions`.
 */
import { and, asc, eq, exists, inArray, ne, sql } from 'drizzle-orm'
import { isDeepStrictEqual } from 'node:util'
import * as Column from '../../wire/office/columns'
import { type Detail, details, detailsIn, faultOfDetails } from '../../wire/personal/details'
import * as operations from '../../wire/personal/review'
import { holdersOf } from '../families/people/approvers'
import { amongKeys } from '../families/people/staff-keys'
import { staffRows } from '../families/people/staff-rows'
import { certificates, staff, staffCertificates } from '../families/people/staff.schema'
import { type PendingList, titleOf } from '../office/counts'
import type { Database } from '../office/database'
import type { Answered, Call } from '../office/operations'
import { refuse } from '../office/refusals'
import { columnRights, messages, users } from '../office/schema'
import { chineseDate, timestamp } from '../office/time'
import { certificatesOf, profileOf } from './record'
import { submittedCertificates, submittedDetails as submitted } from './schema'

/** A submission waits for nobody in particular, but for whoever holds this column. */
const column = Column.detailsReviewers
const reviewers = { column }

/**
 * A bare condition on the table of submissions, shared by the lists, the decision and the counts,
 * so that they agree on what is waiting.
 */
const waits = eq(submitted.sfsp, '0')

/**
 * What an employee submitted last. The administration keeps telephone numbers too: where he left his as it was,
 * the one in force stands in its place, so that a pass brings no old number back.
 */
function lastOf(db: Database, yhm: string) {
  const last = db.select().from(submitted).where(eq(submitted.yhm, yhm)).get()
  return last?.keepsNumber ? { ...last, sjh: numberOf(db, yhm) } : last
}

/**
 * Refuses when the employee has no staff row, so callers can rely on getting a number.
 */
const numberOf = (db: Database, yhm: string) =>
  (db.select().from(staff).where(eq(staff.yhm, yhm)).get() ?? refuse()).sjh

function waitingOf(db: Database, yhm: string) {
  const last = lastOf(db, yhm)
  return last?.sfsp === '0' ? last : undefined
}

/**
 * Empty once the submission is decided, although the certificates of a returned one are still
 * stored.
 */
const waitingCertificates = (db: Database, yhm: string) =>
  waitingOf(db, yhm) ? certificatesOf(db, yhm, submittedCertificates) : []

/**
 * The first 16 characters, as in "2026-03-09 08:30", drop the seconds.
 */
const toTheMinute = () => timestamp().slice(0, 16)

/**
 * Nobody gets a message about his own act, such as a reviewer who submits his own details.
 */
function tell({ db, caller }: Call, yhm: string, lx: string, about: string) {
  if (yhm !== caller.yhm)
    db.insert(messages)
      .values({ yhm, nr: `${titleOf(lx)}：${about}` })
      .run()
}

/** Condition: it waits for the caller. His own he leaves to a colleague, unless he is the only reviewer. */
function waitsFor({ db, caller }: Call) {
  // `every` also holds for an empty list. An undefined condition is dropped by `and`, which leaves
  // just `waits`.
  const isAlone = holdersOf(db, column).every(({ yhm }) => yhm === caller.yhm)
  return and(waits, isAlone ? undefined : ne(submitted.yhm, caller.yhm))
}

/** Ends the wait of the submission that the reviewer has before him, and returns it. */
function decide(call: Call, { yhm, round }: { yhm: string; round?: string }, sfsp: '1' | '2', shyj = '') {
  const waiting = waitingOf(call.db, yhm) ?? refuse()
  // The round comes as text and is optional. If the reviewer saw round 1 and round 2 waits now,
  // his decision is refused.
  if (round !== undefined && Number(round) !== waiting.round) refuse()
  const deciding = call.db.update(submitted).set({ sfsp, shyj, shtjrq: toTheMinute() })
  // The condition is part of the update itself. No changed row means that the submission is his
  // own and a colleague has to decide it.
  if (!deciding.where(and(eq(submitted.yhm, yhm), waitsFor(call))).run().changes) refuse()
  tell(call, yhm, 'grxx', sfsp === '1' ? '已通过' : '已退回')
  return waiting
}

export const submissions: Answered<typeof operations.submissions> = {
  ygcxuni: {
    may: { user: 'yhm' },
    read({ ipdk, yhm }, { db }) {
      const profile = profileOf(db, yhm, ipdk)
      if (!profile) return []
      const last = lastOf(db, yhm)
      // Nobody reviews anything here despite the state "0"; `sfxg` is what tells a waiting
      // submission ("1") from none ("0").
      if (!last) return [{ ...profile, sfxg: '0', sfsp: '0', xgtjrq: '', shtjrq: '', shyj: '' }]

      const { sfsp, xgtjrq, shtjrq, shyj, seen } = last
      // This read also writes. It leaves a waiting submission alone, or its later result would
      // never count as news.
      if (sfsp !== '0' && !seen) db.update(submitted).set({ seen: true }).where(eq(submitted.yhm, yhm)).run()
      // Spreading `false` adds nothing, so `returned` is present just for state "2".
      const returned = sfsp === '2' && {
        returned: { details: detailsIn(last), certificates: certificatesOf(db, yhm, submittedCertificates) },
      }
      return [{ ...profile, sfxg: sfsp === '0' ? '1' : '0', sfsp, xgtjrq, shtjrq, shyj, ...returned }]
    },
  },
  grxxupdate: {
    may: { user: 'yhm' },
    log: '提交个人信息',
    write(form, call) {
      const { db, caller } = call
      const { yhm } = caller
      const held = operations.certificatesIn(form.zsstr)
      const named = amongKeys(
        certificates.ggid,
        held.map(({ zsid }) => zsid),
      )
      const kinds = db.select().from(certificates).where(named).all()
      // An unknown certificate and one named twice both make the counts differ: "1-…,1-…" gives
      // two entries but one kind.
      if (faultOfDetails(form, chineseDate()) || kinds.length !== held.length) refuse()

      const last = lastOf(db, yhm)
      if (last?.sfsp === '0') refuse()

      // Has to be worked out before the old row is deleted: after round 2 comes round 3, and a
      // first submission gets 1.
      const state = { round: (last?.round ?? 0) + 1, keepsNumber: form.sjh === numberOf(db, yhm) }
      // The old certificates go with the row by cascade, and the new row starts unseen, in state
      // "0" and without advice.
      db.delete(submitted).where(eq(submitted.yhm, yhm)).run()
      db.insert(submitted)
        .values({ yhm, ...detailsIn(form), ...state, xgtjrq: toTheMinute() })
        .run()
      for (const certificate of held)
        db.insert(submittedCertificates)
          .values({ yhm, ...certificate })
          .run()
      for (const reviewer of holdersOf(db, column)) tell(call, reviewer.yhm, 'ygsp', caller.xm)
      return 'cg'
    },
  },
  dspygcx: {
    may: reviewers,
    read({ ipdk }, call) {
      const { db } = call
      const submitters = db.select({ yhm: submitted.yhm }).from(submitted).where(waits)
      // The map serves only to look rows up; the order comes from the query below. It covers all
      // that wait, so it includes those that `waitsFor` selects.
      const rows = new Map(staffRows(db, inArray(users.yhm, submitters), ipdk).map((row) => [row.yhm, row]))
      return db
        .select({ yhm: submitted.yhm, xgtjrq: submitted.xgtjrq })
        .from(submitted)
        .where(waitsFor(call))
        .orderBy(asc(submitted.xgtjrq), asc(submitted.yhm))
        .all()
        .map(({ yhm, xgtjrq }) => ({ ...rows.get(yhm)!, xgtjrq }))
    },
  },
  dspygcxyhm: {
    may: reviewers,
    read({ yhm }, { db }) {
      const waiting = waitingOf(db, yhm)
      if (!waiting) return []
      // The submitted value stands beside the one in force under a key with "1" added: `xjzd` and
      // `xjzd1`.
      const beside = Object.fromEntries(details.map((detail) => [`${detail}1`, waiting[detail]]))
      const { xgtjrq, round } = waiting
      return [
        {
          ...profileOf(db, yhm)!,
          ...(beside as Record<`${Detail}1`, string>),
          held: certificatesOf(db, yhm),
          xgtjrq,
          round,
        },
      ]
    },
  },
  sptg: {
    may: reviewers,
    log: '通过个人信息',
    write(fields, call) {
      const { db } = call
      // Comes first, because it refuses before the record is touched. The row it returns already
      // carries the telephone number to keep.
      const passed = decide(call, fields, '1')
      const { yhm } = passed
      db.update(staff).set(detailsIn(passed)).where(eq(staff.yhm, yhm)).run()
      // The submitted certificates replace the old ones as a whole, so one that he left out
      // disappears from the record.
      db.delete(staffCertificates).where(eq(staffCertificates.yhm, yhm)).run()
      // They move into the record, and no copy keeps a kind of certificate in use.
      const held = db.delete(submittedCertificates).where(eq(submittedCertificates.yhm, yhm)).returning().all()
      // An insert without rows would throw, and a submission may have no certificates.
      if (held.length) db.insert(staffCertificates).values(held).run()
      return 'cg'
    },
  },
  spbtg: {
    may: reviewers,
    log: '退回个人信息',
    write(fields, call) {
      // The submitted rows stay, so that the employee gets them back with the advice in `ygcxuni`.
      decide(call, fields, '2', fields.yj)
      return 'cg'
    },
  },
}

export const certificatesInReview: Answered<typeof operations.certificatesInReview> = {
  cxbyyhmsp: { may: reviewers, read: ({ yhm }, { db }) => waitingCertificates(db, yhm) },
  zspdxd: {
    may: reviewers,
    // Both lists come in the order of the catalogue, so comparing them by position is enough. With
    // nothing waiting, the answer is "xd" only for an employee without certificates.
    read: ({ yhm }, { db }) =>
      isDeepStrictEqual(waitingCertificates(db, yhm), certificatesOf(db, yhm)) ? 'xd' : 'bxd',
  },
}

/** Submissions wait for the reviewers, and a result for its employee until he has read his record. */
export const pendingSubmissions: PendingList[] = [
  {
    lx: 'ygsp',
    table: submitted,
    // The condition is false for whoever lacks the column. A reviewer's own submission is left out
    // here even when he is the only one.
    waits(yhm) {
      const holds = and(eq(columnRights.yhm, yhm), eq(columnRights.lmid, String(column)))
      return and(exists(sql`(select 1 from ${columnRights} where ${holds})`), waits, ne(submitted.yhm, yhm))
    },
  },
  {
    lx: 'grxx',
    table: submitted,
    waits: (yhm) => and(eq(submitted.yhm, yhm), ne(submitted.sfsp, '0'), eq(submitted.seen, false)),
  },
]
