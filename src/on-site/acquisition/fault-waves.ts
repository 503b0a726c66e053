import { maxBy, range, sumBy } from 'es-toolkit'
import { FetchStatus } from '@/core/enums'
import { formatUtcDateTime } from '@/on-site/codec'
import { DamagedFrame, LinkTimeout } from '@/on-site/errors'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { splicQxdFileHeadersAndSave } from '@/on-site/records/record-files'
import { RecordBusinessType, type WaveRecord } from '@/on-site/records/types'
import { decodeWave } from '@/on-site/records/wave-curves'
import {
  getFaultWaveData,
  getFaultWaveIndexTable,
  getFaultWaveTotal,
  parseIndexTableFrameData,
  SciIndexFrameHead,
  SciParamReplyFrame,
  waveDataKey,
  waveFrameData,
  waveIndexKey,
} from '@/on-site/sci/frames'
import { joinBytes, merge2DArrayTo1DWithLittleEndian, parseHeader } from '@/on-site/sci/layout'
import { answerOrNothing, collectFrames } from '@/on-site/sci/request'
import { RecordScope, type AcquisitionRun } from './run'
import { recordSource, savedRecord } from './saved-record'

/** A reply names the index entry in one byte. */
const mostEntries = 0xff
const mostRequests = 8
/** A wave has stopped coming when no frame came for this long. */
const quietTime = 300
const longestWait = 30_000

/** Downloads the fault waves of each source and saves one file a wave. */
export async function initGetFaultWave(run: AcquisitionRun, scope: RecordScope): Promise<FetchStatus> {
  const store = useLocalDebugStore()

  // Until the frames of the waves come, the progress creeps up by the second.
  let shown = 0
  const show = (percent: number) => run.onProgress((shown = Math.min(percent, 100)))
  const creeping = setInterval(() => show(shown + 1), 1000)

  try {
    const found: { source: number; waves: WaveRecord[] }[] = []
    for (const source of run.sources.map(({ key }) => Number(key))) {
      const waves = await readIndexTable(run, source)
      if (!waves) continue
      for (const wave of waves) store.updateFaultRecord(wave.id, wave)
      const latest = maxBy(waves, (wave) => wave.flowId)
      found.push({ source, waves: scope === RecordScope.ALL_RECORD || !latest ? waves : [latest] })
    }
    if (!found.length) return FetchStatus.NO_DATA

    const total = sumBy(found, ({ waves }) => sumBy(waves, (wave) => wave.frameNum))
    let current = 0
    const countFrame = () => {
      const percent = Math.floor((100 * ++current) / total)
      if (percent < shown) return
      clearInterval(creeping)
      show(percent)
    }

    let failure: unknown = new LinkTimeout('No fault wave could be read')
    let drawable = false
    for (const { source, waves } of found) {
      try {
        for (const wave of waves) drawable = (await saveWave(run, source, wave, countFrame)) || drawable
      } catch (error) {
        // The other sources may still have whole waves.
        if (!(error instanceof DamagedFrame)) throw error
        await run.link.signOfLife(run.signal)
        failure = error
      }
    }
    if (!drawable) throw failure
    return FetchStatus.SUCCESS
  } finally {
    clearInterval(creeping)
  }
}

/** The waves that a source keeps, as far as its table can be read; nothing when it keeps none. */
async function readIndexTable(run: AcquisitionRun, source: number): Promise<WaveRecord[] | undefined> {
  const { link, signal } = run
  // Device generations keep the number at different addresses: each try asks at the next.
  const total = await answerOrNothing(
    link,
    (n) => ({ frame: getFaultWaveTotal(source, n % 4) }),
    (reply) => parseHeader(reply, SciParamReplyFrame).waveTotalNumber,
    4,
    200,
    signal,
  )
  if (!total) return undefined

  const waves: WaveRecord[] = []
  for (const index of range(1, Math.min(total, mostEntries) + 1)) {
    const request = { frame: getFaultWaveIndexTable(index, source), key: waveIndexKey(source, index) }
    const read = (reply: Uint8Array) => waveRecord(run, source, reply)
    const wave = await answerOrNothing(link, () => request, read, 3, 2000, signal)
    if (!wave) break
    waves.push(wave)
  }
  return waves
}

function waveRecord({ device }: AcquisitionRun, source: number, reply: Uint8Array): WaveRecord {
  const { indexId, flowId, frameNum, trigTime, trigId } = parseIndexTableFrameData(reply)
  return {
    ...savedRecord(device),
    id: useLocalDebugStore().generateUniqueId(device.sn, device.productProtocol, source, indexId),
    businessType: RecordBusinessType.WAVE,
    sourceValue: String(source),
    indexId,
    flowId,
    frameNum,
    eventOccurTime: formatUtcDateTime(trigTime),
    faultCode: merge2DArrayTo1DWithLittleEndian(trigId).filter(Boolean),
    savedFilePath: '',
    fileSaveTime: '',
  }
}

/** Downloads one wave into its file and tells whether its curves can be drawn. */
async function saveWave(
  run: AcquisitionRun,
  source: number,
  record: WaveRecord,
  onFrame: () => void,
): Promise<boolean> {
  const store = useLocalDebugStore()
  const wave = await fetchWave(run, source, record, onFrame)
  // A wave that cannot be drawn is worth keeping all the same.
  const curves = await decodeWave(wave, source).catch(() => undefined)
  const fileName = `${store.generateUniqueId(record.id, Date.now())}.qxd`
  const savedFilePath = await splicQxdFileHeadersAndSave(recordSource(run, source), wave, fileName)
  const { fileSaveTime } = savedRecord(run.device)
  const saved = { ...curves, savedFilePath, fileSaveTime }
  store.updateMultipleProperties(record.id, saved)
  // A user who has left is shown no acquisition any more, but keeps the record.
  store.addLocalFaultRecordList(Object.assign(record, saved))
  if (!curves?.stateParams.length) store.removeFaultRecord(record.id)
  return Boolean(curves)
}

async function fetchWave(
  { link, signal }: AcquisitionRun,
  source: number,
  { flowId, frameNum }: WaveRecord,
  onFrame: () => void,
): Promise<Uint8Array> {
  const key = waveDataKey(source)
  const request = getFaultWaveData(flowId, source)
  const firstWait = Math.min(Math.max(frameNum * 5, quietTime), longestWait)
  const frames = new Map<number, Uint8Array>()
  const take = (frame: Uint8Array) => {
    const { frameNumber } = parseHeader(frame, SciIndexFrameHead)
    if (frameNumber < frameNum && !frames.has(frameNumber)) {
      frames.set(frameNumber, waveFrameData(frame))
      onFrame()
    }
    return frames.size === frameNum
  }

  // Frames do not name their wave, so those of the one before must have ended.
  await collectFrames(link, key, () => false, quietTime, { signal })
  for (let n = 0; n < mostRequests && frames.size < frameNum; n++) {
    await collectFrames(link, key, take, quietTime, { wait: firstWait, request, signal })
  }
  if (!frameNum || frames.size < frameNum) {
    throw new DamagedFrame(`${frames.size} of ${frameNum} frames of wave ${flowId}`)
  }
  return joinBytes(range(frameNum).map((number) => frames.get(number)!))
}
