/*
 * Decides which measurements stand for a device in a list, by its product type. Small constants
 * describe single figures or pairs, `figures` assigns them to the types, and `deviceFigures` looks
 * a type up. A type without an entry gets an empty list, so callers need no check for undefined.
 */
import { DeviceType } from '@/core/enums'
import type { DeviceRecord } from '@/core/records/device'

export interface DeviceFigure {
  /** Translation key, or a word that all languages share. */
  label: string
  /**
   * Tied to the record's keys, so a misspelt field doesn't compile.
   */
  field: keyof DeviceRecord
  /** "energy" is named as the language does. */
  unit: string
  hasSignal?: boolean
}

/**
 * A dot marks a translation key: 'common.business.timePower' becomes
 * 'solvane.app.common.business.timePower', while 'SOC' stays as it is. A shared word that contains
 * a dot would be taken for a key.
 */
const figure = (label: string, field: DeviceFigure['field'], unit = ''): DeviceFigure => ({
  label: label.includes('.') ? `solvane.app.${label}` : label,
  field,
  unit,
})
/**
 * Used in several lists as the same object, so a change made to it at run time would show up in
 * all of them.
 */
const power = figure('common.business.timePower', 'realTimePower', 'kW')
const loads = figure('datacollector.NumberofLoads', 'cmLoadedNumber')

const inverter = [power, figure('common.business.todayElectricity', 'electricToday', 'energy')]
const communicationModule = [
  { ...figure('common.business.indexCommunicationStatus3', 'signalStrength', '%'), hasSignal: true },
  loads,
]
/**
 * Differs from `inverter` in its second figure: the day's charge in place of the day's
 * electricity.
 */
const converter = [power, figure('common.business.dailyCharge', 'chargeToday', 'energy')]

/**
 * The keys are plain strings, so the compiler doesn't report a device type that is left out.
 */
const figures: Record<string, DeviceFigure[]> = {
  [DeviceType.INVERTER]: inverter,
  [DeviceType.HYBRID_INVERTER]: inverter,
  [DeviceType.CENTRALIZED_INVERTER]: inverter,
  [DeviceType.SING_PHASE_SERIES_INVERTER]: inverter,
  [DeviceType.FOURTH_GENERATION]: communicationModule,
  [DeviceType.WIFI]: communicationModule,
  [DeviceType.GPS]: communicationModule,
  [DeviceType.BATTERY]: [power, figure('SOC', 'battSoc', '%')],
  [DeviceType.WEATHER_INSTRUMENT]: [
    figure('common.business.totalIrradiance', 'arrPlaneIrradiance', 'W/㎡'),
    figure('common.business.ambientTemperature', 'envAirTemp', '℃'),
  ],
  [DeviceType.DTU]: [loads, figure('common.business.indexDTUstatus1', 'onlineNumber')],
  [DeviceType.AMMETER]: [
    figure('common.business.dayPositiveActivePower', 'todayPosTotalActiveErg', 'energy'),
    figure('common.business.dayInverseActivePower', 'todayCurrReverseTotalActiveErg', 'energy'),
  ],
  [DeviceType.PACKAGED_SUBSTATION]: [
    figure('common.business.lowVoltageActivePower', 'lowTensionActivePower', 'kW'),
    figure('common.business.highVoltageAphaseProtectionCurrent', 'highVoltageAphaseProtectionCurrent', 'A'),
  ],
  [DeviceType.CHARGINGPILE]: [power, figure('common.business.realtimeCurrent', 'realTimeCurrent', 'A')],
  [DeviceType.EMS_PCS_209]: converter,
  [DeviceType.EMS_PCS_302]: converter,
}

/** The two measurements that tell most about a device of this type. */
export const deviceFigures = (productTypeCode: string): readonly DeviceFigure[] =>
  figures[productTypeCode] ?? []
