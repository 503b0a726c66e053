import type { RawValueMap } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { LinkCancelled, LinkError, LinkTimeout, UnknownDevice } from '@/on-site/errors'
import type { DeviceTables, SpecialParamMap } from '@/on-site/tables/types'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { currentLink } from './links'
import { rowsOfPlaces } from './places'

export interface DeviceReading<Device extends CurrentDevice = CurrentDevice> {
  device: Device
  tables: DeviceTables
  /** Raw; empty after a failure. */
  values: RawValueMap
  failure?: LinkError
}

const once = { timeoutRetry: 0, failRetry: 0 }

/**
 * Reads the same places of several devices in turn and gives each as it comes, so that no list waits for its last
 * device. When the module itself has gone silent, the others fail at once. Throws only when the user has left.
 */
export async function* readDevices<Device extends CurrentDevice>(
  devices: readonly Device[],
  places: readonly (keyof SpecialParamMap)[],
  signal?: AbortSignal,
): AsyncGenerator<DeviceReading<Device>, void, undefined> {
  const link = currentLink()
  let silent: LinkError | undefined
  for (const device of devices) {
    const tables = tablesOf(device)
    const rows = rowsOfPlaces(tables, places)
    let failure = rows.length ? silent : new UnknownDevice('No table for the device')
    const values = failure
      ? {}
      : await link.read(device.sn, rows, { ...once, signal }).catch((error) => {
          if (!(error instanceof LinkError) || error instanceof LinkCancelled) throw error
          failure = error
          return {}
        })
    if (failure instanceof LinkTimeout && !silent && !(await isThere())) silent = failure
    yield { device, tables, values, failure }
  }

  async function isThere(): Promise<boolean> {
    try {
      await link.topology({ ...once, timeout: 5000, signal })
      return true
    } catch (error) {
      if (error instanceof LinkCancelled) throw error
      return !(error instanceof LinkTimeout)
    }
  }
}
