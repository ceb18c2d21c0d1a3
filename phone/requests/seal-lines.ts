import type { SealUseRequest } from '../../wire/requests/seals'

/**
 * The lines below a request's title: which seal and how it is used, then applicant, approver and keeper with these
 * marks between them. "->>" points to who has the request, "->" is a step taken, "-" one to come, "<<-" a return.
 */
export const sealLines =
  (toApprover: '->>' | '->' | '<<-', toKeeper: '-' | '->>' | '->') =>
  ({ yzlbmc, syxs, sqrxm, sprxm, qdrxm }: SealUseRequest) =>
    `${yzlbmc}-${syxs}\n${sqrxm}${toApprover}${sprxm}${toKeeper}${qdrxm}`
