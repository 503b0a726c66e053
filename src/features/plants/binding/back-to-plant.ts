import { openHome } from '@/app/startup/home'
import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'

const plantPages = ['StationDetail', 'Station', 'IntlStationDetail', 'IntlHome']

/** Back to the plant or, when the device was added from elsewhere, to the list of plants. */
export function backToPlant(): void {
  const { stack } = navigator
  const place = stack.findLastIndex(({ name }) => plantPages.includes(name))
  if (place >= 0) void router.back(stack.length - 1 - place)
  else if (isInternationalSite()) void openHome()
  else void router.switchTab('Station')
}
