import { DeviceType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { DTU_MAP, EMS_PCS_MAP, INVERTER_MAP, INVERTERS_MAP, type CurrentDevice } from '@/on-site/devices'
import { hasParamPermission, pickParamsByAddress } from '@/on-site/parameters/rows'
import { takesSnInPieces } from '@/on-site/parameters/serial-number'
import { antiRefluxGroup, useLocalAntiReflux } from '@/on-site/parameters/use-local-anti-reflux'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { handOver, isOverBluetooth, openDetail, openPage } from './routes'
import type { OnSiteDevice } from './use-devices'

export type EntryName =
  'address' | 'sn' | 'gridCode' | 'parameters' | 'upgradeDevices' | 'system' | 'acquisition' | 'antiReflux'

export interface MenuEntry {
  name: EntryName
  /** Translation key. */
  label: string
  picture: string
}

const setting = (name: string) => `solvane.app.common.setting.${name}`
const labels: Record<EntryName, string> = {
  address: setting('deviceAddress'),
  sn: setting('snSetting'),
  gridCode: setting('gridCode'),
  parameters: setting('setting'),
  upgradeDevices: setting('upgrade'),
  system: setting('system'),
  acquisition: 'solvane.app.localDebug.dataAcquisition.index',
  antiReflux: 'solvane.app.common.layout.antiBackflowSetting',
}

/** Each site has its own order and pictures. */
const chinaEntries: [EntryName, string][] = [
  ['address', 'device-address'],
  ['sn', 'sn-setting'],
  ['gridCode', 'gridcode'],
  ['parameters', 'control'],
  ['upgradeDevices', 'firmware'],
  ['system', 'system'],
  ['acquisition', 'fault-recording'],
  ['antiReflux', 'anti-reflux'],
]
const intlEntries: [EntryName, string][] = [
  ['gridCode', 'grid-code-settings'],
  ['upgradeDevices', 'firmware-upgrade'],
  ['parameters', 'parameter-settings'],
  ['system', 'system-information'],
  ['address', 'device-address'],
  ['sn', 'sn-setting'],
  ['acquisition', 'fault-recording'],
  ['antiReflux', 'anti-reflux'],
]
const overBluetooth: readonly EntryName[] = ['gridCode', 'parameters', 'system', 'address']

/** What the link lets the user do with the devices behind the module, as far as they are known. */
export function menuEntries(devices: readonly OnSiteDevice[] = []): MenuEntry[] {
  const international = isInternationalSite()
  const folder = international ? '/static/intl-svg/service/wifi' : '/static/svg/wifi-config'
  return (international ? intlEntries : chinaEntries)
    .filter(([name]) => !isOverBluetooth() || overBluetooth.includes(name))
    .filter(([name]) => name !== 'antiReflux' || !lackAntiReflux(devices))
    .map(([name, picture]) => ({ name, label: labels[name], picture: `${folder}/${picture}.svg` }))
}

const settable = [...INVERTERS_MAP, ...EMS_PCS_MAP]

/** Whom an entry can be about. Where a data logger is, it limits what all inverters feed in together. */
export function candidates(entry: EntryName, devices: readonly OnSiteDevice[]): OnSiteDevice[] {
  const ofTypes = (types: readonly string[]) =>
    devices.filter(({ productTypeCode }) => types.includes(String(productTypeCode)))
  if (entry !== 'antiReflux') return ofTypes(settable)
  const loggers = ofTypes(DTU_MAP)
  return loggers.length ? loggers : ofTypes(INVERTER_MAP)
}

function lackAntiReflux(devices: readonly OnSiteDevice[]): boolean {
  const asked = candidates('antiReflux', devices)
  return asked.length > 0 && !asked.some(antiRefluxGroup)
}

const identity = {
  address: { place: 'deviceAddress', missing: 'solvane.app.localDebug.setting.noSupportSetAddress' },
  sn: { place: 'deviceSn', missing: 'solvane.app.localDebug.setting.noSupportSetSN' },
} as const

/** Why the entry can't be opened for this device, as a translation key. */
export function refusal(entry: EntryName, device: CurrentDevice): string | undefined {
  if (entry !== 'address' && entry !== 'sn') return undefined
  const { place, missing } = identity[entry]
  const { type, table, places } = tablesOf(device)
  const addresses = places?.[place] ?? []
  // Devices that take the serial number in pieces have a place of their own for it.
  const needsNone = entry === 'sn' && takesSnInPieces(device)
  if (!type || !device.productProtocol || (!addresses.length && !needsNone)) return missing
  const [row] = table ? pickParamsByAddress(table, addresses) : []
  return row && !hasParamPermission(row.permission_level)
    ? 'solvane.app.deviceDetail.gridcodeSetting.permissionDenied'
    : undefined
}

/** A module from before modules could tell their devices is upgraded under this number, which stands for itself. */
const oldModule = {
  sn: '25220011',
  productTypeCode: DeviceType.WIFI,
  productProtocol: '000.000.001',
  needToUpdateFlag: 'true',
}

export const openUpgrade = (isOldModule: boolean) =>
  isOldModule ? openPage('upgrade', oldModule) : openPage('upgradeDevices')

/** Opens the entry's page for a device that `refusal` lets through. */
export async function openEntry(
  entry: Exclude<EntryName, 'upgradeDevices'>,
  device: OnSiteDevice,
  devices: readonly OnSiteDevice[],
): Promise<void> {
  if (entry === 'system') return openDetail(device, 'arguments')
  if (entry !== 'antiReflux') return openPage(entry, handOver(device))
  const byType = Object.fromEntries(devices.map((own) => [own.productTypeCode, own]))
  await useLocalAntiReflux().goToLocalDebugAntiRefluxPage(handOver(device), byType)
}
