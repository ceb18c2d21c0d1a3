/*
 * Groups the pictures in an employee's file into sets by title, and lists and retitles these sets.
 * A picture comes in through addToSet, which finds or creates the set and then links the picture
 * to it. Where a caller names a btid, the queries also demand the yhm that the permission was
 * checked for, so the number of somebody else's set leads nowhere.
 */
import { and, asc, count, eq, ne } from 'drizzle-orm'
import type { attachmentSets as operations } from '../../wire/attachments/sets'
import { written } from '../../wire/operation'
import { keepsFileOf, readsFileOf } from '../families/people/staff-access'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { attachmentSets, setPictures } from './schema'

/**
 * Takes "0" or "12" but not "", "-1" or "1.5"; nine digits at most keep the number exact.
 */
const wholeNumber = /^\d{1,9}$/

/** The titled sets of pictures in employees' files. */
export const sets: Answered<typeof operations> = {
  cxfjbtyhm: {
    may: ({ yhm }, { db, caller }) => readsFileOf(db, caller.yhm, yhm),
    read: ({ yhm }, { db }) => {
      const { btid, bt, sx } = attachmentSets
      // The left join keeps sets without pictures, and counting the picture's id skips the null it
      // yields, so an emptied set counts 0 rather than 1.
      return db
        .select({ btid, yhm: attachmentSets.yhm, bt, sx, fjcount: count(setPictures.id) })
        .from(attachmentSets)
        .leftJoin(setPictures, eq(setPictures.btid, btid))
        .where(eq(attachmentSets.yhm, yhm))
        .groupBy(btid)
        .orderBy(asc(sx), asc(btid))
        .all()
    },
  },
  cxfjyhm: {
    may: ({ yhm }, { db, caller }) => readsFileOf(db, caller.yhm, yhm),
    read: ({ yhm, btid }, { db }) => picturesOf(db, yhm, btid).map(({ fj }) => ({ fj })),
  },
  grfjbtxgcx: {
    may: ({ yhm }, { db, caller }) => yhm === caller.yhm || keepsFileOf(db, caller.yhm, yhm),
    log: '修改附件标题',
    write({ yhm, btid, btmc, btsx = '' }, { db }) {
      const ofOwner = eq(attachmentSets.yhm, yhm)
      // Leaves out the set itself, so that it can be saved again under its present title.
      const namesake = and(ofOwner, eq(attachmentSets.bt, btmc), ne(attachmentSets.btid, btid))
      if (db.select().from(attachmentSets).where(namesake).get()) refuse()
      // Drizzle skips undefined in an update, so an empty or unreadable order keeps the old one.
      const sx = wholeNumber.test(btsx) ? Number(btsx) : undefined
      const changed = db
        .update(attachmentSets)
        .set({ bt: btmc, sx })
        .where(and(ofOwner, eq(attachmentSets.btid, btid)))
        .run()
      // No row changed means that this owner has no set with that btid.
      if (!changed.changes) refuse()
      return picturesOf(db, yhm, btid)
    },
  },
}

function picturesOf(db: Database, yhm: string, btid: string) {
  return db
    .select({ fj: setPictures.fj, bt: attachmentSets.bt })
    .from(setPictures)
    .innerJoin(attachmentSets, eq(attachmentSets.btid, setPictures.btid))
    .where(and(eq(attachmentSets.yhm, yhm), eq(attachmentSets.btid, btid)))
    .orderBy(asc(setPictures.id))
    .all()
}

/** Puts a picture into the owner's set of the title, which comes into being with its first picture. */
export function addToSet(db: Database, { yhm, fjmc, fjsx }: Record<string, string>, fj: string) {
  if (!written.accepts(fjmc ?? '')) refuse()
  const sx = wholeNumber.test(fjsx) ? Number(fjsx) : 0
  // If the owner already has the title, the existing set stays as it is, order included: uploads
  // with 2 and then 5 leave 2.
  db.insert(attachmentSets).values({ yhm, bt: fjmc, sx }).onConflictDoNothing().run()
  const titled = and(eq(attachmentSets.yhm, yhm), eq(attachmentSets.bt, fjmc))
  // Read back rather than taken from the insert, which adds no row when the set was there before.
  const { btid } = db.select({ btid: attachmentSets.btid }).from(attachmentSets).where(titled).get()!
  db.insert(setPictures).values({ btid, fj }).run()
}
