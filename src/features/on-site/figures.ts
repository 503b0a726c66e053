/*
 * Chooses which figures of a device are shown first and makes them ready to read, together with
 * their age. The lists differ by site and by kind of device; each entry joins a translation key, a
 * field and perhaps a unit. `shownFigures` picks the list and fills in the device's last known
 * values, while `ageOf` tells when those were read and whether newer ones are awaited or failed.
 */
import dayjs from 'dayjs'
import { DeviceType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { unitText } from '@/core/units'
import { kindOf, type DeviceKind } from '@/on-site/devices/kinds'
import type { DeviceFigures } from '@/on-site/parameters/places'
import type { OnSiteDevice } from './use-devices'

/**
 * `productCodeName` is not among the figures a device reports; `shownFigures` derives it from the
 * product type.
 */
type Field = keyof DeviceFigures | 'productCodeName'
type Figure = readonly [label: string, field: Field, unit?: string]

const business = (name: string) => `solvane.app.common.business.${name}`
const power: Figure = [business('timePower'), 'realTimePower', 'kW']
const today: Figure = [business('todayElectricity'), 'electricToday', 'kWh']
const online: Figure = [business('indexDTUstatus1'), 'onlineNumber']
const onGrid: Figure = [business('indexDTUstatus3'), 'gridConnected']
const converter: Figure[] = [
  power,
  ['solvane.app.index.chargingPileModule.dailyCharge', 'dailyCharge', 'kWh'],
  ['solvane.app.component.deviceBrokenline.discharge', 'dailyDischarge', 'kWh'],
]
const module: Figure[] = [
  [business('indexCommunicationStatus1'), 'productCodeName'],
  [business('indexCommunicationStatus3'), 'signalStrength', '%'],
]
const chinaInverter: Figure[] = [today, power, [business('engineHours'), 'fullHour', 'h']]

/**
 * Partial, because a kind may have no list; such a device shows no figures at all.
 */
type Figures = Partial<Record<DeviceKind, readonly Figure[]>>
const china: Figures = {
  inverter: chinaInverter,
  hybrid: chinaInverter,
  converter,
  module,
  logger: [online, [business('indexDTUstatus2'), 'offlineNumber'], onGrid],
}
const international: Figures = {
  inverter: [power, today],
  hybrid: [power, today],
  converter,
  module,
  logger: [online, onGrid],
}

export interface ShownFigure {
  field: Field
  label: string
  value: string
  unit: string
}

/** The figures of a device that its site shows first, ready to read; "--" for what it didn't tell. */
export function shownFigures({ productTypeCode, known }: OnSiteDevice): ShownFigure[] {
  // Spreading `known?.figures` is harmless when nothing has been read yet: each reported field
  // then falls back to "--".
  const figures = {
    ...known?.figures,
    productCodeName: String(productTypeCode) === DeviceType.WIFI ? 'WiFi' : '4G',
  }
  // Undefined for a type that belongs to no kind, which also ends in an empty list.
  const kind = kindOf(productTypeCode)
  return ((kind && (isInternationalSite() ? international : china)[kind]) ?? []).map(
    ([label, field, unit]) => ({
      field,
      label: t(label),
      value: String(figures[field] ?? '--'),
      unit: unitText(unit),
    }),
  )
}

/** From when the figures are, and why there are no newer ones. */
export function ageOf({ known, problem, isAwaited }: OnSiteDevice): string {
  // Stays undefined without known figures, so that the filter below drops it and no separator is
  // left over.
  const time = known && dayjs(known.at).format('YYYY-MM-DD HH:mm:ss')
  const newer = isAwaited ? t('solvane.app.common.layout.loading') : problem
  return [time, newer].filter(Boolean).join(' · ') || '--'
}
