import { hasInjectionContext, inject, ref, type Ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { pageEvents } from '@/core/events'
import type { ClientResponse } from '@/core/http/client'
import { Refused } from '@/core/http/envelope'
import { takeUntold } from '@/core/http/untold'
import { fromPage } from '@/core/navigation/page-titles'
import { HttpFailure, isCancelled, PhoneError } from '@/phone'
import { hideToast, openLoading, pageKey, showToast, type PageInstance } from '@/runtime'
import { toast } from '@/runtime/overlays'

/** Handed down by what knows devices: what the user is told of a failure on site; undefined for any other. */
export const deviceFailure = { text: (_error: unknown): string | undefined => undefined }

const isUnanswered = (error: unknown): error is ClientResponse =>
  typeof error === 'object' && error !== null && 'config' in error && 'message' in error

/** No tap ends in silence, and no programming error is taken for a bad connection. */
function tell(error: unknown, page: PageInstance | undefined): void {
  const text = deviceFailure.text(error)
  if (text !== undefined) {
    if (text) showToast(fromPage(text, page))
  } else if (isUnanswered(error)) {
    // The HTTP client says nothing on pages for work on site, nor to a user who went on: he would take the change for done.
    if (!error.told && error.message !== HttpFailure.ABORT)
      showToast(fromPage(t('solvane.app.common.layout.networkError'), page))
  } else if (!isCancelled(error)) {
    if (!(error instanceof PhoneError)) reportError(error)
    showToast(fromPage(t('solvane.app.common.layout.createFailed'), page))
  }
}

/** Pages with a change on its way. */
const sending = new WeakMap<object, Ref<number>>()
function countOf(page: object): Ref<number> {
  const count = sending.get(page) ?? ref(0)
  sending.set(page, count)
  return count
}
/** Reactive. */
export const isSending = (page: object | undefined): boolean => Boolean(page && countOf(page).value)

/** Told when a change ends that its page didn't wait for: what the user sees now may be older. */
export const CHANGED_LATE = 'changed-late'
declare module '@/core/events' {
  interface PageEvents {
    [CHANGED_LATE]: []
  }
}

export interface SubmitOptions {
  stop?: () => void
  text?: string
}

/**
 * A change under its page's loading overlay; a second tap while it runs does nothing. Tells what goes wrong, also who has left
 * the page, and has the one that he is on read again. With `stop` the user can end a long wait; `text` says what he waits for.
 */
export function useSubmit<A extends unknown[], T>(
  work: (...args: A) => Promise<T>,
  { stop, text }: SubmitOptions = {},
) {
  const busy = ref(false)
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const isLeft = () => page?.visible.value === false

  /** Tells a refusal that the HTTP client left to us, or that a user who has left can't see beside its field. */
  function tellRefusal(): void {
    const { message, besideField } = takeUntold(page)
    if (message && (!besideField || isLeft())) sayRefusal(message)
  }
  /** A toast may have said it in other words; what stands after he has left is about something else. */
  function sayRefusal(message: string): void {
    const text = fromPage(message, page)
    if (!toast.value || (isLeft() && toast.value.text !== text)) showToast(text)
  }

  async function submit(...args: A): Promise<T | undefined> {
    if (busy.value) return undefined
    busy.value = true
    // A toast that the user taps through has been read, and would hide that the tap was taken, or a refusal.
    if (toast.value && !toast.value.mask) hideToast()
    const close = openLoading(text ?? t('solvane.app.common.layout.loading'), { page, stop })
    try {
      takeUntold()
      if (page) countOf(page).value++
      const result = await work(...args)
      tellRefusal()
      return result
    } catch (error) {
      if (!(error instanceof Refused)) tell(error, page)
      else if (error.isUntold) sayRefusal(error.message)
      return undefined
    } finally {
      close()
      if (page) countOf(page).value--
      busy.value = false
      if (isLeft()) pageEvents.emit(CHANGED_LATE)
    }
  }
  return { busy, submit }
}
