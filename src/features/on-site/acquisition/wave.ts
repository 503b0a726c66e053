/*
 * Turns a recorded wave into what can be shown: the curves to choose from, the states noted with
 * it, and the single bits of a state. Four numbers locate each channel or state; they are
 * converted to a Modbus address, and that address as a string finds the row of the point table
 * with name, unit and scale. Without a table or a matching row, the raw values stay and a
 * placeholder name is used.
 */
import { formatParamValue, getSetBitIndexes, unscaled, type RawValueMap } from '@/on-site/codec'
import { ParamFormat } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { currentLang, tableText } from '@/on-site/parameters/rows'
import type { WaveCurves } from '@/on-site/records/types'
import { convertModbusAddress } from '@/on-site/sci/address'
import type { PointTable, PointTableParam } from '@/on-site/tables/types'

interface Place {
  powerstage: number
  deviceId: number
  group: number
  paramId: number
}
/**
 * A string, because the rows are keyed by the string `modbus_addr` and a Map compares keys
 * strictly: a number would find no row.
 */
const addressOf = ({ powerstage, deviceId, group, paramId }: Place) =>
  String(convertModbusAddress(powerstage, deviceId, group, paramId))

/**
 * No table gives an empty map, so every lookup misses instead of throwing. If two rows share an
 * address, the later one wins.
 */
const rowsOf = (table?: PointTable) => new Map(table?.paramList.map((row) => [row.modbus_addr, row]))
const nameOf = (row?: PointTableParam) =>
  row ? tableText(row.param_name) : t('solvane.app.localDebug.dataAcquisition.unknownParameters')

export interface WaveOption {
  key: string
  name: string
  unit: string
  values: readonly number[]
}

/** What a wave holds, to be chosen from, in the units that are shown. */
export function wavesOf({ axisData }: WaveCurves, table?: PointTable): WaveOption[] {
  const rows = rowsOf(table)
  return axisData.yAxisData.map(({ channelName, channelData }) => {
    const key = addressOf(channelName)
    const row = rows.get(key)
    // Grid side, or the other one.
    const side = channelName.deviceId === 1 ? 'G' : 'R'
    // For deviceId 1, group 2 and paramId 5 the name starts with "G-2.5". Without a scale `values`
    // is the record's own array, not a copy, so it must not be changed in place.
    return {
      key,
      name: `${side}-${channelName.group}.${channelName.paramId} ${nameOf(row)}`,
      unit: row?.param_unit ?? '',
      values: row?.scale ? channelData.map((value) => unscaled(value, row.scale)) : channelData,
    }
  })
}

export interface WaveState {
  address: string
  name: string
  value: string
  unit: string
  /** Each bit of the value has a meaning. */
  hasBits: boolean
}

/** What else the device noted at that moment. */
export function statesOf({ stateParams }: WaveCurves, table?: PointTable): WaveState[] {
  const rows = rowsOf(table)
  return stateParams.map((state) => {
    const address = addressOf(state)
    const row = rows.get(address)
    // The formatter looks values up by address, so the single value is wrapped in a map of one.
    const raw: RawValueMap = { [address]: state.value }
    // Rows of other formats can have children too, such as the options of an enum, so `hasBits`
    // checks the format as well.
    return {
      address,
      name: nameOf(row),
      value: String(row ? formatParamValue(row, raw, currentLang()) : state.value),
      unit: row?.param_unit ?? '',
      hasBits: Boolean(row?.children.length) && row?.param_format === ParamFormat.BIT16,
    }
  })
}

/** `value` in the binary digits that are shown. */
export function bitsOf(address: string, value: string, table?: PointTable) {
  const set = getSetBitIndexes(value)
  // An unknown address gives an empty list. `enum_bit16` is a string and has to become a number
  // before it can equal a bit index.
  return (rowsOf(table).get(address)?.children ?? []).map(({ enum_bit16, description }) => ({
    text: `(${enum_bit16})${tableText(description)}`,
    isSet: set.includes(Number(enum_bit16)),
  }))
}

export const firstChannels = (options: readonly WaveOption[]): string[] =>
  options.slice(0, 2).map(({ key }) => key)
