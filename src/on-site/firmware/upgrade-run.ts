import { DeviceType, UpgradeStatus } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import {
  localUpgradeChunkInfoApi,
  localUpgradeFileApi,
  localUpgradeFileOldApi,
  localUpgradeStartApi,
  localUpgradeStartOldApi,
  localUpgradeStatusApi,
  type LocalUpgradeRequest,
} from '@/on-site/access-point/api'
import type { CurrentDevice } from '@/on-site/devices'
import { DeviceBusy, DeviceRefusal, LinkCancelled, LinkTimeout, OldModule } from '@/on-site/errors'
import { accessPointLink } from '@/on-site/parameters/links'
import { pickParamsByAddress } from '@/on-site/parameters/rows'
import { tablesOf, type LocalUpgradeProgress } from '@/on-site/tables/wifi-store'
import { pause, withinLimit } from '@/on-site/waiting'
import { showToast } from '@/runtime'
import { getBufferbyFileName } from './read-firmware-file'

/** What is sent: a saved file, or several that follow each other. */
export interface UpgradePackage {
  type: number | string
  timeStampFileName: string | string[]
  /** Size of a file that was saved in one piece. */
  fileBytes?: number
  chunkList?: readonly { chunkIndex: number; chunkSize: number; timeStampFileName: string }[]
}

export interface UpgradeJob {
  device: CurrentDevice
  firmware: UpgradePackage
  /** The module that everything goes through; "" when there is none, or it is too old to tell. */
  moduleSn: string
  /** The module takes a file for itself only, in a way of its own. */
  old: boolean
}

/** The upgrade has ended without success; the message tells the user why. */
export class UpgradeFailure extends Error {
  override name = 'UpgradeFailure'
}

type Tell = (news: Partial<LocalUpgradeProgress>) => void

const text = (key: string) => t(`solvane.app.localDebug.firmwareUpgrade.${key}`)
const lostContact = () => new UpgradeFailure(text('upgradeDetailTips3'))
/** Nobody should look for a fault in the link. */
const refused = () => new UpgradeFailure(t('solvane.app.common.layout.sendFailed'))

/** From this version on, a module passes files on. */
const PASSES_ON = 201_000_000

const isWifiModule = ({ productTypeCode }: CurrentDevice) => String(productTypeCode) === DeviceType.WIFI

/** How the device can be upgraded; throws an `OldModule` when the module can't do it. Changes nothing. */
export async function planUpgrade(
  device: CurrentDevice & { needToUpdateFlag?: string },
  firmware: UpgradePackage,
  signal?: AbortSignal,
): Promise<UpgradeJob> {
  const devices = device.needToUpdateFlag ? undefined : await accessPointLink.topology({ signal })
  const module = devices?.find(isWifiModule)
  const old = !devices || (module !== undefined && (await versionOf(module, signal)) < PASSES_ON)
  if (old && !firmware.chunkList?.length && !isWifiModule(device)) {
    throw new OldModule('The module passes no files on')
  }
  // Contact was lost, but the device goes on: it must not be given another file now.
  const status = old ? undefined : await askStatus(device.sn, signal)
  if (status?.result === UpgradeStatus.UPGRADING && status.step >= RECEIVED) {
    throw new DeviceBusy('The device is being upgraded')
  }
  return { device, firmware, moduleSn: module?.sn ?? '', old }
}

/** Endless when the app doesn't know where the module keeps it. */
async function versionOf(module: CurrentDevice, signal?: AbortSignal): Promise<number> {
  const { table, places } = tablesOf(module)
  const addresses = places?.firmwareUpgradeDeviceCurrentVersion ?? []
  const [row] = table ? pickParamsByAddress(table, addresses) : []
  if (!row) return Infinity
  const values = await accessPointLink.read(module.sn, [row], { signal })
  return Number(values[row.modbus_addr] ?? 0)
}

interface DeviceStatus {
  result: number
  step: number
  percent: number
}

