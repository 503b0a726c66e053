import '@vant/touch-emulator'

/** A computer's mouse as the finger on the phone: it drags and swipes, and its wheel turns the wheels of pickers. */
const FINGER = 10
/** How far the wheel scrolls to the next row, in px. */
const ROW = 40

let pressed = { x: 0, y: 0 }
addEventListener('mousedown', ({ clientX: x, clientY: y }) => void (pressed = { x, y }), true)

/** A finger that moved has not tapped. */
addEventListener(
  'click',
  (event) => {
    const byMouse = event.detail > 0
    if (!byMouse || Math.hypot(event.clientX - pressed.x, event.clientY - pressed.y) <= FINGER) return
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)

const isField = (target: EventTarget | null) =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement

// Neither does it drag pictures away or mark texts, but in a field.
addEventListener('dragstart', (event) => event.preventDefault())
addEventListener('selectstart', (event) => {
  if (!isField(event.target)) event.preventDefault()
})

interface Scrolling {
  side: 'scrollLeft' | 'scrollTop'
  element: Element
  /** Where it would stand with the pointer at 0. */
  from: number
}

/** As a finger does: the first move tells which way. */
function scrollingFrom(start: Element, isAcross: boolean): Scrolling | undefined {
  for (let element: Element | null = start; element; element = element.parentElement) {
    const { touchAction, overflowX, overflowY } = getComputedStyle(element)
    if (touchAction === 'none') return undefined
    const room = isAcross
      ? element.scrollWidth - element.clientWidth
      : element.scrollHeight - element.clientHeight
    if (room <= 0 || !/auto|scroll/.test(isAcross ? overflowX : overflowY)) continue
    const side = isAcross ? 'scrollLeft' : 'scrollTop'
    return { side, element, from: element[side] + (isAcross ? pressed.x : pressed.y) }
  }
  return undefined
}

/** Null: this drag scrolls nothing. */
let scrolling: Scrolling | null | undefined
addEventListener('touchstart', () => void (scrolling = undefined))
addEventListener('touchmove', ({ target, touches: [finger], defaultPrevented }) => {
  // A widget has taken it.
  if (defaultPrevented || isField(target)) scrolling = null
  if (scrolling === null || !finger) return
  const [x, y] = [Math.abs(finger.clientX - pressed.x), Math.abs(finger.clientY - pressed.y)]
  if (!scrolling && Math.max(x, y) < FINGER) return
  scrolling ??= scrollingFrom(target as Element, x > y) ?? null
  if (!scrolling) return
  const { side, element, from } = scrolling
  element[side] = from - (side === 'scrollLeft' ? finger.clientX : finger.clientY)
})

// A phone's bars take no room.
const style = document.createElement('style')
style.textContent = '* { scrollbar-width: none }'
document.head.append(style)

let turned = 0
addEventListener(
  'wheel',
  (event) => {
    const wheel = (event.target as Element).closest?.('.van-picker-column')
    if (!wheel) return
    event.preventDefault()
    turned += event.deltaY
    if (Math.abs(turned) < ROW) return
    const row = wheel.querySelector('.van-picker-column__item--selected')
    const next = turned > 0 ? row?.nextElementSibling : row?.previousElementSibling
    turned = 0
    if (next instanceof HTMLElement) next.click()
  },
  { passive: false },
)
