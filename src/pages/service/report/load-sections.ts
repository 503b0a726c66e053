import { ref, type ShallowRef } from 'vue'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { withLoading } from '@/runtime'

/** A section of the report that fills as soon as its own reply is there; false when there is none. */
export async function fill<T>(
  section: ShallowRef<T | undefined>,
  reply: Promise<ApiEnvelope<T>>,
): Promise<boolean> {
  const envelope = await reply
  if (!isSuccess(envelope)) return false
  section.value = envelope.result ?? undefined
  return true
}

/** Sections that fail stay empty; the others still fill. Without any of them the report `failed`. */
export function useSections(ask: () => Promise<boolean>[]) {
  const failed = ref(false)
  async function load(): Promise<void> {
    const filled = await withLoading(() => Promise.allSettled(ask()), t('solvane.app.common.layout.loading'))
    failed.value = !filled.some((section) => section.status === 'fulfilled' && section.value)
  }
  return { failed, load }
}
