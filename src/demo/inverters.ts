import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { RealTimeParamMap } from '@/core/records/device-values'
import { noAnswer, nothing } from './answers'
import { batteryEnergy, batteryValues } from './data/inverters/battery'
import { acPhases, dcInputs } from './data/inverters/phases'
import { lifetimeEnergy } from './device-energy'
import { deviceOf, isInverter } from './device-records'
import { labelsOf } from './labels'

interface OfDevice {
  sn: string
}

const inverterOf = (sn: string) => {
  const device = deviceOf(sn)
  return device && isInverter(device) ? device : undefined
}

/** Headline values: what a device's row in the lists shows, and its battery. */
export async function getDeviceStatistics({ sn }: OfDevice, { lang, now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  const labels = await labelsOf('inverters', lang)
  const isHybrid = device.productTypeCode === DeviceType.HYBRID_INVERTER
  const entry = (label: string, paramUnit: string, value = 0) => ({
    paramKey: null,
    paramName: labels[label] ?? '',
    paramValue: String(value),
    paramUnit,
  })
  const statistics: RealTimeParamMap = {
    ACActivePower: entry(isHybrid ? 'pvPower' : 'acActivePower', 'kW', device.realTimePower),
    dayElectricity: entry('dayElectricity', 'kWh', device.electricToday),
    fullHourDay: entry('fullHourDay', 'h', device.fullHour),
    totalGeneratingCapacity: entry('totalGeneratingCapacity', 'kWh', lifetimeEnergy(device)),
  }
  if (!isHybrid) return statistics
  return {
    ...statistics,
    totalbattDischargeCapacity: entry('totalbattDischargeCapacity', 'kWh', batteryEnergy.discharged),
    dailybattDischargeQuantity: entry('dailybattDischargeQuantity', 'kWh'),
    totalbattChargeCapacity: entry('totalbattChargeCapacity', 'kWh', batteryEnergy.charged),
    dailybattChargeCapacity: entry('dailybattChargeCapacity', 'kWh'),
  }
}

/** PV feeds the inverter; the battery is empty and rests. */
export function getEnergyFlowDirection({ sn }: OfDevice, { now }: DemoMoment) {
  const device = inverterOf(sn)
  if (!device) return noAnswer(now)
  // The diagrams take the power of their PV line from different fields.
  const pvPower = device.productTypeCode === DeviceType.HYBRID_INVERTER ? 'acActivePower' : 'dcInputPower'
  return {
    sn,
    pvFlow: 1,
    batteryFlow: 0,
    loadFlow: 0,
    gridFlow: 0,
    backupFlow: 0,
    soc: '0.0',
    [pvPower]: device.realTimePower,
  }
}

export const dcParam = () =>
  dcInputs.map(([voltage, current, power], index) => ({
    mpptName: `MPPT${index + 1}`,
    voltage,
    current,
    power,
  }))

export async function acParam(_body: unknown, { lang }: DemoMoment) {
  const labels = await labelsOf('inverters', lang)
  return acPhases.map(([label, voltage, current, frequency]) => ({
    name: labels[label] ?? '',
    voltage,
    current,
    frequency,
  }))
}

/** The demo world has no converter. */
export const acParamPcs = nothing

export async function getBatteryData(_body: unknown, { lang }: DemoMoment) {
  const labels = await labelsOf('inverters', lang)
  return batteryValues.map(([paramKey, paramUnit, value]) => ({
    paramKey,
    paramName: labels[paramKey] ?? '',
    paramValue: paramUnit ? value : (labels[value] ?? ''),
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
  return batteryCurves.map(([paramKey, unit]) => ({
    paramKey: null,
    paramName: labels[`${paramKey}Group`] ?? '',
    unit: null,
    paramTreeList: [{ paramKey, paramName: labels[paramKey] ?? '', unit, paramTreeList: null }],
  }))
}
