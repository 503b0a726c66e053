import { startPushService } from '@/app/messages/push-routing'
import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'
import { letClientTell } from '@/core/requests/who-tells'
import { isSignedIn } from '@/core/session/demo-site'
import { queryLanguageTypeList } from '@/app/language/language'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { i18n } from '@/core/locale/i18n'
import { freeLine } from '@/core/requests/free-line'
import { showModal } from '@/runtime'
import { homePage } from './home'
import { loadPermissions } from './permissions'
import { serverAnswers, tellScriptLost } from './script-lost'
import { textOr } from './start-failed'

let asking = false

/** A page could not be fetched: the user stays where he is. Where nothing is left to see, he can begin anew. */
export async function pageLost(error: unknown): Promise<void> {
  reportError(error)
  const page = router.currentName()
  if (page && page !== 'Guide') return tellScriptLost()
  if (asking) return
  asking = true
  const content = textOr('networkError', 'No connection')
  const confirmText = textOr('refresh', '↻')
  do await showModal({ content, confirmText, showCancel: false })
  while (!(await serverAnswers()))
  location.reload()
}

/** The guide page, or the page that the address names: a reload stays where it was. */
export async function openFirstPage(address: string): Promise<void> {
  if (!i18n.global.availableLocales.length) return pageLost(new Error('No language pack came.'))
  if (address.length < 3 || address.includes('login/guide') || !isSignedIn()) {
    await router.replaceAll('Guide')
  } else {
    // The guide page's chores, without its wait.
    void loadPermissions()
    void queryLanguageTypeList().catch(letClientTell)
    void freeLine().then(() => useGirdCodeStore().setGridCodeCache())
    await navigator.openAddress(address, homePage())
    if (!isInternationalSite()) void startPushService()
  }
  if (import.meta.env.MODE !== 'production') {
    // A handle for the browser tests and the picture tool.
    const open = async (name: string, params?: Record<string, unknown>) => {
      await loadPermissions()
      await router.replaceAll(homePage())
      return name === homePage() && !params ? 'done' : navigator.push(name, params)
    }
    Object.assign(window, { app: { ready: true, open, navigator } })
  }
}
