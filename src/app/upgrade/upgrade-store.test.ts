// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { useTabbarStore } from '@/app/navigation/tabbar-store'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { navigator, router, routerHooks } from '@/core/navigation/router'
import { useUpgradeStore } from './upgrade-store'

it('a closed tab is not offered for upgrade again while the user is led away from it', async () => {
  setActivePinia(createPinia())
  useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
  routerHooks.load = async () => ({})
  await router.replaceAll('IntlHome')
  useTabbarStore().updateCurrentKeyStore(2)
  const upgrade = useUpgradeStore()
  const statistics = 'pages/international/home/index/2'
  upgrade.updateUpgradeData([statistics], {})
  await upgrade.openFunctionUpgradePage(statistics)

  const closed = upgrade.closeFunctionUpgradePage()
  expect(upgrade.checkPageStackUpgrade()).toBe(true)
  await closed
  await flushPromises()
  expect(navigator.stack.map(({ name, params }) => [name, params.activeTabKey])).toEqual([['IntlHome', '1']])
})
