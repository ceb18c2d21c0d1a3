import type { PurchaseRequest } from '../../wire/requests/purchases'

/**
 * A purchase's remark, and below it the line from applicant to approver, purchaser and applicant. A mark says of the
 * person behind it: "->>" it lies with him, "->" it has passed him, "-" it has yet to reach him, "<-" he returned it.
 */
const noteWith =
  (first: string, second: string, third: string) =>
  ({ bz, sqrxm, sprxm, qdrxm }: PurchaseRequest) =>
    [bz, sqrxm + first + sprxm + second + qdrxm + third + sqrxm].filter(Boolean).join('\n')

export const notes = {
  approval: noteWith('->>', '-', '-'),
  returned: noteWith('<-', '-', '-'),
  passed: noteWith('->', '-', '-'),
  buying: noteWith('->', '->>', '-'),
  bought: noteWith('->', '->', '->>'),
  signed: noteWith('->', '->', '->'),
}
