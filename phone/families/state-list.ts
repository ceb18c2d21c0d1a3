import { shallowReactive } from 'vue'
import type { Outcome } from '../../wire/operation'
import { thisMonth, thisYear } from '../app/periods'
import { toast } from '../platform/feedback'
import { succeeded } from './outcome'

const starts = { month: thisMonth, year: thisYear }

/**
 * One state of a kind of request: the records that the server lists in it, for a month or year where the list
 * has such a filter, and the one that is selected. It is read at once.
 */
export function stateList<Row extends { id: string }>(read: (riqi: string) => Promise<Row[]>, by?: 'month' | 'year') {
  const list = shallowReactive({
    by,
    riqi: by ? starts[by]() : '',
    /** Unknown until the server has answered */
    rows: undefined as Row[] | undefined,
    count: 0,
    /** Key of the selected row, which stays selected when the list is read again */
    sel: '',
    /** An action has changed the list on the server since it was read. */
    stale: false,

    async load() {
      list.stale = false
      const { riqi } = list
      const rows = await read(riqi)
      // Another month has been chosen meanwhile.
      if (riqi !== list.riqi) return
      list.rows = rows
      list.count = rows.length
    },

    async choosePeriod(riqi: string) {
      list.riqi = riqi
      list.sel = ''
      await list.load()
    },

    /** The selected row; without one the user is told to select it. */
    selected(): Row | undefined {
      const row = list.rows?.find(({ id }) => id === list.sel)
      if (!row) toast('请选择数据！', 2000)
      return row
    },

    /** Tells how an action on a request ended. One that the server did takes the request to the `next` list. */
    settle(request: Row, reply: Outcome, done: string, next?: { gain: () => void }) {
      if (!succeeded(reply, done)) return
      list.rows = list.rows?.filter(({ id }) => id !== request.id)
      list.sel = ''
      list.count--
      next?.gain()
    },

    /** The server has put a request into this state, which shows when the list is read next. */
    gain() {
      list.count++
      list.stale = true
    },
  })
  void list.load()
  return list
}

export type StateList<Row extends { id: string }> = ReturnType<typeof stateList<Row>>

type Read<Row> = (riqi: string) => Promise<Row[]>

/** The applicant's side of a kind of request: his requests by state and month, and the form for a new one. */
export function applicantStates<Row extends { id: string }>(
  pending: Read<Row>,
  passed: Read<Row>,
  returned: Read<Row>,
) {
  const wsp = stateList(pending, 'month')
  const sptg = stateList(passed, 'month')
  const spth = stateList(returned, 'month')
  const tabs = [
    { title: '审批中', list: wsp },
    { title: '申请通过', list: sptg },
    { title: '申请退回', list: spth },
    { title: '申请' },
  ]
  return { wsp, sptg, spth, tabs }
}
