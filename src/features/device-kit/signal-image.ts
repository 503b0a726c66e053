import { DeviceType } from '@/core/enums'

/** Up to these per cent no bar, one, two and three. Modules tell the cloud another figure than the phone beside them. */
const limits = { cloud: [0, 10, 40, 70], site: [0, 50, 75, 85] }

/** Picture of a module's signal strength in per cent. GPS and 4G modules share theirs. */
export function signalImage(
  percent: number | string | null | undefined,
  productTypeCode: string,
  told: keyof typeof limits = 'cloud',
): string {
  const strength = Number(percent) || 0
  const level = limits[told].filter((most) => strength > most).length * 25
  const family = productTypeCode === DeviceType.WIFI ? 'wifi' : 'gprs'
  return `/static/intl-svg/device-details/${family}-${level}.svg`
}
