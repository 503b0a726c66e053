/*
 * Keeps the tab bar's items and its hidden flag as reactive state shared by the whole app, changed
 * through the methods of `tabBar`.
 */
import { computed, shallowReactive, shallowRef } from 'vue'

export interface TabBarItem {
  /** Route name of the tab page. */
  name: string
  text: string
  icon: string
  activeIcon: string
  visible: boolean
  badge?: string
}

const items = shallowReactive<TabBarItem[]>([])
const hidden = shallowRef(false)

export const tabBar = {
  items,
  hidden: computed(() => hidden.value),
  setItems: (all: TabBarItem[]): void => void items.splice(0, items.length, ...all),
  setItem(index: number, change: Partial<TabBarItem>): void {
    const item = items[index]
    // The array is only shallowly reactive, so a changed copy takes the item's place; writing to a
    // field would go unnoticed. An index without an item is ignored.
    if (item) items[index] = { ...item, ...change }
  },
  show: (): void => void (hidden.value = false),
  hide: (): void => void (hidden.value = true),
}
