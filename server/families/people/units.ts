import { and, asc, desc, eq, inArray, type SQL, sql } from 'drizzle-orm'
import type { UnitRef } from '../../../wire/admin/units'
import type { Database } from '../../office/database'
import { refuse } from '../../office/refusals'
import { supervisedUnits, unitManagers } from './approvers.schema'
import { amongKeys, keysOf } from './staff-keys'
import { staffUnits, units } from './units.schema'

/** The unit at the top of the tree */
export const groupUnit = { bmid: '101', bmmc: '沐禾集团', bmlx: '集团' } as const

/**
 * The keys of a person's own units, for `inArray`: those that he manages or supervises, with all below them.
 */
export const unitsBelow = (yhm: string): SQL => sql`(
  with recursive own(bmid) as (
    select bmid from ${unitManagers} where yhm = ${Number(yhm)}
    union select bmid from ${supervisedUnits} where yhm = ${Number(yhm)}
    union select below.bmid from ${units} below join own on below.sjid = own.bmid
  )
  select bmid from own
)`

/** The user's units, and all above them */
export const unitsOver = (db: Database, yhm: string) => levelsAbove(db, yhm).flat()

/** The user's units, the main one first, then their parents, level by level up to the group. */
export function levelsAbove(db: Database, yhm: string): string[][] {
  const own = db
    .select({ bmid: staffUnits.bmid })
    .from(staffUnits)
    .where(eq(staffUnits.yhm, yhm))
    .orderBy(desc(staffUnits.main), asc(staffUnits.bmid))
    .all()
    .map(({ bmid }) => bmid)
  return levelsFrom(db, own)
}

/** These units, then their parents, level by level up to the group. */
export function levelsFrom(db: Database, level: string[]): string[][] {
  const levels: string[][] = []
  while (level.length) {
    levels.push(level)
    level = db
      .selectDistinct({ sjid: units.sjid })
      .from(units)
      .where(inArray(units.bmid, level))
      .all()
      .flatMap(({ sjid }) => sjid ?? [])
  }
  return levels
}

/** All units in the order of the tree: each before its sub-units, and those in the order set for them. */
export function unitsInOrder(db: Database): (UnitRef & { sjid: string | null })[] {
  const all = db
    .select({ bmid: units.bmid, bmmc: units.bmmc, sjid: units.sjid })
    .from(units)
    .orderBy(asc(units.bmsx), asc(units.bmid))
    .all()
  const subUnits = new Map<string | null, typeof all>([[null, []], ...all.map(({ bmid }): [string, []] => [bmid, []])])
  for (const unit of all) subUnits.get(unit.sjid)!.push(unit)
  // The group's name would stand in every path, so it stands in its own alone.
  const below = (sjid: string | null, path: string): ReturnType<typeof unitsInOrder> =>
    subUnits.get(sjid)!.flatMap((unit) => {
      const bmlj = path + unit.bmmc
      return [{ ...unit, bmlj }, ...below(unit.bmid, sjid ? `${bmlj}/` : '')]
    })
  return below(null, '')
}

/** Units with their paths, in the order of the tree, under a condition on `units`. */
export function unitRefs(db: Database, condition?: SQL): UnitRef[] {
  const wanted = new Set(
    db
      .select({ bmid: units.bmid })
      .from(units)
      .where(condition)
      .all()
      .map(({ bmid }) => bmid),
  )
  return unitsInOrder(db).flatMap(({ bmid, bmmc, bmlj }) => (wanted.has(bmid) ? { bmid, bmmc, bmlj } : []))
}

/** The units without sub-units whose own names hold the keyword, under a further condition on `units`. */
export function lowestUnits(db: Database, gjz: string, condition?: SQL): UnitRef[] {
  const lowest = sql`not exists (select 1 from ${units} below where below.sjid = ${units.bmid})`
  return unitRefs(db, and(lowest, sql`instr(${units.bmmc}, ${gjz.trim()}) > 0`, condition))
}

/** The units of a `keyList`, which must all exist. */
export function existingUnits(db: Database, list: string, refusal = 'sb'): string[] {
  const keys = keysOf(list)
  const found = db.select({ bmid: units.bmid }).from(units).where(amongKeys(units.bmid, keys)).all()
  return found.length === keys.length ? keys : refuse(refusal)
}
