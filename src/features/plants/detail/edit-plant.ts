import { isInternationalSite } from '@/core/locale/locale-store'
import type { Move } from '@/core/navigation/router'

/** Opens the forms of a plant at one of their sections. 1 is the feed-in price, 2 the purchase price. */
export function editPlant(
  push: Move,
  stationId: string,
  section: 'plant' | 'prices' | 'accounts' = 'plant',
  powerPriceType?: 1 | 2,
): void {
  const isOn = (one: typeof section) => (section === one ? 'true' : '')
  if (!isInternationalSite()) {
    return void push('EditStation', { stationId, isFromModifiedTariff: isOn('prices') })
  }
  void push('IntlEditStation', {
    stationId,
    isFromInformationTab: isOn('prices'),
    isShowVisitor: isOn('accounts'),
    powerPriceType: powerPriceType ? String(powerPriceType) : '',
  })
}
