import { preloadCharts } from '@/components/charts/ChartFrame.vue'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { isInternationalSite } from '@/core/locale/locale-store'
import { router } from '@/core/navigation/router'
import { staticUrl } from '@/core/settings/static-url'
import { useWifiStore } from '@/near-end/tables/wifi-store'
import { menuEntries } from './menu'
import { siteRoutes } from './routes'

/** What must be on the phone before it joins a device's access point: that leads to no server. */
export async function prepareOnSite(): Promise<void> {
  preloadCharts()
  const pages = [...siteRoutes(), isInternationalSite() ? 'Intl_LocalDebug' : 'LocalDebug'] as const
  for (const page of pages) router.preload(page)
  for (const { picture } of menuEntries()) new Image().src = staticUrl(picture)
  await Promise.all([useWifiStore().loadJsonFile(), useGirdCodeStore().setGridCodeCache()])
}
