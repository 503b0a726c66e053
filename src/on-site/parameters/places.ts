import { CommStatus, DeviceType, periodNames, type ChartDateType, type DeviceStatus } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { divideRounded, formatParamValue, type RawValueMap } from '@/on-site/codec'
import {
  decodeStatusValue,
  DTU_MAP,
  EMS_PCS_MAP,
  GATEWAY_MAP,
  INVERTERS_MAP,
  toDeviceStatusCode,
} from '@/on-site/devices'
import type { DeviceTables, PointTableParam, SpecialParamMap } from '@/on-site/tables/types'
import { currentLang, pickParamsByAddress, tableText } from './rows'

/**
 * What stands in the fixed places of the on-site pages, from the raw values of a device. What the device did not
 * tell, or what its version lacks, is missing; pages show "--" for it. Energies are kWh, powers kW.
 */

const addressesOf = (place: SpecialParamMap[keyof SpecialParamMap] = []): string[] =>
  Array.isArray(place) ? place : Object.values(place).flat()

/** What must be read for these places. */
export const rowsOfPlaces = (
  { table, places }: DeviceTables,
  keys: readonly (keyof SpecialParamMap)[],
): PointTableParam[] =>
  table
    ? pickParamsByAddress(
        table,
        keys.flatMap((key) => addressesOf(places?.[key])),
      )
    : []

/** Reads single values as numbers in the units shown. */
function numbersIn({ table }: DeviceTables, values: RawValueMap) {
  const rows = new Map(table?.paramList.map((row) => [row.modbus_addr, row]))
  return (address?: string): number | undefined => {
    const row = address === undefined ? undefined : rows.get(address)
    const shown = row && formatParamValue(row, values, '', 'value')
    return typeof shown === 'number' ? shown : undefined
  }
}

const ratio = (part?: number, whole?: number) =>
  part === undefined || whole === undefined ? undefined : divideRounded(part, whole)

/** Each kind of device has some of these figures. */
export interface DeviceFigures {
  realTimePower?: number
  ratedPower?: number
  /** Share of the rated power, 0 to 1. */
  powerRatio?: number
  electricToday?: number
  cumPowerGen?: number
  /** Hours at full load today. */
  fullHour?: number
  dailyCharge?: number
  dailyDischarge?: number
  dailyChargeSum?: number
  dailyDischargeSum?: number
  /** Per cent. */
  signalStrength?: number
  onlineNumber?: number
  offlineNumber?: number
  gridConnected?: number
}

/** From the places `deviceList` and `cumPowerGen`. */
export function deviceFigures(tables: DeviceTables, values: RawValueMap): DeviceFigures {
  const { type, places = {} } = tables
  const [first, second, third, fourth, fifth, sixth] = (places.deviceList ?? []).map(
    numbersIn(tables, values),
  )
  if (INVERTERS_MAP.includes(type)) {
    const share = ratio(second, third)
    return {
      electricToday: first,
      realTimePower: second,
      ratedPower: third,
      cumPowerGen: numbersIn(tables, values)(places.cumPowerGen?.[0]),
      fullHour: ratio(first, third),
      powerRatio: share === undefined ? undefined : Math.min(Math.max(share, 0), 1),
    }
  }
  if (EMS_PCS_MAP.includes(type)) {
    return {
      realTimePower: first,
      dailyCharge: second,
      dailyDischarge: third,
      ratedPower: fourth,
      dailyChargeSum: fifth,
      dailyDischargeSum: sixth,
    }
  }
  if (GATEWAY_MAP.includes(type)) return { signalStrength: first }
  if (DTU_MAP.includes(type)) return { onlineNumber: first, offlineNumber: second, gridConnected: third }
  return {}
}

/** From the place `deviceStatus`; a module or data logger that answers is online. */
export function deviceState(
  tables: DeviceTables,
  values: RawValueMap,
): DeviceStatus | CommStatus | undefined {
  if (GATEWAY_MAP.includes(tables.type) || DTU_MAP.includes(tables.type)) return CommStatus.ONLINE
  const word = numbersIn(tables, values)(tables.places?.deviceStatus?.[0])
  return word === undefined ? undefined : toDeviceStatusCode(decodeStatusValue(word))
}

export interface DcInfoRow {
  /** "MPPT1" */
  mpptName: string
  voltage?: number
  current?: number
  power?: number
}

/** From the place `dcInfo`, a row an input. */
export function dcRows(tables: DeviceTables, values: RawValueMap): DcInfoRow[] {
  const { voltage = [], current = [], power = [] } = tables.places?.dcInfo ?? {}
  const number = numbersIn(tables, values)
  return Array.from({ length: Math.max(voltage.length, current.length, power.length) }, (_, i) => {
    const [volts, kilowatts] = [number(voltage[i]), number(power[i])]
    const watts = kilowatts === undefined ? undefined : kilowatts * 1000
    return {
      mpptName: `MPPT${i + 1}`,
      voltage: volts,
      current: current.length ? number(current[i]) : ratio(watts, volts),
      power: kilowatts,
    }
  })
}

export interface AcInfoRow {
  name: string
  voltage?: number
  current?: number
  frequency?: number
}

/** String inverters of several phases tell the voltage between two of them. */
const LINE_TO_PHASE = 1.73205

