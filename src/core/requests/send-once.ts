import type { ApiEnvelope } from '@/core/http/envelope'
import { takeUntold } from '@/core/http/untold'
import { hasInjectionContext, inject } from 'vue'
import { t } from '@/core/locale/i18n'
import { fromPage } from '@/core/navigation/page-titles'
import { outcomeOf } from '@/core/requests/outcome'
import { noAnswer } from './no-answer'
import { hideToast, pageKey, showToast } from '@/runtime'

/** Whether it happened; undefined when that can't be found out now. */
export type Look = () => Promise<boolean | undefined>

/**
 * For what must not happen twice. When an answer is lost, a look tells whether it happened; as long as nobody knows, nothing is
 * sent again. Gives nothing when it didn't happen: the user has been told why.
 */
export function onceSender() {
  let wasLost = false
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const say = (text: string) => showToast(fromPage(text, page))

  return async function send<T>(
    request: () => Promise<ApiEnvelope<T>>,
    look: Look,
  ): Promise<{ result?: T } | undefined> {
    async function looked(): Promise<boolean | undefined> {
      const found = await look().catch(noAnswer)
      // A look that is refused is nothing that the user did.
      takeUntold()
      hideToast()
      if (found) wasLost = false
      return found
    }
    const tell = () => say(t('solvane.app.common.layout.networkError'))

    // What was not there at the first look can have arrived since.
    const before = wasLost ? await looked() : false
    if (before) return {}
    if (before === undefined) return void tell()

    const outcome = await outcomeOf(request())
    if (outcome.state === 'done') {
      wasLost = false
      return { result: outcome.result }
    }
    if (outcome.state === 'refused') {
      // The first one has arrived after all, and only the second was refused.
      if (wasLost && (await looked())) return {}
      // The HTTP client tells only some refusals.
      if (outcome.message) say(outcome.message)
      return undefined
    }
    wasLost = true
    // The HTTP client has told of a failure, and it may be none.
    hideToast()
    return (await looked()) ? {} : void tell()
  }
}
