import { type SQL, sql } from 'drizzle-orm'
import { supervisedUnits, unitManagers, units } from './organisation.schema'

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