/** From the place `acInfo`, a row a phase. */
export function acRows(tables: DeviceTables, values: RawValueMap): AcInfoRow[] {
  const { voltage = [], current = [], frequency = [] } = tables.places?.acInfo ?? {}
  const number = numbersIn(tables, values)
  const betweenPhases = tables.type === DeviceType.INVERTER && voltage.length > 1
  return Array.from({ length: Math.max(voltage.length, current.length, frequency.length) }, (_, i) => {
    const volts = number(voltage[i])
    return {
      name: t('solvane.app.EnergyInvertDetail.phase' + String.fromCharCode(65 + i)),
      voltage: betweenPhases ? ratio(volts, LINE_TO_PHASE) : volts,
      current: number(current[i]),
      frequency: number(frequency[i]),
    }
  })
}

/** A row of the three-phase table. */
export interface PhaseTableRow {
  key: string
  /** One for each phase, or a single one. */
  valList: (number | string)[]
  /** Position among the single values. */
  id?: number
  isSplitIndex?: boolean
  multiparameter?: boolean
}

const phaseNames = {
  voltage: 'solvane.app.common.business.lineVoltage',
  current: 'solvane.app.common.business.lineCurrent',
  frequency: 'solvane.app.common.business.gridFrequency',
}
const singleNames = [
  'solvane.app.common.business.activePowerUnit',
  'solvane.app.common.business.reactivePower',
  'solvane.app.common.business.powerFactor',
  'solvane.app.common.business.gridFrequency',
]

/** From the places `acInfo` and `singleParameter` of an energy-storage converter. */
export function phaseTable({ table, places = {} }: DeviceTables, values: RawValueMap): PhaseTableRow[] {
  const { acInfo, singleParameter = [] } = places
  const rowAt = (address?: string) =>
    table && address ? pickParamsByAddress(table, [address])[0] : undefined
  const shown = (row: PointTableParam) => formatParamValue(row, values, currentLang())
  const named = (name: string, row?: PointTableParam) =>
    row?.param_unit ? `${t(name)} (${row.param_unit})` : t(name)
  const phases = (['voltage', 'current', 'frequency'] as const).flatMap<PhaseTableRow>((quantity) => {
    const rows = (acInfo?.[quantity] ?? []).map(rowAt)
    if (!rows.length) return []
    return { key: named(phaseNames[quantity], rows[0]), valList: rows.map((row) => (row ? shown(row) : '')) }
  })
  const singles = singleParameter.flatMap<PhaseTableRow>((address, id) => {
    const row = rowAt(address)
    return row ? { key: named(singleNames[id] ?? '', row), valList: [shown(row)], id } : []
  })
  if (phases.length) phases.at(-1)!.multiparameter = true
  if (singles.length) singles[0]!.isSplitIndex = true
  return [...phases, ...singles]
}

/** A line between the device and what hangs on it. */
export interface FlowLine {
  /** The power without its sign. */
  power?: number
  /** 1 from left to right: PV and battery feed the device, the device feeds grid and load; -1 the other way. */
  flow: 1 | 0 | -1
}

export interface EnergyFlowState {
  pv: FlowLine
  grid: FlowLine
  /** Hybrid inverters. */
  battery?: FlowLine & { stateOfCharge?: number }
  backup?: FlowLine
  /** What a plant uses itself, in the place of the backup. */
  load?: FlowLine
}

const DISCHARGING = 3
const CHARGING = 2

/** From the places `deviceList`, `energyFlowDiagramPower` and `batterySoc`. */
export function energyFlow(tables: DeviceTables, values: RawValueMap): EnergyFlowState {
  const { type, places = {} } = tables
  const number = numbersIn(tables, values)
  const [pv, grid, battery, backup] = (places.energyFlowDiagramPower ?? []).map((address) => {
    const power = number(address)
    return power === undefined ? undefined : Math.abs(power)
  })
  const producing = (number(places.deviceList?.[1]) ?? 0) > 0 ? 1 : 0
  if (type !== DeviceType.HYBRID_INVERTER) {
    return { pv: { power: pv, flow: producing }, grid: { power: grid, flow: producing } }
  }
  const [charge, gridPower = 0, backupPower = 0, state] = (places.batterySoc ?? []).map(number)
  return {
    pv: { power: pv, flow: producing },
    grid: { power: grid, flow: Math.sign(gridPower) as FlowLine['flow'] },
    battery: {
      power: battery,
      flow: state === DISCHARGING ? 1 : state === CHARGING ? -1 : 0,
      stateOfCharge: charge,
    },
    backup: { power: backup, flow: backupPower > 0 ? 1 : 0 },
  }
}

/** From the place `wifiInfo` of a communication module. */
export const networkRows = (tables: DeviceTables, values: RawValueMap): { name: string; value: string }[] =>
  rowsOfPlaces(tables, ['wifiInfo']).map((row) => ({
    name: tableText(row.param_name),
    value: `${formatParamValue(row, values, currentLang(), 'describe')} ${row.param_unit}`.trim(),
  }))

/** From the place `electricityInfo` of an energy-storage converter. */
export function periodEnergy(
  tables: DeviceTables,
  values: RawValueMap,
  period: ChartDateType,
): { charged?: number; discharged?: number } {
  const addresses = tables.places?.electricityInfo?.[periodNames[period]] ?? []
  const [charged, discharged] = addresses.map(numbersIn(tables, values))
  return { charged, discharged }
}
