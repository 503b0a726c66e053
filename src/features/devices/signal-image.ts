import { DeviceType } from '@/core/enums'

const levels = [
  [0, 0],
  [10, 25],
  [40, 50],
  [70, 75],
] as const

/** Picture of a module's signal strength in per cent. GPS and 4G modules share theirs. */
export function signalImage(percent: number | string | null | undefined, productTypeCode: string): string {
  const strength = Number(percent) || 0
  const level = levels.find(([most]) => strength <= most)?.[1] ?? 100
  const family = productTypeCode === DeviceType.WIFI ? 'wifi' : 'gprs'
  return `/static/intl-svg/device-details/${family}-${level}.svg`
}
