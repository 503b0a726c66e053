import { LocalDebugMode, ParamFormat } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import type { WriteReply } from '@/near-end/access-point/api'
import type { LocalRequestOptions } from '@/near-end/access-point/client'
import { useBleCommand } from '@/near-end/ble/use-ble-command'
import { formatParamValues, rangeReferences, resolveRange, type RawValueMap } from '@/near-end/codec'
import type { CurrentDevice } from '@/near-end/devices'
import { useLocalDebugStore } from '@/near-end/records/local-debug-store'
import type { PointTable, PointTableParam, SpecialParamMap } from '@/near-end/tables/types'
import { useWifiStore } from '@/near-end/tables/wifi-store'
import { accessPointLink, bluetoothLink, type ParamLink } from './links'
import { currentLang, formatPointTableChildrenParams, pickParamsByAddress, type LocalParamItem } from './rows'
import { writeAndReadBack } from './write-and-read-back'
import { readVersions, type VersionParam } from './version-params'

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

const limits: Partial<Record<string, [min: number, max: number]>> = {
  [ParamFormat.INT8]: [-128, 127],
  [ParamFormat.UINT8]: [0, 255],
  [ParamFormat.INT16]: [-32768, 32767],
  [ParamFormat.UINT16]: [0, 65535],
  [ParamFormat.INT32]: [-2147483648, 2147483647],
  [ParamFormat.UINT32]: [0, 4294967295],
  [ParamFormat.FLOAT]: [-Number.MAX_VALUE, Number.MAX_VALUE],
  [ParamFormat.DOUBLE]: [-Number.MAX_VALUE, Number.MAX_VALUE],
}

/**
 * A device's parameters by its own table, over Bluetooth or its access point, whichever the near-end mode names.
 * One for each page.
 */
export function useLocalDebugParams() {
  const ble = useBleCommand()
  const overBluetooth = bluetoothLink(ble)

  const link = (): ParamLink =>
    useLocalDebugStore().localDebugMode === LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH
      ? overBluetooth
      : accessPointLink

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
    if (!addresses.length) return link().readAll(sn, tableOf(type, version), options)
    const rows = getParamDataFromPointTableJson(type, version, addresses)
    return rows ? link().read(sn, rows, options) : {}
  }

  /**
   * Values as the pages show them, decoded from `known` when it is given; without addresses the raw values of
   * every parameter. Empty when the device does not answer.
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
      return formatParamValues(rows, known ?? (await link().read(sn, rows, options)), currentLang())
    } catch {
      return {}
    }
  }

  async function getMinAndMaxRange(item: LocalParamItem, device: CurrentDevice): Promise<ParamRange> {
    const { rangeFormula, modbusAddr, minValue, maxValue, paramFormat } = item
    if (rangeFormula) {
      const { sn, productTypeCode, productProtocol } = device
      const addresses = rangeReferences(rangeFormula, modbusAddr)
      const values = addresses.length
        ? await getParamsObjByModbus(sn, productTypeCode, productProtocol, addresses)
        : {}
      const value = resolveRange(rangeFormula, modbusAddr, values)
      return { value, label: value.replaceAll('&&', ' || ') }
    }
    const [min, max] = minValue || maxValue ? [minValue, maxValue] : (limits[paramFormat] ?? ['--', '--'])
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

    /** `value` is raw. Written when the first `state` of the reply is 1; a rejection leaves it open. */
    setParamValue: (sn: string, value: number | string, item: LocalParamItem): Promise<Partial<WriteReply>> =>
      link().write(sn, value, item),

    /** For the pages that set parameters; `value` is raw. Throws only when the user has left. */
    async writeAndReadBack(device: CurrentDevice, address: string, value: number | string) {
      const { sn, productTypeCode, productProtocol } = device
      const [row] = getParamDataFromPointTableJson(productTypeCode, productProtocol, [address]) || []
      if (!row) throw new Error(`No parameter ${address} in ${productTypeCode} ${productProtocol}`)
      return writeAndReadBack(link(), sn, row, value)
    },

    getVersionParams: (table: PointTable, sn: string, overlay = true): Promise<VersionParam[]> =>
      readVersions(link(), table, sn, currentLang(), overlay),
  }
}
