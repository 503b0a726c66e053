import { isEqual } from 'es-toolkit'
import { hasInjectionContext, inject } from 'vue'
import type { ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isOfOther, tellOf } from '@/core/navigation/page-subject'
import { pageKey } from '@/runtime'
import { silenceClient } from './who-tells'
import { outcomeOf } from './outcome'

/** Whether it happened; undefined when that can't be found out now, as when it fails. */
export type Look = () => Promise<boolean | undefined>

/**
 * For what must not happen twice. When an answer is lost, a look tells whether it happened; as long as nobody knows, nothing is
 * sent again. Gives nothing when it didn't happen: the user has been told why. `show` is for a page that has a place for some
 * refusals, and says whether this is one; `content` for what the user can correct before he sends it again; `isSentBefore` for
 * what was sent before this page was opened, and got no answer.
 */
export function onceSender(show?: (refusal: { code?: number; message: string }) => boolean) {
  /** What was sent without an answer, and may have arrived. */
  let lost: { content: unknown } | undefined
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined

  return async function send<T>(
    request: () => Promise<ApiEnvelope<T>>,
    look: Look,
    content?: unknown,
    isSentBefore = false,
  ): Promise<{ result?: T } | undefined> {
    async function hasArrived(): Promise<boolean | undefined> {
      const found = await look().catch(silenceClient)
      if (!found) return found
      if (!isEqual(lost?.content, content)) tell('earlierArrived')
      lost = undefined
      return true
    }
    const tell = (text: string) => tellOf(page, t(`solvane.app.common.layout.${text}`))

    // Nothing is begun in another one's name.
    if (isOfOther(page)) return undefined
    if (isSentBefore) lost ??= { content }
    // What was not there at the first look can have arrived since.
    const before = lost ? await hasArrived() : false
    if (before) return {}
    if (before === undefined) return void tell('mayHaveWorked')

    const outcome = await outcomeOf(request())
    if (outcome.state === 'done') {
      lost = undefined
      return { result: outcome.result }
    }
    if (outcome.state === 'refused') {
      // The first one has arrived after all, and only the second was refused.
      if (lost && (await hasArrived())) return {}
      const isSeen = show?.(outcome) && page?.visible.value !== false
      if (!isSeen) tellOf(page, outcome.message)
      return undefined
    }
    lost = { content }
    const arrived = await hasArrived()
    return arrived ? {} : void tell(arrived === undefined ? 'mayHaveWorked' : 'networkError')
  }
}
