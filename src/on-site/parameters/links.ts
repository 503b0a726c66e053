import { chunk } from 'es-toolkit'
import { ChartDateType, LocalDebugMode } from '@/core/enums'
import {
  localChartApi,
  localReadParamsApi,
  localTopologyApi,
  localWriteParamsApi,
} from '@/on-site/access-point/api'
import type { LocalRequestOptions } from '@/on-site/access-point/client'
import { buildBleReadRequest, writePayload } from '@/on-site/ble/frames'
import { isEcho, useBleCommand } from '@/on-site/ble/use-ble-command'
import { fitsRegister, type RawValueMap } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { DamagedFrame, DeviceBusy, DeviceRefusal, LinkCancelled } from '@/on-site/errors'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import type { PointTable, PointTableParam } from '@/on-site/tables/types'
import { pause } from '@/on-site/waiting'
import type { DeviceChart } from './chart'
import { buildParamRequest, paramDetail, requestEntry } from './rows'

export interface RegisterWrite {
  row: Pick<PointTableParam, 'modbus_addr' | 'param_format' | 'count'>
  /** Raw. */
  value: number | string
}

/**
 * A way to a module and to the devices behind it, the same over Bluetooth and over the access point. Values are
 * raw. Whatever goes wrong is thrown as a `LinkError`. Over Bluetooth `signal` is the only option that counts.
 */
export interface ParamLink {
  /** ms that a long write may take in all. */
  readonly writeLimit: number
  /** The module first; nothing from a module too old to tell. */
  topology(options?: LocalRequestOptions): Promise<CurrentDevice[] | undefined>
  read(sn: string, rows: readonly PointTableParam[], options?: LocalRequestOptions): Promise<RawValueMap>
  readAll(sn: string, table?: PointTable, options?: LocalRequestOptions): Promise<RawValueMap>
  /** Sends all, and gives whether the device took every value; nothing when its answer doesn't say so clearly. */
  write(
    sn: string,
    values: readonly RegisterWrite[],
    options?: LocalRequestOptions,
  ): Promise<boolean | undefined>
  /** `date` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life. */
  chart(sn: string, period: ChartDateType, date: string, options?: LocalRequestOptions): Promise<DeviceChart>
}

/** The link that the on-site mode names now. */
export const currentLink = (): ParamLink =>
  useLocalDebugStore().localDebugMode === LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH
    ? bluetoothLink
    : accessPointLink

function checkFit(values: readonly RegisterWrite[]): void {
  const wrong = values.find(({ row, value }) => !fitsRegister(row, value))
  if (wrong) throw new RangeError(`${wrong.value} does not fit into the register ${wrong.row.modbus_addr}`)
}

async function readOverAccessPoint(...request: Parameters<typeof localReadParamsApi>): Promise<RawValueMap> {
  const reply = await localReadParamsApi(...request)
  if (typeof reply === 'string') throw new DeviceBusy('The device is busy')
  if (!reply.params) throw new DeviceRefusal('The device told no values')
  return reply.params
}

/** From so many rows on, the device is asked for all that it has. */
const MANY_OVER_ACCESS_POINT = 60
const MANY_OVER_BLUETOOTH = 40

const WRITES_IN_REQUEST = 50
const WRITE_PAUSE = 300

const periodSums = {
  [ChartDateType.DAY]: 'eqDaySum',
  [ChartDateType.MONTH]: 'eqMonthSum',
  [ChartDateType.YEAR]: 'eqYearSum',
  [ChartDateType.TOTAL]: 'eqTotalSum',
} as const

