import { getDeviceDetailsApi } from '@/api/device'
import { ResponseCode } from '@/core/http/envelope'
import type { DeviceDetailRecord } from '@/core/records/device'
import { outcomeOf } from '@/core/requests/outcome'

/** That nobody has bound a device, or nobody any more, can be a reason to refuse. */
const unbound: unknown[] = [ResponseCode.FAIL, ResponseCode.PERMISSION_DENIED]

/** The device as the cloud has it now; null when it has none, nothing when it doesn't say. */
export async function findDevice(sn: string): Promise<DeviceDetailRecord | null | undefined> {
  const outcome = await outcomeOf(getDeviceDetailsApi({ sn }))
  if (outcome.state === 'done') return outcome.result ?? null
  if (outcome.state !== 'refused' || !unbound.includes(outcome.code)) return undefined
  return null
}
