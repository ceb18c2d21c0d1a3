import { onScopeDispose } from 'vue'

/** Runs each time the app is seen again, after the screen was dark or another app was in front. */
export function onWaking(run: () => unknown) {
  const woken = () => document.visibilityState === 'visible' && run()
  document.addEventListener('visibilitychange', woken)
  onScopeDispose(() => document.removeEventListener('visibilitychange', woken))
}
