import { inChinese } from '@/core/locale/locale-store'
import { getUnitMagnitude } from './unit-converter'

/** A unit as the language names it: Chinese has a word of its own for kWh. */
export const unitText = (unit?: string | null): string =>
  inChinese() && unit?.toLowerCase() === 'kwh' ? getUnitMagnitude('kWh').unitCN[0] : (unit ?? '')