/** The device's status; nothing when no answer came. */
async function askStatus(sn: string, signal?: AbortSignal): Promise<DeviceStatus | undefined> {
  try {
    const reply = await localUpgradeStatusApi({ upgrade_num: 1, sn_list: [sn] }, { signal })
    const [own] = reply.requst_list ?? []
    return own && { result: Number(own.result), step: Number(own.status), percent: Number(own.percent) || 0 }
  } catch (error) {
    if (error instanceof LinkCancelled) throw error
    return undefined
  }
}

const LAST_STEP = 18
/** The device holds the file. */
const RECEIVED = 10
const MOST_UNANSWERED = 11

const stepText = (step: number) => (step >= 0 && step <= LAST_STEP ? text(`stepTips${step}`) : '')

/** Asks until the device has installed what it was sent. One that starts anew is silent for a while. */
async function follow(
  sn: string,
  interval: number,
  signal: AbortSignal,
  hear: (status: DeviceStatus) => void,
  tell: Tell,
): Promise<void> {
  for (let unanswered = 0; ;) {
    await pause(interval, signal)
    const status = await askStatus(sn, signal)
    if (!status) {
      if (++unanswered > MOST_UNANSWERED) throw new UpgradeFailure(text('upgradeDetailTips6'))
      // A single answer gets lost on a good link, too.
      if (unanswered > 1) tell({ upgradeStatusText: text('upgradeDetailTips8') })
      continue
    }
    unanswered = 0
    tell({ upgradeStatusText: stepText(status.step) })
    hear(status)
    if (status.result === UpgradeStatus.SUCCESS) return
    if (status.result === UpgradeStatus.FAIL) throw new UpgradeFailure(stepText(status.step))
  }
}

/** The device tells how far a whole file is. With `mostIdle`, so many answers in which it has not begun end the wait. */
function followWhole(sn: string, signal: AbortSignal, tell: Tell, mostIdle = Infinity): Promise<void> {
  let idle = 0
  const hear = ({ percent, step }: DeviceStatus) => {
    tell({ progress: percent, ...(step >= RECEIVED && { fileDown: true }) })
    idle = step ? 0 : idle + 1
    if (idle > mostIdle) throw lostContact()
  }
  return follow(sn, 3000, signal, hear, tell)
}

/** What is left of a damaged file is of no use: it has to be fetched again, like one that has gone. */
async function readFile(name: string, size = 0): Promise<Uint8Array> {
  const bytes = await getBufferbyFileName(name)
  if (!bytes?.length || (size && bytes.length !== size)) throw new UpgradeFailure(text('stepTips7'))
  return bytes
}

/** After a lost answer the device may be at work already: then nothing is sent again. */
async function sendFile(sn: string, bytes: Uint8Array, tries: number, signal: AbortSignal): Promise<void> {
  for (let left = tries; ;) {
    try {
      await localUpgradeFileApi(bytes, { signal })
      return
    } catch (error) {
      if (error instanceof LinkCancelled) throw error
      if (error instanceof LinkTimeout) {
        const status = await askStatus(sn, signal)
        if (status?.step && status.result === UpgradeStatus.UPGRADING) return
      }
      if (!--left) throw error
      await pause(3000, signal)
    }
  }
}

const requestFor = (sn: string, { type }: UpgradePackage): LocalUpgradeRequest => ({
  upgrade_type: Number(type),
  upgrade_num: 1,
  sn_list: [sn],
})

/** Moves on by itself as long as the device tells nothing. */
function creep(target: number, interval: number, tell: Tell): () => void {
  let progress = 0
  tell({ progress })
  const timer = setInterval(() => {
    tell({ progress: ++progress })
    if (progress === target) clearInterval(timer)
  }, interval)
  return () => clearInterval(timer)
}

