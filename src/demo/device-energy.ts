import { sum } from 'es-toolkit'
import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartQuery, ChartValues, DeviceEnergyBarRecord } from '@/core/records/chart'
import type { DeviceEnergyListRecord } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { periodOf, recordingOf, upToNow } from './clock'
import * as hybridInverters from './data/device-curves/hybrid-inverters'
import { daysOfMonth } from './data/device-curves/months'
import * as stringInverters from './data/device-curves/string-inverters'
import type { DemoDevice } from './data/devices/devices'
import { batteryEnergy } from './data/inverters/battery'
import { deviceOf, isInverter } from './device-records'

type EnergyQuery = ChartQuery & { sn: string }

const cents = (value: number) => Math.round(value * 100) / 100
const total = (values: ChartValues) => cents(sum(values.map(Number)))
const isHybrid = ({ productTypeCode }: DemoDevice) => productTypeCode === DeviceType.HYBRID_INVERTER

/** Whole years by month. The recorded inverters are of other sizes. */
const yearsOf = (device: DemoDevice): number[][] =>
  (isHybrid(device) ? hybridInverters : stringInverters).years.map(({ months, ratedPower }) =>
    months.map((kwh) => (kwh * (device.ratedPower ?? 0)) / ratedPower),
  )

/** Today's is the figure that the device shows elsewhere. */
function energyByDay(device: DemoDevice, month: string, now: Date): ChartValues {
  const period = periodOf(ChartDateType.MONTH, month, now)!
  const shares = daysOfMonth[period.labels.length] ?? []
  const year = recordingOf(yearsOf(device), periodOf(ChartDateType.YEAR, month.slice(0, 4), now)!)
  const kwh = (year[Number(month.slice(5, 7)) - 1] ?? 0) / sum(shares)
  const values = shares.map((share) => cents(share * kwh))
  if (period.back === 0) values[now.getDate() - 1] = device.electricToday ?? 0
  return upToNow(values, period)
}

export const energyOfDay = (device: DemoDevice, date: string, now: Date): number =>
  energyByDay(device, date.slice(0, 7), now)[Number(date.slice(8, 10)) - 1] ?? 0

function energyByMonth(device: DemoDevice, year: string, now: Date): ChartValues {
  const { labels, reached } = periodOf(ChartDateType.YEAR, year, now)!
  return labels.map((month, index) => (index < reached ? total(energyByDay(device, month, now)) : null))
}

/** The platform has known the inverters for two years. */
const energyByYear = (device: DemoDevice, labels: string[], now: Date): ChartValues =>
  labels.map((year, index) => (index < labels.length - 2 ? null : total(energyByMonth(device, year, now))))

/** The hybrid inverters' own count is younger than their charts; a lifetime is never less than those can show. */
export function lifetimeEnergy(device: DemoDevice): number {
  const { electricTotal = 0, electricToday = 0 } = device
  return Math.max(electricTotal, cents(sum(yearsOf(device).slice(0, 2).flat()) + electricToday))
}

/** Undefined for a day, which has a curve, and for what is no inverter. */
function energyBars({ sn, type, dateStr }: EnergyQuery, now: Date): DeviceEnergyBarRecord | undefined {
  const device = deviceOf(sn)
  const period = periodOf(type, dateStr, now)
  if (!device || !isInverter(device) || !period || type === ChartDateType.DAY) return undefined

  const timeList = period.labels
  if (period.back < 0) {
    const none = { kwh: null, fullHour: null, chargeKwh: null, dischargeKwh: null }
    return { ...none, timeList, kwhList: null, chargeKwhList: null, dischargeKwhList: null }
  }
  const kwhList = {
    [ChartDateType.MONTH]: () => energyByDay(device, dateStr, now),
    [ChartDateType.YEAR]: () => energyByMonth(device, dateStr, now),
    [ChartDateType.TOTAL]: () => energyByYear(device, timeList, now),
  }[type]()
  const isLifetime = type === ChartDateType.TOTAL
  const kwh = isLifetime ? lifetimeEnergy(device) : total(kwhList)
  const battery = isLifetime && isHybrid(device) ? batteryEnergy : { charged: 0, discharged: 0 }
  const idle = kwhList.map((value) => value && 0)
  return {
    kwh,
    fullHour: cents(kwh / (device.ratedPower || 1)),
    chargeKwh: battery.charged,
    dischargeKwh: battery.discharged,
    timeList,
    kwhList,
    chargeKwhList: idle,
    dischargeKwhList: [...idle],
  }
}

export const getDeviceLineChart = (body: EnergyQuery, { now }: DemoMoment) =>
  energyBars(body, now) ?? noAnswer(now)

/** The bars as a list, without what is yet to come. */
export function getDeviceEnergyList(body: EnergyQuery, { now }: DemoMoment) {
  const bars = energyBars(body, now)
  if (!bars) return noAnswer(now)
  const list: DeviceEnergyListRecord = {
    timeKwhList: (bars.timeList ?? [])
      .map((timeI18n, index) => ({ timeI18n, kwh: bars.kwhList?.[index] ?? null }))
      .filter(({ kwh }) => kwh !== null),
    sumKwh: bars.kwh === null ? null : Number(bars.kwh),
  }
  return list
}
