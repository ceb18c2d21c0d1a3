import { wholeNumber } from '../../wire/operation'

/** What is wrong with a place in an order, as it was typed. */
export function faultOfOrder(sx: string, missing = '请填写顺序'): string | undefined {
  if (!sx) return missing
  if (!wholeNumber.accepts(sx)) return '顺序须为整数'
}
