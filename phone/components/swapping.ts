import { type Ref, ref } from 'vue'

const columns = 4
/** How long a finger rests on an entry to lift it, and how far it may stray meanwhile */
const patience = 250
const slack = 8

interface Carried {
  from: number
  /** The place under the finger */
  to: number
  /** How far the finger has carried the entry */
  x: number
  y: number
}

/**
 * Lets the entries of a grid of square tiles change places: a long press lifts one, and it changes places
 * with the one that it is dropped on. A shorter touch stays a tap, and a moving finger scrolls.
 */
export function useSwapping(list: Ref<unknown[]>) {
  const carried = ref<Carried>()
  let pressed = { x: 0, y: 0 }
  let lifting: ReturnType<typeof setTimeout> | undefined
  let placeUnder: (x: number, y: number) => number
  let moved = false

  function start(event: PointerEvent, place: number) {
    moved = false
    if (!event.isPrimary) return
    const tile = event.currentTarget as HTMLElement
    pressed = { x: event.clientX, y: event.clientY }
    lifting = setTimeout(() => {
      placeUnder = gridOf(tile, place)
      tile.setPointerCapture(event.pointerId)
      carried.value = { from: place, to: place, x: 0, y: 0 }
    }, patience)
  }

  function move({ clientX, clientY }: PointerEvent) {
    const x = clientX - pressed.x
    const y = clientY - pressed.y
    if (Math.hypot(x, y) > slack) moved = true
    if (carried.value) Object.assign(carried.value, { x, y, to: placeUnder(clientX, clientY) })
    else if (moved) clearTimeout(lifting)
  }

  function stop() {
    clearTimeout(lifting)
    if (!carried.value) return
    const { from, to } = carried.value
    const entries = list.value
    ;[entries[from], entries[to]] = [entries[to], entries[from]]
    carried.value = undefined
  }

  /** The browser took the finger for something else: everything stays in its place. */
  function cancel() {
    clearTimeout(lifting)
    carried.value = undefined
  }

  /** Which place lies at a point. Beside the grid it is the nearest one in reading order. */
  function gridOf(tile: HTMLElement, place: number) {
    const { left, top, width: side } = tile.getBoundingClientRect()
    const x0 = left - (place % columns) * side
    const y0 = top - Math.floor(place / columns) * side
    return (x: number, y: number) => {
      const under = columns * Math.floor((y - y0) / side) + Math.floor((x - x0) / side)
      return Math.min(Math.max(under, 0), list.value.length - 1)
    }
  }

  return { carried, start, move, stop, cancel, wasTap: () => !moved }
}
