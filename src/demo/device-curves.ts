import { sum } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartValues, ParamCurveRecord } from '@/core/records/chart'
import { noAnswer } from './answers'
import { periodOf, recordingOf, upToNow, type Period } from './clock'
import * as batteries from './data/device-curves/batteries'
import * as hybridInverters from './data/device-curves/hybrid-inverters'
import { silentDay, type RecordedDay } from './data/device-curves/recordings'
import * as stringInverters from './data/device-curves/string-inverters'
import { energyOfDay } from './device-energy'
import { deviceOf, isInverter } from './device-records'
import { labelsOf } from './labels'

interface Curve {
  days: RecordedDay[]
  series: [label: string, unit: string][]
  /** The first series is what the device generates. */
  generates?: boolean
}

/** By the first of the asked parameters. */
const curves: Partial<Record<string, Curve>> = {
  ACActivePower: { days: stringInverters.days, series: [['acActivePower', 'kW']], generates: true },
  pvGeneratepower: {
    days: hybridInverters.days,
    series: [
      ['photovoltaicPower', 'kW'],
      ['batteryPower', 'kW'],
    ],
    generates: true,
  },
  battSoc: { days: batteries.days, series: [['batterySoc', '%']] },
  arrPlaneIrradiance: { days: [silentDay], series: [['irradiance', 'W/㎡']] },
}

const cents = (value: number) => Math.round(value * 100) / 100

/** An inverter gives no more than its rated power: a better day flattens the curve. */
function curveOfEnergy(kwh: number, values: number[], ratedPower: number): number[] {
  let power = values
  for (let round = 0; round < 40; round++) {
    const scale = (kwh * 6) / sum(power)
    power = power.map((value) => Math.min(value * scale, ratedPower))
  }
  return power
}

/** The day of a recorded inverter as that of another one, which generated this much. */
function scaled(day: RecordedDay, kwh: number, ratedPower: number): RecordedDay {
  const [generation, ...others] = day.series
  if (!generation) return day
  const scale = (kwh * 6) / sum(generation.values)
  const [charged, discharged] = day.battery ?? [0, 0]
  return {
    reported: day.reported,
    series: [
      { ...generation, values: curveOfEnergy(kwh, generation.values, ratedPower) },
      ...others.map(({ first, values }) => ({ first, values: values.map((value) => value * scale) })),
    ],
    battery: [charged * scale, discharged * scale],
  }
}

function valuesOf({ reported, series }: RecordedDay, index: number, period: Period): ChartValues {
  const { first = 0, values = [] } = series[index] ?? {}
  const all = period.labels.map((_, label) =>
    reported.some(([from, to]) => label >= from && label < to) ? cents(values[label - first] ?? 0) : null,
  )
  return upToNow(all, period)
}

export async function getDeviceParamCurve(
  {
    sn,
    dateStr,
    dataModelParamKeyList: [key = ''],
  }: { sn: string; dateStr: string; dataModelParamKeyList: string[] },
  { lang, now }: DemoMoment,
) {
  const curve = curves[key]
  const period = periodOf(ChartDateType.DAY, dateStr, now)
  const device = deviceOf(sn)
  if (!curve || !period || !device || (curve.generates && !isInverter(device))) return noAnswer(now)

  const recorded = period.back < 0 ? silentDay : recordingOf(curve.days, period)
  const { ratedPower = 0, fullHour } = device
  const kwh = curve.generates && period.back >= 0 ? energyOfDay(device, dateStr, now) : undefined
  const hours = period.back === 0 ? fullHour : cents((kwh ?? 0) / ratedPower)
  const day = kwh === undefined ? recorded : scaled(recorded, kwh, ratedPower)
  const labels = await labelsOf('device-curves', lang)
  const record: ParamCurveRecord = {
    sn,
    paramListBO: {
      timeList: period.labels,
      paramListValue: curve.series.map(([label, paramUnit], index) => ({
        paramName: labels[label] ?? '',
        paramValue: valuesOf(day, index, period),
        paramUnit,
      })),
    },
    dailyPowerGen: kwh === undefined ? '--' : String(kwh),
    fullHourDay: kwh === undefined ? '--' : String(hours),
    dailybattChargeCapacity: day.battery?.[0].toFixed(2) ?? '--',
    dailybattDischargeQuantity: day.battery?.[1].toFixed(2) ?? '--',
  }
  return record
}
