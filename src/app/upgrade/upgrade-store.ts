import { ref } from 'vue'
import { defineStore } from 'pinia'
import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'
import { routes, type RouteName } from '@/core/routes'
import { useTabbarStore } from '@/app/navigation/tabbar-store'
import type { AppVersionRecord } from '@/core/records/app-version'

const HOME = routes.IntlHome.path

/** The five tabs of the site, by page path. The International ones are tabs of one home page. */
const chinaTabs = (['Overview', 'Station', 'Alarm', 'Service', 'My'] as const).map((name) => ({
  name,
  path: routes[name].path,
}))
const internationalTabs = ['1', '2', '3', '4', '5'].map((key) => ({ name: key, path: `${HOME}/${key}` }))

/** Holds closed what the server has put under forced function upgrade. */
export const useUpgradeStore = defineStore('upgrade', () => {
  const showUpgradeDialog = ref(false)
  const isDownloading = ref(false)
  const triggerUpgradeRouter = ref('')
  const upgradeData = ref<{ routerList: string[]; versionInfo: Partial<AppVersionRecord> }>({
    routerList: [],
    versionInfo: {},
  })
  // The site's tabs stay those of the site that was current when the gate was first used.
  const international = isInternationalSite()
  const tabs: { name: string; path: string }[] = international ? internationalTabs : chinaTabs
  let openedForTab = false
  /** While a closed page is being left, it still stands on the stack. */
  let leaving = false

  const isClosed = (path: string) => upgradeData.value.routerList.includes(path)
  const updateObj = () => encodeURIComponent(JSON.stringify(upgradeData.value.versionInfo))

  /** Notes which page asked; returns the parameters of the function-upgrade page. */
  function prepare(path: string): { updateObj: string } {
    showUpgradeDialog.value = true
    triggerUpgradeRouter.value = path
    openedForTab = tabs.some((tab) => tab.path === path)
    return { updateObj: updateObj() }
  }

  async function openFunctionUpgradePage(path: string): Promise<void> {
    await router.push('FunctionUpgrade', prepare(path))
  }

  async function updateFunctionUpgradePage(): Promise<void> {
    await router.replace('FunctionUpgrade', { updateObj: updateObj() })
  }

  async function closeFunctionUpgradePage(): Promise<void> {
    showUpgradeDialog.value = false
    triggerUpgradeRouter.value = ''
    leaving = true
    await leave().finally(() => (leaving = false))
  }

  function leave(): Promise<unknown> {
    if (!openedForTab) return router.back()
    openedForTab = false
    const open = tabs.find((tab) => !isClosed(tab.path))
    return international
      ? router.replaceAll('IntlHome', { activeTabKey: open?.name ?? '1' })
      : router.switchTab((open?.name as RouteName | undefined) ?? 'Overview')
  }

  /** For tab pages on show: their tap on the tab bar passes no other test. */
  function checkTabbarPageUpgrade(path: string): void {
    if (isClosed(path)) void openFunctionUpgradePage(path)
  }

  function checkPageStackUpgrade(): boolean {
    if (leaving) return true
    const paths = navigator.stack.map(({ route }) =>
      route.path === HOME ? `${HOME}/${useTabbarStore().currentKey}` : route.path,
    )
    const index = paths.findIndex(isClosed)
    const path = paths[index]
    if (path === undefined) return false
    void router.back(paths.length - index).then(() => openFunctionUpgradePage(path))
    return true
  }

  return {
    showUpgradeDialog,
    isDownloading,
    triggerUpgradeRouter,
    upgradeData,
    isClosed,
    prepare,
    openFunctionUpgradePage,
    updateFunctionUpgradePage,
    closeFunctionUpgradePage,
    checkTabbarPageUpgrade,
    checkPageStackUpgrade,
    updateDownloadState: (flag: boolean) => void (isDownloading.value = flag),
    updateUpgradeData: (routerList: string[], versionInfo: Partial<AppVersionRecord>) =>
      void (upgradeData.value = { routerList, versionInfo }),
  }
})
