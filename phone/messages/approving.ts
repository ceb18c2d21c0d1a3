/*
 * Builds the two tabs of an approval desk: the first reads what waits for this user and lets him
 * pass or return a row, the second is the caller's own list, to which a passed row goes.
 */
import type { FlowEndpoint, NoticeRecord } from '../../wire/messages/flow'
import { call, read } from '../app/backend'
import { asSent } from '../app/line-breaks'
import { login } from '../app/login-state'
import { type Action, type DeskTab, returning } from '../families/desk'
import { stateList } from '../families/state-list'

/** The tabs of an approver of notices or of documents: what waits for him, and what he has `passed`. */
export function approving(
  endpoint: FlowEndpoint,
  passed: Pick<DeskTab<NoticeRecord>, 'list' | 'count'>,
): DeskTab<NoticeRecord>[] {
  // Taken once, when the desk is made, so the list and both actions send the same user.
  const yhm = login.g_yhm
  const actions: Action<NoticeRecord>[] = [
    {
      text: '通过',
      ask: '确定通过？',
      send: ({ hdbh }) => call(endpoint, 'tzsptg', { hdbh, yhm }),
      done: '通过成功',
      to: passed.list,
    },
    {
      ...returning(({ id, yj }) => call(endpoint, 'tzspth', { hdbh: id, yhm, yj }), undefined, asSent),
      done: '退回成功',
    },
  ]
  return [
    { title: '待审批', list: stateList(() => read(endpoint, 'alltzdfbcxyhmdsp', { yhm })), actions },
    { title: '审批通过', ...passed },
  ]
}
