/*
 * Lists the versions of a device and the times at which it has reported. Both look the device up
 * by its serial number and then its kind in `kinds`; a device or kind that is not found leads to
 * an empty list, not to an error. The times are computed from the clock, not stored.
 */
import dayjs from 'dayjs'
import { range } from 'es-toolkit'
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { VersionInfoItem } from '@/core/records/device'
import { formatCurrentTime } from './clock'
import * as versions from './data/versions/versions'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf } from './device-records'
import { labelsOf } from './labels'

interface OfDevice {
  sn: string
}

const kinds: Record<string, versions.Version[]> = {
  [DeviceType.INVERTER]: versions.stringInverter,
  [DeviceType.HYBRID_INVERTER]: versions.hybridInverter,
  [DeviceType.DTU]: versions.dataLogger,
  [DeviceType.FOURTH_GENERATION]: versions.module,
  [DeviceType.WIFI]: versions.module,
}

/**
 * A version in the device's own record goes before the one listed for its kind.
 */
export const versionsOf = (device: DemoDevice): [label: string, version: string][] =>
  (kinds[device.productTypeCode] ?? []).map(([label, version, field]) => [
    label,
    String((field && device[field]) ?? version),
  ])

/** Empty for devices without versions: their pages leave the section out. */
export async function deviceVersionList({ sn }: OfDevice, { lang }: DemoMoment): Promise<VersionInfoItem[]> {
  const labels = await labelsOf('versions', lang)
  const device = deviceOf(sn)
  return device ? versionsOf(device).map(([label, value]) => ({ name: labels[label] ?? '', value })) : []
}

const FIRST_REPORT = 'T00:01:02'
const MINUTES_BETWEEN = 5

/** The day's, until now. Pages expect the newest first. Empty for devices without versions, which report no parameters. */
export function getDeviceTimeList({ sn, time }: OfDevice & { time: string }, { now }: DemoMoment): string[] {
  const device = deviceOf(sn)
  const first = dayjs(time + FIRST_REPORT)
  if (!device || !kinds[device.productTypeCode] || first.isAfter(now)) return []
  // Both texts start with year, month and day, so comparing them as text compares the dates. The
  // day of creation itself still counts.
  if (time < device.createdTime.slice(0, 10)) return []
  const until = Math.min(first.endOf('day').valueOf(), now.getTime())
  // The first report adds the 1. A finished day has 1438 whole minutes after it, so 287 + 1 = 288
  // reports.
  const count = Math.floor(dayjs(until).diff(first, 'minute') / MINUTES_BETWEEN) + 1
  return range(count).map((index) =>
    formatCurrentTime(first.add((count - 1 - index) * MINUTES_BETWEEN, 'minute').toDate()),
  )
}

export const getLatestReportTime = (_body: unknown, { now }: DemoMoment) => formatCurrentTime(now)
