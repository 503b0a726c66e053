import dayjs, { type Dayjs } from 'dayjs'
import { range, sum } from 'es-toolkit'
import type { PagedResult } from '@/core/http/envelope'
import type { PlantListItem } from '@/core/records/plant'
import type { Call, Routes } from '../call'
import type { User } from '../world'

const REPORTS = '/analysis/operationReport'
type OfPeriod = Call<{ reportDate: string }>

const KWP = 7989.05
const PRICE = 0.4
const cents = (value: number) => Math.round(value * 100) / 100

/** Full-load hours of a day: more in summer, fewer under clouds, and the same whenever they are asked for. */
function hoursOf(day: Dayjs): number {
  const season = 3.4 - 1.6 * Math.cos(((day.month() + 0.5) / 12) * 2 * Math.PI)
  const number = Math.floor(day.valueOf() / 86_400_000)
  const sky = Math.abs(Math.sin(number * 12.9898) * 43758.5453) % 1
  return season * (0.45 + 0.55 * sky)
}

const daysOf = (month: Dayjs) => range(month.daysInMonth()).map((day) => hoursOf(month.date(day + 1)))
const monthsOf = (year: Dayjs) => range(12).map((month) => sum(daysOf(year.month(month))))

const growth = (value: number, before: number) => cents((value / before - 1) * 100)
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
    const plants = await demo<PagedResult<PlantListItem>>('/device/plantPowerPlantModel/getAppPlantMatrix', {
      pageNo: 1,
      pageSize: 5,
    })
    const names = plants?.records.map(({ name }) => name) ?? []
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
