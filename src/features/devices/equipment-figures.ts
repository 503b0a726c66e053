import { DeviceType } from '@/core/enums'
import type { DeviceRecord } from '@/core/records/device'
import { kindOf, type DeviceKind } from '@/near-end/devices/kinds'

export interface EquipmentFigure {
  /** Translation key. */
  label: string
  field: keyof DeviceRecord
  /** "kWh" is named as the language does. */
  unit: string
}

const figure = (label: string, field: EquipmentFigure['field'], unit = ''): EquipmentFigure => ({
  label: `solvane.app.${label}`,
  field,
  unit,
})
const power = figure('common.business.timePower', 'realTimePower', 'kW')
const inverter = [
  figure('common.business.todayElectricity', 'electricToday', 'kWh'),
  power,
  figure('common.business.engineHours', 'fullHour', 'h'),
]
const module = [
  figure('common.business.indexCommunicationStatus1', 'productCodeName'),
  figure('datacollector.NumberofLoads', 'cmLoadedNumber'),
  figure('common.business.indexCommunicationStatus3', 'signalStrength', '%'),
]

const figures: Partial<Record<DeviceKind, EquipmentFigure[]>> = {
  inverter,
  hybrid: inverter,
  converter: [
    power,
    figure('index.chargingPileModule.dailyCharge', 'chargeToday', 'kWh'),
    figure('component.deviceBrokenline.discharge', 'dischargeToday', 'kWh'),
  ],
  logger: [
    figure('common.business.indexDTUstatus1', 'onlineNumber'),
    figure('common.business.indexDTUstatus2', 'offlineNumber'),
    figure('common.business.indexDTUstatus3', 'gridConnected'),
  ],
  module,
  charger: [
    power,
    figure('index.chargingPileModule.realtimeCurrent', 'realTimeCurrent', 'A'),
    figure('index.chargingPileModule.realtimeVoltage', 'realTimeVoltage', 'V'),
  ],
  meter: [
    figure('common.business.dayPositiveActivePower', 'todayPosTotalActiveErg', 'kWh'),
    figure('common.business.dayInverseActivePower', 'todayCurrReverseTotalActiveErg', 'kWh'),
    figure('common.business.activePowerUnit', 'totalActivePower', 'kW'),
  ],
  weather: [
    figure('common.business.totalIrradiance', 'arrPlaneIrradiance', 'W/m²'),
    figure('common.business.ambientTemperature', 'envAirTemp', '℃'),
    figure('common.business.ambientHumidity', 'relativeHumidity', '%RH'),
  ],
  substation: [
    figure('common.business.lowVoltageActivePower', 'lowTensionActivePower', 'kW'),
    figure('common.business.phaseAWindingTemperature', 'aPhaseWindingTemperature', '℃'),
    figure('common.business.highVoltageAphaseProtectionCurrent', 'highVoltageAphaseProtectionCurrent', 'A'),
  ],
}

/** The three measurements on the card of a device. A 4G module shows how long its data plan lasts. */
export function equipmentFigures(type: string): readonly EquipmentFigure[] {
  if (type !== DeviceType.FOURTH_GENERATION) return figures[kindOf(type) ?? 'battery'] ?? []
  const [kind, , signal] = module
  return [kind!, figure('datacollector.flowExpirationTime', 'expirationTime'), signal!]
}
