import { onScopeDispose, ref } from 'vue'
import { useReading } from '@/core/requests/reading'
import type { RawValueMap } from '@/near-end/codec'
import type { CurrentDevice } from '@/near-end/devices'
import { failureText } from '@/near-end/parameters/failure-text'
import { useLocalDebugParams } from '@/near-end/parameters/use-local-debug-params'
import type { DeviceTables } from '@/near-end/tables/types'
import { tablesOf } from '@/near-end/tables/wifi-store'
import { showToast } from '@/runtime'
import { needTables } from './need-tables'

/** What a device told of itself in one answer, for all views of its page. */
export interface DeviceReading {
  device: CurrentDevice
  tables: DeviceTables
  /** Raw. */
  values: RawValueMap
}

/** Reads all that a device has, at once and with each `reload`. */
export function useDevice(device: CurrentDevice) {
  /** Why nothing came. */
  const problem = ref('')
  const stop = new AbortController()
  onScopeDispose(() => stop.abort())

  const { value, state, reload } = useReading(async (): Promise<DeviceReading> => {
    const { sn, productTypeCode, productProtocol } = device
    try {
      await needTables()
      const values = await useLocalDebugParams().getRealTimeValueByModbus(
        sn,
        productTypeCode,
        productProtocol,
        [],
        { signal: stop.signal },
      )
      return { device, tables: tablesOf(device), values }
    } catch (error) {
      problem.value = failureText(error)
      if (value.value && problem.value) showToast(problem.value)
      throw error
    }
  })
  return { value, state, problem, reload }
}
