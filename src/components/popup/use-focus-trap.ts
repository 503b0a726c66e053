/*
 * Moves the focus into a popup when it opens and returns it when the popup closes. The handler
 * that comes back keeps Tab inside, and the caller has to attach it to the key events of the box.
 */
import { onBeforeUnmount, watch, type Ref } from 'vue'

const focusable =
  'a[href], button:not(:disabled), input:not(:disabled), select, textarea, video[controls], [tabindex]:not([tabindex="-1"])'

/** Keeps the keyboard's focus inside an open popup and hands it back when the popup closes. */
export function useFocusTrap(open: Ref<boolean>, box: Ref<HTMLElement | undefined>) {
  let before: Element | null = null

  const giveBack = () => {
    const within = !document.activeElement || document.activeElement === document.body
    const inBox = box.value?.contains(document.activeElement)
    // A user who has moved on to another field keeps it.
    if ((within || inBox) && before instanceof HTMLElement) before.focus({ preventScroll: true })
    before = null
  }

  // Runs after rendering, when the box exists and can take the focus.
  watch(
    open,
    (isOpen) => {
      if (!isOpen) return giveBack()
      before = document.activeElement
      if (!box.value?.contains(before)) box.value?.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )
  // The watcher no longer runs for a popup removed while open.
  onBeforeUnmount(() => open.value && giveBack())

  return (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || !box.value) return
    const stops = [...box.value.querySelectorAll<HTMLElement>(focusable)].filter(
      (element) => element.getClientRects().length > 0,
    )
    const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
    const at = document.activeElement
    // Between the inner stops the browser moves the focus itself; only the edges wrap round.
    // Without any stop the focus stays put.
    if (at !== from && at !== box.value && stops.length) return
    if (at === box.value && !event.shiftKey && stops.length) return
    event.preventDefault()
    to?.focus()
  }
}
