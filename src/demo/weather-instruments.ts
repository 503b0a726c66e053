/*
 * Derives the values of a weather instrument from the same sky that drives the solar power, so
 * that bright slots come with high irradiance and warm panels. `weatherAt` gives numbers for a
 * date and slot; `meteorographData` turns those of the present into the texts of a record.
 */
import { round } from 'es-toolkit'
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { MeteorographDataRecord } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { formatCurrentTime, presentOf } from './clock'
import { deviceOf } from './device-records'
import { clearnessOf, daylightOf, temperatureAt, wandering } from './sun'

/** W/m² under which a kWp gives a kW. */
const IRRADIANCE = 1350

export function weatherAt(date: string, slot: number) {
  // A power of 0.6 kW per kWp gives 810 W/m², which then warms the panel by 22.7 degrees and takes
  // 16.2 points off the humidity.
  const irradiance = Math.round(IRRADIANCE * (daylightOf(date).power[slot] ?? 0))
  const air = temperatureAt(date, slot)
  return {
    arrPlaneIrradiance: irradiance,
    envAirTemp: round(air, 1),
    modelPlaneTemp: round(air + irradiance * 0.028, 1),
    relativeHumidity: round(88 - 35 * clearnessOf(date) - irradiance * 0.02, 1),
    windSpeed: round(0.6 + 4 * wandering(date, slot, 7), 1),
    windDirection: Math.round(360 * wandering(date, slot, 8)),
  }
}

export function meteorographData({ sn }: { sn: string }, { now }: DemoMoment) {
  const instrument = deviceOf(sn)
  // The optional chaining sends an unknown serial number the same way as a device of another kind.
  if (instrument?.productTypeCode !== DeviceType.WEATHER_INSTRUMENT) return noAnswer(now)
  const { date, slot } = presentOf(now)
  const weather = weatherAt(date, slot)
  const values: MeteorographDataRecord = {
    modelPlaneTemp: String(weather.modelPlaneTemp),
    meteorograph_status: instrument.deviceStatus,
    relativeHumidity: String(weather.relativeHumidity),
    arrPlaneIrradiance: String(weather.arrPlaneIrradiance),
    windDirection: String(weather.windDirection),
    windSpeed: String(weather.windSpeed),
    reportDateTime: formatCurrentTime(now),
    envAirTemp: String(weather.envAirTemp),
    reportTime: formatCurrentTime(now),
  }
  return values
}
