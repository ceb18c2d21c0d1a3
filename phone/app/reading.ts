import { onScopeDispose, shallowReactive } from 'vue'
import { isOutage, NoAnswer, whenNetworkIsBack } from './backend'

/** Something that a screen reads from the server: on its way, there, or it could not be read. */
export interface Reading<T> {
  /** Unknown until the server has answered, and after a failure */
  readonly value: T | undefined
  readonly failed: boolean
  /** Reads again. What is there stays until the answer comes; of several answers that to the last question counts. */
  load(): Promise<void>
  /** Reads the answer to another question: what is there no longer holds. */
  loadAnew(): Promise<void>
  /** Makes a change that the server has made too. */
  change(changed: (value: T) => T): void
}

/** Any answer shows that the network is back, also one beside a read that keeps failing: that must not become a loop. */
const pauseAfter = (retries: number) => retries && Math.min(2 ** retries, 30) * 1000

/** Reads at once. What an outage kept it from reading, it reads by itself when the network is back. */
export function reading<T>(read: () => Promise<T>): Reading<T> {
  let latest: Promise<T> | undefined
  let giveUp = () => {}
  const state = shallowReactive({ value: undefined as T | undefined, failed: false, load, loadAnew, change })

  function load() {
    return ask(0)
  }

  /** `retries` tells how often in a row it has now asked by itself. */
  async function ask(retries: number) {
    giveUp()
    state.failed = false
    const question = (latest = read())
    try {
      const value = await question
      if (question === latest) state.value = value
    } catch (error) {
      if (question === latest) fail(error, retries)
      if (!(error instanceof NoAnswer) || error.status === 401) throw error
    } finally {
      if (question === latest) latest = undefined
    }
  }

  function fail(error: unknown, retries: number) {
    state.value = undefined
    state.failed = true
    if (!(error instanceof NoAnswer && isOutage(error.status))) return
    giveUp = whenNetworkIsBack(() => {
      const timer = setTimeout(() => void ask(retries + 1), pauseAfter(retries))
      giveUp = () => clearTimeout(timer)
    })
  }

  function loadAnew() {
    state.value = undefined
    return load()
  }

  function change(changed: (value: T) => T) {
    if (state.value !== undefined) state.value = changed(state.value)
    // An answer that is on its way may be older than the change.
    if (latest) void load()
  }

  onScopeDispose(() => {
    giveUp()
    latest = undefined
  }, true)
  void load()
  return state
}
