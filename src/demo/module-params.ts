/*
 * Gathers what the parameter pages show for mobile modules, Wi-Fi modules and data loggers: the
 * table of groups, the texts in the asked language and the values that the device reports. The
 * table in params.ts picks one of the three builders by product type, and joinGroups merges the
 * result. A row without a value of its own is looked up in `reported` by its label, so the keys
 * there must match the row labels; a row without a match shows "--".
 */
import { sum } from 'es-toolkit'
import type { DemoMoment } from '@/core/http/endpoint'
import type { DemoDevice } from './data/devices/devices'
import * as groups from './data/module-params/groups'
import { plantOf } from './data/plants/plants'
import { figuresOf } from './energy-chart'
import { labelsOf } from './labels'
import { gprsInfo, wifiData } from './modules'
import { figure, type DeviceParams } from './param-groups'
import { invertersOf, plantSource } from './plant-records'
import { versionsOf } from './versions'

/**
 * A key found in both sets takes its module-params text, because that set is spread last.
 */
const allLabels = async (lang: string) => ({
  ...(await labelsOf('versions', lang)),
  ...(await labelsOf('module-params', lang)),
})

export async function mobileModuleParams(module: DemoDevice, { lang }: DemoMoment): Promise<DeviceParams> {
  const info = gprsInfo(module)
  // The signalStrength with its percent sign must come after the spread of info, which holds the
  // bare number: "56" becomes "56%".
  return {
    groups: groups.mobileModule,
    labels: await allLabels(lang),
    reported: {
      ...Object.fromEntries(versionsOf(module)),
      ...info,
      signalStrength: `${info.signalStrength}%`,
    },
  }
}

export const wifiModuleParams = async (module: DemoDevice, { lang }: DemoMoment): Promise<DeviceParams> => ({
  groups: groups.wifiModule,
  labels: await allLabels(lang),
  reported: { ...Object.fromEntries(versionsOf(module)), ...wifiData(module) },
})

const REGULATED_TO = 1.1

/** A logger watches all inverters of its plant and the meter at its grid connection. */
export async function dataLoggerParams(logger: DemoDevice, { lang, now }: DemoMoment): Promise<DeviceParams> {
  // The logger must belong to a known plant, since plantSource takes the plant apart at once.
  const plant = plantOf(logger.powerPlantId)!
  const { power, today, total } = figuresOf([plantSource(plant)], now)
  const inverters = invertersOf(plant.id)
  // An inverter without a rated power counts as 0. Inverters of 10 and 20 give "30kW", and
  // activeRegulation is then 30 * 1.1, shown as "33.00kW".
  const ratedPower = sum(inverters.map((inverter) => inverter.ratedPower ?? 0))
  return {
    groups: groups.dataLogger,
    labels: await allLabels(lang),
    reported: {
      ...Object.fromEntries(versionsOf(logger)),
      feedInPower: figure(power.feedIn, 'kW'),
      gridPower: figure(power.purchase, 'kW'),
      loadPower: figure(power.load, 'kW'),
      feedInEnergy: figure(total.feedIn, 'kWh'),
      gridEnergy: figure(total.purchase, 'kWh'),
      loadEnergy: figure(total.load, 'kWh'),
      onlineCount: String(inverters.length),
      onGridCount: String(inverters.length),
      acPower: figure(power.generation, 'kW'),
      todayYield: figure(today.generation, 'kWh'),
      totalYield: figure(total.generation, 'kWh'),
      activeRegulation: figure(ratedPower * REGULATED_TO, 'kW'),
      ratedPower: `${ratedPower}kW`,
    },
  }
}
