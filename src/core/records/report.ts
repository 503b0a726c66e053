/** Growth in per cent; `Comparative` against the month before, `YearOnYear` against a year ago. */
type Growth<Figure extends string, Kind extends string> = Partial<
  Record<`${Figure}${Kind}Growth`, number | null>
>

type Figure = 'kwh' | 'income' | 'kwhPrice' | 'emissionReductions' | 'coalSaving' | 'equivalentPlanting'

/** Energy in kWh, masses in kg. */
export type ReportFigures = Partial<Record<Figure, number | null>> &
  Growth<Figure, 'YearOnYear'> &
  Growth<'kwh' | 'income' | 'kwhPrice', 'Comparative'>

/** What a month or year added. */
export interface ReportAdditions {
  kwp?: number | null
  plantNum?: number | null
  deviceNum?: number | null
}

export interface MonthReport {
  reportDate?: string
  kwhIncomeMonth?: ReportFigures
  kwpPlantDeviceAdd?: ReportAdditions
}

export interface YearReport {
  reportDate?: string
  kwhIncomeYear?: ReportFigures
  kwpPlantDeviceAdd?: ReportAdditions
}

type Values = (number | null)[]

/** A list a month: this one, the one before and the one a year ago. */
export type MonthSeries<Name extends string> = Partial<
  Record<
    'thisMonth' | 'comparativeGrowth' | 'yearOnYearGrowth',
    Partial<Record<Name, Values>> & { month?: string }
  >
>

export interface FullHourRanking extends MonthSeries<'fullHour'> {
  powerPlantName?: string[]
}

export type YearSeries<Name extends string> = Partial<
  Record<'thisYear' | 'yearOnYearGrowth', Partial<Record<Name, Values>> & { year?: string }>
>

export interface FullHourYear extends YearSeries<'fullHour'> {
  totalFullHour?: number | null
  totalFullHourYearOnYearGrowth?: number | null
}

export interface ReportListEntry {
  /** "YYYY-MM" or "YYYY". */
  date?: string
  /** kWh. */
  powerGeneration?: number | null
}
