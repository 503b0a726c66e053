import { chunk, limitAsync } from 'es-toolkit'
import { shallowReactive, toRaw } from 'vue'
import { batchUploadWaveFileApi, queryUserConfigApi } from '@/api/device-file'
import { recordLogApi } from '@/api/settings'
import { isSuccess } from '@/core/http/envelope'
import { outcomeOf, type Outcome } from '@/core/requests/outcome'
import { uploadFile } from '@/core/http/upload-file'
import type { EventUploadItem, WaveFileUploadItem } from '@/core/records/device-file'
import { letClientTell } from '@/core/requests/who-tells'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { RecordBusinessType, type LocalFaultRecord } from '@/on-site/records/types'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'

type Item = WaveFileUploadItem | EventUploadItem
interface Sendable {
  record: LocalFaultRecord
  items: Item[]
}

/** The cloud takes no more in one request. */
const MOST_ITEMS = 200
/** If all files were sent at once, none would get through a slow line within its time. */
const FILES_AT_ONCE = 2
const FILE_TIME_OUT = 60_000
const FOLDER = 'service/deviceData/waveFile/'
const CODE_MASK = 0xfff

/** Stands in memory only: an upload that the end of the app cut off is none any more. */
const sending = shallowReactive(new Set<LocalFaultRecord>())
export const isSending = (record: LocalFaultRecord): boolean => sending.has(toRaw(record))

const saved = () => useLocalDebugStore().localFaultRecordList
/** Where these stand now: the list goes on changing, and several can share an id. */
function placesOf(records: ReadonlySet<LocalFaultRecord>): number[] {
  return saved().flatMap((record, place) => (records.has(toRaw(record)) ? [place] : []))
}

/** What the cloud knows a stored file by: all that follows the host. */
const objectPath = (address: unknown): string => /^https?:\/\/[^/]+\/(.+)$/i.exec(String(address))?.[1] ?? ''

const sendFile = limitAsync(
  async (record: Exclude<LocalFaultRecord, { businessType: '2' }>): Promise<Item[]> => {
    const file = record.savedFilePath
    const name = file.split('/').pop()
    const { stored } = uploadFile({ file, folder: FOLDER, name, timeout: FILE_TIME_OUT })
    const fileName = objectPath((await stored).result)
    if (!fileName) return []
    const isWave = record.businessType === RecordBusinessType.WAVE
    return [
      {
        type: Number(record.businessType),
        sn: record.sn,
        parentProductTypeCode: record.deviceSeries,
        productCode: String(record.deviceType),
        productModelCode: record.deviceProtocol,
        source: Number(record.sourceValue),
        waveTime: new Date((isWave ? record.eventOccurTime : record.fileSaveTime).replace(' ', 'T')),
        faultCodeList: isWave ? record.faultCode.map((code) => code & CODE_MASK) : [],
        fileName,
      },
    ]
  },
  FILES_AT_ONCE,
)

/** Requests of whole records where they fit; one that doesn't is cut into requests of its own. */
export function requestsOf(ready: readonly Sendable[]): Sendable[][] {
  const requests: Sendable[][] = []
  let room = 0
  for (const { record, items } of ready) {
    if (items.length > room) {
      const parts = chunk(items, MOST_ITEMS).map((part) => [{ record, items: part }])
      requests.push(...parts)
      room = MOST_ITEMS - parts.at(-1)![0]!.items.length
    } else {
      requests.at(-1)!.push({ record, items })
      room -= items.length
    }
  }
  return requests
}

/** Marks all records in one go: each change writes the whole list into the phone's storage. */
function markUploaded(records: ReadonlySet<LocalFaultRecord>): void {
  for (const place of placesOf(records))
    useLocalDebugStore().updateLocalFaultRecordList(place, 'uploaded', true)
}

type Failure = Exclude<Outcome<unknown>, { state: 'done' }>

/** Why a file was not stored, where the cloud says so. */
const refusalOf = (error: unknown): Failure => {
  const { code, message } = error as { code?: unknown; message?: string }
  return { state: 'refused', message: (typeof code === 'number' && message) || '' }
}

