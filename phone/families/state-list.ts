import { shallowReactive, watch } from 'vue'
import { doubts } from '../app/backend'
import { thisMonth, thisYear, today } from '../app/periods'
import { reading } from '../app/reading'
import { toast } from '../platform/feedback'

const starts = { day: today, month: thisMonth, year: thisYear }

/**
 * One state of a kind of record: the records that the server lists in it, for a period where the list has such a
 * filter, and the one that is selected. It is read at once.
 */
export function stateList<Row extends { id: string }>(read: Read<Row>, by?: keyof typeof starts) {
  const state = shallowReactive({
    riqi: by ? starts[by]() : '',
    /** Key of the selected row, which stays selected when the list is read again */
    sel: '',
    /** How many records an action has put into this state since the list was read */
    gained: 0,
  })
  const rows = reading(async () => {
    const { gained } = state
    const answer = await read(state.riqi)
    state.gained = Math.max(0, state.gained - gained)
    return answer
  })

  const doubtsBefore = doubts.value
  watch(doubts, rows.load)

  const list = Object.assign(state, {
    by,
    rows,
    load: rows.load,
    count: () => (rows.value ? rows.value.length + state.gained : 0),
    current: (): Row | undefined => rows.value?.find(({ id }) => id === state.sel),

    async choosePeriod(riqi: string) {
      Object.assign(state, { riqi, sel: '' })
      await rows.loadAnew()
    },

    /** The selected row; without one the user is told to select it. */
    selected(missing = '请选择数据！'): Row | undefined {
      const row = list.current()
      if (!row) toast(missing, 2000)
      return row
    },

    /** The server has taken a record out of this state. */
    lose({ id }: { id: string }) {
      rows.change((all) => all.filter((row) => row.id !== id))
      state.sel = ''
    },

    /** The server has put a record into this state, which shows when the list is read next. */
    gain() {
      state.gained++
      // After a lost answer this may be a repeat, whose record the list holds already.
      if (doubts.value > doubtsBefore) void rows.load()
    },
  })
  return list
}

export type StateList<Row extends { id: string }> = ReturnType<typeof stateList<Row>>

export type Read<Row> = (riqi: string) => Promise<Row[]>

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
