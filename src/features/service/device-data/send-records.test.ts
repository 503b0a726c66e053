import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { uploadFile } from '@/core/http/upload-file'
import { eventRecordItem } from '@/on-site/records/event-record-item'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import type { LocalFaultRecord } from '@/on-site/records/types'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { installPhone, phone } from '@/phone'
import { deleteDeviceData, handleSetting, isSending, requestsOf, uploadWaveRecord } from './send-records'

vi.mock(import('@/core/http/upload-file'), () => ({ uploadFile: vi.fn() }) as never)

const common = {
  // All parameter files of one source share theirs.
  id: 'same',
  sn: 'SN1',
  deviceType: 202,
  deviceProtocol: '600.000.000',
  deviceSeries: 'Inverter',
  uploaded: false,
}
/**
 * A parameter file. The last part of its path is the name it is uploaded under, by which badFiles
 * picks it.
 */
const file = (name: string, fileSaveTime = '2026-03-20 10:00:00'): LocalFaultRecord => ({
  ...common,
  businessType: '3',
  sourceValue: '1',
  fileSaveTime,
  savedFilePath: `documents/${name}`,
  fileName: name,
})
/**
 * One record with as many events as asked for, to fill requests to a known size.
 */
const events = (count: number): LocalFaultRecord => ({
  ...common,
  businessType: '2',
  sourceValue: 1,
  sourceText: '',
  total: count,
  fileSaveTime: '2026-03-20 10:00:00',
  eventOccurTime: '2026-03-20 09:00:00',
  list: Array.from({ length: count }, (_, i) =>
    eventRecordItem({ ...common, sourceValue: 1 }, i, '2026-03-20 09:00:00', 0, 7),
  ),
})

/** Names of files that the cloud won't store, and which registrations it refuses. */
let badFiles: string[]
let refused: number[]
let registered: string[][]
let settings: object
const removed: string[] = []
const store = () => useLocalDebugStore()
/**
 * A file shows by its name, an event record by its business type, since it has no file.
 */
const state = () =>
  store().localFaultRecordList.map((record) => [
    'fileName' in record ? record.fileName : record.businessType,
    record.uploaded,
  ])

beforeEach(() => {
  setActivePinia(createPinia())
  ;[badFiles, refused, registered, settings] = [[], [], [], {}]
  // Emptied in place, as it is a constant that the phone's remove function goes on filling.
  removed.length = 0
  installEndpoints(
    async (path, body) => {
      if (path.includes('queryUserConfig')) return { code: 10000, result: settings } as never
      if (!path.includes('batchUpload')) return { code: 10000 } as never
      const items = JSON.parse((body as { listJson: string }).listJson) as {
        fileName?: string
        type: unknown
      }[]
      // Noted before the answer is chosen, so the numbers in refused count requests from 1.
      registered.push(items.map(({ fileName, type }) => fileName ?? `event ${String(type)}`))
      return { code: refused.includes(registered.length) ? 10001 : 10000 } as never
    },
    () => undefined,
  )
  // The numeric code matters: a refusal passes on its message just where the error carries one.
  vi.mocked(uploadFile).mockImplementation(({ name }) => {
    const stored = badFiles.includes(name!)
      ? Promise.reject(Object.assign(new Error('No room'), { code: 10001 }))
      : Promise.resolve({ result: `https://store.test/a/${name}?x=1` })
    return { stored, abort: () => undefined }
  })
  installPhone({
    ...phone,
    files: { ...phone.files, remove: async (path) => void removed.push(path) },
    network: { ...phone.network, type: async () => 'wifi' },
  })
  // On a device's hotspot handleSetting would return before it asks for the settings.
  vi.spyOn(useWifiStore(), 'getDeviceWiFi').mockResolvedValue(false)
})

it('leaves only what failed for the next time', async () => {
  for (const name of ['1', '2', '3', '4', '5']) store().addLocalFaultRecordList(file(name))
  badFiles = ['3']
  expect(await uploadWaveRecord(store().localFaultRecordList)).toEqual({
    state: 'refused',
    message: 'No room',
  })
  expect(registered).toEqual([['a/1?x=1', 'a/2?x=1', 'a/4?x=1', 'a/5?x=1']])
  expect(state().filter(([, uploaded]) => !uploaded)).toEqual([['3', false]])
  badFiles = []
  expect(await uploadWaveRecord(store().localFaultRecordList)).toMatchObject({ state: 'done' })
  expect(registered[1]).toEqual(['a/3?x=1'])
})

