import { LocalDebugMode } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'
import type { RouteName } from '@/core/routes'
import { kindOf } from '@/on-site/devices/kinds'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import type { OnSiteDevice } from './use-devices'

type Names = readonly [china: RouteName | undefined, international: RouteName, bluetooth?: RouteName]

/** The names that one page has: by site over an access point, and over Bluetooth if it is there at all. */
const names = {
  devices: ['LocalDebugDeviceList', 'Intl_LocalDebugDeviceList', 'Intl_BluetoothLocalDebugDeviceList'],
  /** The ways to a device's views; the China site opens them at once. */
  card: [undefined, 'Intl_LocalDebug_DeviceDetails', 'Intl_BluetoothLocalDebug_DeviceDetails'],
  inverter: [
    'InverterDetailLocalDebug',
    'Intl_InverterDetailLocalDebugDetails',
    'Intl_Ble_LocalDebug_InverterDetails',
  ],
  converter: ['EmsPcsDetailLocalDebug', 'Intl_EmsDetailLocalDebugDetails', 'Intl_Ble_LocalDebug_PcsDetails'],
  module: [
    'CommunicationModuleDetailLocalDebug',
    'Intl_CommunicationModuleDetailLocalDebugDetails',
    'Intl_Ble_LocalDebug_CommunicationDetails',
  ],
  logger: [
    'DataloggerDetailLocalDebug',
    'Intl_DataloggerDetailLocalDebugDetails',
    'Intl_Ble_LocalDebug_DataloggerDetails',
  ],
  parameters: ['ParamSettingLocalDebug', 'Intl_ParamSettingLocalDebug', 'Intl_Ble_LocalDebug_ParamSetting'],
  parameterList: [
    'ParamSettingDetailsLocalDebug',
    'Intl_ParamSettingDetailsLocalDebug',
    'Intl_Ble_LocalDebug_ParamSettingDetails',
  ],
  gridCode: ['LocalDebug_GridCode', 'Intl_LocalDebug_GridCode', 'Intl_Ble_LocalDebug_GridCode'],
  gridCodeChoice: [
    'LocalDebug_GridCode_Select',
    'Intl_LocalDebug_GridCode_Select',
    'Intl_Ble_LocalDebug_GridCode_Select',
  ],
  upgradeDevices: ['LocalDebug_FirmwareUpgradeDeviceList', 'Intl_LocalDebug_FirmwareUpgradeDeviceList'],
  upgrade: ['LocalDebug_FirmwareUpgrade', 'Intl_LocalDebug_FirmwareUpgrade'],
  packages: ['LocalDebug_SelectFirmwarePackage', 'Intl_LocalDebug_SelectFirmwarePackage'],
  address: ['LocalDebug_Device_Address', 'LocalDebug_Device_Address', 'LocalDebug_Device_Address'],
  sn: ['LocalDebug_Sn_Setting', 'LocalDebug_Sn_Setting'],
  acquisition: ['LocalDebugIntelligentDiagnosis', 'LocalDebugIntelligentDiagnosis'],
} satisfies Record<string, Names>

export type OnSitePage = keyof typeof names

/** All on-site pages of the server site, over either link. */
export const onSiteRoutes = (): RouteName[] =>
  Object.values<Names>(names)
    .flatMap(([china, international, bluetooth]) => [
      isInternationalSite() ? international : china,
      bluetooth,
    ])
    .filter((name) => name !== undefined)

export const isOverBluetooth = (): boolean =>
  useLocalDebugStore().localDebugMode === LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH

/** Undefined where the link has no such page. */
function onSiteRoute(page: OnSitePage): RouteName | undefined {
  const [china, international, bluetooth]: Names = names[page]
  if (isOverBluetooth()) return bluetooth
  return isInternationalSite() ? international : china
}

/** The page with a device's values; none for a type that isn't served on site. */
function detailRoute(type: number | string): RouteName | undefined {
  const kind = kindOf(type)
  switch (kind) {
    case 'inverter':
    case 'hybrid':
      return onSiteRoute('inverter')
    case 'converter':
    case 'module':
    case 'logger':
      return onSiteRoute(kind)
    default:
      return undefined
  }
}

/** The views of a device's own page, by the numbers that they are opened with. */
export const viewNumbers = { survey: 0, information: 1, arguments: 2 } as const
export type ViewName = keyof typeof viewNumbers

const detailOf = ({ sn, productTypeCode, productProtocol, hasDtuDevice }: OnSiteDevice, view?: ViewName) => ({
  sn,
  productTypeCode,
  deviceProtocolVer: productProtocol,
  hasDtuDevice,
  current: view && viewNumbers[view],
})

/** What a function's page is opened with. */
export const handOver = ({ sn, productTypeCode, productProtocol, hasDtuDevice }: OnSiteDevice) => ({
  sn,
  productTypeCode,
  productProtocol,
  hasDtuDevice,
})

/** A page hands on the link that it was opened over. */
const withLink = (params: object) => ({ ...params, deviceId: navigator.top()?.params.deviceId })

const open = async (route: RouteName | undefined, params: object = {}) => {
  if (route) await router.pushFromTop(route, withLink(params))
}

/** Does nothing where the link has no such page. */
export const openPage = (page: OnSitePage, params?: object): Promise<void> => open(onSiteRoute(page), params)

/** What the user picks there; nothing when he comes back without. */
export async function askPage<Answer>(page: OnSitePage, params: object): Promise<Answer | undefined> {
  const route = onSiteRoute(page)
  return route && ((await navigator.ask(route, withLink(params))) as Answer | undefined)
}

export const openDetail = (device: OnSiteDevice, view: ViewName): Promise<void> =>
  open(detailRoute(device.productTypeCode), detailOf(device, view))

/** What a tap on a device in a list opens. */
export function openCard(device: OnSiteDevice): Promise<void> {
  const card = onSiteRoute('card')
  return card ? open(card, { ...detailOf(device), known: device.known }) : openDetail(device, 'survey')
}
