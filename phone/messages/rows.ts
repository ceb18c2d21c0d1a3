import type { FlowEndpoint, NoticeRecord, ReaderRow } from '../../wire/messages/flow'
import { monthOf } from '../../wire/requests/request'
import { read } from '../app/backend'
import { login } from '../app/login-state'
import type { Action } from '../families/desk'
import type { StateList } from '../families/state-list'
import { openPage } from '../pages'

export const titleOf = ({ nrlx, hdzt }: NoticeRecord) => `【${nrlx}】${hdzt}`
export const noteOf = ({ fqrxm, fqrq, fbrqxs }: NoticeRecord) => `${fqrxm}-${fbrqxs || fqrq}`
export const readerNoteOf = (row: ReaderRow) => `${row.ckrq ? '已读' : '未读'}-${noteOf(row)}`
export const isUnread = ({ ckrq }: ReaderRow) => !ckrq

/** A record's pictures, for a link or a viewer */
export const picturesOf = ({ fqrq, fjstr }: NoticeRecord, mlstr: 'tzfj' | 'gwfj') => ({
  mlstr,
  yhm: monthOf(fqrq),
  fj: fjstr,
})

export const viewLogAction = (endpoint: FlowEndpoint): Action<NoticeRecord> => ({
  text: '查看情况',
  send: ({ hdbh }) => openPage(endpoint === 'xx/tzx' ? 'pages/yy/tz-tzglckcx' : 'pages/yy/gw-gwglckcx', { hdbh }),
})

/** Tells the office that the reader has opened a row of his list, and marks the row once the office knows. */
export async function markRead(endpoint: FlowEndpoint, list: StateList<ReaderRow>, { hdbh }: ReaderRow) {
  const reply = await read(endpoint, 'yhmcktz', { hdbh, yhm: login.g_yhm })
  // He is its reader no longer.
  if (reply === 'sb') return list.load()
  list.rows.change((rows) => rows.map((row) => (row.hdbh === hdbh ? { ...row, ckrq: row.ckrq || reply } : row)))
}
