/*
 * Finds a device's kind by its product type, and takes a record whose type is missing or empty for
 * a charger.
 */
import { DeviceType } from '@/core/enums'
import type { DeviceDetailRecord } from '@/core/records/device'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'

/** A charger has none until it is activated. */
export const typeOfDevice = ({ productTypeCode }: DeviceDetailRecord): string =>
  productTypeCode || DeviceType.CHARGINGPILE

export const kindOfDevice = (device: DeviceDetailRecord): DeviceKind | undefined =>
  kindOf(typeOfDevice(device))
