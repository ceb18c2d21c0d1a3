import type { Braked } from '../office/account'
import { actor, asks, type Outcome, text } from '../operation'

/** What is wrong with a new password. One of blanks alone is none: the sign-in wouldn't take it. */
export function faultOfPassword(xmm: string): string | undefined {
  if (!xmm.trim()) return '请填写新密码'
  if (xmm.length < 6) return '密码至少为6位'
}

/** "ycw" when the old password `ymm` is wrong */
const change = asks({ yhm: actor, ymm: text, xmm: text }).gives<Outcome<'ycw' | Braked>>()

/** An employee or a customer changes his own password: a part of the operations on the sign-in. */
export const passwordChange = { xgmm: change, xgmmkh: change }
