import { onUnmounted, ref, type ShallowRef, watch } from 'vue'

const step = 60

/**
 * How many rows of a long list to draw: more as the element at its end comes near the screen. A list of a
 * thousand rows opens as fast as a short one.
 */
export function growing(end: Readonly<ShallowRef<Element | null>>) {
  const drawn = ref(step)
  const observer = new IntersectionObserver(grow, { rootMargin: '1000px' })

  function grow(entries: IntersectionObserverEntry[]) {
    const { isIntersecting, target } = entries.at(-1)!
    if (!isIntersecting) return
    drawn.value += step
    // Observed anew: after a quick swipe the end may be near again before it was ever seen away.
    observer.unobserve(target)
    observer.observe(target)
  }

  watch(end, (element, before) => {
    if (before) observer.unobserve(before)
    if (element) observer.observe(element)
  })
  onUnmounted(() => observer.disconnect())
  return drawn
}
