import { isInternationalSite } from '@/core/locale/locale-store'
import { DeviceType } from '@/core/enums'
import type { DeviceDetailRecord } from '@/core/records/device'
import { kindOf, type DeviceKind } from '@/near-end/devices/kinds'
import { remoteEntries, type RemoteEntry } from './remote-entries'

/** A change that the device's own page makes, after a question. */
export type DeviceChange = 'replace' | 'unbind' | 'delete'

type ActionLook = Pick<RemoteEntry, 'label' | 'icon' | 'picture' | 'permission' | 'kinds'>

const picture = (name: string) => `/static/intl-svg/device-details/${name}.svg`
const changes: Record<DeviceChange, ActionLook> = {
  replace: {
    label: 'solvane.app.common.setting.replaceDev',
    icon: 'replace-device',
    picture: picture('change-device'),
    permission: 'ReplaceDeviceButton',
    kinds: ['inverter', 'hybrid', 'logger', 'module'],
  },
  unbind: {
    label: 'solvane.app.common.layout.unbindingEquipment',
    icon: 'unbind',
    picture: picture('unlink'),
    permission: 'UnbindDeviceButton',
    kinds: ['inverter', 'hybrid', 'logger', 'module', 'meter', 'weather', 'substation', 'charger'],
  },
  delete: {
    label: 'solvane.app.common.setting.delete',
    icon: 'delete-device',
    picture: picture('delete'),
    permission: 'DeleteDeviceButton',
    kinds: ['inverter', 'hybrid', 'converter', 'logger', 'module', 'meter', 'weather', 'substation'],
  },
}

const { network, ...settings } = remoteEntries
export const deviceActions = { ...settings, ...changes, network }
export type DeviceActionName = keyof typeof deviceActions

const menus = {
  china: [
    'parameters',
    'gridCode',
    'power',
    'upgrade',
    'components',
    'replace',
    'unbind',
    'network',
    'delete',
  ],
  // The settings stand on the page itself.
  international: ['unbind', 'network', 'replace', 'delete', 'components'],
} as const satisfies Record<string, DeviceActionName[]>

/** What the menu of a device offers to whoever manages it and may do it. */
export function deviceMenu({ productTypeCode }: DeviceDetailRecord): DeviceActionName[] {
  const international = isInternationalSite()
  const kind = kindOf(productTypeCode)
  return (international ? menus.international : menus.china).filter((name) => {
    // A 4G module has no network that the China site could change.
    if (name === 'network' && !international && productTypeCode === DeviceType.FOURTH_GENERATION) return false
    return kind !== undefined && (deviceActions[name].kinds as readonly DeviceKind[]).includes(kind)
  })
}
