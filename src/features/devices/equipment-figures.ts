import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { DeviceRecord } from '@/core/records/device'
import { DeviceType } from '@/core/enums'
import { unitText } from '@/core/units'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'
import { signalImage } from '@/features/device-kit/signal-image'

interface EquipmentFigure {
  /** Translation key, or a word that all languages share. */
  label: string
  field: keyof DeviceRecord
  /** "kWh" is named as the language does. */
  unit: string
}

const figure = (label: string, field: EquipmentFigure['field'], unit = ''): EquipmentFigure => ({
  label: label.includes('.') ? `solvane.app.${label}` : label,
  field,
  unit,
})
const business = (label: string, ...rest: [field: EquipmentFigure['field'], unit?: string]) =>
  figure(`common.business.${label}`, ...rest)

const power = business('timePower', 'realTimePower', 'kW')
const today = business('todayElectricity', 'electricToday', 'kWh')
const current = business('highVoltageAphaseProtectionCurrent', 'highVoltageAphaseProtectionCurrent', 'A')
const substationPower = business('lowVoltageActivePower', 'lowTensionActivePower', 'kW')
const online = business('indexDTUstatus1', 'onlineNumber')
const loads = figure('datacollector.NumberofLoads', 'cmLoadedNumber')
const signal = business('indexCommunicationStatus3', 'signalStrength', '%')
const moduleKind = business('indexCommunicationStatus1', 'productCodeName')
const inverter = [today, power, business('engineHours', 'fullHour', 'h')]

/** Three on a card of the China site. */
const figures: Partial<Record<DeviceKind, EquipmentFigure[]>> = {
  inverter,
  hybrid: inverter,
  converter: [
    power,
    business('dailyCharge', 'chargeToday', 'kWh'),
    figure('component.deviceBrokenline.discharge', 'dischargeToday', 'kWh'),
  ],
  logger: [
    online,
    business('indexDTUstatus2', 'offlineNumber'),
    business('indexDTUstatus3', 'gridConnected'),
  ],
  module: [moduleKind, loads, signal],
  charger: [
    power,
    business('realtimeCurrent', 'realTimeCurrent', 'A'),
    figure('index.chargingPileModule.realtimeVoltage', 'realTimeVoltage', 'V'),
  ],
  meter: [
    business('dayPositiveActivePower', 'todayPosTotalActiveErg', 'kWh'),
    business('dayInverseActivePower', 'todayCurrReverseTotalActiveErg', 'kWh'),
    business('activePowerUnit', 'totalActivePower', 'kW'),
  ],
  weather: [
    business('totalIrradiance', 'arrPlaneIrradiance', 'W/m²'),
    business('ambientTemperature', 'envAirTemp', '℃'),
    business('ambientHumidity', 'relativeHumidity', '%RH'),
  ],
  substation: [
    substationPower,
    business('phaseAWindingTemperature', 'aPhaseWindingTemperature', '℃'),
    current,
  ],
}

/** Two on a card of the International site: the first ones, where nothing else stands here. */
const intlFigures: typeof figures = {
  inverter: [power, today],
  hybrid: [power, today],
  logger: [loads, online],
  module: [signal, loads],
  substation: [substationPower, current],
  battery: [power, figure('SOC', 'battSoc', '%')],
}

function figuresFor(type: string): readonly EquipmentFigure[] {
  const kind = kindOf(type)
  if (!kind) return []
  if (isInternationalSite()) return intlFigures[kind] ?? figures[kind]?.slice(0, 2) ?? []
  // What matters of a 4G module is how long its data plan lasts.
  if (type === DeviceType.FOURTH_GENERATION)
    return [moduleKind, figure('datacollector.flowExpirationTime', 'expirationTime'), signal]
  return figures[kind] ?? []
}

const shown = (value: unknown) => (value === '' || value == null ? '--' : String(value))

/** The measurements that tell most about a device, for its card in a list. */
export const equipmentFigures = (device: DeviceRecord) =>
  figuresFor(device.productTypeCode).map(({ label, field, unit }) => ({
    label: label.includes('.') ? t(label) : label,
    value: shown(device[field]),
    unit: unitText(unit),
    picture:
      field === 'signalStrength' ? signalImage(device.signalStrength, device.productTypeCode) : undefined,
  }))
