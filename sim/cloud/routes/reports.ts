/*
 * Builds the monthly and yearly operation reports from the demo plants. The handlers turn the
 * report date into a first day, fetch energy charts for that period and the ones it is compared
 * with, and reduce them to totals, growth rates or series. Figures are computed anew on each call;
 * the only state kept is each user's choice of pushed reports. The report list alone depends on
 * the call's time, while the reports depend on the requested date.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { range, sortBy, sum } from 'es-toolkit'
import { ChartDateType } from '@/core/enums'
import { devices } from '@/demo/data/devices/devices'
import { plants, type DemoPlant } from '@/demo/data/plants/plants'
import { energyChart } from '@/demo/energy-chart'
import { capacityOf, plantSource } from '@/demo/plant-records'
import type { Call, Routes } from '../call'
import type { User } from '../world'

const REPORTS = '/analysis/operationReport'
type OfPeriod = Call<{ reportDate: string }>

/**
 * Rounds to two decimals; used for energy, hours and percentages as well as money.
 */
const cents = (value: number) => Math.round(value * 100) / 100

const sources = plants.map(plantSource)
/**
 * The capacity of all plants together, by which energy is divided to get full-load hours for the
 * whole fleet.
 */
const KWP = sum(plants.map(capacityOf))
/** Reports are about what is over. */
const LATER = new Date(2099, 0)

interface Made {
  kwh: number
  income: number
  fullHour: number
}
/** What the overview shows of each day or month. */
const madeIn = (type: ChartDateType, date: string): Made[] =>
  energyChart(sources, type, date, LATER)?.values.map((flows) => ({
    kwh: flows?.generation ?? 0,
    income: flows?.earnings ?? 0,
    fullHour: cents((flows?.generation ?? 0) / KWP),
  })) ?? []
const daysOf = (month: Dayjs) => madeIn(ChartDateType.MONTH, month.format('YYYY-MM'))
const monthsOf = (year: Dayjs) => madeIn(ChartDateType.YEAR, year.format('YYYY'))
/**
 * Adds up the entries of a period. An empty period gives zeros, which the growth and price helpers
 * below can take.
 */
const together = (all: Made[]) => ({
  kwh: cents(sum(all.map(({ kwh }) => kwh))),
  income: cents(sum(all.map(({ income }) => income))),
})

/**
 * Change in percent: 120 after 100 gives 20. With nothing before there is no rate, so the result
 * is null and not Infinity or NaN.
 */
const growth = (value: number, before: number) => (before ? cents((value / before - 1) * 100) : null)
/**
 * Takes a month or a year: '2026-03' becomes '2026-03-01-01' and is cut to '2026-03-01', while
 * '2026' becomes '2026-01-01' and stays whole.
 */
const firstDay = (reportDate: string) => dayjs(`${reportDate}-01-01`.slice(0, 10))

type Sum = ReturnType<typeof together>
/**
 * Average income per kWh. Dividing by 1 when no energy was made keeps the price a number, which is
 * 0 if there was no income either.
 */
const priceOf = ({ kwh, income }: Sum) => cents(income / (kwh || 1))

function figures(made: Sum, yearBefore: Sum) {
  const { kwh, income } = made
  // Emissions, coal and trees are fixed multiples of the energy, so one growth rate serves all
  // four. 1000 kWh gives 997, 400 and 54.
  const more = growth(kwh, yearBefore.kwh)
  return {
    kwh,
    income,
    kwhPrice: priceOf(made),
    emissionReductions: cents(kwh * 0.997),
    coalSaving: cents(kwh * 0.4),
    equivalentPlanting: cents(kwh * 0.054),
    kwhYearOnYearGrowth: more,
    incomeYearOnYearGrowth: growth(income, yearBefore.income),
    kwhPriceYearOnYearGrowth: growth(priceOf(made), priceOf(yearBefore)),
    emissionReductionsYearOnYearGrowth: more,
    coalSavingYearOnYearGrowth: more,
    equivalentPlantingYearOnYearGrowth: more,
  }
}

/** Plants and devices that the month or the year brought. */
function addedIn(reportDate: string) {
  // Dates are compared as text by their beginning, so '2026-01' picks one month and '2026' the
  // whole year with the same code.
  const added = plants.filter(({ connected }) => connected.startsWith(reportDate))
  return {
    kwp: cents(sum(added.map(capacityOf))),
    plantNum: added.length,
    deviceNum: devices.filter(({ createdTime }) => createdTime.startsWith(reportDate)).length,
  }
}

/**
 * Makes a handler for one measure. It returns that measure day by day for the requested month, the
 * month before and the same month a year earlier, each under a key named after the measure.
 */
function daily(name: keyof Made) {
  return ({ body }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    const series = (of: Dayjs) => ({
      [name]: daysOf(of).map((day) => day[name]),
      month: of.format('YYYY-MM'),
    })
    return {
      thisMonth: series(month),
      comparativeGrowth: series(month.subtract(1, 'month')),
      yearOnYearGrowth: series(month.subtract(1, 'year')),
    }
  }
}

/**
 * The yearly counterpart, with one value per month. For a year the preceding period is also the
 * year before, so there is just one comparison.
 */
