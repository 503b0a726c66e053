import type { Component } from 'vue'
import type { DeviceDetailRecord } from '@/core/records/device'

/** What a tab of a device's page is given. It stays while the record is read again, and takes the new one. */
export interface DeviceTabProps {
  device: DeviceDetailRecord
  /** The user may change the device. */
  managed?: boolean
  /** `@changed`: the record must be read again. */
  onChanged?: () => void
  /** `@show-tab`: the user wants to see another tab. */
  onShowTab?: (index: number) => void
}

export interface DeviceTab {
  /** Translation key. */
  title: string
  /** Takes `DeviceTabProps`. May expose `refresh()` for a pull. */
  view: Component
  /** Works from the serial number alone, also when the record can't be read. */
  needsOnlySn?: boolean
  /** Tells how things are now: `refresh()` also runs when the user comes back to the page, maybe a day later. */
  live?: boolean
}