/** A record is uploaded when all of it was taken. Those that fail stay as they are, for the next time. */
async function register(ready: readonly Sendable[]): Promise<Failure[]> {
  const failures: Failure[] = []
  const requests = requestsOf(ready)
  const left = new Map<LocalFaultRecord, number>()
  for (const { record } of requests.flat()) left.set(record, (left.get(record) ?? 0) + 1)

  for (const request of requests) {
    const outcome = await outcomeOf(batchUploadWaveFileApi(request.flatMap(({ items }) => items)))
    if (outcome.state !== 'done') failures.push(outcome)
    const done = new Set<LocalFaultRecord>()
    for (const { record } of request) {
      if (outcome.state === 'done') left.set(record, left.get(record)! - 1)
      if (!left.get(record)) done.add(record)
    }
    markUploaded(done)
  }
  return failures
}

/** Sends records of this phone to the cloud. Nothing comes of those that are there or on their way already. */
export async function uploadWaveRecord(
  records: readonly LocalFaultRecord[],
): Promise<Outcome<unknown> | undefined> {
  const given = new Set(records.map((record) => toRaw(record)))
  const own = [...given].filter((record) => !record.uploaded && !sending.has(record))
  if (!own.length) return undefined
  for (const record of own) sending.add(record)
  const failures: Failure[] = []
  try {
    const files: Sendable[] = []
    const events: Sendable[] = []
    await Promise.all(
      own.map(async (record) => {
        if (record.businessType === RecordBusinessType.EVENT) {
          // A record without events has nothing to send.
          if (record.list?.length) events.push({ record, items: record.list })
          else markUploaded(new Set([record]))
        } else {
          const items = await sendFile(record).catch((error: unknown) => {
            failures.push(refusalOf(error))
            return []
          })
          files.push({ record, items })
        }
      }),
    )
    failures.push(...(await register([...events, ...files].filter(({ items }) => items.length))))
  } finally {
    for (const record of own) sending.delete(record)
  }
  if (own.every(({ uploaded }) => uploaded)) return { state: 'done', result: undefined }
  // A reason says most.
  const reason = failures.find((failure) => failure.state === 'refused' && failure.message)
  return reason ?? failures.find(({ state }) => state === 'unknown') ?? { state: 'refused', message: '' }
}

/** Takes records and their files off the phone. Tells how many have gone. */
export async function deleteDeviceData(records: readonly LocalFaultRecord[]): Promise<number> {
  const gone = new Set<LocalFaultRecord>()
  await Promise.all(
    records.map(async (given) => {
      const record = toRaw(given)
      try {
        if (record.businessType !== RecordBusinessType.EVENT) await phone.files.remove(record.savedFilePath)
        gone.add(record)
      } catch {
        // A file that is still there keeps its record.
      }
    }),
  )
  if (!gone.size) return 0
  useLocalDebugStore().deleteLocalFaultRecord(placesOf(gone))
  recordLogApi('DeviceDataBatchDelete')
  return gone.size
}

const monthBefore = (now: Date) => {
  const limit = new Date(now)
  limit.setMonth(limit.getMonth() - 1)
  return limit.getTime()
}

/** What the user lets the app do by itself: it sends first, and keeps what could not be sent. */
export async function handleSetting(now = new Date()): Promise<void> {
  // A device's hotspot leads to no cloud.
  if (!saved().length || (await useWifiStore().getDeviceWiFi())) return
  const reply = await queryUserConfigApi().catch(letClientTell)
  if (!isSuccess(reply) || !reply?.result) return
  const { autoUploadFlag, autoDeleteFlag } = reply.result

  if (autoUploadFlag && (await phone.network.type()) === 'wifi') {
    await uploadWaveRecord(saved())
  }
  if (!autoDeleteFlag) return
  const limit = monthBefore(now)
  const old = saved().filter(
    (record) =>
      new Date(record.fileSaveTime.replace(' ', 'T')).getTime() < limit &&
      (!autoUploadFlag || record.uploaded) &&
      !isSending(record),
  )
  if (old.length) await deleteDeviceData(old)
}
