/*
 * Reads and sets who holds the two plan roles kept in each company's row of units, and serves the
 * approvers of group plans through a shared approver set. Both reads and the write go through
 * companies, so a new holder is checked against the same people that the lists show.
 */
import { and, eq, inArray, type SQL } from 'drizzle-orm'
import * as Column from '../../wire/office/columns'
import {
  type CompanyPlanPeople,
  companyPlanRoles,
  type companyPlanSettings,
  type groupPlanSettings,
} from '../../wire/plans/settings'
import { approverSet } from '../families/people/approver-sets'
import { notOfHisMaking } from '../families/people/own-power'
import { amongKeys, presentStaff } from '../families/people/staff-keys'
import { staffOptions } from '../families/people/staff-rows'
import { unitRefs } from '../families/people/units'
import { units } from '../families/people/units.schema'
import type { Database } from '../office/database'
import type { Answered } from '../office/operations'
import { refuse } from '../office/refusals'
import { users } from '../office/schema'

const isCompany = inArray(units.bmlx, ['集团下公司', '公司下分公司'])
const nobody = { yhm: '0', xm: '', bmmc: '' }

/** Companies in the order of the tree, under a condition on `units`. Who has left holds no role in their plans. */
export function companies(db: Database, condition?: SQL): CompanyPlanPeople[] {
  const wanted = and(isCompany, condition)
  const found = db.select().from(units).where(wanted).all()
  // An unset role becomes an empty array, which flat removes: null and '7' give ['7'], so only
  // real keys are looked up.
  const appointed = found.flatMap(({ gsjhfzr, gsjhspr }) => [gsjhfzr ?? [], gsjhspr ?? []].flat())
  const people = staffOptions(db, amongKeys(users.yhm, appointed))
  // unitRefs supplies the order and found the role columns. Both use the condition `wanted`, so
  // the find below has a row for each bmid.
  return unitRefs(db, wanted).map(({ bmid, bmmc }) => {
    const { gsjhfzr, gsjhspr } = found.find((company) => company.bmid === bmid)!
    const [fzr, spr] = [gsjhfzr, gsjhspr].map((holder) => people.find(({ yhm }) => yhm === holder) ?? nobody)
    return {
      bmid,
      bmmc,
      gsjhfzr: fzr.yhm,
      gsjhfzrxm: fzr.xm,
      gsjhfzrbmmc: fzr.bmmc,
      gsjhspr: spr.yhm,
      gsjhsprxm: spr.xm,
      gsjhsprbmmc: spr.bmmc,
    }
  })
}

const may = { column: Column.companyPlanSettings }

export const companyPlanAnswers: Answered<typeof companyPlanSettings> = {
  getgsbm: { may, read: (_, { db }) => companies(db) },
  getgsfzrspr: { may, read: ({ bmid }, { db }) => companies(db, eq(units.bmid, bmid)) },
  setgsjhfzrspr: {
    may,
    log: '设置公司计划权限',
    write({ bmid, lx, yhmstr }, call) {
      const { db } = call
      const { holder } = companyPlanRoles[lx]
      const company = companies(db, eq(units.bmid, bmid))[0] ?? refuse()
      // `holder` names both the field read here and the column set below. The check precedes the
      // update, so a refusal leaves the role as it was. A holder who has left arrives here as '0'.
      notOfHisMaking(call, presentStaff(db, yhmstr), [{ yhm: company[holder] }])
      db.update(units)
        .set({ [holder]: yhmstr })
        .where(eq(units.bmid, bmid))
        .run()
      return 'cg'
    },
  },
}

const approvers = approverSet('jtjh', Column.groupPlanSettings, '集团计划审批人')

export const groupPlanAnswers: Answered<typeof groupPlanSettings> = {
  getjtjhspr: approvers.get,
  setjtjhspr: approvers.set,
}
