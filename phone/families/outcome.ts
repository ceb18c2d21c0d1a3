import type { Outcome } from '../../wire/operation'
import { message } from '../platform/feedback'

/** Tells how an action ended; true when the server did it. */
export function succeeded(reply: Outcome, done: string): boolean {
  message(reply === 'sb' ? '操作失败' : done)
  return reply !== 'sb'
}
