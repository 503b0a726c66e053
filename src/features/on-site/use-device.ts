import type { RawValueMap } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import type { DeviceTables } from '@/on-site/tables/types'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { useOnSiteReading } from './use-on-site-reading'

/** What a device told of itself in one answer, for all views of its page. */
export interface DeviceReading {
  device: CurrentDevice
  tables: DeviceTables
  /** Raw. */
  values: RawValueMap
}

/** Reads all that a device has, at once and with each `reload`. */
export const useDevice = (device: CurrentDevice) =>
  useOnSiteReading(async (signal): Promise<DeviceReading> => {
    const { sn, productTypeCode, productProtocol } = device
    const values = await useLocalDebugParams().getRealTimeValueByModbus(
      sn,
      productTypeCode,
      productProtocol,
      [],
      { signal },
    )
    return { device, tables: tablesOf(device), values }
  })
