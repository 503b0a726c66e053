import type { DeviceDetailRecord } from '@/core/records/device'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'

/** A charger has no type until it is activated. */
export const kindOfDevice = ({ productTypeCode }: DeviceDetailRecord): DeviceKind | undefined =>
  productTypeCode ? kindOf(productTypeCode) : 'charger'
