import { inChinese } from '@/core/locale/locale-store'
import { unitConverter, unitText, type Measured } from '@/core/units'

export const isMeasured = (value: Measured): value is number | string =>
  value !== '' && value != null && Number.isFinite(Number(value))

/** For reading; "--" for what the device didn't tell. */
export function scaled(value: Measured, unit: 'kW' | 'kWh'): { value: string; unit: string } {
  if (!isMeasured(value)) return { value: '--', unit: '' }
  const { num, company } = unitConverter.getDataConver(value, unit, inChinese())
  return { value: String(num), unit: company }
}

/** "12.50 kW" */
export function scaledText(value: Measured, unit: 'kW' | 'kWh'): string {
  const shown = scaled(value, unit)
  return `${shown.value} ${shown.unit}`.trim()
}

/** A value as it came, with its unit. */
export const measuredText = (value: Measured, unit?: string | null): string =>
  `${value === '' || value == null ? '--' : value}${unitText(unit)}`
