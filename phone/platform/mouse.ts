// Lets a mouse do what a finger does. Only a computer loads this.

import '@vant/touch-emulator'

/** How far a mouse may stray in a click */
const slack = 8
let pressed = { x: 0, y: 0 }

addEventListener(
  'pointerdown',
  ({ pointerType, button, target, clientX, clientY }) => {
    pressed = { x: clientX, y: clientY }
    // A finger on a laptop's screen needs no stand-in, and a drag in a field selects its text.
    const isOwn = pointerType !== 'mouse' || button !== 0 || (target as Element).matches(':read-write')
    document.documentElement.toggleAttribute('data-no-touch-simulate', isOwn)
  },
  { capture: true },
)

// A swipe ends in no tap. A click that counts no press comes from the keyboard or a script.
addEventListener(
  'click',
  (event) => {
    const hasMoved = event.detail && Math.hypot(event.clientX - pressed.x, event.clientY - pressed.y) > slack
    if (hasMoved && (event.target as Element).closest('.van-swipe, .van-swipe-cell')) event.stopPropagation()
  },
  { capture: true },
)

// The browser would carry off the picture on which a swipe begins.
addEventListener('dragstart', (event) => event.preventDefault())

/** How far a mouse's wheel or a touchpad has to roll for one row of a picker's wheel */
const notch = 40
let rolled = 0

addEventListener('wheel', ({ target, deltaY }) => {
  const chosen = (target as Element).closest('.van-picker-column')?.querySelector('.van-picker-column__item--selected')
  if (!chosen || Math.abs((rolled += deltaY)) < notch) return
  const next = rolled > 0 ? chosen.nextElementSibling : chosen.previousElementSibling
  rolled = 0
  if (next instanceof HTMLElement) next.click()
})
