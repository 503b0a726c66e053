import { debounce } from 'es-toolkit'
import { computed, onScopeDispose, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell } from '@/core/requests/who-tells'
import { accountText } from '@/core/validate'

/** Typing has paused. */
const PAUSE = 500

/**
 * The account that a typed text means: null is nobody, undefined that it isn't known yet. One that was found counts only for
 * the text that it was found by, so typing drops it at once.
 */
export function useAccountLookup<T>(
  text: MaybeRefOrGetter<string>,
  /** Null for nobody; undefined or a rejection when nobody could be asked. */
  find: (text: string) => Promise<T | null | undefined>,
) {
  const wanted = computed(() => accountText(toValue(text)))
  const answer = shallowRef<{ to: string; account: T | null }>()
  const account = computed(() => (answer.value?.to === wanted.value ? answer.value.account : undefined))

  const ask = newestOnly(find)
  let asked: { to: string; answered: Promise<void> } | undefined
  async function look(to: string): Promise<void> {
    const found = await ask(to).catch(letClientTell)
    if (found !== undefined) answer.value = { to, account: found }
    if (asked?.to === to) asked = undefined
  }
  async function lookUp(): Promise<void> {
    const to = wanted.value
    if (!to || account.value !== undefined) return
    if (asked?.to !== to) asked = { to, answered: look(to) }
    await asked.answered
  }
  const afterPause = debounce(() => void lookUp(), PAUSE)
  watch(wanted, () => afterPause(), { immediate: true })
  onScopeDispose(() => afterPause.cancel())

  return {
    account,
    /** Called by a submit: waits for an answer under way, and asks again where none came. */
    async settled(): Promise<T | null | undefined> {
      afterPause.cancel()
      await lookUp()
      return account.value
    },
    /** The text's account is known from elsewhere: a stored record, a choice from a list. */
    know(to: string, known: T): void {
      answer.value = { to: accountText(to), account: known }
    },
  }
}
