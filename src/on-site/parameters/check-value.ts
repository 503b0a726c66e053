/*
 * Turns the text typed for a parameter into the raw value to write, or into a translated message
 * saying what is wrong. The format picks the tests: versions and character strings have one each,
 * while numbers go through syntax, range and decimal places in that order. What passes is encoded
 * and then measured against the register itself.
 */
import { ParamFormat } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isSignedDecimal } from '@/core/validate'
import {
  charactersPerRegister,
  encodeParamValue,
  exceedsDecimalPlaces,
  fitsRegister,
  getDecimalPlaces,
  hasSpecialCharacter,
  isFloatingPoint,
  isValueInRange,
  isVersionText,
  paramFormat,
} from '@/on-site/codec'
import type { LocalParamItem } from './rows'

type Item = Pick<LocalParamItem, 'paramFormat' | 'scale' | 'count'>

/**
 * The one check of what the user typed for a parameter: the raw value to write, or what is wrong with it. `range`
 * is the `value` of `getMinAndMaxRange`.
 */
export function checkTypedValue(
  item: Item,
  input: string,
  range: string,
): { value: number | string; problem?: undefined } | { problem: string } {
  const text = input.trim()
  const problem = problemOf(item, text, range)
  if (problem) return { problem }
  // Encoding comes after `problemOf`, so it gets no text that failed the tests of its format.
  const value = encodeParamValue(item.paramFormat, item.scale, text)
  // A table's range may be wider than the register.
  if (fitsRegister({ param_format: item.paramFormat, count: item.count }, value)) return { value }
  return { problem: setting('timesettingTips') }
}

const setting = (key: string) => t(`solvane.app.component.deviceDetails.setting.${key}`)

function problemOf({ paramFormat: format, scale }: Item, text: string, range: string): string | undefined {
  if (!text) return setting('timesrttingTips1')
  // Versions leave before the number test, which would refuse a text with two dots; `range` plays
  // no part for them.
  if (paramFormat(format) === ParamFormat.VER) return isVersionText(text) ? undefined : setting('versionErr')
  if (charactersPerRegister(format)) {
    return hasSpecialCharacter(text) ? setting('specialCharacter') : undefined
  }
  if (!isSignedDecimal(text)) return setting('specialNumber')
  if (!isValueInRange(range, text)) return setting('timesettingTips')
  // The scale limits the decimals only of formats that are not floating-point.
  if (isFloatingPoint(format)) return undefined
  const places = getDecimalPlaces(scale)
  if (!exceedsDecimalPlaces(text, places)) return undefined
  if (Number(scale) <= 1) return t('solvane.app.common.setting.onlyInt')
  return `${t('solvane.app.common.setting.onlySupported')}${places}${t('solvane.app.common.setting.decimalPlaces')}`
}
