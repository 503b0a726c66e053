import { preloadCharts } from '@/components/charts/ChartFrame.vue'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { staticUrl } from '@/core/settings/static-url'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { menuEntries } from './menu'
import { onSiteRoutes } from './routes'

/** What must be on the phone before it joins a device's access point: that leads to no server. */
export async function prepareOnSite(): Promise<void> {
  preloadCharts()
  const pages = [...onSiteRoutes(), ofSite('LocalDebug')] as const
  for (const page of pages) router.preload(page)
  for (const { picture } of menuEntries()) new Image().src = staticUrl(picture)
  await Promise.all([useWifiStore().loadJsonFile(), useGirdCodeStore().setGridCodeCache()])
}
