/*
 * Turns touches and taps on a scrolling element into a zoom between 1 and 5, returned as a ref.
 * Two fingers scale from the zoom and distance they began with; two taps within 300 ms go to 2.5,
 * or back to 1 when zoomed. Both pass through `zoomTo`, which also scrolls. The element must exist
 * on mount.
 */
import { nextTick, onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

const MOST = 5
const DOUBLE_TAP = 300

/** How close the user has brought what scrolls in an element, by two fingers or two taps. */
export function usePinch(element: Readonly<Ref<HTMLElement | null>>): Readonly<Ref<number>> {
  const zoom = ref(1)

  /** The place below the fingers stays there. */
  function zoomTo(value: number, x: number, y: number): void {
    const box = element.value!
    const next = Math.min(MOST, Math.max(1, value))
    const growth = next / zoom.value
    // Scrolled 100 with the fingers at 50, a growth of 2 gives (100 + 50) * 2 - 50 = 250.
    const left = (box.scrollLeft + x) * growth - x
    const top = (box.scrollTop + y) * growth - y
    zoom.value = next
    // Scrolled only once the content has its new size, or the browser would clamp the target to
    // the old one.
    void nextTick(() => box.scrollTo(left, top))
  }

  let start: { distance: number; zoom: number } | undefined
  function fingers({ touches }: TouchEvent) {
    const [one, other] = [touches[0]!, touches[1]!]
    const { left, top } = element.value!.getBoundingClientRect()
    return {
      distance: Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY),
      x: (one.clientX + other.clientX) / 2 - left,
      y: (one.clientY + other.clientY) / 2 - top,
    }
  }
  function touched(event: TouchEvent): void {
    // Runs on touchend too, where `touches` holds the fingers still down, so lifting one of two
    // ends the pinch.
    start = event.touches.length === 2 ? { distance: fingers(event).distance, zoom: zoom.value } : undefined
  }
  function moved(event: TouchEvent): void {
    if (!start || event.touches.length !== 2) return
    event.preventDefault()
    const { distance, x, y } = fingers(event)
    zoomTo((start.zoom * distance) / start.distance, x, y)
  }

  let lastTap = 0
  function tapped({ timeStamp, clientX, clientY }: MouseEvent): void {
    const isSecond = timeStamp - lastTap < DOUBLE_TAP
    // Zero after a pair, so a third quick tap begins a new one.
    lastTap = isSecond ? 0 : timeStamp
    if (!isSecond) return
    const { left, top } = element.value!.getBoundingClientRect()
    zoomTo(zoom.value > 1 ? 1 : 2.5, clientX - left, clientY - top)
  }

  const events = new AbortController()
  onMounted(() => {
    const box = element.value!
    const { signal } = events
    box.addEventListener('touchstart', touched, { passive: true, signal })
    // Not passive, or preventDefault would have no effect and the page would scroll along.
    box.addEventListener('touchmove', moved, { passive: false, signal })
    box.addEventListener('touchend', touched, { passive: true, signal })
    box.addEventListener('click', tapped, { signal })
  })
  onBeforeUnmount(() => events.abort())
  return zoom
}
