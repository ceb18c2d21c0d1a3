// Where an employee works, in which posts, and what he manages.

import { and, eq, inArray, notInArray } from 'drizzle-orm'
import { noPost, type Placement } from '../../wire/admin/staff-accounts'
import { leaders, supervisedUnits, unitManagers } from '../families/people/approvers.schema'
import { followPosts } from '../families/people/post-history'
import { keysOf } from '../families/people/staff-keys'
import { existingUnits, unitRefs, unitsOver } from '../families/people/units'
import { posts, staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import { refuse } from '../office/refusals'

export interface Workplaces {
  ssbm: string
  fbm: string
}

/** The keys of all units that a form names as workplaces, the main one first. */
export const workplacesOf = ({ ssbm, fbm }: Workplaces) => keysOf(fbm ? `${ssbm},${fbm}` : ssbm)

/** An employee's main unit, or his other units, each with his post there. */
export function placementsOf(db: Database, yhm: string, main: boolean): Placement[] {
  const held = db
    .select({ bmid: staffUnits.bmid, gwid: posts.gwid, gwmc: posts.gwmc })
    .from(staffUnits)
    .leftJoin(posts, eq(posts.gwid, staffUnits.gwid))
    .where(and(eq(staffUnits.yhm, yhm), eq(staffUnits.main, main)))
    .all()
  const postIn = new Map(held.map((post) => [post.bmid, post]))
  return unitRefs(db, inArray(units.bmid, [...postIn.keys()])).map((unit) => {
    const { gwid, gwmc } = postIn.get(unit.bmid)!
    return { ...unit, gwid: gwid ?? '', gwmc: gwmc ?? '' }
  })
}

export function managedBy(db: Database, yhm: string): string[] {
  return db
    .select()
    .from(unitManagers)
    .where(eq(unitManagers.yhm, yhm))
    .all()
    .map(({ bmid }) => bmid)
}

export function supervisedBy(db: Database, yhm: string): string[] {
  const his = db.select().from(supervisedUnits).where(eq(supervisedUnits.yhm, yhm)).all()
  return his.map(({ bmid }) => bmid)
}

/** Whether an employee manages or supervises a unit, or stands in a set of approvers. */
export const isInCharge = (db: Database, yhm: string) =>
  [unitManagers, supervisedUnits, leaders].some((table) => db.select().from(table).where(eq(table.yhm, yhm)).get())

/** Gives an employee these units in place of those that he had. In a unit that stays he keeps his post. */
export function place(db: Database, yhm: string, workplaces: Workplaces) {
  const keys = existingUnits(db, workplacesOf(workplaces).join(), 'bd')
  const his = eq(staffUnits.yhm, yhm)
  db.delete(staffUnits)
    .where(and(his, notInArray(staffUnits.bmid, keys)))
    .run()
  db.update(staffUnits).set({ main: false }).where(his).run()
  db.insert(staffUnits)
    .values(keys.map((bmid) => ({ yhm, bmid, main: false })))
    .onConflictDoNothing()
    .run()
  db.update(staffUnits)
    .set({ main: true })
    .where(and(his, eq(staffUnits.bmid, keys[0])))
    .run()
  followPosts(db, yhm)
}

/** Moves an employee. He no longer manages a unit that he has left, nor a company or branch that he has left with it. */
export function transfer(db: Database, yhm: string, workplaces: Workplaces) {
  const before = unitsOver(db, yhm)
  place(db, yhm, workplaces)
  const left = and(inArray(unitManagers.bmid, before), notInArray(unitManagers.bmid, unitsOver(db, yhm)))
  db.delete(unitManagers)
    .where(and(eq(unitManagers.yhm, yhm), left))
    .run()
}

/** Makes an employee the manager of these units and no others. */
export function appointManager(db: Database, yhm: string, bmjl: string) {
  const keys = existingUnits(db, bmjl, 'bd')
  db.delete(unitManagers).where(eq(unitManagers.yhm, yhm)).run()
  if (keys.length)
    db.insert(unitManagers)
      .values(keys.map((bmid) => ({ yhm, bmid })))
      .run()
}

/** Gives an employee a post, or none, in his main unit and in each other unit that is named. */
export function givePosts(db: Database, yhm: string, { zgw, fbmgw }: { zgw: string; fbmgw: string }) {
  const [{ bmid: ssbm } = refuse()] = placementsOf(db, yhm, true)
  const others = [...fbmgw.matchAll(/(\d+)-(-?\d+)/g)].map(([, bmid, gwid]) => ({ bmid, gwid }))
  for (const { bmid, gwid } of [{ bmid: ssbm, gwid: zgw }, ...others]) {
    const post = db
      .select()
      .from(posts)
      .where(and(eq(posts.gwid, gwid), eq(posts.bmid, bmid)))
      .get()
    if (!post && gwid !== noPost) refuse('bd')
    const there = and(eq(staffUnits.yhm, yhm), eq(staffUnits.bmid, bmid))
    if (
      !db
        .update(staffUnits)
        .set({ gwid: post?.gwid ?? null })
        .where(there)
        .run().changes
    )
      refuse('bd')
  }
  followPosts(db, yhm)
}
