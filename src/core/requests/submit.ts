import { hasInjectionContext, inject, ref, type Ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { pageEvents } from '@/core/events'
import { hideToast, openLoading, pageKey } from '@/runtime'
import { toast } from '@/runtime/overlays'
import { tellFailure } from './tell-failure'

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

  async function submit(...args: A): Promise<T | undefined> {
    if (busy.value) return undefined
    busy.value = true
    // A toast that the user taps through has been read, and would hide that the tap was taken.
    if (toast.value && !toast.value.mask) hideToast()
    const close = openLoading(text ?? t('solvane.app.common.layout.loading'), { page, stop })
    if (page) countOf(page).value++
    try {
      return await work(...args)
    } catch (error) {
      tellFailure(error, page)
      return undefined
    } finally {
      close()
      if (page) countOf(page).value--
      busy.value = false
      // What the work itself has led to was read after the change.
      const hasUserGoneOn = page?.visible.value === false && !page.hasLedOn
      // Of several changes on their way the last one has it read.
      if (hasUserGoneOn && !isSending(page)) pageEvents.emit(CHANGED_LATE)
    }
  }
  return { busy, submit }
}
