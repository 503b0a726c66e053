// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { useTabbarStore } from '@/app/navigation/tabbar-store'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { navigator, router, routerHooks } from '@/core/navigation/router'
import { useUpgradeStore } from './upgrade-store'

beforeEach(() => {
  setActivePinia(createPinia())
  // Has to be set before a test first uses the upgrade store, which fixes its tabs when it is
  // created.
  useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
  routerHooks.load = async () => ({})
})

it('a closed tab is not offered for upgrade again while the user is led away from it', async () => {
  await router.replaceAll('IntlHome')
  // The stack check adds this key to the home page's path, so the home page counts as the closed
  // tab 2.
  useTabbarStore().updateCurrentKeyStore(2)
  const upgrade = useUpgradeStore()
  const statistics = 'pages/international/home/index/2'
  upgrade.updateUpgradeData([statistics], {})
  await upgrade.openFunctionUpgradePage(statistics)

  // Not awaited on purpose: while the move runs, the check answers true at once and opens no
  // second upgrade page.
  const closed = upgrade.closeFunctionUpgradePage()
  expect(upgrade.checkPageStackUpgrade()).toBe(true)
  await closed
  await flushPromises()
  // Tab 2 is closed, so the first open one, '1', is shown.
  expect(navigator.stack.map(({ name, params }) => [name, params.activeTabKey])).toEqual([['IntlHome', '1']])
})

it('acts on its own page alone, whatever has taken that away or lies above it', async () => {
  const names = () => navigator.stack.map(({ name }) => name)
  const upgrade = useUpgradeStore()
  // Not the path of a tab, so closing takes the upgrade page away and leads to no other tab.
  const reports = 'pages/service/report/list'
  upgrade.updateUpgradeData([reports], {})
  await router.replaceAll('IntlHome')
  await upgrade.openFunctionUpgradePage(reports)
  // An expired session.
  await router.replaceAll('Intl_Login')
  // The flag is computed from the stack, so replacing all pages clears it without a call to the
  // store.
  expect(upgrade.showUpgradeDialog).toBe(false)
  // With no upgrade page in the stack, both calls return without moving anything.
  await upgrade.updateFunctionUpgradePage()
  await upgrade.closeFunctionUpgradePage()
  expect(names()).toEqual(['Intl_Login'])

  await router.replaceAll('IntlHome')
  await upgrade.openFunctionUpgradePage(reports)
  // A tapped notification.
  await router.push('Intl_FeedBack')
  // The upgrade page is not on top, so it is not replaced, and the page above it stays.
  await upgrade.updateFunctionUpgradePage()
  expect(names()).toEqual(['IntlHome', 'FunctionUpgrade', 'Intl_FeedBack'])
  await upgrade.closeFunctionUpgradePage()
  expect(names()).toEqual(['IntlHome', 'Intl_FeedBack'])
})

it('leaves a page on which something is typed, and comes back to it later', async () => {
  const upgrade = useUpgradeStore()
  await router.replaceAll('IntlHome')
  await router.push('Intl_FeedBack')
  const form = navigator.top()!
  // The form's own path is closed, which puts the match at index 1 of the two pages.
  upgrade.updateUpgradeData([form.route.path], {})
  form.isInUse = () => true
  expect(upgrade.checkPageStackUpgrade()).toBe(false)
  form.isInUse = () => false
  // Goes back by 2 - 1 = 1 page, then opens the upgrade page on the home page: two pages again.
  expect(upgrade.checkPageStackUpgrade()).toBe(true)
  // The check starts the move without waiting for it, so the test has to.
  await vi.waitFor(() => expect(navigator.top()!.name).toBe('FunctionUpgrade'))
  expect(navigator.stack).toHaveLength(2)
})
