import { computed, ref } from 'vue'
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
  /** Whatever has taken that page away, the stack knows. */
  const openPage = () => navigator.stack.find(({ name }) => name === 'FunctionUpgrade')
  const showUpgradeDialog = computed(() => openPage() !== undefined)
  const isDownloading = ref(false)
  const triggerUpgradeRouter = ref('')
  const upgradeData = ref<{ routerList: string[]; versionInfo: Partial<AppVersionRecord> }>({
    routerList: [],
    versionInfo: {},
  })
  // The site's tabs stay those of the site that was current when the gate was first used.
  const international = isInternationalSite()
  const tabs: { name: string; path: string }[] = international ? internationalTabs : chinaTabs
  /** While the upgrade page comes or goes, the stack doesn't say yet how it will be. */
  let moving = 0
  const move = (made: Promise<unknown>) => {
    moving++
    return made.finally(() => moving--)
  }

  const isClosed = (path: string) => upgradeData.value.routerList.includes(path)
  const updateObj = () => encodeURIComponent(JSON.stringify(upgradeData.value.versionInfo))

  /** Notes which page asked; returns the parameters of the function-upgrade page. */
  function prepare(path: string): { updateObj: string } {
    triggerUpgradeRouter.value = path
    return { updateObj: updateObj() }
  }

  async function openFunctionUpgradePage(path: string): Promise<void> {
    await move(router.push('FunctionUpgrade', prepare(path)))
  }

  /** Beneath another page it waits for the next version check. */
  async function updateFunctionUpgradePage(): Promise<void> {
    if (navigator.top() === openPage()) await router.replace('FunctionUpgrade', { updateObj: updateObj() })
  }

  async function closeFunctionUpgradePage(): Promise<void> {
    const page = openPage()
    if (!page) return
    const openedForTab = tabs.some((tab) => tab.path === triggerUpgradeRouter.value)
    triggerUpgradeRouter.value = ''
    // What the user has opened above it stays. The tab beneath asks again when he is back.
    const leads = page === navigator.top() && (openedForTab || navigator.stack.length === 1)
    await move(leads ? openTab() : navigator.lift(page, 'away'))
  }

  function openTab(): Promise<unknown> {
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
    if (moving) return true
    const paths = navigator.stack.map(({ route }) =>
      route.path === HOME ? `${HOME}/${useTabbarStore().currentKey}` : route.path,
    )
    const index = paths.findIndex(isClosed)
    const path = paths[index]
    // What somebody has begun there he may finish: the next version check finds the page again.
    if (path === undefined || navigator.stack.slice(index).some((page) => page.isInUse?.())) return false
    void move(router.back(paths.length - index).then(() => openFunctionUpgradePage(path)))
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
