import { sum } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { DemoDevice } from './data/devices/devices'
import * as groups from './data/module-params/groups'
import * as versions from './data/versions/versions'
import { labelsOf } from './labels'
import { gprsInfo, wifiData } from './modules'
import type { DeviceParams } from './param-groups'
import { invertersOf } from './plant-records'
import { getEnergyFlowChart, getPlantPowerPercentage, plantStatistics } from './plants'

const allLabels = async (lang: string) => ({
  ...(await labelsOf('versions', lang)),
  ...(await labelsOf('module-params', lang)),
})

export async function mobileModuleParams(module: DemoDevice, { lang }: DemoMoment): Promise<DeviceParams> {
  const info = gprsInfo(module)
  return {
    groups: groups.mobileModule,
    labels: await allLabels(lang),
    reported: {
      ...Object.fromEntries(versions.module),
      ...info,
      signalStrength: `${info.signalStrength}%`,
    },
  }
}

export const wifiModuleParams = async (module: DemoDevice, { lang }: DemoMoment): Promise<DeviceParams> => ({
  groups: groups.wifiModule,
  labels: await allLabels(lang),
  reported: { ...Object.fromEntries(versions.module), ...wifiData(module) },
})

const REGULATED_TO = 1.1

const figure = (value: number | null | undefined, unit: string) => `${(value ?? 0).toFixed(2)}${unit}`

/** A logger watches all inverters of its plant and the meter at its grid connection. */
export async function dataLoggerParams(
  { sn, powerPlantId: plantId }: DemoDevice,
  moment: DemoMoment,
): Promise<DeviceParams> {
  const power = getEnergyFlowChart({ plantId }, moment)
  const energy = await getPlantPowerPercentage({ plantId, type: ChartDateType.TOTAL }, moment)
  if ('code' in power || 'code' in energy) throw new Error(`${sn} belongs to no plant of the demo world.`)
  const inverters = invertersOf(plantId)
  const ratedPower = sum(inverters.map((inverter) => inverter.ratedPower ?? 0))
  return {
    groups: groups.dataLogger,
    labels: await allLabels(moment.lang),
    reported: {
      ...Object.fromEntries(versions.dataLogger),
      feedInPower: figure(power.gridFinalAp, 'kW'),
      loadPower: figure(power.loadConsume, 'kW'),
      feedInEnergy: figure(energy.toGrid, 'kWh'),
      gridEnergy: figure(energy.fromGrid, 'kWh'),
      loadEnergy: figure(energy.powerConsumption, 'kWh'),
      onlineCount: String(inverters.length),
      onGridCount: String(inverters.length),
      acPower: figure(power.realTimePower, 'kW'),
      todayYield: figure(plantStatistics(plantId)?.todayKwh, 'kWh'),
      totalYield: figure(energy.powerGeneration, 'kWh'),
      activeRegulation: figure(ratedPower * REGULATED_TO, 'kW'),
      ratedPower: `${ratedPower}kW`,
    },
  }
}
