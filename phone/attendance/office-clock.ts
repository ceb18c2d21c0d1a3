import { computed, onScopeDispose, reactive, ref } from 'vue'
import { read } from '../app/backend'

/** Day and time in the office: "2026-03-09 07:58:12". The phone's own may be wrong, or that of another time zone. */
const officeNow = () => read('rs/kqqdx', 'gettime', { rq: '1' })

export const officeDay = async () => (await officeNow()).slice(0, 10)

/**
 * The office's clock, empty until it is set. It reckons how far the phone's is off, and counts no ticks: those of a
 * dark phone are slow or don't come at all.
 */
export function officeClock() {
  let ahead: number | undefined
  const now = ref('')

  // As if the office stood in Greenwich, so that no time zone comes in between.
  function tick() {
    if (ahead !== undefined) now.value = new Date(Date.now() + ahead).toISOString()
  }

  async function set() {
    ahead = Date.parse(`${(await officeNow()).replace(' ', 'T')}Z`) - Date.now()
    tick()
  }

  const ticking = setInterval(tick, 250)
  onScopeDispose(() => clearInterval(ticking))
  return reactive({ day: computed(() => now.value.slice(0, 10)), time: computed(() => now.value.slice(11, 19)), set })
}
