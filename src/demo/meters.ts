import { ChartDateType, DeviceType } from '@/core/enums'
import type { DemoAnswer, DemoMoment } from '@/core/http/endpoint'
import type { ParamCurveRecord } from '@/core/records/chart'
import type { MeterKwhDetail, RealTimeDataRow } from '@/core/records/device-values'
import { noAnswer } from './answers'
import { periodOf, upToNow } from './clock'
import { deviceOf } from './device-records'
import { labelsOf } from './labels'

interface OfMeter {
  sn: string
}

const meterOf = (sn: string) => {
  const device = deviceOf(sn)
  return device?.productTypeCode === DeviceType.AMMETER ? device : undefined
}

const NOTHING_COUNTED = '0.0000'

/** The meter was connected but has counted nothing yet. */
export function getMeterKwhDetailBySn({ sn }: OfMeter, { now }: DemoMoment) {
  const meter = meterOf(sn)
  if (!meter) return noAnswer(now)
  const detail: MeterKwhDetail = {
    sn,
    status: meter.deviceStatus,
    forwardActiveEnergy: String(meter.currPosTotalActiveErg),
    todayForwardKwh: '--',
    monthForwardKwh: NOTHING_COUNTED,
    yearForwardKwh: NOTHING_COUNTED,
    totalForwardKwh: NOTHING_COUNTED,
    reverseActiveEnergy: String(meter.currReverseTotalActiveErg),
    todayReverseKwh: '--',
    monthReverseKwh: NOTHING_COUNTED,
    yearReverseKwh: NOTHING_COUNTED,
    totalReverseKwh: NOTHING_COUNTED,
  }
  return detail
}

export const realTimeData = (): RealTimeDataRow[] => []

const [firstReport, lastReport] = ['13:10', '17:05']

/** The register stands still, every day alike. */
export async function getMeterDayCurveBySn(
  { sn, dateStr }: OfMeter & { dateStr: string },
  { lang, now }: DemoMoment,
) {
  const period = periodOf(ChartDateType.DAY, dateStr, now, 5)
  if (!meterOf(sn) || !period) return noAnswer(now)
  if (period.back < 0) return null
  const labels = await labelsOf('meters', lang)
  const readings = period.labels.map((time) => (time >= firstReport && time <= lastReport ? 0 : null))
  const curve: ParamCurveRecord = {
    sn,
    paramListBO: {
      timeList: period.labels,
      paramListValue: ['forward', 'reverse'].map((direction) => ({
        paramName: labels[direction] ?? '',
        paramValue: upToNow(readings, period),
        paramUnit: 'kWh',
      })),
    },
    forwardActiveEnergy: NOTHING_COUNTED,
    reverseActiveEnergy: NOTHING_COUNTED,
  }
  return curve
}

/** Without a count there are no bars. */
export const getMeterLineChart: DemoAnswer<unknown, null> = () => null
