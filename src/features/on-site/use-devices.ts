import { onScopeDispose, ref, shallowRef } from 'vue'
import type { CommStatus, DeviceStatus } from '@/core/enums'
import { DeviceType } from '@/core/enums'
import type { CurrentDevice } from '@/on-site/devices'
import { LinkCancelled, UnknownDevice, type LinkError } from '@/on-site/errors'
import { failureText } from '@/on-site/parameters/failure-text'
import { deviceFigures, deviceState, type DeviceFigures } from '@/on-site/parameters/places'
import { readDevices } from '@/on-site/parameters/read-devices'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { showToast } from '@/runtime'
import { needTables } from './need-tables'

/** What a device told of itself, and when. */
export interface Known {
  figures: DeviceFigures
  state?: DeviceStatus | CommStatus
  /** ms since the epoch. */
  at: number
}

/** A device behind the module. */
export interface OnSiteDevice extends CurrentDevice {
  /** A data logger limits what this inverter feeds in. */
  hasDtuDevice: 'true' | ''
  /** What the device's last answer told. */
  known?: Known
  /** Why the latest question got none; "" when there is nothing to say. */
  problem?: string
  /** The answer to the latest question is still to come. */
  isAwaited?: boolean
}

const places = ['deviceList', 'deviceStatus'] as const

/** Reads what the cards show; gives each device as it comes. */
async function* askDevices<Device extends CurrentDevice>(devices: readonly Device[], signal?: AbortSignal) {
  for await (const { device, tables, values, failure } of readDevices(devices, places, signal)) {
    const known: Known | undefined = failure
      ? undefined
      : { figures: deviceFigures(tables, values), state: deviceState(tables, values), at: Date.now() }
    yield { device, known, problem: failure && problemOf(failure) }
  }
}

/** Without a table for it nothing can be asked: the card says so by its dashes. */
const problemOf = (failure: LinkError): string =>
  failure instanceof UnknownDevice ? '' : failureText(failure)

/** One device again. What it told before stands when it doesn't answer. */
export async function askAgain(device: OnSiteDevice, signal?: AbortSignal): Promise<OnSiteDevice> {
  for await (const { known = device.known, problem } of askDevices([device], signal)) {
    return { ...device, known, problem }
  }
  return device
}

const withLogger = (devices: readonly CurrentDevice[]): OnSiteDevice[] => {
  const hasLogger = devices.some(({ productTypeCode }) => String(productTypeCode) === DeviceType.DTU)
  return devices.map((device) => ({
    ...device,
    hasDtuDevice: hasLogger && String(device.productTypeCode) === DeviceType.INVERTER ? 'true' : '',
  }))
}

/** The devices behind the module, at once by their serial numbers, then each with its figures. */
export function useDevices() {
  const devices = shallowRef<OnSiteDevice[]>([])
  /** How the list stands; the devices' figures may still be on their way. */
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const isReading = ref(false)
  const problem = ref('')
  /** By its latest answer the module can't tell its devices; it may be another one than before. */
  const isOldModule = ref(false)

  let run: AbortController | undefined
  /** The link is free for others. What is still missing comes with the next `load`. */
  const stop = () => run?.abort()
  onScopeDispose(stop)

  function put(fresh: OnSiteDevice): void {
    devices.value = devices.value.map((device) => (device.sn === fresh.sn ? fresh : device))
  }
  const changeAll = (news: Partial<OnSiteDevice>) =>
    void (devices.value = devices.value.map((device) => ({ ...device, ...news })))

  /** The devices of `first` are asked before the others. */
  async function load(first: (device: OnSiteDevice) => boolean = () => true): Promise<void> {
    stop()
    const { signal } = (run = new AbortController())
    isReading.value = true
    if (!devices.value.length) state.value = 'loading'
    changeAll({ isAwaited: true })
    try {
      await needTables()
      const found = await useLocalDebugParams().getTopology({ signal })
      if (signal.aborted) return
      isOldModule.value = !found
      const before = new Map(devices.value.map((device) => [device.sn, device.known]))
      devices.value = withLogger(found ?? []).map((device) => ({
        ...device,
        known: before.get(device.sn),
        isAwaited: true,
      }))
      state.value = 'loaded'
      const order = [...devices.value.filter(first), ...devices.value.filter((device) => !first(device))]
      for await (const { device, known = device.known, problem: why } of askDevices(order, signal)) {
        if (signal.aborted) return
        put({ ...device, known, problem: why, isAwaited: false })
      }
      isReading.value = false
    } catch (error) {
      if (signal.aborted || error instanceof LinkCancelled) return
      problem.value = failureText(error)
      state.value = 'failed'
      isReading.value = false
      changeAll({ isAwaited: false, problem: problem.value })
      if (devices.value.length) showToast(problem.value)
    }
  }

  return { devices, state, isReading, problem, isOldModule, load, stop }
}
