import { message } from '../platform/feedback'

/** What the user is told for each code with which the server refuses: `{ cm: '名称已存在' }`. */
export type Refusals = Partial<Record<string, string>>

/**
 * Tells how an action ended; true when the server did it, which it says by "cg" and perhaps a new key, or by a new
 * key or count alone.
 */
export function succeeded(reply: string, done: string, refusals: Refusals = {}): boolean {
  const isDone = /^(cg|\d+$)/.test(reply)
  message(isDone ? done : (refusals[reply] ?? '操作失败'))
  return isDone
}
