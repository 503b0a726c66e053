import { navigator, router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { leaveFlow } from '@/on-site/provisioning/entry'

/** How the phone reaches the module. */
export type Over = 'bluetooth' | 'hotspot'

const pages = {
  bluetooth: {
    run: 'NetworkConfig',
    joined: 'DistributionNetworkSuccess',
    failed: 'DistributionNetworkFail',
  },
  hotspot: { run: 'ConnectWiFiNetwork', joined: 'ConnectWiFiSuccess', failed: 'ConnectWiFiFail' },
} as const

export const provisioningPage = (over: Over, page: keyof (typeof pages)[Over]) => ofSite(pages[over][page])

/** The phone can't fetch them while it is on the module's access point. */
export function preloadHotspotPages(): void {
  for (const page of ['SelectModuleWiFi', ...Object.values(pages.hotspot)] as const)
    router.preload(ofSite(page))
}

/** Leads back to the search that found the module: it isn't connected any more. */
export function backToSearch(): void {
  const search = navigator.stack.findLastIndex(({ name }) => name === ofSite('ConnectingDevice'))
  if (search < 0) leaveFlow()
  else void router.back(navigator.stack.length - 1 - search)
}
