import type { ShallowRef } from 'vue'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { withLoading } from '@/runtime'

/** A section of the report that fills as soon as its own reply is there. */
export async function fill<T>(
  section: ShallowRef<T | undefined>,
  reply: Promise<ApiEnvelope<T>>,
): Promise<void> {
  const envelope = await reply
  if (isSuccess(envelope)) section.value = envelope.result ?? undefined
}

/** Sections that fail stay empty; the others still fill. */
export const loadSections = (sections: () => Promise<void>[]) =>
  withLoading(() => Promise.allSettled(sections()), t('solvane.app.common.layout.loading'))
