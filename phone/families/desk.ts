import type { ApproverOption } from '../../wire/admin/staff'
import { login } from '../app/login-state'
import type { SwipeButton } from '../components/RowList.vue'
import { confirm, toast } from '../platform/feedback'
import { type Refusals, succeeded } from './outcome'
import type { StateList } from './state-list'

/** A tab of a desk: a state with its list, or without one the form. */
export interface DeskTab<Row extends { id: string }> {
  /** The empty text for a list that stands alone and needs no name */
  title: string
  list?: StateList<Row>
  /** What stands beside the title, where that is not the number of the list's rows */
  count?: () => number | string
  /** The title and the lines of its rows, where they differ from those of the other tabs */
  rowTitle?: (row: Row) => string
  note?: (row: Row) => string
  actions?: Action<Row>[]
  /** Behind each row */
  buttons?: SwipeButton<Row>[]
}

/** A button at the foot of a list: selected row, question, request, and the row moves on. */
export interface Action<Row extends { id: string }> {
  text: string
  look?: 'primary' | 'warning' | 'danger'
  /** What rules the action out for a row, in the words that the user is told */
  unless?: (row: Row) => string | false | undefined
  /** Asked first */
  ask?: string
  /** Ends with the server's reply; with nothing where there is none, or the user thinks better of it. */
  send: (row: Row, dialogs: Dialogs) => Promise<string | undefined> | void
  /** Told when the server has done it */
  done?: string
  refusals?: Refusals
  /** The list in which the row stands then. Where that is its own, it is read again and the row stays selected. */
  to?: StateList<Row> | ((row: Row) => StateList<Row>)
}

export interface PersonQuestion {
  /** What the person is to be: 审批人, 出纳人 */
  role: string
  /** Of the dialog, where it is about more than whom to choose */
  title?: string
  people: () => Promise<ApproverOption[]>
  /** Said where there is nobody: see `Offer` */
  empty: string
  /** Who is not offered: the applicant, where he would decide on his own record */
  except?: string
  /** Label of a note that goes to the person, and what is said when it is missing, if it may not be */
  note?: { label: string; missing?: string }
}

/** What an action can ask before it sends. The dialog stays until `send` is answered. */
export interface Dialogs {
  /** The advice travels on one line, unless `encode` says how else: `asSent` keeps its line breaks. */
  advice(send: (yj: string) => Promise<string>, encode?: (text: string) => string): Promise<string | undefined>
  person(question: PersonQuestion, send: (yhm: string, note: string) => Promise<string>): Promise<string | undefined>
}

/** The action of every approver that sends a record back with his advice. */
export function returning<Row extends { id: string }>(
  send: (fields: { id: string; yj: string; dlyhm: string }) => Promise<string>,
  to?: StateList<Row>,
  encode?: (text: string) => string,
): Action<Row> {
  return {
    text: '退回',
    look: 'warning',
    send: ({ id }, { advice }) => advice((yj) => send({ id, yj, dlyhm: login.g_jmyhm }), encode),
    done: '审批退回成功',
    to,
  }
}

/** Takes an action on the selected row of a list. */
export async function act<Row extends { id: string }>(from: StateList<Row>, action: Action<Row>, dialogs: Dialogs) {
  const { unless, ask, send, done = '操作成功', refusals } = action
  const row = from.selected()
  if (!row) return
  const obstacle = unless?.(row)
  if (obstacle) return toast(obstacle, 3000)
  if (ask && !(await confirm(ask))) return
  const reply = await send(row, dialogs)
  if (!reply) return
  const to = typeof action.to === 'function' ? action.to(row) : action.to
  if (succeeded(reply, done, { ygx: '内容已修改，请核对后重新审批', ...refusals }) && to !== from) {
    from.lose(row)
    to?.gain()
  } else {
    // A refused record too may have moved on, by somebody else.
    await Promise.all([from.load(), to !== from && to?.load()])
  }
}
