import { computed, shallowReactive, shallowRef, watch } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'
import { read } from '../app/backend'
import { reading } from '../app/reading'
import { ipdk } from '../app/server-address'

interface Source<Row> {
  /** What is chosen at the start; nothing without it */
  held?: () => Promise<Row[]>
  /** The candidates whose names hold the keyword */
  find: (gjz: string) => Promise<Row[]>
  /** Said where there are none even without a keyword: see `Offer` */
  empty: string
  keyOf: (row: Row) => string
  textOf: (row: Row) => string
  /** A choice takes the place of the one before. */
  single?: boolean
  /** Each is chosen by a tick of its own: nobody means all of them. */
  oneByOne?: boolean
  /** What can't be taken out once it is among the chosen */
  stays?: (row: Row) => boolean
}

/**
 * What is chosen out of a long, searched list. It keeps the records themselves, in the order in which they were
 * chosen: no search and no failed reading loses one, nor does one that is no longer a candidate drop out.
 */
export function choice<Row>(source: Source<Row>) {
  const { held: readHeld, find, empty, keyOf, textOf, single = false, oneByOne = single, stays = () => false } = source
  const state = shallowReactive({ gjz: '', chosen: [] as Row[] })
  const held = reading(readHeld ?? (async () => [] as Row[]))
  const searched = shallowRef('')
  const found = reading(() => find((searched.value = state.gjz)))
  const isReady = shallowRef(false)
  watch(
    () => held.value,
    (rows) => {
      isReady.value = !!rows
      state.chosen = rows ?? []
    },
    { flush: 'sync' },
  )
  const chosenKeys = computed(() => new Set(state.chosen.map(keyOf)))
  const has = (row: Row) => chosenKeys.value.has(keyOf(row))

  /** Chooses the rows, or takes them out. */
  function set(rows: Row[], chosen: boolean) {
    if (!isReady.value) return
    const keys = new Set(rows.map(keyOf))
    if (!chosen) state.chosen = state.chosen.filter((row) => stays(row) || !keys.has(keyOf(row)))
    else state.chosen = single ? rows : [...state.chosen, ...rows.filter((row) => !has(row))]
  }

  return Object.assign(state, {
    held,
    found,
    keyOf,
    textOf,
    single,
    oneByOne,
    stays,
    has,
    set,
    /** Why nothing was found */
    empty: () => (searched.value.trim() ? `没有找到“${searched.value.trim()}”` : empty),
    /** What was chosen at the start is known. Only then may the choice be saved. */
    ready: () => isReady.value,
    /** The keys of the chosen, joined by "," */
    keys: () => state.chosen.map(keyOf).join(','),
  })
}

export type Choice<Row> = ReturnType<typeof choice<Row>>

export type Person = ApproverOption & { bmmc?: string }

/** Whom a choice offers */
export type Among = Pick<Source<Person>, 'find' | 'empty'>

export const everybody: Among = {
  find: (gjz) => read('xt/ygglx', 'allygcxuniorderxm', { ipdk: ipdk(), gjz }),
  empty: '没有可选的员工',
}

/** A choice of people, by default among all present employees. */
export function staffChoice(source: Pick<Source<Person>, 'held' | 'single'> & (Among | { find?: never }) = {}) {
  return choice<Person>({
    keyOf: ({ yhm }) => yhm,
    textOf: ({ xm, bmmc }) => (bmmc ? `${xm}--${bmmc}` : xm),
    ...source,
    ...(source.find ? source : everybody),
  })
}
