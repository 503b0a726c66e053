import type { InjectionKey } from 'vue'

export interface DropdownEntry {
  menuId?: number | string
  title: string
  disabled: boolean
  isHighlight: boolean
  /** False: an entry without a panel that only reports its tap. */
  showMenuIcon: boolean
}

export interface DropdownContext {
  readonly activeColor: string
  readonly inactiveColor: string
  /** Whether this item's panel is the one to draw. */
  isActive(entry: DropdownEntry): boolean
  register(entry: DropdownEntry): void
  remove(entry: DropdownEntry): void
  close(): void
}

export const dropdownKey: InjectionKey<DropdownContext> = Symbol('dropdown')
