/*
 * Turns a device record, and what was asked apart from it, into the sections of rows on an
 * information page. `deviceInformation` puts identity first, then access, then the network section
 * that only 4G and WiFi modules have. Which rows appear depends on the kind of device, the site
 * and the user's role, and the order of the pushes is the order on the page. The taps are handed
 * in, so nothing here navigates by itself.
 */
import type { DetailRow, DetailSection } from '@/components/detail/detail-rows'
import { DeviceType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { DeviceDetailRecord } from '@/core/records/device'
import type { GprsInfoRecord, WifiDataRecord } from '@/core/records/device-values'
import { isDemoMode } from '@/core/session/demo-site'
import { isCustomer } from '@/core/session/roles'
import { useUsersStore } from '@/core/session/users-store'
import type { Measured } from '@/core/units'
import { signalImage } from '@/features/device-kit/signal-image'
import { kindOf } from '@/on-site/devices/kinds'
import { measuredText } from '@/features/device-kit/power-text'
import { warrantyColors, warrantyState } from './warranty'

/** What is asked apart from the record. */
export interface MoreInformation {
  /** Missing for who shows none, null while nobody has said. */
  reportTime?: string | null
  /**
   * While this is missing, the network section still appears, with its rows empty.
   */
  mobile?: Partial<GprsInfoRecord>
  wifi?: Partial<WifiDataRecord>
}

/** Where the rows lead. What the user may not change has no way. */
export interface InformationTaps {
  /**
   * Without it the rows carry neither a tap nor the edit mark.
   */
  edit?: (field: 'name' | 'userKwp' | 'batteryCapacity') => void
  openPlant: () => void
  openMap: () => void
  openReporting: () => void
  showLoads?: () => void
  topUp: () => void
}

/** Made by us: only such devices take our firmware and data plans. */
export const isOwnMake = ({ dataSourceCode }: DeviceDetailRecord): boolean => Number(dataSourceCode) === 100

/**
 * A key without a dot is shown as it stands, such as 'PN' or 'SN'; 'common.layout.name' becomes
 * the key 'solvane.app.common.layout.name' and is translated.
 */
const text = (key: string) => (key.includes('.') ? t(`solvane.app.${key}`) : key)
const row = (label: string, value: Measured, more: Partial<DetailRow> = {}): DetailRow => ({
  label: text(label),
  value,
  ...more,
})
/**
 * Only null, undefined and empty text count as no value. A 0 is a measurement and keeps its unit.
 */
const measured = (label: string, value: Measured, unit: string, more?: Partial<DetailRow>) =>
  row(label, value == null || value === '' ? '' : measuredText(value, ` ${unit}`), more)

/** Only users who look after many devices need to know who made a 4G module. */
const showsMaker = () => !isCustomer(useUsersStore().userInformation.roleKey)

/**
 * All four must hold: no demo, not the international site, an activated device and a plant that it
 * belongs to.
 */
const canTopUp = ({ activate, powerPlantId }: DeviceDetailRecord) =>
  !isDemoMode() && !isInternationalSite() && activate && Boolean(powerPlantId)

/**
 * A strength of 55 reads '55%'. Without one the text is empty, but a picture is still chosen.
 */
const signalRow = (strength: Measured, type: string) =>
  row('datacollector.signalIntensity', strength ? `${strength}%` : '', {
    picture: signalImage(strength, type),
  })

function identity(
  device: DeviceDetailRecord,
  { reportTime }: MoreInformation,
  { topUp }: InformationTaps,
): DetailRow[] {
  const kind = kindOf(device.productTypeCode)
  const isMobile = device.productTypeCode === DeviceType.FOURTH_GENERATION
  // Modules go by their PN, all other kinds by their SN, and a tap copies either.
  const rows: DetailRow[] = [
    row('userDetails.warning.equipmentType', device.deviceTypeName || device.productCodeName),
    kind === 'module' ? row('PN', device.pn, { tap: 'copy' }) : row('SN', device.sn, { tap: 'copy' }),
  ]
  // The China site shows the model below the picture.
  if (isInternationalSite()) rows.push(row('ammeterDetails.model', device.deviceModel))
  if (kind === 'inverter' || kind === 'hybrid' || kind === 'converter') {
    rows.push(measured('common.business.ratedPower', device.ratedPower, 'kW'))
  }
  if (kind === 'meter') {
    rows.push(
      measured('ammeterDetails.connectedPowerForward', device.forwardActiveEnergyInit, 'kWh'),
      measured('ammeterDetails.connectedPowerReverse', device.reverseActiveEnergyInit, 'kWh'),
    )
  }
  // Outside the international site, meters, weather stations and substations have no warranty row.
  // A device of unknown kind does have one, as the empty text isn't in the list.
  if (isInternationalSite() || !['meter', 'weather', 'substation'].includes(kind ?? '')) {
    const warranty = warrantyState(device.warrantyTime)
    const badge = { text: text(`common.business.${warranty}`), color: warrantyColors[warranty] }
    // An unknown warranty gets its badge on the international site only; elsewhere the row stands
    // without.
    const hasBadge = isInternationalSite() || warranty !== 'unknown'
    rows.push(
      row('common.business.warrantyExpirationDate', device.warrantyTime, hasBadge ? { badge } : undefined),
    )
  }
  // The card's status, provider and usage are shown only for 4G modules of our own make, whereas
  // the expiry below is there for those of any maker.
  if (isMobile && isOwnMake(device)) {
    rows.push(
      row('datacollector.flowCardStatusName', device.flowCardStatusName),
      row('datacollector.ispName', device.ispName),
      row('datacollector.flowUseDetail', device.flowUseDetail),
    )
  }
  // `canTopUp` is false on the international site, so a GPS device's row there shows the time
  // without a way to top up.
  if (isMobile || (isInternationalSite() && device.productTypeCode === DeviceType.GPS)) {
    const way: Partial<DetailRow> = canTopUp(device)
      ? { tap: topUp, badge: { text: text('datacollector.topUpNow'), color: 'accent' } }
      : {}
    rows.push(row('datacollector.flowExpirationTime', device.expirationTime, way))
  }
  // Undefined leaves the row out, null shows it without a value, and empty text means that there
  // was no report, which is put into words for modules only.
  if (reportTime !== undefined) {
    const none = kind === 'module' ? text('common.layout.noReport') : ''
    rows.push(row('datacollector.updateTime', reportTime === '' ? none : reportTime))
  }
  if (isMobile && showsMaker()) rows.push(row('datacollector.firmName', device.firmTypeName))
  return rows
}

/** A meter can hang on an inverter in place of a module. */
export const reportsThrough = ({ productTypeCode, productModelCode }: DeviceDetailRecord): DeviceType =>
  productTypeCode === DeviceType.AMMETER && productModelCode === '004.000.000'
    ? DeviceType.INVERTER
    : DeviceType.WIFI

/**
 * Rows about where a device belongs: its name, plant, capacities and address, then either the
 * loads of a module or what the device reports through.
 */
function access(device: DeviceDetailRecord, taps: InformationTaps): DetailRow[] {
  const { edit, openPlant, openMap, openReporting, showLoads } = taps
  const kind = kindOf(device.productTypeCode)
  // Builds the tap for one field; without `edit` the empty object leaves the row as plain text.
  const editing = (field: Parameters<NonNullable<typeof edit>>[0]): Partial<DetailRow> =>
    edit ? { tap: () => edit(field), mark: 'edit' } : {}
  const rows = [
    row('common.layout.name', device.name, editing('name')),
    row('common.layout.powerStation', device.powerPlantName, device.powerPlantId ? { tap: openPlant } : {}),
  ]
  // A hybrid passes both this condition and the next, so it has two capacity rows. An inverter has
  // only this one, a converter only the battery's.
  if (kind === 'inverter' || kind === 'hybrid') {
    const label = kind === 'hybrid' ? 'AccessCapacity' : 'devCapacity'
    rows.push(measured(`component.deviceDetails.${label}`, device.userKwp, 'kW', editing('userKwp')))
  }
  if (kind === 'hybrid' || kind === 'converter') {
    const label = 'component.deviceDetails.AccessBatteryCapacity'
    rows.push(measured(label, device.batteryCapacity, 'kWh', editing('batteryCapacity')))
  }
  if (device.plantAddress) {
    rows.push(row('datacollector.stationAddress', device.plantAddress, { tap: openMap, mark: 'map' }))
  }
  // A module has loads of its own, and a missing count reads 0. Any other device names what it
  // reports through.
  if (kind === 'module') {
    rows.push(
      row('datacollector.NumberofLoads', device.cmLoadedNumber || 0, { tap: showLoads }),
      row('datacollector.createTime', device.createdTime),
    )
  } else {
    // This changes the label only; the value is the device's PN in both cases, and without a PN
    // there is nothing to open.
    const through = reportsThrough(device)
    const label = through === DeviceType.INVERTER ? 'owningInverter' : 'dataCollector'
    rows.push(row(`common.layout.${label}`, device.pn, { tap: device.pn ? openReporting : undefined }))
  }
  return rows
}

/**
 * Returns a list so that the caller can spread it: one section for a 4G or WiFi module, none for
 * any other type.
 */
function network({ productTypeCode }: DeviceDetailRecord, more: MoreInformation): DetailSection[] {
  const { mobile = {}, wifi = {} } = more
  const type = productTypeCode ?? ''
  // The three rows of the serial line, which both types of module end with.
  const line = ({ commState, commBaudRate, masterStaCommAddr }: Partial<GprsInfoRecord>) => [
    row('datacollector.communicationState', commState),
    row('datacollector.communicationBaudRate', commBaudRate),
    row('datacollector.slaveStationCommunicationAddress', masterStaCommAddr),
  ]
  if (type === DeviceType.FOURTH_GENERATION) {
    const rows = [
      row('datacollector.IMSI', mobile.imsi),
      row('datacollector.ICCID', mobile.iccid),
      row('datacollector.IMEI', mobile.imei),
      row('datacollector.longitude', mobile.longitude),
      row('datacollector.latitude', mobile.latitude),
      signalRow(mobile.signalStrength, type),
      ...line(mobile),
    ]
    return [{ title: text('datacollector.GprsMsg'), rows }]
  }
  if (type !== DeviceType.WIFI) return []
  const rows = [
    signalRow(wifi.signalStrength, type),
    row('datacollector.ipAddress', wifi.ethernetIpAddr),
    row('datacollector.macAddress', wifi.macAddr),
    row('datacollector.SSID', wifi.ssid),
    row('datacollector.networkFrequencyBand', wifi.nwFreqBand),
    ...line(wifi),
  ]
  return [{ title: text('datacollector.networkMsg'), rows }]
}

/** What the cloud keeps about a device, for any kind of it. */
export const deviceInformation = (
  device: DeviceDetailRecord,
  more: MoreInformation,
  taps: InformationTaps,
): DetailSection[] => [
  { rows: identity(device, more, taps) },
  { title: text('common.layout.accessInfo'), rows: access(device, taps) },
  ...network(device, more),
]
