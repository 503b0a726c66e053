import { t } from '@/core/locale/i18n'
import { phone } from '@/phone'
import { showToast } from '@/runtime'

/** Shows pictures over the whole screen, beginning with one of them. */
export async function previewPictures(urls: string[], current: number): Promise<boolean> {
  try {
    await phone.media.preview(urls, current)
    return true
  } catch {
    showToast(t('solvane.app.component.qxUpload.previewPictureFailed'))
    return false
  }
}
