/*
 * Runs the app's three acquisitions, parameter files, event records and fault waves, against a
 * simulated inverter over a simulated TCP link. `visit` builds device, link and store and offers
 * `run`, which makes the argument that an acquisition takes; `finish` then moves the fake clock
 * until the work is done. Files that the app writes land in the map `files`, from which they are
 * also read back. Many tests damage the link through a `faults` function that decides for each
 * frame whether and how it arrives. The recurring question is whether missing data is told apart
 * from a lost link.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { FetchStatus } from '@/core/enums'
import { getAllEventRecordParam } from '@/on-site/acquisition/event-records'
import { formatUtcDateTime } from '@/on-site/codec'
import { initGetFaultWave } from '@/on-site/acquisition/fault-waves'
import { initGetParamFile } from '@/on-site/acquisition/parameter-file'
import { RecordScope, type AcquisitionRun } from '@/on-site/acquisition/run'
import { DamagedFrame, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { parseQxdFile, waveOfFile } from '@/on-site/records/qxd-file'
import { curvesOfRecord } from '@/on-site/records/record-files'
import type { EventRecord, WaveRecord } from '@/on-site/records/types'
import { useTcpSocket } from '@/on-site/sci/tcp-link'
import type { PointTable } from '@/on-site/tables/types'
import { phone } from '@/phone'
import { createSimDevice } from './device'
import { createFaults, seededRandom, type Faults } from './faults'
import { createSciLink, waveData, type SimRecords, type SimSciOptions, type SimWave } from './sci'

/**
 * The same serial number, type and version as the inverter in `visit`. They appear again in the
 * names of files and the ids of records.
 */
const device = { sn: 'SIM1', productTypeCode: 202, productProtocol: '600.000.000' }
const emptyRing: SimRecords['ring'] = { size: 0, oldest: 0, newest: 0, event: () => undefined }
/**
 * Stands in for the phone's storage: the mocks of write and read below share it, and it is emptied
 * before each test.
 */
const files = new Map<string, Uint8Array>()

beforeEach(() => {
  // A fixed start makes times and file names predictable.
  vi.useFakeTimers({ now: new Date(2024, 4, 1, 10, 20, 30) })
  setActivePinia(createPinia())
  files.clear()
  vi.spyOn(phone.files, 'write').mockImplementation(async (path, data) => {
    files.set(path, data as Uint8Array)
  })
  vi.spyOn(phone.files, 'read').mockImplementation(async (path) => files.get(path)!)
})
afterEach(() => void vi.useRealTimers())

async function visit(options: SimSciOptions & { table?: PointTable; values?: Record<string, number> } = {}) {
  const { table, values, ...rest } = options
  const inverter = createSimDevice({ type: '202', version: '600.000.000', sn: 'SIM1', table, values })
  const site = createSciLink(inverter, rest)
  const link = useTcpSocket(site)
  await link.connectWithRetry()
  await vi.advanceTimersByTimeAsync(200)
  const progress: number[] = []
  const leaving = new AbortController()
  // All runs of a visit share one signal, so `leaving.abort()` stops any of them.
  const run = (...sources: (number | string)[]): AcquisitionRun => ({
    link,
    device,
    sources: sources.map((key) => ({ key, text: `Side ${key}` })),
    onProgress: (percent) => void progress.push(percent),
    signal: leaving.signal,
  })
  return { site, link, leaving, progress, run, store: useLocalDebugStore() }
}

/** Lets the time run until the work is done. */
async function finish<T>(work: Promise<T>): Promise<T> {
  let done = false
  const ended = work.finally(() => (done = true))
  // The work may fail while the loop still waits for the clock. This handler keeps such a
  // rejection from being reported as unhandled; the caller still receives it through `ended`.
  ended.catch(() => undefined)
  while (!done) await vi.advanceTimersByTimeAsync(50)
  return ended
}

