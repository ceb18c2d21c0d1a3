// For which units an author writes plans, and to whom he may send them. The office takes only what it offers.

import { and, eq, inArray, sql } from 'drizzle-orm'
import type { ApproverOption } from '../../wire/admin/staff'
import type { UnitRef } from '../../wire/admin/units'
import type { Level } from '../../wire/plans/kinds'
import type { CompanyApproverRow } from '../../wire/plans/plans'
import { leadersFor, managersOrSupervisorsOf, superiorsOf } from '../families/people/approvers'
import { unitManagers } from '../families/people/approvers.schema'
import { unitRefs } from '../families/people/units'
import { staffUnits, units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import { companies } from './settings'

/** The departments that he manages; when there are none, those in which he works. */
export function departmentsOf(db: Database, yhm: string): UnitRef[] {
  const isDepartment = inArray(units.bmlx, ['公司下部门', '分公司下部门'])
  const by = (tie: typeof unitManagers | typeof staffUnits) =>
    unitRefs(db, and(isDepartment, sql`${units.bmid} in (select ${tie.bmid} from ${tie} where ${eq(tie.yhm, yhm)})`))
  const managed = by(unitManagers)
  return managed.length ? managed : by(staffUnits)
}

/** The companies for whose plans he answers. One that has made him their approver too has none for him. */
export function companiesOf(db: Database, yhm: string): CompanyApproverRow[] {
  return companies(db, eq(units.gsjhfzr, yhm)).map(({ bmid, bmmc, gsjhspr, gsjhsprxm }) =>
    gsjhspr === yhm ? { bmid, bmmc, gsjhspr: '0', gsjhsprxm: '' } : { bmid, bmmc, gsjhspr, gsjhsprxm },
  )
}

/** Whom an author may ask to approve a plan of each level. Nothing for a unit for which he doesn't write. */
export const approversFor = {
  gr: managersOrSupervisorsOf,
  bm: (db, yhm, bmid) =>
    departmentsOf(db, yhm).some((unit) => unit.bmid === bmid) ? superiorsOf(db, bmid!, yhm) : undefined,
  gs(db, yhm, bmid) {
    const company = companiesOf(db, yhm).find((unit) => unit.bmid === bmid)
    return company && (company.gsjhspr === '0' ? [] : [{ yhm: company.gsjhspr, xm: company.gsjhsprxm }])
  },
  jt: (db, yhm) => leadersFor(db, yhm, 'jtjh'),
} satisfies Record<Level, (db: Database, yhm: string, bmid?: string) => ApproverOption[] | undefined>
