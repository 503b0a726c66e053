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

/** Texts in the current language; a tab shows when the user's menus hold its page. The last one has the way out. */
export function updateTabBarItems(): void {
  const badges = tabBar.items.map((item) => item.badge)
  tabBar.setItems(
    tabs.map(({ name, icon, text }, index) => ({
      name,
      icon: `inactive-${icon}`,
      activeIcon: `active-${icon}`,
      text: t(`solvane.app.common.layout.${text}`),
      visible: name === 'My' || hasMenuPagePermission(routes[name].path),
      badge: badges[index],
    })),
  )
}
