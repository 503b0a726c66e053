/*
 * Makes up what a simulated phone holds before the app starts: known models, firmware packages,
 * and records with their files. Each builder returns storage entries together with the files they
 * point to, and `fillPhone` puts both on the phone. Names in the entries and paths in `files` are
 * written out separately in places, so a change to one has to be made in the other as well.
 */
import type { Phone } from '@/phone'
import { buildParamFile, buildWaveFile, type RecordSource } from '@/on-site/records/qxd-file'
import { usualRecords } from './sci'

/** What is on a phone before the app starts. */
export interface PhoneContents {
  /** By storage key. */
  entries: Record<string, unknown>
  /**
   * By path, such as `saved/1777887001.binw`, as handed to `files.write`.
   */
  files: Record<string, Uint8Array>
}

/** Leaves a phone as it is that holds one of the entries already. */
export async function fillPhone({ storage, files }: Phone, contents: PhoneContents): Promise<void> {
  // One key that is there already stops everything, files included, so nothing is mixed or
  // overwritten. Anything but undefined counts as there. Contents without entries are always
  // written.
  if (Object.keys(contents.entries).some((key) => storage.get(key) !== undefined)) return
  // Files go first. If writing one fails, no entry has been stored yet, so the next start tries
  // again instead of taking the phone for filled.
  for (const [path, data] of Object.entries(contents.files)) await files.write(path, data)
  for (const [key, value] of Object.entries(contents.entries)) storage.set(key, value)
}

/** A package that a simulated device takes its new version from. */
export function firmware(version: string, size: number): Uint8Array {
  // The values wrap at 256, so byte 256 is 0 again.
  const bytes = Uint8Array.from({ length: size }, (_, i) => i)
  // Covers the beginning: the 11 characters of `201.004.000` take bytes 0 to 10, and byte 11 is
  // still 11. A `size` smaller than the version's length makes `set` throw.
  bytes.set(new TextEncoder().encode(version))
  return bytes
}

/** The models of the devices on site, known by the beginning of their serial numbers. */
export const knownModels = (): PhoneContents => ({
  entries: {
    Inverter: [
      { productCode: 'INV600', deviceModel: 'SV-50K-T6' },
      { productCode: 'INV001', deviceModel: 'SV-30K-T1' },
      { productCode: 'INV999', deviceModel: 'SV-60K-T9' },
    ],
    HybridInverter: [{ productCode: 'HYB001', deviceModel: 'SV-10K-H1' }],
    Datalogger: [{ productCode: 'LOG001', deviceModel: 'SV-LOG-2' }],
    WiFi: [
      { productCode: 'WIFI00', deviceModel: 'SV-WIFI-1' },
      // Stands for a module too old to tell its number.
      { productCode: '25220011', deviceModel: 'SV-WIFI-0' },
    ],
    EMS_PCS_209: [{ productCode: 'PCS001', deviceModel: 'SV-100K-ES' }],
  },
  files: {},
})

/** Packages for the inverter and the WiFi module in one piece, one for the hybrid inverter in three, a patch. */
export function firmwareLibrary(): PhoneContents {
  // Filled as a side effect of `whole` and `parts` while the records are built, so it is complete
  // only after `library`.
  const files: PhoneContents['files'] = {}
  // `more` is spread last so that it can replace a default, as the patch does with `typeGroup` and
  // `fileProtocolVersion`.
  const record = (id: string, series: string, type: string, versionNumber: string, more: object) => ({
    id,
    type: '1',
    remark: '',
    fileUploadTime: '2026-05-04 09:30:00',
    fileSize: '60.00KB',
    versionNumber,
    typeGroup: 1,
    fileDeviceSeries: series,
    fileDeviceType: type,
    fileProtocolVersion: null as string | null,
    ...more,
  })
  // Adds the file and returns the fields that lead to it: the saved name is itself the key, with
  // the package's own name as its value. 61,440 bytes are 60 * 1024, in keeping with the `60.00KB`
  // of each record.
  const whole = (saved: string, fileName: string, version: string) => {
    files[`saved/${saved}`] = firmware(version, 61_440)
    return { [saved]: fileName, fileBytes: 61_440 }
  }
  // Three parts of 20,480 bytes make up the same 61,440. The index counts from 0 but the ending of
  // the name from 1: part 0 is saved as `1777887100.binw` and called `HYB001_201004000.binw.001`.
  // Every part begins with the version, as each comes from `firmware`.
  const parts = [0, 1, 2].map((chunkIndex) => {
    const timeStampFileName = `177788710${chunkIndex}.binw`
    const chunkFileName = `HYB001_201004000.binw.00${chunkIndex + 1}`
    files[`saved/${timeStampFileName}`] = firmware('201.004.000', 20_480)
    return {
      id: `3-${chunkIndex}`,
      chunkIndex,
      chunkSize: 20_480,
      timeStampFileName,
      chunkFileName,
      chunkFileUrl: '',
    }
  })
  // Apart from the patch, the package names begin with product codes from `knownModels`, and a
  // renamed code has to change in both.
  const library = [
    record(
      '1',
      'Inverter',
      '202',
      '201.004.000',
      whole('1777887001.binw', 'INV600_201004000.binw', '201.004.000'),
    ),
    record(
      '2',
      'Gateway',
      '707',
      '201.005.000',
      whole('1777887002.binw', 'WIFI00_201005000.binw', '201.005.000'),
    ),
    record('3', 'PCS', '220', '201.004.000', { originFileName: 'HYB001_201004000.binw', chunkList: parts }),
    record('4', 'Inverter', '202', '201.003.009', {
      ...whole('1777887004.binw', 'PATCH_201003009.binw', '201.003.009'),
      typeGroup: 2,
      fileProtocolVersion: '600.000.000',
    }),
    record(
      '5',
      'Gateway',
      '707',
      '201.005.000',
      whole('1777887005.binw', '25220011_201005000.binw', '201.005.000'),
    ),
    record(
      '6',
      'Inverter',
      '202',
      '201.006.000',
      whole('1777887006.binw', 'INV999_201006000.binw', '201.006.000'),
    ),
  ]
  return {
    entries: {
      originFilesName: library,
      firmwareFilesIds: library.map(({ id }) => id),
    },
    files,
  }
}

