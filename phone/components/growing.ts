import { onUnmounted, ref, type ShallowRef, watch } from 'vue'

const step = 60

/**
 * How many rows of a long list to draw: more as the element at its end comes near the screen. A list of a
 * thousand rows opens as fast as a short one.
 */
export function growing(end: Readonly<ShallowRef<Element | null>>) {
  const drawn = ref(step)
  const observer = new IntersectionObserver(([entry]) => entry.isIntersecting && (drawn.value += step), {
    rootMargin: '1000px',
  })
  watch(end, (element, before) => {
    if (before) observer.unobserve(before)
    if (element) observer.observe(element)
  })
  onUnmounted(() => observer.disconnect())
  return drawn
}
