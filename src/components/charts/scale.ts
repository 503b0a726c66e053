import { inChinese } from '@/core/locale/locale-store'
import { getUnitMagnitude, unitConverter, unitOfMoney } from '@/core/units'
import type { Points } from './chart-option'

/** The cloud writes gaps as null or as an empty text, and some figures as texts. */
export const toPoints = (values: readonly unknown[] | null | undefined): Points =>
  (values ?? []).map((value) => {
    const number = value === null || value === '' ? Number.NaN : Number(value)
    return Number.isFinite(number) ? number : null
  })

interface Scale {
  /** Names the axis. */
  unit: string
  plot: (values: Points) => Points
  /** A plotted value with its unit. */
  read: (value: number) => string
}

/** One unit for all that shares an axis, or columns of unlike units would stand side by side. */
export function commonScale(lists: readonly Points[], base: 'kW' | 'kWh' | 'rest', suffix = ''): Scale {
  const chinese = inChinese()
  const { unit } = unitConverter.getArrayConver(lists.flat(), base, chinese)
  const names = getUnitMagnitude(base)[chinese ? 'unitCN' : 'unitEn']
  const size = (chinese ? 10000 : 1000) ** names.indexOf(unit)
  return {
    unit: unitOfMoney(unit, suffix),
    plot: (values) => values.map((value) => value && value / size),
    // As the headlines write it, each value in its own unit: a small one keeps its digits beside a large one.
    read: (value) => {
      const { num, company } = unitConverter.getDataConver(value * size, base, chinese)
      return `${num} ${unitOfMoney(company, suffix)}`.trim()
    },
  }
}
