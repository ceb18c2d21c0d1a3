import { getApprovers, setApprovers } from '../admin/approver-sets'
import { actor, asks, key, oneOf, type Outcome } from '../operation'
import type { CompanyApproverRow } from './plans'

/** A company with who writes its plans and who approves them. Where nobody does, the id is "0" and the name empty. */
export interface CompanyPlanPeople extends CompanyApproverRow {
  gsjhfzr: string
  gsjhfzrxm: string
  /** The main units of the two */
  gsjhfzrbmmc: string
  gsjhsprbmmc: string
}

/** The two roles: the column that holds each, and what it is called */
export const companyPlanRoles = {
  '1': { holder: 'gsjhfzr', yglxmc: '负责人' },
  '2': { holder: 'gsjhspr', yglxmc: '审批人' },
} as const
export type CompanyPlanRole = keyof typeof companyPlanRoles

export const companyPlanSettings = {
  /** All companies and branch companies, and one of them */
  getgsbm: asks({}).gives<CompanyPlanPeople[]>(),
  getgsfzrspr: asks({ bmid: key }).gives<CompanyPlanPeople[]>(),
  /** "zj": the caller made that account himself */
  setgsjhfzrspr: asks({ dlyhm: actor, bmid: key, lx: oneOf('1', '2'), yhmstr: key }).gives<Outcome<'zj'>>(),
}

export const groupPlanSettings = { getjtjhspr: getApprovers, setjtjhspr: setApprovers }
