import type { ReimbursementRequest } from '../../wire/finance/claims'
import type { DeskTab } from '../families/desk'

export type Claim = ReimbursementRequest

export interface ClaimTab extends DeskTab<Claim> {
  /** The screen on which a row's items open, in place of the card */
  viewer?: 'pages/gr/cw-bxsxcx' | 'pages/yy/cw-bxsxcx'
}

export const claimTitle = ({ bxsm, bxje }: Claim) => `${bxsm}-${bxje}`

/** The people whom a claim has reached, then the stages behind them. */
export const routeNote = ({ sqrxm, spr1xm, spr2xm }: Claim, ...stages: string[]) =>
  [sqrxm, spr1xm, spr2xm, ...stages].filter(Boolean).join('->')

/** The route of an approved claim, as far as its payment has come. */
export function paymentNote(claim: Claim): string {
  if (claim.sffk === '0') return routeNote(claim, '待付款审批')
  if (claim.sfcn === '0') return routeNote(claim, '付款审批', '待付款')
  return routeNote(claim, '付款审批', '已付款', claim.sfhq === '是' ? '已回签' : '待回签')
}

/** A note with how and when the claim was paid in a line below, once it is. */
export const withPayment = (note: string, { fkfs, fkrq }: Claim) => (fkfs ? `${note}\n${fkfs}-${fkrq}` : note)

/** Why an approver's pass may be refused */
export const passRefusals = { wspr: '审批人已变更，请重新选择', wfkspr: '付款审批人已离职，请退回申请人重新提交' }
