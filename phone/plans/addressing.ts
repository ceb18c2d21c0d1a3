import { watch } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'
import * as Column from '../../wire/office/columns'
import type { Level, PlanKind } from '../../wire/plans/kinds'
import { read } from '../app/backend'
import { login } from '../app/login-state'
import { noManagerOrSupervisor, notSet, wayTo } from '../app/offer'
import { approverChoice } from '../families/approver-choice'
import { optionChoice } from '../families/option-choice'

const noApprover: Record<Level, string> = {
  gr: noManagerOrSupervisor,
  bm: notSet('审批人', Column.supervisionSettings),
  gs: notSet('审批人', Column.companyPlanSettings),
  jt: notSet('审批人', Column.groupPlanSettings),
}

/** The department or company for which a plan is written, where its level has one. */
function unitChoice(kind: PlanKind) {
  const yhm = login.g_yhm
  if (kind.level === 'bm') {
    // Departments of different companies are called alike.
    const departments = async () =>
      (await read(kind.endpoint, 'jhbmcx', { yhm })).map(({ bmid, bmmc, bmlj }, _, all) => ({
        value: bmid,
        text: all.some((other) => other.bmid !== bmid && other.bmmc === bmmc) ? bmlj : bmmc,
      }))
    return optionChoice(departments, (option) => option, notSet('部门', Column.administrators))
  }
  if (kind.level === 'gs') {
    return optionChoice(
      () => read(kind.endpoint, 'bmsprcx', { yhm }),
      ({ bmid, bmmc }) => ({ value: bmid, text: bmmc }),
      `您不是任何公司的计划负责人，请管理员在${wayTo(Column.companyPlanSettings)}中设置`,
    )
  }
}

async function approversFor(kind: PlanKind, bmid?: string): Promise<ApproverOption[]> {
  const yhm = login.g_yhm
  if (kind.level === 'gr' || kind.level === 'jt') return read(kind.endpoint, 'bmsprcx', { yhm })
  if (!bmid) return []
  if (kind.level === 'bm') return read(kind.endpoint, 'bmsprcx', { bmid, yhm })
  const company = (await read(kind.endpoint, 'bmsprcx', { yhm })).find((company) => company.bmid === bmid)
  return company && company.gsjhspr !== '0' ? [{ yhm: company.gsjhspr, xm: company.gsjhsprxm }] : []
}

/** For which unit a plan is written and to whom it goes. The approvers are always those of the unit now chosen. */
export function addressing(kind: PlanKind) {
  const unit = unitChoice(kind)
  const approver = approverChoice(() => approversFor(kind, unit?.value), noApprover[kind.level])
  watch(() => unit?.value, approver.offered.loadAnew, { flush: 'sync' })
  return { unit, approver }
}
