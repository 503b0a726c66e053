import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { MeteorographDataRecord } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { deviceOf } from './device-records'

/** The instrument is online but has measured nothing yet. */
export function meteorographData({ sn }: { sn: string }, { now }: DemoMoment) {
  const instrument = deviceOf(sn)
  if (instrument?.productTypeCode !== DeviceType.WEATHER_INSTRUMENT) return noAnswer(now)
  const values: MeteorographDataRecord = {
    modelPlaneTemp: '--',
    meteorograph_status: instrument.deviceStatus,
    relativeHumidity: '--',
    arrPlaneIrradiance: '--',
    windDirection: '--',
    windSpeed: '--',
    reportDateTime: null,
    envAirTemp: '--',
    reportTime: null,
  }
  return values
}
