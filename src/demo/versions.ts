import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { VersionInfoItem } from '@/core/records/device'
import { formatCurrentTime, reportTimesOfToday } from './clock'
import * as reports from './data/versions/report-times'
import * as versions from './data/versions/versions'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf } from './device-records'
import { labelsOf } from './labels'

interface OfDevice {
  sn: string
}

const kinds: Record<string, { versions: versions.Version[]; reports: reports.Run[] }> = {
  [DeviceType.INVERTER]: { versions: versions.stringInverter, reports: reports.stringInverter },
  [DeviceType.HYBRID_INVERTER]: { versions: versions.hybridInverter, reports: reports.hybridInverter },
  [DeviceType.DTU]: { versions: versions.dataLogger, reports: reports.dataLogger },
  [DeviceType.FOURTH_GENERATION]: { versions: versions.module, reports: reports.mobileModule },
  [DeviceType.WIFI]: { versions: versions.module, reports: reports.wifiModule },
}

const kindOf = (sn: string) => kinds[deviceOf(sn)?.productTypeCode ?? '']

export const versionsOf = (device: DemoDevice): [label: string, version: string][] =>
  (kinds[device.productTypeCode]?.versions ?? []).map(([label, version, field]) => [
    label,
    String((field && device[field]) ?? version),
  ])

/** Empty for devices without versions: their pages leave the section out. */
export async function deviceVersionList({ sn }: OfDevice, { lang }: DemoMoment): Promise<VersionInfoItem[]> {
  const labels = await labelsOf('versions', lang)
  const device = deviceOf(sn)
  return device ? versionsOf(device).map(([label, value]) => ({ name: labels[label] ?? '', value })) : []
}

const secondsOf = (time: string) => time.split(':').reduce((total, part) => total * 60 + Number(part), 0)
const timeOf = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')

function timesOf([first, last = first, count = 1]: reports.Run): string[] {
  const start = secondsOf(first)
  const step = (secondsOf(last) - start) / Math.max(count - 1, 1)
  return Array.from({ length: count }, (_, index) => timeOf(Math.round(start + index * step)))
}

/** Every day has the same ones; the pages expect the newest first. */
export const getDeviceTimeList = ({ sn }: OfDevice, { now }: DemoMoment): string[] =>
  reportTimesOfToday((kindOf(sn)?.reports ?? []).flatMap(timesOf).reverse(), now)

export const getLatestReportTime = (_body: unknown, { now }: DemoMoment) => formatCurrentTime(now)
