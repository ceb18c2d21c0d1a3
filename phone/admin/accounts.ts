// What the screens for the accounts of employees and of customers have in common.

import { isOutage, NoAnswer } from '../app/backend'
import { type Refusals, succeeded } from '../families/outcome'
import type { StateList } from '../families/state-list'
import { confirm, inform, message } from '../platform/feedback'

/** Shows the password of a reply until it has been read, or tells why there is none; true when there is one. */
function toldPassword(reply: string, refusals?: Refusals): boolean {
  if (!reply.startsWith('cg')) return succeeded(reply, '', refusals)
  void inform(`操作成功，密码为：${reply.slice(2)}`)
  return true
}

/** Waits for a new account and tells its password; true when it is made. A repeat brings what a lost answer held. */
export async function added(adding: Promise<string>, refusals: Refusals): Promise<boolean> {
  try {
    return toldPassword(await adding, refusals)
  } catch (error) {
    if (error instanceof NoAnswer && isOutage(error.status)) message('未收到结果，请再点一次“确定”以取得密码')
    throw error
  }
}

export async function resetPassword(send: () => Promise<string>) {
  if (await confirm('确定恢复密码操作？')) toldPassword(await send())
}

export async function removeAccount<Row extends { id: string }>(
  list: StateList<Row>,
  row: Row,
  send: () => Promise<string>,
  refusals?: Refusals,
) {
  list.sel = row.id
  if (!(await confirm('确定操作？'))) return
  if (succeeded(await send(), '删除成功', { sy: '已使用，不能删除', sb: '删除失败', ...refusals })) list.lose(row)
  // A colleague may have done the work.
  else await list.load()
}
