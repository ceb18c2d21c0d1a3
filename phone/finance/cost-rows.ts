import { accountLine, type CostRecord, type CostSummary } from '../../wire/finance/costs'
import { login } from '../app/login-state'
import { openPage } from '../pages'

/** With the month, since a list holds also what waits or moved in another month than its own. */
export const costTitle = ({ years, months, mc }: CostSummary) => `${years}-${months}-${mc}`
export const headAndAccount = (record: CostRecord) => `${record.fzrxm}\n${accountLine(record, '\n')}`

/** The fields with which the user acts on a record */
export const actingOn = ({ ggid }: { ggid: string }) => ({ ggid, dlyhm: login.g_jmyhm })

/** Why a record can't go on to the next of its branch company's people */
export const cannotGoOn = {
  bg: '收款账户已变更，请核对后重新审批',
  lz: '分公司的负责人、付款审批人或付款人已离职，请先在公司设置中更换',
}

/** Why somebody can't be one of a branch company's people */
export const cannotBeAppointed = {
  lz: '所选人员已离职，请重新选择',
  fzr: '不能任命本人为负责人；负责人也不能自己修改账户，请由其他管理员设置',
  br: '负责人和付款审批人不能是录入人，也不能审批自己提交的成本',
}

export function showDocuments({ ggid, riqi, fjcount }: CostSummary) {
  if (fjcount) openPage(fjcount > 1 ? 'pages/yy/imageShowduo' : 'pages/yy/imageShowone', { ggid, riqi })
}
