import { delay, withTimeout } from 'es-toolkit'
import { inject, onScopeDispose, ref } from 'vue'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { navigator } from '@/core/navigation/router'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { onBackPress, pageKey, withLoading } from '@/runtime'
import { outcomeText } from '../outcome'
import { endWait, waitFor } from './wait-for'

/** How a device is told to keep its parameters over a restart. */
export interface CureSource {
  sn: string
  /** Whether it can be told at all. */
  canCure: () => boolean | Promise<boolean>
  cure: () => Promise<'written' | 'refused' | 'unconfirmed'>
}

/** ms that the cloud has while the user wants to leave. */
const ANSWER_LIMIT = 5000

/** What each device was sent, by its serial number, until it has arrived: the device may need to be told to keep it. */
const changed = new Map<string, Promise<unknown>>()
export const rememberChange = (sn: string, sent?: Promise<unknown>): void =>
  void changed.set(sn, Promise.allSettled([changed.get(sn), sent]))

/** Devices with a page open that asks when it is left: pages above it leave the question to it. */
const asking = new Set<string>()

/** Asks, when the page is left after values were sent, whether the device is to keep them; also while they are on their way. */
export function useCure({ sn, canCure, cure }: CureSource) {
  const page = usePage()
  const toast = useOutcomeToast()
  const asked = ref(false)

  const isOwn = !asking.has(sn)
  if (isOwn) {
    asking.add(sn)
    onScopeDispose(() => {
      asking.delete(sn)
      changed.delete(sn)
    })
  }
  const isDue = () => isOwn && changed.has(sn)
  const frame = inject(pageKey, undefined)
  if (frame) frame.isInUse = isDue

  let looking: Promise<boolean> | undefined
  /** Asked by the title bar: true lets the user go. */
  async function beforeBack(): Promise<boolean> {
    if (!isDue()) return true
    // The question would stand under the wait for a value.
    endWait()
    // Asked in vain is better than a setting lost. A second tap would cut the first question short, and skip ours.
    looking ??= withLoading(() => withTimeout(async () => canCure(), ANSWER_LIMIT))
      .catch(() => true)
      .finally(() => (looking = undefined))
    asked.value = await looking
    return !asked.value
  }
  onBackPress(({ from }) => {
    if (from === 'app' || !isDue()) return false
    void ask()
    return true
  })
  async function ask(): Promise<void> {
    // A notification would end the pages above, too. One with something typed has its own question.
    const above = navigator.stack.length - 1 - navigator.stack.indexOf(frame!)
    if (above > 0 && (await navigator.back(above)) === 'refused') return
    if (await beforeBack()) void page.back()
  }

  async function answer(keep: boolean): Promise<void> {
    const sent = Promise.resolve(changed.get(sn))
    // A user who goes back while the cure runs isn't asked again.
    changed.delete(sn)
    if (keep) {
      // Before its end, the device would keep the old value.
      const work = sent.then(cure).catch(() => 'refused' as const)
      // A user who waited for the end goes on without a word; one who didn't is told.
      void work.then((state) =>
        toast(outcomeText({ state }), state === 'written' ? () => undefined : undefined),
      )
      const state = await waitFor(work, t('solvane.app.index.deviceDetail.setting.sending'))
      if (state && state !== 'written') await delay(1000)
    }
    page.whenOnTop(() => void page.back())
  }

  return { asked, beforeBack, answer }
}
