/*
 * Turns a chart reply into the lines of text above the chart: title, figure and unit. The rank of
 * the chart and the type of the device decide which lines there are, and the period picks the
 * title of each. Meters and weather are settled first with lines of their own; the other ranks
 * collect theirs in a fixed order of energy, earnings, hours, charge and discharge. Each figure is
 * looked up under several field names, because replies differ in them.
 */
import { meterTitles } from '@/components/charts/energy-charts'
import { ChartDateType, ChartRank, DeviceType } from '@/core/enums'
import { inChinese } from '@/core/locale/locale-store'
import { unitConverter, unitOfMoney, unitText, type Measured } from '@/core/units'

/**
 * A Record over the enum, so a new period doesn't compile until each title has a text for it.
 */
type ByPeriod = Record<ChartDateType, string>

const byPeriod = (day: string, month: string, year: string, total: string): ByPeriod => ({
  [ChartDateType.DAY]: day,
  [ChartDateType.MONTH]: month,
  [ChartDateType.YEAR]: year,
  [ChartDateType.TOTAL]: total,
})

const titles = {
  energy: byPeriod(
    'solvane.app.common.business.todayElectricity',
    'solvane.app.common.business.monthElectricity',
    'solvane.app.common.business.yearElectricity',
    'solvane.app.common.business.totalElectricity',
  ),
  earnings: byPeriod(
    'solvane.app.userDetails.dayProfit',
    'solvane.app.userDetails.mthProfit',
    'solvane.app.userDetails.yearProfit',
    'solvane.app.userDetails.allProfit',
  ),
  hours: byPeriod(
    'solvane.app.component.deviceBrokenline.fulltime',
    'solvane.app.component.deviceBrokenline.fulltime2',
    'solvane.app.component.deviceBrokenline.fulltime3',
    'solvane.app.component.deviceBrokenline.fulltime4',
  ),
  charge: byPeriod(
    'solvane.app.index.chargingPileModule.dailyCharge',
    'solvane.app.component.deviceBrokenline.charge2',
    'solvane.app.component.deviceBrokenline.charge3',
    'solvane.app.component.deviceBrokenline.charge4',
  ),
  discharge: byPeriod(
    'solvane.app.component.deviceBrokenline.discharge',
    'solvane.app.component.deviceBrokenline.discharge2',
    'solvane.app.component.deviceBrokenline.discharge3',
    'solvane.app.component.deviceBrokenline.discharge4',
  ),
}

/** Replies name the same figure differently by level and period: the first that is neither missing nor zero. */
function firstFigure(details: object, fields: string[]): Measured {
  // The order of `fields` is the order of preference.
  const values = fields.map((field) => (details as Partial<Record<string, Measured>>)[field])
  // The text "0.00" is truthy, hence the test by number as well. If nothing counts, the last field
  // decides: 0 there stays 0, a missing one gives undefined, which `add` tells apart on site.
  return values.find((value) => value && Number(value) !== 0) ?? values.at(-1)
}

interface HeadlineLine {
  /** Key of its text. */
  title: string
  num: number | string
  unit: string
}

interface HeadlineQuestion {
  chartRank: ChartRank
  period: ChartDateType
  productTypeCode?: string
  moneyUnit: string
}

export const isConverter = (type: string | undefined): boolean =>
  type === DeviceType.EMS_PCS_209 || type === DeviceType.EMS_PCS_302

/** The figures above the chart. */
export function headlineLines(
  details: { moneyUnitFlag?: boolean },
  question: HeadlineQuestion,
): HeadlineLine[] {
  const { chartRank, period, productTypeCode: type, moneyUnit } = question
  const ofUser = chartRank === ChartRank.USER_CHART_RANK
  const ofPlant = chartRank === ChartRank.STATION_CHART_RANK
  const ofDevice = chartRank === ChartRank.DEVICE_CHART_RANK
  const ofBattery = chartRank === ChartRank.HYBRID_INVERTER_BATTERY
  const isOnSite = chartRank === ChartRank.LOCAL_DEBUG_CHART_RANK
  // Whether the device is near or reached through the cloud, a converter has no energy line.
  const ofConverter = (ofDevice || isOnSite) && isConverter(type)
  const hasBattery = ofBattery || ofConverter || (ofDevice && type === DeviceType.HYBRID_INVERTER)

  if (chartRank === ChartRank.METER_CHART_RANK) {
    const { forward, reverse } = meterTitles(period)
    const counted = (...fields: string[]) => {
      // A missing figure or an empty text becomes 0. '12.5' is then shown as "12.50", while a zero
      // keeps its form without added decimals. Meters stay in kWh: 1500 is "1500.00", not 1.50
      // MWh.
      const kwh = firstFigure(details, fields) || 0
      return { num: Number(kwh) ? Number(kwh).toFixed(2) : kwh, unit: unitText('kWh') }
    }
    return [
      { title: forward, ...counted('forwardActiveEnergy', 'forwardActiveKwh') },
      { title: reverse, ...counted('reverseActiveEnergy', 'reverseActiveKwh') },
    ]
  }
  // Only title and unit; the figure stays empty.
  if (chartRank === ChartRank.WEATHER_CHART_RANK) {
    return [{ title: 'solvane.app.meteorographDetails.irradiance', num: '', unit: 'W/㎡' }]
  }
  const lines: HeadlineLine[] = []
  function add(name: keyof typeof titles, unit: string, ...fields: string[]): void {
    const figure = firstFigure(details, fields)
    // The cloud leaves out what is nothing, a device on site what it doesn't know.
    if (isOnSite && figure == null)
      return void lines.push({ title: titles[name][period], num: '--', unit: '' })
    // May change the unit along with the figure: 1500 kWh comes out as 1.50 MWh.
    const { num, company } = unitConverter.getDataConver(figure, unit, inChinese())
    lines.push({
      title: titles[name][period],
      num,
      unit: name === 'earnings' ? unitOfMoney(company, moneyUnit) : company,
    })
  }
  if (!ofBattery && !ofConverter) {
    add('energy', 'kWh', 'userKwh', 'plantKwh', 'dailyPowerGen', 'kwh')
  }
  // A plant has earnings in any case, a user only if the reply sets the flag.
  if (ofPlant || (ofUser && details.moneyUnitFlag)) {
    add('earnings', 'rest', 'userEarnings', 'plantEarnings')
  }
  // EMS_PCS_302 has hours as a device of the cloud, but not on site, where both converters go
  // without.
  if ((ofDevice && type !== DeviceType.EMS_PCS_209) || (isOnSite && !ofConverter)) {
    add('hours', 'h', 'fullHourDay', 'fullHour')
  }
  // On site a hybrid inverter gets no battery lines, even if its reply holds the figures.
  if (hasBattery) {
    add('charge', 'kWh', 'dailybattChargeCapacity', 'chargeKwh')
    add('discharge', 'kWh', 'dailybattDischargeQuantity', 'dischargeKwh')
  }
  return lines
}
