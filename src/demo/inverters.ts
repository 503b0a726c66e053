/*
 * Answers what the pages ask of one inverter: headline values, energy flow, direct and alternating
 * current, and battery rows. Handlers that take a device look it up first, refuse with `noAnswer`
 * if it does not fit, and derive their numbers from `presentReadings` for the moment asked.
 * Hybrids get battery values that other inverters lack. The list of battery curves needs no
 * device.
 */
import { range } from 'es-toolkit'
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { RealTimeParamMap } from '@/core/records/device-values'
import { noAnswer, nothing } from './answers'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf, isInverter } from './device-records'
import { cents } from './energy'
import { labelsOf } from './labels'
import { batteryState, decimalsOf, phases, presentReadings, TRACKERS, type Readings } from './readings'

interface OfDevice {
  sn: string
}

/**
 * Undefined both for an unknown `sn` and for a device of another kind, so callers need a single
 * check.
 */
const inverterOf = (sn: string) => {
  const device = deviceOf(sn)
  return device && isInverter(device) ? device : undefined
}

const isHybrid = ({ productTypeCode }: DemoDevice) => productTypeCode === DeviceType.HYBRID_INVERTER

/** Headline values: what a device's row in the lists shows, and its battery. */
export async function getDeviceStatistics({ sn }: OfDevice, { lang, now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  const labels = await labelsOf('inverters', lang)
  const readings = presentReadings(device, now)
  // Later defaults build on `key`: the label and the reading are looked up by it unless given.
  // `value` is passed for what is computed here rather than read.
  const entry = (key: string, paramUnit = 'kWh', label = key, value = readings[key]) => ({
    paramKey: null,
    paramName: labels[label] ?? '',
    paramValue: String(value),
    paramUnit,
  })
  // A day's kWh over the installed kWp gives hours at full power: 20 kWh on 8 kWp are 2.5 h. An
  // absent or zero `userKwp` counts as 1, which avoids a division by zero.
  const fullHours = cents((readings.dayElectricity ?? 0) / (device.userKwp || 1))
  // A hybrid shows the same `ACActivePower` reading as other inverters, but under the label for PV
  // power.
  const statistics: RealTimeParamMap = {
    ACActivePower: entry('ACActivePower', 'kW', isHybrid(device) ? 'pvPower' : 'acActivePower'),
    dayElectricity: entry('dayElectricity'),
    fullHourDay: entry('fullHourDay', 'h', 'fullHourDay', fullHours),
    totalGeneratingCapacity: entry('totalGeneratingCapacity'),
  }
  if (!isHybrid(device)) return statistics
  return {
    ...statistics,
    totalbattDischargeCapacity: entry('totalbattDischargeCapacity'),
    dailybattDischargeQuantity: entry('dailybattDischargeQuantity'),
    totalbattChargeCapacity: entry('totalbattChargeCapacity'),
    dailybattChargeCapacity: entry('dailybattChargeCapacity'),
  }
}

/** Arrows of 1 run to the inverter from PV and battery, and from it to load, grid and backup load. */
export function getEnergyFlowDirection({ sn }: OfDevice, { now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  const readings = presentReadings(device, now)
  const { ACActivePower = 0, battPower = 0, battSoc = 0, dcInputPower = 0 } = readings
  const { photovoltaicDailyGridPower: grid = 0, totalBackupLoadPower: backup = 0 } = readings
  const flows = { sn, pvFlow: Math.sign(ACActivePower), acActivePower: ACActivePower, dcInputPower }
  // Without a battery or a backup load, the load's arrow simply follows that of PV.
  if (!isHybrid(device))
    return { ...flows, loadFlow: flows.pvFlow, batteryFlow: 0, gridFlow: 0, backupFlow: 0, soc: 0 }
  // The sign goes into the arrows and the size into the powers: a grid value of -1.2 gives
  // `gridFlow` -1 and `gridConnActivePower` 1.2, which is power drawn from the grid.
  return {
    ...flows,
    loadFlow: 0,
    batteryFlow: Math.sign(battPower),
    gridFlow: Math.sign(grid),
    backupFlow: Math.sign(backup),
    soc: battSoc,
    battPower: Math.abs(battPower),
    gridConnActivePower: Math.abs(grid),
    totalBackupLoadPower: backup,
  }
}

/**
 * A missing reading is written as zero, with the decimals of its key.
 */
const written = (readings: Readings, key: string) => (readings[key] ?? 0).toFixed(decimalsOf(key))

export function dcParam({ sn }: OfDevice, { now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  const readings = presentReadings(device, now)
  // The end of `range` is exclusive, hence the + 1; trackers count from 1, as in the keys
  // 'mppt1Curr' and 'mppt1InputPower'.
  return range(1, TRACKERS + 1).map((tracker) => ({
    mpptName: `MPPT${tracker}`,
    voltage: written(readings, `mppt${tracker}InputVoltage`),
    current: written(readings, `mppt${tracker}Curr`),
    power: written(readings, `mppt${tracker}InputPower`),
  }))
}

export async function acParam({ sn }: OfDevice, { lang, now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  const labels = await labelsOf('inverters', lang)
  const readings = presentReadings(device, now)
  // Keys take the phase's letter in both cases: A gives 'aPhaseVol' and 'gridAPhaseCurrentIa'. The
  // phases share one frequency.
  return phases.map((phase) => ({
    name: labels[`phase${phase}`] ?? '',
    voltage: written(readings, `${phase.toLowerCase()}PhaseVol`),
    current: written(readings, `grid${phase}PhaseCurrentI${phase.toLowerCase()}`),
    frequency: written(readings, 'gridFrequency'),
  }))
}

/** The demo world has no converter. */
export const acParamPcs = nothing

/** A battery's rows in the order shown, with their units. */
const batteryRows: [key: string, unit: string][] = [
  ['ratedPower', 'kW'],
  ['battDischargePower', 'kW'],
  ['battPower', 'kW'],
  ['maximumDischargeCurr', 'A'],
  ['battStatus', ''],
  ['battSoc', '%'],
  ['dailybattDischargeQuantity', 'kWh'],
  ['totalbattChargeCapacity', 'kWh'],
  ['battSoh', '%'],
  ['battChargingPower', 'kW'],
  ['dailybattChargeFromPv', 'kWh'],
  ['totalbattDischargeCapacity', 'kWh'],
  ['battCurr', 'A'],
  ['battVol', 'V'],
  ['battAccessSel', ''],
  ['maximumChargingCurr', 'A'],
  ['ergManagementMode', ''],
  ['dailybattChargeCapacity', 'kWh'],
  ['battTemp', '℃'],
]

/**
 * Rated power of a battery per kWh of its capacity: 10 kWh give 6 kW.
 */
const KW_OF_KWH = 0.6

export async function getBatteryData({ sn }: OfDevice, { lang, now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device || !isHybrid(device)) return noAnswer(now)
  const labels = await labelsOf('inverters', lang)
  const readings = presentReadings(device, now)
  // Values that are not plain readings. They go first in the lookup below, and with `??` an empty
  // label stays empty instead of becoming a number.
  const words: Record<string, string> = {
    battStatus: labels[batteryState(readings)] ?? '',
    battAccessSel: 'kestrane',
    ratedPower: String(cents((device.batteryCapacity ?? 0) * KW_OF_KWH)),
    ergManagementMode: labels.selfConsumption ?? '',
  }
  return batteryRows.map(([paramKey, paramUnit]) => ({
    paramKey,
    paramName: labels[paramKey] ?? '',
    paramValue: words[paramKey] ?? written(readings, paramKey),
    paramUnit,
  }))
}

/** Keyed by the curve to ask for. */
const batteryCurves = [
  ['battVol', 'V'],
  ['battCurr', 'A'],
  ['battTemp', '℃'],
  ['battSoc', '%'],
] as const

export async function getBatteryCurveParamList(_body: unknown, { lang }: DemoMoment) {
  const labels = await labelsOf('device-curves', lang)
  // A group wraps exactly one curve: 'battVolGroup' labels the group and 'battVol' the curve, and
  // just the inner entry has a key and a unit.
  return batteryCurves.map(([paramKey, unit]) => ({
    paramKey: null,
    paramName: labels[`${paramKey}Group`] ?? '',
    unit: null,
    paramTreeList: [{ paramKey, paramName: labels[paramKey] ?? '', unit, paramTreeList: null }],
  }))
}