/**
 * Takes seconds, not ms, and gives UTC whatever the phone's time zone: 0 becomes `1970-01-01
 * 00:00:00`. Fractions of a second are cut off.
 */
const clock = (seconds: number) => new Date(seconds * 1000).toISOString().slice(0, 19).replace('T', ' ')

/**
 * A long list of events; a second parameter file of the inverter, which shares its id with the first; and that of a
 * device whose version the app doesn't know.
 */
function olderRecords(common: { sn: string }): object[] {
  // Sixty events share a day, and higher slots are older. Slot 125 gives 17 June, type 2 and code
  // 9. Slots up to 599 stay at 10 June or later; from 600 on the day would have one digit and need
  // padding.
  const event = (slot: number) => [
    slot,
    `2026-06-${19 - Math.floor(slot / 60)} 12:00:00`,
    slot % 3,
    1 + (slot % 9),
  ]
  const list = Array.from({ length: 600 }, (_, slot) => event(slot))
  // The last record spreads this too and then sets its own `id`, so the spread has to come before
  // that.
  const parameters = { businessType: '3', sourceValue: '1', id: `${common.sn}_600.000.000_1` }
  return [
    {
      ...common,
      id: `${common.sn}_600.000.000_event_2`,
      businessType: '2',
      sourceValue: 2,
      sourceText: '',
      total: list.length,
      list,
      eventOccurTime: list[0]![1],
    },
    {
      ...common,
      ...parameters,
      savedFilePath: 'documents/parameters-2.qxd',
      fileName: 'parameters-2.qxd',
      fileSaveTime: '2025-01-05 11:00:00',
    },
    {
      ...common,
      ...parameters,
      id: 'HYB0010000000000B2_999.000.000_1',
      sn: 'HYB0010000000000B2',
      deviceType: '220',
      deviceSeries: 'PCS',
      deviceProtocol: '999.000.000',
      savedFilePath: 'documents/parameters-3.qxd',
      fileName: 'parameters-3.qxd',
    },
  ]
}

/** A wave, a list of events and a parameter file of the inverter, as an acquisition leaves them, and older ones. */
export function savedRecords(sn = 'INV6000000000000A1', now = new Date()): PhoneContents {
  const device: RecordSource = { sn, productTypeCode: '202', source: 1, model: 202, protocol: 600_000_000 }
  // Needs a second source with at least one wave; the last wave is the one saved. Index 1 goes
  // with the `source: 1` above.
  const { waves, ring } = usualRecords(now)[1]!
  const wave = waves.at(-1)!
  const common = {
    sn,
    deviceType: '202',
    deviceProtocol: '600.000.000',
    deviceSeries: 'Inverter',
    fileSaveTime: clock(now.getTime() / 1000 - 3600),
    uploaded: false,
  }
  // From the highest slot down, as the first one gives the list its `eventOccurTime`. The ring
  // must hold all four slots, or reading `time` throws.
  const events = [12, 11, 10, 9].map((slot) => {
    const event = ring.event(slot)!
    return [slot, clock(event.time), event.type, event.code]
  })
  // Twenty blocks of eight bytes that differ only in the first, which counts from 0 to 19. All the
  // parameter files share them.
  const parameters = Array.from({ length: 20 }, (_, id) => Uint8Array.of(id, 0, 1, 0, 7, 0, 0, 0))
  // `frameNum` rounds up so that a last, partly filled frame counts too: a length of 1,300 gives
  // 3. Each `savedFilePath` must be a key of `files` below.
  return {
    entries: {
      localDebug: {
        localDebugMode: 0,
        faultRecordMap: [],
        localEventRecordList: [],
        localFaultRecordList: [
          {
            ...common,
            id: `${sn}_600.000.000_1_2`,
            businessType: '1',
            sourceValue: '1',
            indexId: 2,
            flowId: wave.flowId,
            frameNum: Math.ceil(wave.data.length / 512),
            eventOccurTime: clock(wave.time),
            faultCode: wave.codes,
            savedFilePath: 'documents/wave.qxd',
          },
          {
            ...common,
            id: `${sn}_600.000.000_event_1`,
            businessType: '2',
            sourceValue: 1,
            sourceText: 'DSP',
            total: events.length,
            list: events,
            eventOccurTime: events[0]![1],
          },
          {
            ...common,
            id: `${sn}_600.000.000_1`,
            businessType: '3',
            sourceValue: '1',
            savedFilePath: 'documents/parameters.qxd',
            fileName: 'parameters.qxd',
          },
          ...olderRecords(common),
        ],
      },
    },
    files: {
      'documents/wave.qxd': buildWaveFile(device, wave.data),
      'documents/parameters.qxd': buildParamFile(device, parameters),
      'documents/parameters-2.qxd': buildParamFile(device, parameters),
      'documents/parameters-3.qxd': buildParamFile(device, parameters),
    },
  }
}
