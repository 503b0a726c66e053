import type { RealTimeParam } from '@/core/records/device-values'
import type { NamedValue } from '@/features/device-kit/named-value'
import { measuredText } from '@/features/device-kit/power-text'

interface BatteryPlaces {
  state: string
  stateOfCharge: string
  health: string
  /** The first that isn't nothing: some have one for each direction. */
  power: readonly string[]
  /** What the page lists, in the order of the answer. */
  listed: readonly string[]
}

/** The battery of a hybrid inverter and that of a converter name the same things differently. */
const places: Record<'hybrid' | 'converter', BatteryPlaces> = {
  hybrid: {
    state: 'battStatus',
    stateOfCharge: 'battSoc',
    health: 'battSoh',
    power: ['battChargingPower', 'battDischargePower'],
    listed: [
      'ergManagementMode',
      'battVol',
      'battCurr',
      'battChargingPower',
      'battDischargePower',
      'battTemp',
      'ratedPower',
      'maximumChargingCurr',
      'maximumDischargeCurr',
      'dailybattDischargeQuantity',
      'totalbattDischargeCapacity',
      'dailybattChargeCapacity',
      'totalbattChargeCapacity',
    ],
  },
  converter: {
    state: 'bmsWorkState',
    stateOfCharge: 'batterySystemSOC',
    health: 'batterySystemSOH',
    power: ['batteryPower'],
    listed: [
      'batteryVoltage',
      'batteryCurrent',
      'batteryPower',
      'batterySystemSOC',
      'batterySystemSOH',
      'systemMaxChargeCurrent',
      'systemMaxDischargeCurrent',
      'systemMaxChargePower',
      'systemMaxDischargePower',
    ],
  },
}

export interface BatteryValues {
  state: string
  manufacturer: string
  stateOfCharge: string
  health: string
  power?: RealTimeParam
  values: NamedValue[]
}

export function batteryValues(list: readonly RealTimeParam[], host: 'hybrid' | 'converter'): BatteryValues {
  const { state, stateOfCharge, health, power, listed } = places[host]
  const find = (key: string) => list.find(({ paramKey }) => paramKey === key)
  const valueOf = (key: string) => find(key)?.paramValue ?? ''
  return {
    state: valueOf(state),
    manufacturer: valueOf('battAccessSel'),
    stateOfCharge: valueOf(stateOfCharge),
    health: valueOf(health),
    power: power.map(find).find((row) => Number(row?.paramValue)) ?? find(power[0]!),
    values: list
      .filter(({ paramKey }) => paramKey && listed.includes(paramKey))
      .map(({ paramName, paramValue, paramUnit }) => ({
        name: paramName,
        value: measuredText(paramValue, paramUnit),
      })),
  }
}
