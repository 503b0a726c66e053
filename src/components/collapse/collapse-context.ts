/*
 * Lets a collapse group hand its settings, its list of items and a change callback to the items
 * inside it through one injection key. Open state and name are refs, so both sides see them
 * change.
 */
import type { CSSProperties, InjectionKey, Ref } from 'vue'

export interface CollapseProps {
  /** At most one item is open. */
  accordion: boolean
  headStyle: CSSProperties
  bodyStyle?: CSSProperties
  itemStyle?: CSSProperties
  arrow: boolean
  hoverClass: string
  itemTitleStyle?: CSSProperties
}

export interface CollapseItem {
  isShow: Ref<boolean>
  nameSync: Ref<string | number>
}

interface CollapseGroup {
  props: Readonly<CollapseProps>
  collapseItems: CollapseItem[]
  onChange: () => void
}

export const collapseKey: InjectionKey<CollapseGroup> = Symbol('collapse')
