/*
 * Answers a request for the curves of one device on one day. The asked parameters are first
 * resolved to curves with a name and unit, then the device is measured slot by slot and each curve
 * picks its key from those readings. Inverters also get the day's energy totals; for other devices
 * these read "--".
 */
import dayjs from 'dayjs'
import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ParamCurveRecord } from '@/core/records/chart'
import { noAnswer } from './answers'
import { periodOf, upToNow } from './clock'
import { deviceParamTree } from './curve-trees'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf, deviceSource, isInverter } from './device-records'
import { cents } from './energy'
import { energyChart } from './energy-chart'
import { labelsOf } from './labels'
import { measuring, type Readings } from './readings'
import { SLOTS } from './sun'
import { weatherAt } from './weather-instruments'

/**
 * The key finds the reading and is taken off again before the curve goes into the answer.
 */
interface Curve {
  key: string
  paramName: string
  paramUnit: string
}

/** Curves beside those that the user can choose, by the parameter that asks for them. */
const others: Record<string, [key: string, label: string, unit: string][]> = {
  pvGeneratepower: [
    ['ACActivePower', 'photovoltaicPower', 'kW'],
    ['battPower', 'batteryPower', 'kW'],
  ],
  arrPlaneIrradiance: [['arrPlaneIrradiance', 'irradiance', 'W/㎡']],
}

async function curvesOf({ productTypeCode }: DemoDevice, asked: string[], moment: DemoMoment) {
  const labels = await labelsOf('device-curves', moment.lang)
  const tree = await deviceParamTree({ productTypeCode }, moment)
  const offered = tree.flatMap(({ childDeviceParamList }) => childDeviceParamList ?? [])
  // One asked parameter can give none, one or several curves: pvGeneratepower becomes two unless
  // the tree offers it, and an unknown one vanishes without an error.
  return asked.flatMap((key): Curve[] => {
    const chosen = offered.find(({ dataModelParamKey }) => dataModelParamKey === key)
    if (chosen) return [{ key, paramName: chosen.groupName, paramUnit: chosen.paramUnit ?? '' }]
    return (others[key] ?? []).map(([own, label, paramUnit]) => ({
      key: own,
      paramName: labels[label] ?? '',
      paramUnit,
    }))
  })
}

/**
 * Gives a function from slot to readings, or undefined for a device that measures nothing here.
 */
function measurementsOf(device: DemoDevice, date: string): ((slot: number) => Readings) | undefined {
  if (isInverter(device)) return measuring(device, date)
  if (device.productTypeCode === DeviceType.WEATHER_INSTRUMENT) return (slot) => weatherAt(date, slot)
  return undefined
}

export async function getDeviceParamCurve(
  { sn, dateStr, dataModelParamKeyList }: { sn: string; dateStr: string; dataModelParamKeyList: string[] },
  moment: DemoMoment,
) {
  const { now } = moment
  const period = periodOf(ChartDateType.DAY, dateStr, now)
  const device = deviceOf(sn)
  const date = dayjs(dateStr).format('YYYY-MM-DD')
  const measure = device && measurementsOf(device, date)
  const curves = device ? await curvesOf(device, dataModelParamKeyList, moment) : []
  // An unknown device ends here too, as it has neither a measure nor curves.
  if (!period || !measure || !curves.length) return noAnswer(now)

  // Both dates are YYYY-MM-DD, so comparing them as text follows the calendar. A day before the
  // device was created has no readings, and no day has more than SLOTS.
  const reached = date < device.createdTime.slice(0, 10) ? 0 : Math.min(period.reached, SLOTS)
  const readings = Array.from({ length: reached }, (_, slot) => measure(slot))
  const energy =
    isInverter(device) && energyChart([deviceSource(device)], ChartDateType.DAY, date, now)?.total
  // Looks at whether there are totals at all, so a real 0 is still shown as a number.
  const text = (value: number) => (energy ? String(cents(value)) : '--')
  const { charge, discharge, generation } = energy || { charge: 0, discharge: 0, generation: 0 }
  // Full hours are the day's energy by installed power: 24 kWh from 8 kWp make 3. A missing or
  // zero power counts as 1 to avoid dividing by 0. A reading without the key becomes null, which
  // keeps the other values in their slots.
  const record: ParamCurveRecord = {
    sn,
    paramListBO: {
      timeList: period.labels,
      paramListValue: curves.map(({ key, ...series }) => ({
        ...series,
        paramValue: upToNow(
          readings.map((reading) => reading[key] ?? null),
          period,
        ),
      })),
    },
    dailyPowerGen: text(generation),
    fullHourDay: text(generation / (device.userKwp || 1)),
    dailybattChargeCapacity: text(charge),
    dailybattDischargeQuantity: text(discharge),
  }
  return record
}
