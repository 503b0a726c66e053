import { t } from '@/core/locale/i18n'
import { phone } from '@/phone'
import { showToast } from '@/runtime/overlays'

/** Confirms with a toast what was copied, and nothing else. */
export async function copyToClipboard(
  text: string,
  toast = t('solvane.app.common.layout.inverterDetailsTips1'),
): Promise<void> {
  if (!text) return
  await phone.clipboard.write(text).then(
    () => showToast(toast),
    () => undefined,
  )
}
