import { useLocaleStore } from '@/core/locale/locale-store'

/** Money is counted in cents: 0.07 and 0.05 are not 0.12 otherwise. */
const cents = (yuan: number | string | null | undefined) => Math.round((Number(yuan) || 0) * 100)

export const sumOf = (amounts: (number | string | null | undefined)[]): number =>
  amounts.reduce<number>((sum, yuan) => sum + cents(yuan), 0) / 100

export const priceOf = (price: number | string | null | undefined, count: number): number =>
  (cents(price) * count) / 100

/** "30", "25.50", "0.00"; "--" when it isn't known. */
export function moneyText(yuan: number | string | null | undefined): string {
  if (yuan === null || yuan === undefined || yuan === '' || Number.isNaN(Number(yuan))) return '--'
  const whole = cents(yuan) / 100
  return whole && Number.isInteger(whole) ? String(whole) : whole.toFixed(2)
}
/** Nothing where no amount is known: it is none that can be paid. */
export const amountOf = (yuan: number | string | null | undefined): number | undefined =>
  moneyText(yuan) === '--' ? undefined : Number(yuan)

export const yuanText = (yuan: number | string | null | undefined): string => {
  const text = moneyText(yuan)
  return text === '--' ? text : `￥${text}`
}

/** What stands between a count and the thing that is counted, in Chinese. */
export const measureWord = (): string => ({ zh_CN: '个', zh_TW: '個' })[useLocaleStore().lang] ?? ''

/** "6个月", "6 Monate", "1 year"; the cloud's unit is "月" or "年". */
export function periodText(duration: number | undefined, unit = '月'): string {
  if (!duration) return '--'
  const options = { style: 'unit', unit: unit === '年' ? 'year' : 'month', unitDisplay: 'long' } as const
  return new Intl.NumberFormat(useLocaleStore().lang.replace('_', '-'), options).format(duration)
}