describe('parameter files', () => {
  const row = (modbus_addr: string) => ({ modbus_addr, param_format: 'uint16', children: [] })
  // In hex these are 0x010000, 0x412E01 and 0x0101CF, with 131073 below as 0x020001. The third
  // byte tells the source: the first three count for source 1, the last does not and stays out of
  // its file.
  const [first, second, absent] = ['65536', '4271617', '65999'].map(row)
  const table = { paramList: [first, second, row('131073')], groupList: [] } as unknown as PointTable
  const values = { 65536: 0x01020304, 4271617: -2, 131073: 5 }
  // The device's own table lacks `absent`, which is why it leaves that one unanswered.
  const paramList = [...table.paramList, absent!]

  it('keeps every parameter of each source, and 0 for one that the device leaves unanswered', async () => {
    const { run, store, progress } = await visit({ table, values, records: {} })
    expect(await finish(initGetParamFile(run('1', '3'), paramList))).toBe(FetchStatus.SUCCESS)
    // The clock started at 10:20:30, so the name shows that connecting and reading took about
    // three simulated seconds. Source 3 has no parameters and gets no file.
    expect([...files.keys()]).toEqual(['documents/SIM1_600.000.000_3_1_2024-05-01 10-20-33.qxd'])
    const [file] = files.values()
    expect(file).toHaveLength(200 + 36 + 3 * 8)
    // From byte 232 on come the number of entries and then, for each, four bytes of address and
    // four of value, lowest byte first. 0x01020304 appears as 4, 3, 2, 1 and -2 as 254, 255, 255,
    // 255. The last entry is the unanswered one, with 0 as its value.
    expect([...file!.subarray(232)]).toEqual([
      ...[3, 0, 0, 0],
      ...[0, 0, 1, 0, 4, 3, 2, 1],
      ...[1, 46, 65, 0, 254, 255, 255, 255],
      ...[207, 1, 1, 0, 0, 0, 0, 0],
    ])
    expect(progress).toEqual([33, 66, 100])
    expect(store.localFaultRecordList).toMatchObject([
      { id: 'SIM1_600.000.000_1', sourceValue: '1', savedFilePath: [...files.keys()][0], uploaded: false },
    ])
    expect(store.getRecordCount).toBe(1)
  })

  it.each([
    ['the device hangs up', ({ site }: Visit) => site.hangUp(), LinkTimeout],
    ['the page closes the link', ({ link }: Visit) => link.closeTcpSocket(), LinkCancelled],
    ['the user stops', ({ leaving }: Visit) => leaving.abort(), LinkCancelled],
  ])('writes nothing when %s', async (_, end, error) => {
    const site = await visit({ table, values })
    const reading = finish(initGetParamFile(site.run(1), paramList))
    // The timer hands the visit on to `end`. After 150 ms the reading is still under way.
    setTimeout(end, 150, site)
    await expect(reading).rejects.toThrow(error)
    expect(files.size).toBe(0)
    expect(site.store.localFaultRecordList).toEqual([])
  })

  it.each([
    ['near its end', 320],
    ['at its start', 0],
  ])('writes no zeros for what a link lost %s', async (_, time) => {
    let dead = false
    // Read anew for each frame: while `dead` is set, the frame is swallowed without an error.
    const faults: Faults = (frame, deliver) => dead || deliver(frame)
    const { run, store } = await visit({ table, values, faults })
    setTimeout(() => (dead = true), time)
    // With `absent` twice at the end, silence there can mean an unanswered parameter or a lost
    // link. Only the first may become a 0 in the file.
    const reading = finish(initGetParamFile(run('1'), [...paramList, absent!]))
    await expect(reading).rejects.toThrow(LinkTimeout)
    expect(files.size).toBe(0)
    expect(store.localFaultRecordList).toEqual([])
    await expect(finish(getAllEventRecordParam(run(1), RecordScope.ALL_RECORD))).rejects.toThrow(LinkTimeout)
  })

  it('reads again what a short silence of the link has swallowed', async () => {
    let dead = false
    const faults: Faults = (frame, deliver) => dead || deliver(frame)
    const { run } = await visit({ table, values, faults })
    setTimeout(() => (dead = true), 50)
    // The silence ends after about three seconds, soon enough for the reading to recover, unlike
    // in the test above.
    setTimeout(() => (dead = false), 3000)
    expect(await finish(initGetParamFile(run('1'), table.paramList))).toBe(FetchStatus.SUCCESS)
    // Skips the count of 4 bytes and the first entry of 8, which leads to the second entry with
    // its -2.
    expect([...[...files.values()][0]!.subarray(232 + 12, 232 + 20)]).toEqual([
      1, 46, 65, 0, 254, 255, 255, 255,
    ])
  })

  it('writes no file of zeros for a device that never answers', async () => {
    const { run } = await visit({ records: {} })
    await expect(finish(initGetParamFile(run(1), paramList))).rejects.toThrow(LinkTimeout)
    expect(files.size).toBe(0)
    // No parameter belongs to source 7, so nothing is asked. The call settles without the clock
    // being moved and needs no `finish`.
    expect(await initGetParamFile(run(7), paramList)).toBe(FetchStatus.NO_DATA)
  })
})

type Visit = Awaited<ReturnType<typeof visit>>