export const accessPointLink: ParamLink = {
  writeLimit: 30_000,
  async topology(options) {
    const { statusCode, data } = await localTopologyApi({ ...options, needCompleteResponseBody: true })
    if (statusCode === 404) return undefined
    if (statusCode < 200 || statusCode > 299) throw new DeviceRefusal(`The device answered ${statusCode}`)
    if (!Array.isArray(data.records)) throw new DamagedFrame('A reply without its devices')
    return data.records
      .filter(({ SN }) => SN)
      .map((record) => ({
        sn: record.SN,
        productTypeCode: String(record.device_type),
        productProtocol: record.protocol_ver,
      }))
  },
  async read(sn, rows, options) {
    // A request that names none asks for all.
    if (!rows.length) return {}
    if (rows.length > MANY_OVER_ACCESS_POINT) return accessPointLink.readAll(sn, undefined, options)
    const { deviceRequestParams: params } = buildParamRequest(rows)
    return readOverAccessPoint({ param_num: params.length, SN: sn, params }, options)
  },
  readAll: (sn, _table, options) => readOverAccessPoint({ param_num: 0, SN: sn }, options),
  async write(sn, values, options) {
    checkFit(values)
    const told: number[] = []
    let failure: unknown
    for (const part of chunk([...values], WRITES_IN_REQUEST)) {
      if (part[0] !== values[0]) await pause(WRITE_PAUSE, options?.signal)
      const params = part.map(({ row, value }) => ({ ...requestEntry(row), value }))
      try {
        const reply = await localWriteParamsApi({ SN: sn, param_num: params.length, params }, options)
        told.push(...(reply.params ?? []).map(({ state }) => Number(state)))
      } catch (error) {
        if (error instanceof LinkCancelled) throw error
        // The other parts go out all the same: the device would run a mix of two settings.
        failure = error
      }
    }
    if (told.some((state) => state !== 1)) return false
    if (failure) throw failure
    return told.length === values.length || undefined
  },
  async chart(sn, period, date, options) {
    const reply = await localChartApi({ SN: sn, type: period, time: date }, options)
    const { timeX, dataY } = reply
    if (!Array.isArray(timeX) || !Array.isArray(dataY)) throw new DamagedFrame('A chart without its values')
    return { timeX, dataY, sumValue: reply[periodSums[period]] }
  },
}

/** With so many parameters a request fits into one write. */
const PARAMS_IN_FRAME = 18
/** Between the pieces of a long write. */
const PIECE_PAUSE = 200

const bluetoothLink: ParamLink = {
  writeLimit: 120_000,
  async topology(options) {
    const records = await useBleCommand(options).getTopoDataList()
    return records
      .filter(({ sn }) => sn)
      .map(({ sn, type, ver }) => ({
        sn,
        productTypeCode: String(type),
        productProtocol: ver,
      }))
  },
  async read(sn, rows, options) {
    const ble = useBleCommand(options)
    if (rows.length > MANY_OVER_BLUETOOTH) {
      return ble.getRealTimeParameters(ble.totalParamsRead(sn, rows.map(paramDetail)))
    }
    const values: RawValueMap = {}
    for (const part of chunk([...rows], PARAMS_IN_FRAME)) {
      const told = await ble.getRealTimeParameters(ble.singleParamsRead(buildBleReadRequest(part), sn))
      Object.assign(values, told)
    }
    return values
  },
  readAll(sn, table, options) {
    const ble = useBleCommand(options)
    return ble.getRealTimeParameters(ble.totalParamsRead(sn, table?.paramList.map(paramDetail)))
  },
  async write(sn, values, options) {
    checkFit(values)
    if (!values.length) return true
    const ble = useBleCommand(options)
    const frames = values.map(({ row, value }) =>
      ble.writeSingleParamData(sn, value, {
        modbusAddr: row.modbus_addr,
        paramFormat: row.param_format,
        count: row.count,
      }),
    )
    const items = frames.map(({ hexSendDataStr }) => hexSendDataStr)
    const echo =
      frames.length === 1
        ? await ble.writeSingleParamFnc(frames[0]!.data)
        : await ble.getSetParameters(writePayload(sn, items), PIECE_PAUSE)
    return isEcho(echo, items.join(' ')) || undefined
  },
  chart: (sn, period, date, options) => useBleCommand(options).getChart(sn, period, date),
}
