import { reactive } from 'vue'
import type { Tab } from '../../wire/office/entries'

/** The tab bar: hidden for customers, with a red dot on each tab where something waits. */
export const tabBar = reactive({
  shown: true,
  dots: { gr: false, yy: false, sp: false, cx: false, xt: false } as Record<Tab, boolean>,
})

export function clearDots() {
  for (const tab of Object.keys(tabBar.dots) as Tab[]) tabBar.dots[tab] = false
}