describe('event records', () => {
  const noon = Date.UTC(2024, 0, 2, 12) / 1000
  // The slots run from 1 to 10 and wrap, so the filled ones are 8, 9, 10, 1 and 2, oldest first.
  const ring: SimRecords['ring'] = {
    size: 10,
    oldest: 8,
    newest: 2,
    // The time grows in the order of the ring: slot 8 is at noon, slot 10 two seconds later and
    // slot 2 four seconds later. Slot 9 never answers.
    event: (slot) => (slot === 9 ? undefined : { time: noon + ((slot + 2) % 10), type: 1, code: slot }),
  }

  it('reads a ring from its newest slot on and leaves out what stays unanswered', async () => {
    const { run, store, progress } = await visit({
      records: { 1: { waves: [], ring }, 2: { waves: [], ring: emptyRing } },
    })
    // Source 2 has an empty ring and adds no record, but it does not end the run either.
    expect(await finish(getAllEventRecordParam(run(2, 1), RecordScope.ALL_RECORD))).toBe(FetchStatus.SUCCESS)
    expect(store.localEventRecordList).toHaveLength(1)
    const [record] = store.localEventRecordList as [EventRecord]
    // Five slots are asked for, from 2 backwards across the wrap to 8, and the mute slot 9 drops
    // out. The progress still counts it, in steps of 20.
    expect(record.list.map((item) => item.indexCode)).toEqual([2, 1, 10, 8])
    expect(record).toMatchObject({ total: 4, sourceText: 'Side 1', eventOccurTime: '2024-01-02 12:00:04' })
    expect(record.list[0]).toMatchObject({ productcode: 202, source: 1, eventType: 1, eventCode: 2 })
    expect(store.localFaultRecordList).toEqual([record])
    expect(progress).toEqual([20, 40, 60, 80, 100])
  })

  it('tells a device without records from one that does not answer', async () => {
    const quiet = await visit({ records: { 1: { waves: [], ring: { ...ring, newest: 0, oldest: 0 } } } })
    expect(await finish(getAllEventRecordParam(quiet.run(1), RecordScope.ALL_RECORD))).toBe(
      FetchStatus.NO_DATA,
    )
    // The ring claims five events but none is answered. That must count as a lost link and not as
    // an empty device.
    const mute = await visit({ records: { 1: { waves: [], ring: { ...ring, event: () => undefined } } } })
    await expect(finish(getAllEventRecordParam(mute.run(1), RecordScope.ALL_RECORD))).rejects.toThrow(
      LinkTimeout,
    )
    expect(useLocalDebugStore().localFaultRecordList).toEqual([])
  })

  it('never saves a wrong event over a bad link', async () => {
    // Each event carries its slot as its code, so an answer put down to the wrong slot would show
    // in the loop below.
    const full = { ...ring, size: 300, oldest: 1, newest: 300 }
    const faults = createFaults({ lose: 0.3, cut: 0.1, damage: 0.2, reorder: 0.1, repeat: 0.1, delay: 0.3 })
    const { run, store } = await visit({ records: { 1: { waves: [], ring: full } }, faults })
    expect(await finish(getAllEventRecordParam(run(1), RecordScope.TWO_HUNDRED_RECORD))).toBe(
      FetchStatus.SUCCESS,
    )
    const [{ list }] = store.localEventRecordList as [EventRecord]
    // At these rates some of the 200 events may be missing. Fewer is accepted, a wrong one is not.
    expect(list.length).toBeGreaterThan(150)
    for (const item of list) {
      expect(item).toMatchObject({
        eventCode: item.indexCode,
        eventOccurTime: formatUtcDateTime(full.event(item.indexCode)!.time),
      })
    }
  })
})