async function sendParts({ device: { sn }, firmware }: UpgradeJob, signal: AbortSignal, tell: Tell) {
  const parts = firmware.chunkList!
  // No device is left with half a package.
  for (const { timeStampFileName, chunkSize } of parts) await readFile(timeStampFileName, chunkSize)
  let shown = 0
  const stopCreeping = creep(10, 5000, (news) => {
    shown = news.progress ?? shown
    tell(news)
  })
  try {
    for (const [i, { chunkIndex, chunkSize, timeStampFileName }] of parts.entries()) {
      const bytes = await readFile(timeStampFileName, chunkSize)
      await localUpgradeChunkInfoApi(
        {
          ...requestFor(sn, firmware),
          chunk_coun: parts.length,
          current_chunk_size: chunkSize,
          current_chunk_index: chunkIndex + 1,
        },
        { signal },
      )
      await sendFile(sn, bytes, 2, signal)
      stopCreeping()
      const isLast = i === parts.length - 1
      if (isLast) tell({ isSent: true })
      const hear = ({ percent, step }: DeviceStatus) => {
        shown = Math.max(shown, Math.ceil((percent + i * 100) / parts.length))
        tell({ progress: shown, ...(isLast && step >= RECEIVED && { fileDown: true }) })
      }
      await follow(sn, 5000, signal, hear, tell)
    }
  } finally {
    stopCreeping()
  }
}

async function sendWhole({ device, firmware }: UpgradeJob, signal: AbortSignal, tell: Tell) {
  const { sn } = device
  const bytes = await readFile(String(firmware.timeStampFileName), firmware.fileBytes)
  await localUpgradeStartApi(requestFor(sn, firmware), { signal })
  const stopCreeping = isWifiModule(device) ? creep(90, 500, tell) : creep(10, 3000, tell)
  await sendFile(sn, bytes, 1, signal).finally(stopCreeping)
  tell({ isSent: true })
  await followWhole(sn, signal, tell)
}

/** The module expects these very words. */
const OLD_START = 'firmware=32&baud=115200&time=2023-02-16 11:2:35'

async function sendToOldModule({ firmware }: UpgradeJob, signal: AbortSignal, tell: Tell) {
  const bytes = await readFile(String(firmware.timeStampFileName), firmware.fileBytes)
  // An old module may begin without an answer.
  localUpgradeStartOldApi(OLD_START).catch(() => undefined)
  const stopCreeping = creep(90, 500, tell)
  const { statusCode, data } = await localUpgradeFileOldApi(bytes, { signal }).finally(stopCreeping)
  if (statusCode >= 200 && statusCode <= 299) return
  if (data && typeof data === 'string') showToast(data, { duration: 3000 })
  throw lostContact()
}

const TICK = 10_000
const MOST_TICKS = 180
const TICKS_OF_PART = 18

/** Ends the work when it takes too long, counted on from `ticks`. Any other failure is one that the user can read. */
async function watched(
  ticks: number,
  most: number,
  signal: AbortSignal,
  tell: Tell,
  work: (signal: AbortSignal) => Promise<void>,
): Promise<void> {
  let passed = ticks
  const timer = setInterval(() => tell({ timeoutTime: ++passed }), TICK)
  try {
    await withinLimit((most + 1 - ticks) * TICK, signal, (own) =>
      work(own).catch((error) => {
        if (error instanceof LinkCancelled || error instanceof UpgradeFailure) throw error
        throw error instanceof DeviceRefusal ? refused() : lostContact()
      }),
    )
  } catch (error) {
    throw error instanceof LinkTimeout ? new UpgradeFailure(text('upgradeDetailTips9')) : error
  } finally {
    clearInterval(timer)
  }
}

/** Sends the package and waits until the device has installed it; throws an `UpgradeFailure` when it has not. */
export function runUpgrade(job: UpgradeJob, signal: AbortSignal, tell: Tell): Promise<void> {
  const parts = job.firmware.chunkList?.length ?? 0
  const send = parts ? sendParts : job.old ? sendToOldModule : sendWhole
  return watched(0, parts * TICKS_OF_PART || MOST_TICKS, signal, tell, (own) => send(job, own, tell))
}

/** A minute: a device that was sent a file long ago and has not begun by then has lost it, by a power cut for example. */
const MOST_IDLE = 20

/** Follows an upgrade that was left alone. What the phone had not sent by then is missing for good. */
export function resumeUpgrade(
  sn: string,
  { isSent, timeoutTime }: LocalUpgradeProgress,
  signal: AbortSignal,
  tell: Tell,
): Promise<void> {
  if (!isSent) return Promise.reject(lostContact())
  return watched(timeoutTime, MOST_TICKS, signal, tell, (own) => followWhole(sn, own, tell, MOST_IDLE))
}
