import type { RawValueMap } from '@/near-end/codec'
import type { CurrentDevice } from '@/near-end/devices'
import { useLocalDebugParams } from '@/near-end/parameters/use-local-debug-params'
import type { DeviceTables } from '@/near-end/tables/types'
import { tablesOf } from '@/near-end/tables/wifi-store'
import { useSiteReading } from './use-site-reading'

/** What a device told of itself in one answer, for all views of its page. */
export interface DeviceReading {
  device: CurrentDevice
  tables: DeviceTables
  /** Raw. */
  values: RawValueMap
}

/** Reads all that a device has, at once and with each `reload`. */
export const useDevice = (device: CurrentDevice) =>
  useSiteReading(async (signal): Promise<DeviceReading> => {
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