function monthly(name: keyof Made) {
  return ({ body }: OfPeriod) => {
    const year = firstDay(body.reportDate)
    const series = (of: Dayjs) => ({
      [name]: monthsOf(of).map((month) => month[name]),
      year: of.format('YYYY'),
    })
    return { thisYear: series(year), yearOnYearGrowth: series(year.subtract(1, 'year')) }
  }
}

/**
 * Keyed by the user object, so a choice lasts as long as that object and needs no clearing.
 */
const pushed = new WeakMap<User, { month: boolean; year: boolean }>()

export const routes: Routes = {
  getReportListApi: ({ body, now }: Call<{ type: number }>) =>
    Number(body.type) === 2
      ? range(1, 19).map((back) => {
          // Counting starts at 1 and the range excludes its end, so the running month is left out
          // and 18 finished ones follow, newest first. In February 2026 the list runs from 2026-01
          // to 2024-08.
          const month = dayjs(now).startOf('month').subtract(back, 'month')
          return { date: month.format('YYYY-MM'), powerGeneration: together(daysOf(month)).kwh }
        })
      : range(1, 4).map((back) => {
          const year = dayjs(now).startOf('year').subtract(back, 'year')
          return { date: year.format('YYYY'), powerGeneration: together(monthsOf(year)).kwh }
        }),

  [`${REPORTS}/allIndexDetailMonthReport`]: ({ body }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    // The order of this array must match the names it is unpacked into. The month before feeds the
    // comparative rates, the same month last year the year-on-year ones.
    const [made, before, yearBefore] = [month, month.subtract(1, 'month'), month.subtract(1, 'year')].map(
      (of) => together(daysOf(of)),
    ) as [Sum, Sum, Sum]
    return {
      reportDate: body.reportDate,
      kwhIncomeMonth: {
        ...figures(made, yearBefore),
        kwhComparativeGrowth: growth(made.kwh, before.kwh),
        incomeComparativeGrowth: growth(made.income, before.income),
        kwhPriceComparativeGrowth: growth(priceOf(made), priceOf(before)),
      },
      kwpPlantDeviceAdd: addedIn(body.reportDate),
    }
  },
  [`${REPORTS}/powerGenDailyMonthReport`]: daily('kwh'),
  [`${REPORTS}/incomeDailyMonthReport`]: daily('income'),
  [`${REPORTS}/fullhourRankMonthReport`]: ({ body }: OfPeriod) => {
    const month = firstDay(body.reportDate)
    // Curried so that one period can be applied to many plants. Here energy is divided by the
    // plant's own capacity: 3000 kWh from 10 kWp are 300 hours. A plant without a chart total
    // counts as 0.
    const hoursIn = (of: Dayjs) => (plant: DemoPlant) =>
      cents(
        (energyChart([plantSource(plant)], ChartDateType.MONTH, of.format('YYYY-MM'), LATER)?.total
          ?.generation ?? 0) / capacityOf(plant),
      )
    // Sorting is ascending, so the list is reversed before the best five are taken.
    const ranked = sortBy(plants, [hoursIn(month)])
      .toReversed()
      .slice(0, 5)
    // The ranking comes from the requested month alone. The compared months list the same plants
    // in the same order, so each value lines up with its name in powerPlantName.
    const series = (of: Dayjs) => ({ fullHour: ranked.map(hoursIn(of)), month: of.format('YYYY-MM') })
    return {
      thisMonth: series(month),
      comparativeGrowth: series(month.subtract(1, 'month')),
      yearOnYearGrowth: series(month.subtract(1, 'year')),
      powerPlantName: ranked.map(({ name }) => name),
    }
  },

  [`${REPORTS}/allIndexYearReport`]: ({ body }: OfPeriod) => {
    const year = firstDay(body.reportDate)
    return {
      reportDate: body.reportDate,
      kwhIncomeYear: figures(together(monthsOf(year)), together(monthsOf(year.subtract(1, 'year')))),
      kwpPlantDeviceAdd: addedIn(body.reportDate),
    }
  },
  [`${REPORTS}/powerGenMonthlyYearReport`]: monthly('kwh'),
  [`${REPORTS}/incomeMonthlyYearReport`]: monthly('income'),
  [`${REPORTS}/fullhourYearReport`]: (call: OfPeriod) => {
    const year = firstDay(call.body.reportDate)
    // Totals come from the year's energy and not from the rounded monthly hours, and the growth is
    // taken before rounding, so rounding errors do not add up.
    const [total, before] = [year, year.subtract(1, 'year')].map(
      (of) => together(monthsOf(of)).kwh / KWP,
    ) as [number, number]
    return {
      ...monthly('fullHour')(call),
      totalFullHour: cents(total),
      totalFullHourYearOnYearGrowth: growth(total, before),
    }
  },

  getPushReportConfigApi: ({ user }: Call) => {
    // Until a user saves a choice, the monthly report is on and the yearly one off.
    const { month = true, year = false } = pushed.get(user) ?? {}
    return { pushMonth: month, pushYear: year }
  },
  updatePushReportConfigApi: ({ user, body }: Call<{ month: boolean; year: boolean }>) => {
    pushed.set(user, body)
    return null
  },
}
