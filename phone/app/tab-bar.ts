import { reactive } from 'vue'
import type { Tab } from '../../wire/office/entries'

const none: Record<Tab, boolean> = { gr: false, yy: false, sp: false, cx: false, xt: false }

/** The tabs with a red dot: something waits there for the user. */
export const redDots = reactive({ ...none })

export function clearDots() {
  Object.assign(redDots, none)
}
