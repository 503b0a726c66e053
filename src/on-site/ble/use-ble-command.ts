import { omit } from 'es-toolkit'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { isAndroid } from '@/core/validate/platform'
import type { ChartDateType } from '@/core/enums'
import type { RawValueMap } from '@/on-site/codec'
import { LinkTimeout } from '@/on-site/errors'
import type { DeviceChart } from '@/on-site/parameters/chart'
import type { ParamDetail } from '@/on-site/parameters/rows'
import { BluetoothTransport } from './bluetooth-transport'
import { parseChartHex } from './chart'
import {
  chartFrame,
  readAllFrame,
  readListFrame,
  splitPayload,
  topologyFrame,
  writeFrame,
  writeItem,
  type BleReadRequest,
  type ParamToWrite,
} from './frames'
import { itemsOf, parseReadParamsHex, subjectOf, topologyOf, type BleTopologyRecord } from './replies'

const SHORT_WAIT = 15_000
const LONG_WAIT = 30_000

/**
 * Commands to the module that the phone is connected to over Bluetooth, and to the devices behind it. It
 * remembers the values that it read. Pages take `useLocalDebugParams`, which does the same over either link.
 */
export function useBleCommand({ signal }: { signal?: AbortSignal } = {}) {
  let ble: ReturnType<typeof BluetoothTransport.BLE> | undefined
  /** Every parameter asked for, by address: a reply tells no formats. */
  const asked = new Map<string, ParamDetail>()
  /** Values by serial number: addresses are the same in devices of one type. */
  const valuesByDevice = new Map<string, RawValueMap>()

  function initBle(): void {
    const { deviceId } = useBluetoothStore()
    if (deviceId) ble ??= BluetoothTransport.BLE({ deviceId })
  }

  const remember = (details: readonly ParamDetail[]) =>
    details.forEach((detail) => asked.set(detail.modbus, detail))

  function ask(frames: readonly [string, ...string[]], timeout = SHORT_WAIT, retries = {}): Promise<string> {
    initBle()
    if (!ble) return Promise.reject(new LinkTimeout('No device is connected'))
    return ble.ask({ frames, timeout, signal, ...retries })
  }

  return {
    initBle,

    getTopoDataList: async (): Promise<BleTopologyRecord[]> => topologyOf(await ask([topologyFrame()])),

    singleParamsRead(request: BleReadRequest, sn: string): string {
      if (!request.deviceRequestParams.length) return ''
      remember(request.paramDetail)
      return readListFrame(sn, request)
    },

    /** `details` name the device's texts, which otherwise come as numbers. */
    totalParamsRead(sn: string, details: readonly ParamDetail[] = []): string {
      remember(details)
      return readAllFrame(sn)
    },

    /** Gives what the device has answered so far, newer values in place of older ones. */
    async getRealTimeParameters(frame: string): Promise<RawValueMap> {
      const values = parseReadParamsHex(itemsOf(await ask([frame])), [...asked.values()])
      const { device } = subjectOf(frame)
      const known = { ...valuesByDevice.get(device), ...values }
      valuesByDevice.set(device, known)
      return known
    },

    async getChart(sn: string, period: ChartDateType, date: string): Promise<DeviceChart> {
      return parseChartHex(itemsOf(await ask([chartFrame(sn, period, date)])), period, date)
    },

    /** A write succeeded when its echo equals `hexSendDataStr`; see `isEcho`. */
    writeSingleParamData(sn: string, value: number | string, item: ParamToWrite) {
      const hexSendDataStr = writeItem(item, value)
      return { hexSendDataStr, data: writeFrame(sn, hexSendDataStr) }
    },

    /** Gives the echo. */
    async writeSingleParamFnc(frame: string): Promise<string> {
      // Whatever comes of it, the old value is no longer known.
      const { device, addresses } = subjectOf(frame)
      valuesByDevice.set(device, omit(valuesByDevice.get(device) ?? {}, addresses.map(String)))
      return itemsOf(await ask([frame]))
    },

    /** Sends a long write in pieces, `interval` ms apart, and gives the echo. */
    async getSetParameters(payloadHex: string, interval = 1000): Promise<string> {
      const [first, ...more] = splitPayload(payloadHex)
      if (!first) return ''
      const writeType = isAndroid() ? 'writeNoResponse' : 'write'
      return itemsOf(await ask([first, ...more], LONG_WAIT, { interval, tries: 3, writeType }))
    },

    async closeBle(): Promise<void> {
      const own = ble
      ble = undefined
      await own?.close()
    },
  }
}

/** Whether the device repeated what it was sent. */
export const isEcho = (echo: string, sent: string): boolean => {
  const plain = (hex: string) => hex.replace(/\s/g, '').toUpperCase()
  return plain(echo) === plain(sent)
}
