import { navigator, router } from '@/core/navigation/router'
import { isSignedIn } from '@/core/session/demo-site'
import { queryLanguageTypeList } from '@/app/language/language'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { homePage } from './home'
import { loadPermissions } from './permissions'

/** The guide page, or the page that the address names: a reload stays where it was. */
export async function openFirstPage(address: string): Promise<void> {
  if (address.length < 3 || address.includes('login/guide') || !isSignedIn()) {
    await router.replaceAll('Guide')
  } else {
    // The guide page's chores, without its wait.
    void loadPermissions()
    void queryLanguageTypeList().catch(() => undefined)
    void useGirdCodeStore().setGridCodeCache()
    await navigator.openAddress(address, homePage())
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