describe('fault waves', () => {
  // The level shifts the samples of the first channel, so no two waves have the same data. The
  // second channel stays at -1 to cover negative samples.
  const wave = (flowId: number, level: number, samples = 2000): SimWave => ({
    flowId,
    time: 1_700_000_000 + flowId,
    codes: [0x1005, flowId],
    data: waveData(
      1_700_000_000,
      [
        { parameter: [1, 12, 0], sample: (n) => level + n },
        { parameter: [2, 12, 4], sample: () => -1 },
      ],
      samples,
    ),
  })
  // Deliberately not in order: the latest, 9, stands in the middle, so taking the first or the
  // last would fail.
  const waves = [wave(7, 1000), wave(9, 2000), wave(8, 3000)]
  const records = { 1: { waves, ring: emptyRing } }
  const savedWaves = () => [...files.values()].map((file) => [...waveOfFile(file)])

  it('downloads the latest wave into its file, from a device that counts them at the last address', async () => {
    const { run, store, progress } = await visit({ records, waveTotal: [74, 9] })
    expect(await finish(initGetFaultWave(run(1), RecordScope.LATEST_DATA))).toBe(FetchStatus.SUCCESS)
    expect(savedWaves()).toEqual([[...waves[1]!.data]])
    expect(parseQxdFile([...files.values()][0]!)).toMatchObject({
      customHeader: { unDevID: 1, unChannelNum: 2, unChannelPoint: 2000 },
      stFlashRecordHead: { nChannels: 2 },
    })
    expect(progress.at(-1)).toBe(100)
    expect(store.getRecordCount).toBe(3)
    const [record] = store.localFaultRecordList as [WaveRecord]
    expect(record).toMatchObject({ id: 'SIM1_600.000.000_1_2', flowId: 9, faultCode: [0x1005, 9] })
    expect(record.axisData!.xAxisData.slice(0, 3)).toEqual(['0.0', '0.1', '0.2'])
    // The second sample of each channel: 2000 + 1 for the first and the constant -1 for the other.
    expect(record.axisData!.yAxisData.map((channel) => channel.channelData[1])).toEqual([2001, -1])
    // 4262914 is 0x410C02, with group 12 and parameter 2 of this channel in its two lower bytes.
    expect(record.axisData!.yAxisData[1]!.channelAddress).toBe('4262914')
    expect(record.stateParams).toEqual([{ powerstage: 0, deviceId: 1, group: 12, paramId: 2, value: 5 }])
    // As after a restart.
    expect(await curvesOfRecord({ ...record, axisData: undefined })).toEqual({
      axisData: record.axisData,
      stateParams: record.stateParams,
    })
  })

  it('keeps a wave whose file is still being written when the user leaves', async () => {
    const { run, store, leaving } = await visit({ records })
    // Leaves and clears in the middle of writing, when the wave has been downloaded but its record
    // is not yet complete.
    vi.mocked(phone.files.write).mockImplementation(async () => {
      // The page that goes shows its acquisition no more.
      leaving.abort()
      store.clearAllRecords()
    })
    await finish(initGetFaultWave(run(1), RecordScope.LATEST_DATA))
    // The list of the current acquisition stays empty, while the saved record survives with its
    // path and time.
    expect(store.getRecordCount).toBe(0)
    expect(store.localFaultRecordList).toMatchObject([
      {
        flowId: 9,
        savedFilePath: expect.stringMatching(/^documents/),
        fileSaveTime: expect.stringMatching(/^2024/),
      },
    ])
  })

  it.each([1, 2, 3, 4, 5])('puts every wave together over a bad link (%i)', async (seed) => {
    const rates = { lose: 0.05, cut: 0.03, reorder: 0.05, repeat: 0.05, delay: 0.1, longestDelay: 150 }
    const air = createFaults(rates, seed)
    // Seeded like the other faults, so a failing seed can be run again with the same damage.
    const random = seededRandom(seed)
    const faults: Faults = (frame, deliver) =>
      air(frame, (arriving) => {
        // The checksum guards the head of a wave frame only, so the number is what can be damaged here.
        if (random() < 0.05) arriving = arriving.with(6, arriving[6]! ^ 1)
        deliver(arriving)
      })
    const { run } = await visit({ records, faults })
    expect(await finish(initGetFaultWave(run(1), RecordScope.ALL_RECORD))).toBe(FetchStatus.SUCCESS)
    // The files come in the order in which the device holds the waves, 7, 9, 8, each equal byte
    // for byte.
    expect(savedWaves()).toEqual(waves.map(({ data }) => [...data]))
  })

  it('saves no wave that stays incomplete, and goes on with the other source', async () => {
    // The fourth frame of source 1 never comes.
    const faults: Faults = (frame, deliver) => {
      // Drops a frame only if all three bytes match. The frames are numbered from 0, so 3 is the
      // fourth; source 2 is untouched.
      if (frame[4] !== 29 || frame[3] !== 1 || frame[6] !== 3) deliver(frame)
    }
    const other = { waves: [wave(3, 500)], ring: emptyRing }
    const { run, store, site } = await visit({ records: { ...records, 2: other }, faults })
    await expect(finish(initGetFaultWave(run(1), RecordScope.ALL_RECORD))).rejects.toThrow(DamagedFrame)
    expect(files.size).toBe(0)
    // The exact number shows that asking again has an end.
    expect(site.requests.filter((frame) => frame[7] === 4)).toHaveLength(8)
    // Source 1 still fails here, but one saved wave from source 2 is enough for success. Source 1
    // alone ended in an error above.
    expect(await finish(initGetFaultWave(run(1, 2), RecordScope.LATEST_DATA))).toBe(FetchStatus.SUCCESS)
    expect(savedWaves()).toEqual([[...other.waves[0]!.data]])
    expect(store.localFaultRecordList).toMatchObject([{ sourceValue: '2' }])
  })

  it('tells a device without waves from one that is lost', async () => {
    const { run, site } = await visit({ records: { 1: { waves: [], ring: emptyRing } } })
    expect(await finish(initGetFaultWave(run(1), RecordScope.LATEST_DATA))).toBe(FetchStatus.NO_DATA)
    // The same request on the same device now has to fail, because an empty answer and no answer
    // are different results.
    site.hangUp()
    await expect(finish(initGetFaultWave(run(1), RecordScope.LATEST_DATA))).rejects.toThrow(LinkTimeout)
  })
})
