import { difference } from 'es-toolkit'
import { isInternationalSite } from '@/core/locale/locale-store'
import { DeviceType } from '@/core/enums'
import type { DeviceDetailRecord } from '@/core/records/device'
import type { DeviceKind } from '@/on-site/devices/kinds'
import { kindOfDevice } from './kind-of-device'
import { remoteEntries, type RemoteEntry } from './remote-entries'

/** A change that the device's own page makes, after a question. */
export type DeviceChange = 'replace' | 'unbind' | 'delete'

type ActionLook = Pick<RemoteEntry, 'label' | 'icon' | 'picture' | 'permission'>

const picture = (name: string) => `/static/intl-svg/device-details/${name}.svg`
const changes: Record<DeviceChange, ActionLook> = {
  replace: {
    label: 'solvane.app.common.setting.replaceDev',
    icon: 'replace-device',
    picture: picture('change-device'),
    permission: 'ReplaceDeviceButton',
  },
  unbind: {
    label: 'solvane.app.common.layout.unbindingEquipment',
    icon: 'unbind',
    picture: picture('unlink'),
    permission: 'UnbindDeviceButton',
  },
  delete: {
    label: 'solvane.app.common.setting.delete',
    icon: 'delete-device',
    picture: picture('delete'),
    permission: 'DeleteDeviceButton',
  },
}

export const deviceActions = { ...remoteEntries, ...changes }
export type DeviceActionName = keyof typeof deviceActions

const inverter: DeviceActionName[] = [
  'parameters',
  'gridCode',
  'power',
  'upgrade',
  'components',
  'replace',
  'unbind',
  'delete',
]
const chinaMenus: Record<DeviceKind, DeviceActionName[]> = {
  inverter,
  hybrid: inverter,
  converter: ['parameters', 'gridCode', 'power', 'upgrade', 'delete'],
  logger: ['parameters', 'upgrade', 'replace', 'unbind', 'delete'],
  module: ['parameters', 'upgrade', 'replace', 'unbind', 'network', 'delete'],
  meter: ['unbind', 'delete'],
  weather: ['unbind', 'delete'],
  substation: ['unbind', 'delete'],
  charger: ['parameters', 'unbind'],
  battery: [],
}
/** The settings stand on the page itself. */
const internationalMenus: Record<DeviceKind, DeviceActionName[]> = {
  inverter: ['unbind', 'replace', 'delete', 'components'],
  hybrid: ['unbind', 'replace', 'delete', 'components'],
  converter: ['unbind', 'replace', 'delete'],
  logger: ['unbind', 'replace', 'delete'],
  module: ['unbind', 'network', 'replace', 'delete'],
  meter: ['unbind', 'delete'],
  weather: ['unbind', 'delete'],
  substation: ['unbind', 'delete'],
  charger: ['unbind', 'replace', 'delete'],
  battery: [],
}

/** What the menu of a device offers to whoever manages it and may do it. */
export function deviceMenu(device: DeviceDetailRecord): DeviceActionName[] {
  const international = isInternationalSite()
  const kind = kindOfDevice(device)
  const names = kind ? (international ? internationalMenus : chinaMenus)[kind] : []
  const lacking: DeviceActionName[] = []
  // The China site could change no network of a 4G module.
  if (!international && device.productTypeCode === DeviceType.FOURTH_GENERATION) lacking.push('network')
  // A small converter stays in its plant.
  if (device.productTypeCode === DeviceType.EMS_PCS_209) lacking.push('unbind', 'replace')
  return difference(names, lacking)
}
