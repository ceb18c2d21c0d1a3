import { asc, eq, inArray, type SQL, sql } from 'drizzle-orm'
import type { CertificateRow, StaffProfile } from '../../wire/personal/profile'
import { staffRows } from '../families/people/staff-rows'
import { certificates, staff, staffCertificates } from '../families/people/staff.schema'
import { unitsBelow } from '../families/people/units'
import { staffUnits } from '../families/people/units.schema'
import type { Database } from '../office/database'
import { users } from '../office/schema'
import { type submittedCertificates } from './schema'

/** An employee's whole record, as it is in force. */
export function profileOf(db: Database, yhm: string, ipdk?: string): StaffProfile | undefined {
  const [row] = staffRows(db, eq(users.yhm, yhm), ipdk)
  return row && { ...db.select().from(staff).where(eq(staff.yhm, yhm)).get()!, ...row }
}

/** An employee's certificates in the order of the catalogue: those in force, or those that he submitted. */
export function certificatesOf(
  db: Database,
  yhm: string,
  held: typeof staffCertificates | typeof submittedCertificates = staffCertificates,
): CertificateRow[] {
  return db
    .select({ zsid: held.zsid, yhm: held.yhm, zsmc: certificates.mc, riqi: held.riqi })
    .from(held)
    .innerJoin(certificates, eq(certificates.ggid, held.zsid))
    .where(eq(held.yhm, yhm))
    .orderBy(asc(certificates.sx), asc(certificates.ggid))
    .all()
}

/** Condition on `users`: who works in a unit of the user. Those are the units that he leads, or else his own. */
export function inUnitsOf(db: Database, yhm: string): SQL {
  const leads = db.get(sql`select 1 from ${unitsBelow(yhm)}`)
  const worksIn = db.select({ bmid: staffUnits.bmid }).from(staffUnits).where(eq(staffUnits.yhm, yhm))
  return worksWhere(db, inArray(staffUnits.bmid, leads ? unitsBelow(yhm) : worksIn))
}

/** Condition on `users`: one of the employee's units and posts meets the condition. */
export const worksWhere = (db: Database, condition: SQL) =>
  inArray(users.yhm, db.select({ yhm: staffUnits.yhm }).from(staffUnits).where(condition))
