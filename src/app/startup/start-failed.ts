import { getActivePinia } from 'pinia'
import { i18n, t } from '@/core/locale/i18n'
import { phone } from '@/phone'

/** For moments at which the texts may be lost, too. */
export function textOr(key: string, plain: string): string {
  const name = `solvane.app.common.layout.${key}`
  return i18n.global.te(name) ? t(name) : plain
}

/** Saved on site, and sent nowhere yet. */
const RECORDS = 'localDebug'

/** Only what the start has read can have stopped it. */
function startAfresh(): void {
  const stores = Object.keys(getActivePinia()?.state.value ?? {}).filter((id) => id !== RECORDS)
  for (const key of [...stores, 'lang', 'systemInfo', 'isDemoSite', 'serverSite']) phone.storage.remove(key)
  location.reload()
}

/** Stands in place of a white screen, when not even the frame of the pages could be drawn. */
export function showStartFailed(): void {
  const box = document.createElement('div')
  box.className = 'failed'
  box.role = 'alert'
  const text = document.createElement('p')
  text.textContent = textOr(
    'startFailed',
    'The app could not start. Starting afresh signs you out and resets your settings.',
  )
  const button = (label: string, tap: () => void) => {
    const element = document.createElement('button')
    element.textContent = label
    element.onclick = tap
    return element
  }
  box.append(
    text,
    button(textOr('retry', 'Retry'), () => location.reload()),
    button(textOr('startAfresh', 'Start afresh'), startAfresh),
  )
  document.querySelector('#app')?.replaceChildren(box)
}
