/*
 * Feeds menu lists to the users store and reads which tabs stay visible: an empty list leaves only
 * My, while a missing one hides none of the five.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { useUsersStore } from '@/core/session/users-store'
import { tabBar } from '@/runtime'
import { updateTabBarItems } from './tab-bar-items'

it.each([
  [[], ['My']],
  [[{ url: '/pages/alarm/alarm' }], ['Alarm', 'My']],
  // No list came.
  [undefined, ['Overview', 'Station', 'Alarm', 'Service', 'My']],
])('menus %o show the tabs %o: nobody is left without the way out', (menus, expected) => {
  // `tabBar` is shared by the rows; only the stores are new.
  setActivePinia(createPinia())
  useUsersStore().updateUserMenuPermissions(menus)
  updateTabBarItems()
  expect(tabBar.items.filter(({ visible }) => visible).map(({ name }) => name)).toEqual(expected)
})