it('does not take a lost answer for a failure', async () => {
  store().addLocalFaultRecordList(file('1'))
  // The file itself gets stored; it is the registration that has no answer, so nobody knows
  // whether the cloud took it.
  installEndpoints(
    () => Promise.reject(new Error('request:fail timeout')),
    () => undefined,
  )
  expect(await uploadWaveRecord(store().localFaultRecordList)).toEqual({ state: 'unknown' })
})

it('marks the right record when the list changes meanwhile, and sends two files at a time', async () => {
  for (const name of ['1', '2', '3', '4']) store().addLocalFaultRecordList(file(name))
  // Holds the pending uploads open, so that the test decides when each one ends.
  const answers: (() => void)[] = []
  vi.mocked(uploadFile).mockImplementation(({ name }) => ({
    stored: new Promise((done) => answers.push(() => done({ result: `http://store.test/${name}` }))),
    abort: () => undefined,
  }))
  const [first, second, third, fourth] = store().localFaultRecordList
  const run = uploadWaveRecord([second!, third!, fourth!])
  // The third record is on its way already.
  expect(await uploadWaveRecord([third!])).toBeUndefined()
  // Of the three records given, two are being uploaded and the fourth of the list waits for a free
  // place.
  expect([isSending(first!), isSending(third!), answers.length]).toEqual([false, true, 2])
  // Moves the others up by one while their uploads run. Places noted at the start would now mark
  // the wrong records.
  await deleteDeviceData([first!])
  while (answers.length) {
    answers.shift()!()
    // Gives the next upload time to start and add its answer; without this pause the loop could
    // end too early.
    await new Promise((done) => setTimeout(done))
  }
  await run
  expect(state()).toEqual([
    ['2', true],
    ['3', true],
    ['4', true],
  ])
  expect([removed, isSending(third!)]).toEqual([['documents/1'], false])
})

it('keeps a record in one request where it fits, and counts it when all of it was taken', async () => {
  const sizes = (counts: number[]) =>
    requestsOf(
      counts.map((count) => events(count)).map((record) => ({ record, items: (record as never)['list'] })),
    ).map((request) => request.map(({ items }) => items.length))
  // The first 150 leave room for 50, so the second record opens a new request. The 50 then fill it
  // exactly, and the last event needs a third.
  expect(sizes([150, 150, 50, 1])).toEqual([[150], [150, 50], [1]])
  // 450 don't fit into the 190 left and are cut into 200, 200 and 50. That last part leaves room
  // for 150, which takes the 60.
  expect(sizes([10, 450, 60])).toEqual([[10], [200], [200], [50, 60]])

  store().addLocalFaultRecordList(events(450))
  store().addLocalFaultRecordList(events(20))
  // The requests hold 200, 200 and 50 + 20 events. With the second refused, one part of the large
  // record is still open, while the small one went whole with the third.
  refused = [2]
  await uploadWaveRecord(store().localFaultRecordList)
  expect(state()).toEqual([
    ['2', false],
    ['2', true],
  ])
})

it('cleans up after it has sent, and keeps what could not be sent', async () => {
  settings = { autoUploadFlag: 1, autoDeleteFlag: 1 }
  // A month before 31 March is 3 March, for February has no 31st.
  const now = new Date(2026, 2, 31, 12)
  // The limit is 3 March at 12:00: 'old' lies an hour before it and 'young' an hour after. An
  // empty time gives an invalid date, which is not before the limit, so 'undated' stays.
  for (const [name, time] of [
    ['old', '2026-03-03 11:00:00'],
    ['stuck', '2026-01-01 11:00:00'],
    ['young', '2026-03-03 13:00:00'],
    ['undated', ''],
  ]) {
    store().addLocalFaultRecordList(file(name!, time))
  }
  // Holds for one call: the first run finds a hotspot and must neither send nor delete.
  vi.mocked(useWifiStore().getDeviceWiFi).mockResolvedValueOnce(true)
  await handleSetting(now)
  expect([registered, removed]).toEqual([[], []])

  badFiles = ['stuck']
  await handleSetting(now)
  // 'stuck' is old enough, but while automatic upload is on, just uploaded records may go.
  expect(removed).toEqual(['documents/old'])
  expect(state()).toEqual([
    ['stuck', false],
    ['young', true],
    ['undated', true],
  ])

  // Without automatic upload, age alone decides, so 'stuck' goes although it was not sent.
  settings = { autoUploadFlag: 0, autoDeleteFlag: 1 }
  await handleSetting(now)
  expect(state().map(([name]) => name)).toEqual(['young', 'undated'])
})
