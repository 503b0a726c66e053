/*
 * Turns the raw figures of a report into rows ready to show: number, unit, title and growth text.
 * Each builder scales its figures with the unit converter in the current language. The analysis
 * rows and the benefits add growth lines, which read their values from the same record under names
 * composed of field and kind of comparison. Language and translations are read at the time of the
 * call, so a change of language needs a new call.
 */
import { t } from '@/core/locale/i18n'
import { inChinese } from '@/core/locale/locale-store'
import type { ReportAdditions, ReportFigures } from '@/core/records/report'
import { unitConverter, unitOfMoney, type Measured } from '@/core/units'

/** "+12.5%", with the digits that the cloud sent. */
export function growthText(growth: Measured): string {
  // 0 must pass this check: it is a known growth and reads "0%", while a missing one reads "--".
  if (growth === undefined || growth === null || growth === '') return '--'
  // The value goes in as it came, so "3.10" keeps its last zero. A negative one brings its own
  // sign.
  return `${Number(growth) > 0 ? '+' : ''}${growth}%`
}

interface Shown {
  num: number | string
  unit: string
}

/** A period that brought nothing shows a dash in place of its unit. */
const orDash = (num: Measured, unit: string): Shown =>
  Number(num) ? { num: num!, unit } : { num: '', unit: '--' }

export type ReportPeriod = 'month' | 'year'

/**
 * The keys are the endings of the field names in the record: "kwh" and "YearOnYearGrowth" give
 * kwhYearOnYearGrowth.
 */
const comparisons = {
  ComparativeGrowth: 'solvane.app.component.report.MoM',
  YearOnYearGrowth: 'solvane.app.component.report.YoY',
} as const

/** Only a month is also compared with the period before it. */
const growthLines = (
  figures: ReportFigures,
  field: 'kwh' | 'income' | 'kwhPrice',
  period: ReportPeriod,
): string[] =>
  (period === 'month'
    ? (['ComparativeGrowth', 'YearOnYearGrowth'] as const)
    : (['YearOnYearGrowth'] as const)
  ).map((kind) => `${t(comparisons[kind])} ${growthText(figures[`${field}${kind}`])}`)

export function analysisRows(figures: ReportFigures, period: ReportPeriod) {
  const chinese = inChinese()
  const energy = unitConverter.getDataConver(figures.kwh, 'kWh', chinese)
  const income = unitConverter.getDataConver(figures.income, 'rest', chinese)
  const incomeUnit = unitOfMoney(income.company, t('solvane.app.serve.report.money'))
  // The literal types that "as const" keeps let each field name a growth value below. Titles are
  // only word endings here: with the period they become keys such as "monthElectricity".
  const rows = [
    { field: 'kwh', title: 'Electricity', picture: 'analysisImg1', ...orDash(energy.num, energy.company) },
    { field: 'income', title: 'Profit', picture: 'analysisImg2', ...orDash(income.num, incomeUnit) },
    {
      field: 'kwhPrice',
      title: 'Average',
      picture: 'analysisImg3',
      ...orDash(figures.kwhPrice, t('solvane.app.serve.report.moneyKilowatt')),
    },
  ] as const
  return rows.map((row) => ({
    ...row,
    title: t(`solvane.app.serve.report.${period}${row.title}`),
    growth: growthLines(figures, row.field, period),
  }))
}

export function addedItems({ kwp, plantNum, deviceNum }: ReportAdditions) {
  const chinese = inChinese()
  const capacity = unitConverter.getDataConver(kwp, 'kWp')
  const counted = (count: Measured, word: string) => {
    // Counts are scaled without decimals: 1200 plants give "1" and "K".
    const { num, company } = unitConverter.getDataConver(count, 'rest', chinese, 0)
    // The measure word belongs to Chinese alone: 20,000 devices read "2" and "万台" there, without
    // it elsewhere.
    return orDash(num, chinese ? company + word : company)
  }
  return [
    { title: 'solvane.app.serve.report.installedCapacity', ...orDash(capacity.num, capacity.company) },
    { title: 'solvane.app.common.business.powerStations', ...counted(plantNum, '座') },
    { title: 'solvane.app.common.business.device', ...counted(deviceNum, '台') },
  ]
}

/**
 * Zeros keep their number and unit here instead of turning into a dash, except that no trees have
 * no unit. Growth is against the year before, whatever the period.
 */
export function benefitItems(figures: ReportFigures) {
  const chinese = inChinese()
  const trees = unitConverter.getDataConver(figures.equivalentPlanting, 'rest', chinese)
  const treeUnit = t('solvane.app.overview.treeUnit')
  const items = [
    {
      field: 'emissionReductions',
      picture: 'incomeImg1',
      title: 'solvane.app.overview.co2',
      ...unitConverter.getDataConver(figures.emissionReductions, 'kg', chinese),
    },
    {
      field: 'coalSaving',
      picture: 'incomeImg2',
      title: 'solvane.app.overview.totalSaveCoal',
      ...unitConverter.getDataConver(figures.coalSaving, 'kg', chinese),
    },
    {
      field: 'equivalentPlanting',
      picture: 'incomeImg3',
      title: 'solvane.app.overview.tree',
      num: trees.num,
      company: Number(trees.num) ? [trees.company, treeUnit].join(chinese ? '' : ' ').trim() : '',
    },
  ] as const
  return items.map(({ company, ...item }) => ({
    ...item,
    unit: company,
    growth: `${t(comparisons.YearOnYearGrowth)} ${growthText(figures[`${item.field}YearOnYearGrowth`])}`,
  }))
}
