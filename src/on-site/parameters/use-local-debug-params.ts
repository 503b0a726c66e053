import type { ChartDateType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import type { WriteReply } from '@/on-site/access-point/api'
import type { LocalRequestOptions } from '@/on-site/access-point/client'
import {
  formatParamValue,
  formatParamValues,
  isFloatingPoint,
  rangeReferences,
  rawLimits,
  resolveRange,
  type RawValueMap,
} from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { LinkError, UnknownDevice } from '@/on-site/errors'
import type { PointTable, PointTableParam, SpecialParamMap } from '@/on-site/tables/types'
import { tablesOf, useWifiStore } from '@/on-site/tables/wifi-store'
import { pause } from '@/on-site/waiting'
import { chartToDraw, type DeviceChart } from './chart'
import { currentLink } from './links'
import { allSent, sendInTurn } from './one-sender'
import { currentLang, formatPointTableChildrenParams, pickParamsByAddress, type LocalParamItem } from './rows'
import { readVersions, type VersionParam } from './version-params'
import { writeAndReadBack, type WriteState } from './write-and-read-back'

export interface WrittenValue {
  state: WriteState
  /** What the device holds now, as the pages show it; nothing when it did not tell. */
  paramValue?: number | string
}

/** Between the two values of a cure. */
const CURE_PAUSE = 1000

/** A register holds what is shown times its scale. */
const shownLimits = (format: string, scale: string): (number | string)[] =>
  rawLimits(format)?.map((limit) =>
    Math.abs(limit) < Number.MAX_VALUE ? limit / (Number(scale) || 1) : limit,
  ) ?? ['--', '--']

const nameOf = ({ productTypeCode, productProtocol }: CurrentDevice) =>
  `${productTypeCode} ${productProtocol}`

type ValueMap = Record<string, number | string>
type DeviceTypeCode = number | string
/** Places that are named by a plain list of addresses. */
type ListKey = {
  [Key in keyof SpecialParamMap]-?: NonNullable<SpecialParamMap[Key]> extends string[] ? Key : never
}[keyof SpecialParamMap]

export interface ParamRange {
  label: string
  /** Intervals for `isValueInRange`. */
  value: string
}

/**
 * The devices on site and their parameters by their own tables, over Bluetooth or the access point, whichever the
 * on-site mode names.
 */
export function useLocalDebugParams() {
  const tableOf = (type: DeviceTypeCode, version: string): PointTable | undefined =>
    useWifiStore().groupJsonData[type]?.[version]

  /** The addresses behind a place of the pages, or behind several. Throws for a device without such a map. */
  function getSpecialModbusList<Key extends keyof SpecialParamMap>(
    type: DeviceTypeCode,
    version: string,
    key: Key,
  ): NonNullable<SpecialParamMap[Key]> | []
  function getSpecialModbusList(type: DeviceTypeCode, version: string, keys: readonly ListKey[]): string[]
  function getSpecialModbusList(
    type: DeviceTypeCode,
    version: string,
    keys: keyof SpecialParamMap | readonly ListKey[],
  ) {
    const places = useWifiStore().specia1ParamJsonData[type]?.[version]?.[0]
    if (!places) throw new Error(`No special parameters for ${type} ${version}`)
    return typeof keys === 'string' ? (places[keys] ?? []) : keys.flatMap((key) => places[key] ?? [])
  }

  /** The rows in the order of the addresses; "" for a device without a table. */
  function getParamDataFromPointTableJson(
    type: DeviceTypeCode,
    version: string,
    addresses: readonly string[],
  ): PointTableParam[] | '' {
    const table = tableOf(type, version)
    return table ? pickParamsByAddress(table, addresses) : ''
  }

  /** Raw values; of every parameter without addresses. */
  async function getRealTimeValueByModbus(
    sn: string,
    type: DeviceTypeCode,
    version: string,
    addresses: readonly string[] = [],
    options?: LocalRequestOptions,
  ): Promise<RawValueMap> {
    if (!addresses.length) return currentLink().readAll(sn, tableOf(type, version), options)
    const rows = getParamDataFromPointTableJson(type, version, addresses)
    return rows ? currentLink().read(sn, rows, options) : {}
  }

  /** Values as the pages show them. Throws what went wrong, for pages that tell it with `failureText`. */
  async function readShownValues(
    device: CurrentDevice,
    addresses: readonly string[],
    options?: LocalRequestOptions,
  ): Promise<ValueMap> {
    const { sn, productTypeCode, productProtocol } = device
    const rows = getParamDataFromPointTableJson(productTypeCode, productProtocol, addresses)
    if (!rows) throw new UnknownDevice(`No table for ${nameOf(device)}`)
    return formatParamValues(rows, await currentLink().read(sn, rows, options), currentLang())
  }

  /**
   * Values as the pages show them, decoded from `known` when it is given; without addresses the raw values of
   * every parameter. Empty when the device does not answer: `readShownValues` tells why.
   */
  async function getParamsObjByModbus(
    sn: string,
    type: DeviceTypeCode,
    version: string,
    addresses: readonly string[] = [],
    options?: LocalRequestOptions,
    known?: RawValueMap,
  ): Promise<ValueMap> {
    try {
      if (!addresses.length) return await getRealTimeValueByModbus(sn, type, version, [], options)
      const rows = getParamDataFromPointTableJson(type, version, addresses)
      if (!sn || !rows) return {}
      if (known) return formatParamValues(rows, known, currentLang())
      return await readShownValues(
        { sn, productTypeCode: type, productProtocol: version },
        addresses,
        options,
      )
    } catch {
      return {}
    }
  }

  const rowsOf = ({ productTypeCode, productProtocol }: CurrentDevice, addresses: readonly string[]) =>
    getParamDataFromPointTableJson(productTypeCode, productProtocol, addresses) || []

  const cureRow = (device: CurrentDevice) =>
    rowsOf(device, tablesOf(device).places?.curingParameters ?? [])[0]

  /** Throws when the device doesn't tell what its limits depend on: nothing typed would fit. */
  async function getMinAndMaxRange(item: LocalParamItem, device: CurrentDevice): Promise<ParamRange> {
    const { rangeFormula, modbusAddr, minValue, maxValue, paramFormat, scale } = item
    if (rangeFormula) {
      const addresses = rangeReferences(rangeFormula, modbusAddr)
      const values = addresses.length ? await readShownValues(device, addresses) : {}
      const value = resolveRange(rangeFormula, modbusAddr, values)
      return { value, label: value.replaceAll('&&', ' || ') }
    }
    const [min, max] = minValue || maxValue ? [minValue, maxValue] : shownLimits(paramFormat, scale)
    return {
      value: `[${min},${max}]`,
      label: `${min} ${t('solvane.app.index.deviceDetail.setting.to')} ${max}`,
    }
  }

  return {
    getSpecialModbusList,
    getParamDataFromPointTableJson,
    formatPointTableChildrenParams,
    getRealTimeValueByModbus,
    getParamsObjByModbus,
    getMinAndMaxRange,

    readShownValues,

    /** Before asking what a device holds that may still be on its way to it. */
    allSent: ({ sn }: CurrentDevice): Promise<void> => allSent(sn),

    /** The module first; nothing from a module too old to tell its devices. */
    getTopology: (options?: LocalRequestOptions): Promise<CurrentDevice[] | undefined> =>
      currentLink().topology(options),

    /** Ready to draw. `date` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life. */
    getChart: async (
      sn: string,
      period: ChartDateType,
      date: string,
      options?: LocalRequestOptions,
    ): Promise<DeviceChart> =>
      chartToDraw(await currentLink().chart(sn, period, date, options), period, date),

    /**
     * `value` is raw. Written when the first `state` of the reply is 1; a rejection leaves it open. For registers
     * that change by themselves after a write; all others take `writeAndReadBack`.
     */
    async setParamValue(
      sn: string,
      value: number | string,
      item: LocalParamItem,
    ): Promise<Partial<WriteReply>> {
      const row = { modbus_addr: item.modbusAddr, param_format: item.paramFormat, count: item.count }
      const written = await currentLink().write(sn, [{ row, value }])
      return written === undefined ? {} : { params: [{ state: written ? 1 : 0 }] }
    },

    /** For the pages that set parameters; `value` is raw. Whoever leaves the page still gets the outcome. */
    async writeAndReadBack(
      device: CurrentDevice,
      address: string,
      value: number | string,
    ): Promise<WrittenValue> {
      const [row] = rowsOf(device, [address])
      if (!row) throw new Error(`No parameter ${address} in ${nameOf(device)}`)
      const { state, held } = await writeAndReadBack(currentLink(), device.sn, [{ row, value }])
      const shown = (values: RawValueMap) => formatParamValue(row, values, currentLang())
      if (held?.[address] !== undefined) return { state, paramValue: shown(held) }
      if (state !== 'written') return { state }
      // Confirmed, but not told again. Floats are read as bits and written as numbers.
      return { state, paramValue: isFloatingPoint(row.param_format) ? value : shown({ [address]: value }) }
    },

    /**
     * Writes many raw values, from the first on, and looks whether the device then holds them all. Addresses that
     * the device lacks are left out; with none left there is nothing to write, and nothing is given.
     */
    async writeMany(
      device: CurrentDevice,
      values: readonly { address: string; value: number | string }[],
    ): Promise<WriteState | undefined> {
      const addresses = values.map(({ address }) => address)
      const rows = new Map(rowsOf(device, addresses).map((row) => [row.modbus_addr, row]))
      const writes = values.flatMap(({ address, value }) => {
        const row = rows.get(address)
        return row ? [{ row, value }] : []
      })
      if (!writes.length) return undefined
      return (await writeAndReadBack(currentLink(), device.sn, writes)).state
    },

    /** ms that `writeMany` may take at most until the device has answered. */
    writeLimit: () => currentLink().writeLimit,

    canCure: (device: CurrentDevice): boolean => Boolean(cureRow(device)),

    /** Makes the device keep, over a restart, what was set before. */
    async cure(device: CurrentDevice): Promise<WriteState> {
      const row = cureRow(device)
      if (!row) return 'refused'
      const send = async (): Promise<WriteState> => {
        for (const value of [0, 1]) {
          if (value) await pause(CURE_PAUSE)
          const written = await currentLink().write(device.sn, [{ row, value }])
          if (!written) return written === false ? 'refused' : 'unconfirmed'
        }
        return 'written'
      }
      try {
        return await sendInTurn(device.sn, send)
      } catch (error) {
        if (error instanceof LinkError) return 'unconfirmed'
        throw error
      }
    },

    getVersionParams: (
      table: PointTable,
      sn: string,
      overlay = true,
      signal?: AbortSignal,
    ): Promise<VersionParam[]> => readVersions(currentLink(), table, sn, currentLang(), overlay, signal),
  }
}
