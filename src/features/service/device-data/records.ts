import { orderBy } from 'es-toolkit'
import type { DictEntry } from '@/core/records/dictionary'
import { getDeviceModelByDeviceCode } from '@/on-site/devices/product-types'
import { RecordBusinessType, type LocalFaultRecord } from '@/on-site/records/types'

/** A device that has records on this phone, as its newest one tells of it. */
export interface DeviceFileGroup {
  sn: string
  deviceSeries: string
  deviceType: string
  deviceProtocol: string
  latestSaveTime: string
}

/** The devices with saved records, newest first; without `series` those of all series. */
export function devicesOf(
  records: readonly LocalFaultRecord[],
  series: readonly string[] = [],
): DeviceFileGroup[] {
  const newest = new Map<string, LocalFaultRecord>()
  for (const record of records) {
    const known = newest.get(record.sn)
    if (!known || record.fileSaveTime > known.fileSaveTime) newest.set(record.sn, record)
  }
  const devices = [...newest.values()].map((record) => ({
    sn: record.sn,
    deviceSeries: record.deviceSeries ?? '',
    deviceType: String(record.deviceType ?? ''),
    deviceProtocol: record.deviceProtocol ?? '',
    latestSaveTime: record.fileSaveTime,
  }))
  return orderBy(devices, ['latestSaveTime'], ['desc']).filter(
    ({ deviceSeries }) => !series.length || series.includes(deviceSeries),
  )
}

export function devicesWith(records: readonly LocalFaultRecord[], text: string): DeviceFileGroup[] {
  const wanted = text.trim().toLowerCase()
  return devicesOf(records).filter(({ sn }) => sn.toLowerCase().includes(wanted))
}

/** Parameter files hold no event: they count by the moment they were saved. */
export const timeOf = (record: LocalFaultRecord): string =>
  (record.businessType === RecordBusinessType.PARAMETER ? record.fileSaveTime : record.eventOccurTime) ?? ''

export interface FileFilter {
  fileType: readonly (string | number)[]
  dataSource: readonly (string | number)[]
  /** "YYYY-MM-DD" or empty. */
  occurrenceDateStart: string
  occurrenceDateEnd: string
}

/** What of the stored filter counts for a device: a source that its series doesn't have was picked for another one. */
export const filterFor = (filter: FileFilter, sources: readonly { value: string }[]): FileFilter => ({
  ...filter,
  dataSource: filter.dataSource.filter((source) => sources.some(({ value }) => value === String(source))),
})

export const isFilterSet = ({ fileType, dataSource, occurrenceDateStart }: FileFilter): boolean =>
  fileType.length > 0 || dataSource.length > 0 || occurrenceDateStart !== ''

const holds = (chosen: readonly (string | number)[], value: string | number) =>
  !chosen.length || chosen.some((one) => String(one) === String(value))

/** The records of a device, newest first. They are the saved ones themselves, never copies. */
export function filesOf(
  records: readonly LocalFaultRecord[],
  sn: string,
  { fileType, dataSource, occurrenceDateStart: start, occurrenceDateEnd: end }: FileFilter,
): LocalFaultRecord[] {
  const isInTime = (record: LocalFaultRecord) => {
    const [day] = timeOf(record).split(' ')
    return (!start && !end) || (Boolean(day) && day! >= start && day! <= end)
  }
  const files = records.filter(
    (record) =>
      record.sn === sn &&
      holds(fileType, record.businessType) &&
      holds(dataSource, record.sourceValue) &&
      isInTime(record),
  )
  return orderBy(files, [timeOf], ['desc'])
}

/** Where the records of a series can come from. An entry's value is "<device type>_<…>_<source>". */
export function sourcesOf(entries: readonly DictEntry[], series: string) {
  const sources = new Map<string, string>()
  for (const { dictValue, labelName } of entries) {
    const [type = '', , source] = String(dictValue).split('_')
    if (!source || sources.has(source)) continue
    if (getDeviceModelByDeviceCode(type) === series) sources.set(source, labelName)
  }
  return [...sources].map(([value, text]) => ({ value, text }))
}
