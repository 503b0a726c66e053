import { tabBar } from '@/runtime'
import { t } from '@/core/locale/i18n'
import { routes, type RouteName } from '@/core/routes'
import { hasMenuPagePermission } from '@/core/session/permissions'

const tabs: { name: RouteName; icon: string; text: string }[] = [
  { name: 'Overview', icon: 'overview', text: 'overview' },
  { name: 'Station', icon: 'station', text: 'index' },
  { name: 'Alarm', icon: 'alarm', text: 'waring' },
  { name: 'Service', icon: 'service', text: 'serve' },
  { name: 'My', icon: 'my', text: 'my' },
]

export interface TabTexts {
  overview: string
  station: string
  alarm: string
  service: string
  my: string
}

/** Texts in the current language; a tab shows when the user's menus hold its page. */
export function updateTabBarItems(texts: TabTexts = tabTexts()): void {
  const inOrder = [texts.overview, texts.station, texts.alarm, texts.service, texts.my]
  const badges = tabBar.items.map((item) => item.badge)
  tabBar.setItems(
    tabs.map(({ name, icon }, index) => ({
      name,
      icon: `inactive-${icon}`,
      activeIcon: `active-${icon}`,
      text: inOrder[index]!,
      visible: hasMenuPagePermission(routes[name].path),
      badge: badges[index],
    })),
  )
}

export function tabTexts(): TabTexts {
  const [overview, station, alarm, service, my] = tabs.map(({ text }) =>
    t(`solvane.app.common.layout.${text}`),
  )
  return { overview: overview!, station: station!, alarm: alarm!, service: service!, my: my! }
}
