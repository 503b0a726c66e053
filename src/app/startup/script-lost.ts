import { t } from '@/core/locale/i18n'
import { navigator } from '@/core/navigation/router'
import { showModal, showToast } from '@/runtime'

/** Whether a new start would find the app. A phone on a device's hotspot is online, too, and its user would have nothing left. */
export const serverAnswers = (): Promise<boolean> =>
  fetch(location.href, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )

/**
 * Tells that a part of the app could not be fetched. While the server answers, another try won't help: an update has taken the
 * old scripts away, or the browser remembers one that the start had lost. A new start gets them, if the user wants it now.
 */
export async function tellScriptLost(): Promise<void> {
  if (!(await serverAnswers())) return showToast(t('solvane.app.common.layout.networkError'))
  const loses = navigator.pages.value.some((page) => page.isInUse?.())
  const content = [t('solvane.app.common.layout.loadFailed')]
  if (loses) content.push(t('solvane.app.common.layout.chuckOutEdit'))
  const confirmText = t('solvane.app.common.layout.refresh')
  if (await showModal({ content: content.join('\n'), confirmText })) location.reload()
}
