import { message } from '../platform/feedback'

/** What the user is told for each code with which the server refuses: `{ cm: '名称已存在' }`. */
export type Refusals = Partial<Record<string, string>>

/** What the server's shared parts answer, whichever screen asks */
const everywhere: Refusals = {
  gd: '您未办结或近30天内建立的此类记录过多，请先处理后再试',
  bz: '不能对本人进行此操作，请联系其他管理员',
  gl: '该员工是系统管理员，此操作须由系统管理员进行',
  zj: '您本人建立的账号，须由其他管理员授予审批或管理权限',
}

/**
 * Tells how an action ended; true when the server did it, which it says by "cg" and perhaps a new key, or by a new
 * key or count alone.
 */
export function succeeded(reply: string, done: string, refusals: Refusals = {}): boolean {
  const isDone = /^(cg|\d+$)/.test(reply)
  message(isDone ? done : (refusals[reply] ?? everywhere[reply] ?? '操作失败'))
  return isDone
}
