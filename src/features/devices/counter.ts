import { inChinese } from '@/core/locale/locale-store'
import { isMeasured } from '@/features/device-kit/power-text'
import { getUnitMagnitude, type Measured } from '@/core/units'

/** A meter's register as its wheels show it, six before the point and two behind. */
export function counterOf(kwh: Measured): { integer: string; decimal: string; unit: string } {
  const chinese = inChinese()
  const units = getUnitMagnitude('kWh')[chinese ? 'unitCN' : 'unitEn']
  if (!isMeasured(kwh)) return { integer: '000000', decimal: '00', unit: units[0] }
  const large = Number(kwh) >= 1_000_000
  const [integer = '', decimal = '0'] = String(
    large ? Number((Number(kwh) / (chinese ? 10_000 : 1000)).toPrecision(15)) : kwh,
  ).split('.')
  return {
    integer: integer.padStart(6, '0'),
    decimal: decimal.padEnd(2, '0').slice(0, 2),
    unit: units[large ? 1 : 0],
  }
}
