import { shallowReactive } from 'vue'
import { thisMonth, thisYear } from '../app/periods'
import { message, toast } from '../platform/feedback'

const starts = { month: thisMonth, year: thisYear }

/**
 * One state of a kind of request: the records that the server lists in it, for a month or year where the list
 * has such a filter, and the one that is selected.
 */
export function stateList<Row extends { id: string }>(read: (riqi: string) => Promise<Row[]>, by?: 'month' | 'year') {
  const list = shallowReactive({
    by,
    riqi: by ? starts[by]() : '',
    rows: [] as Row[],
    count: 0,
    /** Position of the selected row, -1 for none */
    sel: -1,
    /** An action has changed the list on the server since it was read. */
    stale: false,

    async load() {
      list.stale = false
      const rows = await read(list.riqi)
      const selected = list.rows[list.sel]?.id
      list.rows = rows
      list.count = rows.length
      list.sel = rows.findIndex((row) => row.id === selected)
    },

    async choosePeriod(riqi: string) {
      list.riqi = riqi
      list.sel = -1
      await list.load()
    },

    /** The selected row; without one the user is told to select it. */
    selected(): Row | undefined {
      const row = list.rows[list.sel]
      if (!row) toast('请选择数据！', 2000)
      return row
    },

    /** The server has taken the record out of this state. */
    lose({ id }: Row) {
      list.rows = list.rows.filter((row) => row.id !== id)
      list.sel = -1
      list.count--
    },

    /** The server has put a record into this state, which shows when the list is read next. */
    gain() {
      list.count++
      list.stale = true
    },
  })
  return list
}

export type StateList<Row extends { id: string }> = ReturnType<typeof stateList<Row>>

type Read<Row> = (riqi: string) => Promise<Row[]>

/** The applicant's side of a kind of request: his requests by state and month, and the form for a new one. */
export function applicantStates<Row extends { id: string }>(pending: Read<Row>, passed: Read<Row>, returned: Read<Row>) {
  const wsp = stateList(pending, 'month')
  const sptg = stateList(passed, 'month')
  const spth = stateList(returned, 'month')
  for (const list of [wsp, sptg, spth]) void list.load()
  const tabs = [
    { title: '审批中', list: wsp },
    { title: '申请通过', list: sptg },
    { title: '申请退回', list: spth },
    { title: '申请' },
  ]
  return { wsp, sptg, spth, tabs }
}

/** Tells how an action ended; true when the server did it. */
export function succeeded(reply: string, done: string): boolean {
  message(reply === 'sb' ? '操作失败' : done)
  return reply !== 'sb'
}
