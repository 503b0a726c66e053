import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'
import type { RouteName } from '@/core/routes'
import { leaveFlow } from '@/on-site/provisioning/entry'

/** How the phone reaches the module. */
export type Over = 'bluetooth' | 'hotspot'

const names = {
  search: ['ConnectingDevice', 'IntlConnectingDevice'],
  homeWifi: ['SelectHomeWiFi', 'Intl_SelectHomeWiFi'],
  hotspot: ['SelectModuleWiFi', 'Intl_SelectModuleWiFi'],
} satisfies Record<string, [RouteName, RouteName]>

const provisioning = {
  bluetooth: {
    run: ['NetworkConfig', 'IntlNetworkConfig'],
    joined: ['DistributionNetworkSuccess', 'IntlDistributionNetworkSuccess'],
    failed: ['DistributionNetworkFail', 'IntlDistributionNetworkFail'],
  },
  hotspot: {
    run: ['ConnectWiFiNetwork', 'Intl_ConnectWiFiNetwork'],
    joined: ['ConnectWiFiSuccess', 'Intl_ConnectWiFiSuccess'],
    failed: ['ConnectWiFiFail', 'Intl_ConnectWiFiFail'],
  },
} satisfies Record<Over, Record<string, [RouteName, RouteName]>>

const ofSite = ([china, international]: [RouteName, RouteName]): RouteName =>
  isInternationalSite() ? international : china

export const flowPage = (page: keyof typeof names): RouteName => ofSite(names[page])
export const provisioningPage = (over: Over, page: keyof (typeof provisioning)[Over]): RouteName =>
  ofSite(provisioning[over][page])

/** The phone can't fetch them while it is on the module's access point. */
export function preloadHotspotPages(): void {
  const pages = Object.values(provisioning.hotspot).map(ofSite)
  for (const page of [flowPage('hotspot'), ...pages]) router.preload(page)
}

/** To the search that the module was found with: it isn't connected any more. */
export function backToSearch(): void {
  const search = navigator.stack.findLastIndex(({ name }) => name === flowPage('search'))
  if (search < 0) leaveFlow()
  else void router.back(navigator.stack.length - 1 - search)
}
