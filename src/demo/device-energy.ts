/*
 * Turns the energy chart of a single inverter into two answers: parallel lists for a bar chart,
 * and rows of label and kWh. Both go through energyBars, which narrows the plant's energy to the
 * inverter's own branch, and both fall back to noAnswer when it yields nothing.
 */
import { ChartDateType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { ChartQuery, DeviceEnergyBarRecord } from '@/core/records/chart'
import type { DeviceEnergyListRecord } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { deviceOf, deviceSource, isInverter } from './device-records'
import { cents, type Flows } from './energy'
import { energyChart } from './energy-chart'

type EnergyQuery = ChartQuery & { sn: string }

/** Undefined for a day, which has a curve, and for what is no inverter. */
function energyBars({ sn, type, dateStr }: EnergyQuery, now: Date): DeviceEnergyBarRecord | undefined {
  const device = deviceOf(sn)
  if (!device || !isInverter(device) || type === ChartDateType.DAY) return undefined
  const chart = energyChart([deviceSource(device)], type, dateStr, now)
  if (!chart) return undefined
  const { period, total, values } = chart
  // Without a total the whole list is null; with one, only the periods without a value are null,
  // so positions keep matching timeList.
  const list = (flow: keyof Flows) => total && values.map((flows) => flows && flows[flow])
  return {
    kwh: total && total.generation,
    fullHour: total && cents(total.generation / (device.userKwp || 1)),
    chargeKwh: total && total.charge,
    dischargeKwh: total && total.discharge,
    timeList: period.labels,
    kwhList: list('generation'),
    chargeKwhList: list('charge'),
    dischargeKwhList: list('discharge'),
  }
}

export const getDeviceLineChart = (body: EnergyQuery, { now }: DemoMoment) =>
  energyBars(body, now) ?? noAnswer(now)

/** The bars as a list, without what is yet to come. */
export function getDeviceEnergyList(body: EnergyQuery, { now }: DemoMoment) {
  const bars = energyBars(body, now)
  if (!bars) return noAnswer(now)
  // Labels and values are paired by index before the filter, which keeps them aligned. A value of
  // 0 stays in: 3, 0, null becomes two rows.
  const list: DeviceEnergyListRecord = {
    timeKwhList: (bars.timeList ?? [])
      .map((timeI18n, index) => ({ timeI18n, kwh: bars.kwhList?.[index] ?? null }))
      .filter(({ kwh }) => kwh !== null),
    sumKwh: bars.kwh === null ? null : Number(bars.kwh),
  }
  return list
}
