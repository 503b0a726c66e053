import dayjs, { type Dayjs } from 'dayjs'
import { range, sum } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import type { PagedResult } from '@/core/http/envelope'
import type { PlantListItem } from '@/core/records/plant'
import { plants } from '@/demo/data/plants/plants'
import { energyChart } from '@/demo/energy-chart'
import { capacityOf, plantSource } from '@/demo/plant-records'
import type { Call, Routes } from '../call'
import type { User } from '../world'

const REPORTS = '/analysis/operationReport'
type OfPeriod = Call<{ reportDate: string }>

const PRICE = 0.4
const cents = (value: number) => Math.round(value * 100) / 100

const sources = plants.map(plantSource)
const KWP = sum(plants.map(capacityOf))
/** Reports are about what is over. */
const LATER = new Date(2099, 0)

/** Full-load hours of each day or month: the same energy that the overview shows. */
const hoursOf = (type: ChartDateType, date: string) =>
  energyChart(sources, type, date, LATER)?.values.map((flows) => (flows?.generation ?? 0) / KWP) ?? []
const daysOf = (month: Dayjs) => hoursOf(ChartDateType.MONTH, month.format('YYYY-MM'))
const monthsOf = (year: Dayjs) => hoursOf(ChartDateType.YEAR, year.format('YYYY'))

const growth = (value: number, before: number) => (before ? cents((value / before - 1) * 100) : null)
const firstDay = (reportDate: string) => dayjs(`${reportDate}-01-01`.slice(0, 10))

function figures(hours: number, yearBefore: number) {
  const kwh = hours * KWP
  const more = growth(hours, yearBefore)
  return {
    kwh: cents(kwh),
    income: cents(kwh * PRICE),
    kwhPrice: PRICE,
    emissionReductions: cents(kwh * 0.997),
    coalSaving: cents(kwh * 0.4),
    equivalentPlanting: cents(kwh * 0.054),
    kwhYearOnYearGrowth: more,
    incomeYearOnYearGrowth: more,
    kwhPriceYearOnYearGrowth: 0,
    emissionReductionsYearOnYearGrowth: more,
    coalSavingYearOnYearGrowth: more,
    equivalentPlantingYearOnYearGrowth: more,
  }
}

function daily(name: 'kwh' | 'income', factor: number) {
  return ({ body }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    const series = (of: Dayjs) => ({
      [name]: daysOf(of).map((hours) => cents(hours * factor)),
      month: of.format('YYYY-MM'),
    })
    return {
      thisMonth: series(month),
      comparativeGrowth: series(month.subtract(1, 'month')),
      yearOnYearGrowth: series(month.subtract(1, 'year')),
    }
  }
}

function monthly(name: 'kwh' | 'income' | 'fullHour', factor: number) {
  return ({ body }: OfPeriod) => {
    const year = firstDay(body.reportDate)
    const series = (of: Dayjs) => ({
      [name]: monthsOf(of).map((hours) => cents(hours * factor)),
      year: of.format('YYYY'),
    })
    return { thisYear: series(year), yearOnYearGrowth: series(year.subtract(1, 'year')) }
  }
}

const pushed = new WeakMap<User, { month: boolean; year: boolean }>()

export const routes: Routes = {
  getReportListApi: ({ body, now }: Call<{ type: number }>) =>
    Number(body.type) === 2
      ? range(1, 19).map((back) => {
          const month = dayjs(now).startOf('month').subtract(back, 'month')
          return { date: month.format('YYYY-MM'), powerGeneration: cents(sum(daysOf(month)) * KWP) }
        })
      : range(1, 4).map((back) => {
          const year = dayjs(now).startOf('year').subtract(back, 'year')
          return { date: year.format('YYYY'), powerGeneration: cents(sum(monthsOf(year)) * KWP) }
        }),

  [`${REPORTS}/allIndexDetailMonthReport`]: ({ body }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    const [hours, before, yearBefore] = [month, month.subtract(1, 'month'), month.subtract(1, 'year')].map(
      (of) => sum(daysOf(of)),
    ) as [number, number, number]
    return {
      reportDate: body.reportDate,
      kwhIncomeMonth: {
        ...figures(hours, yearBefore),
        kwhComparativeGrowth: growth(hours, before),
        incomeComparativeGrowth: growth(hours, before),
        kwhPriceComparativeGrowth: 0,
      },
      kwpPlantDeviceAdd: { kwp: 126.5, plantNum: 1, deviceNum: 3 },
    }
  },
  [`${REPORTS}/powerGenDailyMonthReport`]: daily('kwh', KWP),
  [`${REPORTS}/incomeDailyMonthReport`]: daily('income', KWP * PRICE),
  [`${REPORTS}/fullhourRankMonthReport`]: async ({ body, demo }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    const list = await demo<PagedResult<PlantListItem>>('/device/plantPowerPlantModel/getAppPlantMatrix', {
      pageNo: 1,
      pageSize: 5,
    })
    const names = list?.records.map(({ name }) => name) ?? []
    const series = (of: Dayjs) => ({
      fullHour: names.map((_, place) => cents(sum(daysOf(of)) * (1.08 - place * 0.05))),
      month: of.format('YYYY-MM'),
    })
    return {
      thisMonth: series(month),
      comparativeGrowth: series(month.subtract(1, 'month')),
      yearOnYearGrowth: series(month.subtract(1, 'year')),
      powerPlantName: names,
    }
  },

  [`${REPORTS}/allIndexYearReport`]: ({ body }: OfPeriod) => {
    const year = firstDay(body.reportDate)
    return {
      reportDate: body.reportDate,
      kwhIncomeYear: figures(sum(monthsOf(year)), sum(monthsOf(year.subtract(1, 'year')))),
      kwpPlantDeviceAdd: { kwp: 1480, plantNum: 4, deviceNum: 31 },
    }
  },
  [`${REPORTS}/powerGenMonthlyYearReport`]: monthly('kwh', KWP),
  [`${REPORTS}/incomeMonthlyYearReport`]: monthly('income', KWP * PRICE),
  [`${REPORTS}/fullhourYearReport`]: (call: OfPeriod) => {
    const year = firstDay(call.body.reportDate)
    const [total, before] = [year, year.subtract(1, 'year')].map((of) => sum(monthsOf(of))) as [
      number,
      number,
    ]
    return {
      ...monthly('fullHour', 1)(call),
      totalFullHour: cents(total),
      totalFullHourYearOnYearGrowth: growth(total, before),
    }
  },

  getPushReportConfigApi: ({ user }: Call) => {
    const { month = true, year = false } = pushed.get(user) ?? {}
    return { pushMonth: month, pushYear: year }
  },
  updatePushReportConfigApi: ({ user, body }: Call<{ month: boolean; year: boolean }>) => {
    pushed.set(user, body)
    return null
  },
}
