/*
 * Describes the service page's menu as data and cuts it down to what the signed-in user may open.
 * The entries are constants; the two exported functions filter them by button permission on each
 * call, so a change of rights shows at the next call. An entry carries its target page, its
 * parameters and, where a flow keeps state in the Bluetooth store, a function that clears it.
 */
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import type { RouteName } from '@/core/routes'
import { hasButtonPermission } from '@/core/session/permissions'

export interface ServiceEntry {
  /** A translation key. */
  label: string
  /**
   * Path of an image under /static, not an icon name.
   */
  icon: string
  /**
   * Code given to hasButtonPermission; the entry is dropped when that says no.
   */
  permission: string
  /**
   * Typed as a route name, so a page that is renamed or removed breaks the build here and not the
   * menu at run time.
   */
  pageName: RouteName
  params?: Record<string, unknown>
  /** What a flow may have left from its last run. */
  prepare?: () => void
}
interface ServiceGroup {
  /** A translation key. */
  name: string
  /**
   * Stands above the permissions of the items: without it the whole group goes, even if some of
   * its items would be allowed.
   */
  permission: string
  items: ServiceEntry[]
}

/**
 * Shortens the translation keys: serve('helpCenter') gives the key that ends in serve.helpCenter.
 */
const serve = (key: string) => `solvane.app.serve.${key}`
/**
 * icon('faqs') gives /static/intl-svg/service/faqs.svg. The shortcuts write their paths out
 * because their images lie in another folder.
 */
const icon = (name: string) => `/static/intl-svg/service/${name}.svg`

/**
 * Resets the entry flags, the stored serial number and the quick install data together, so that
 * Wi-Fi configuration does not start with values from another way in.
 */
function forgetWifiConfiguration(): void {
  const bluetooth = useBluetoothStore()
  bluetooth.updateIsFromAddDeviceEntry(false)
  bluetooth.updatecCommunicationMuduleSn('')
  bluetooth.updateIsFromLoginEntry(false)
  bluetooth.clearQuickInstallInfo()
}

const shortcuts: ServiceEntry[] = [
  {
    label: 'solvane.app.common.layout.alarm',
    icon: '/static/svg-international/service-alarm.svg',
    permission: 'Alarm',
    pageName: 'Intl_Alarm',
  },
  {
    label: serve('workOrder'),
    icon: '/static/svg-international/work-order.svg',
    permission: 'MyWorkOrder',
    pageName: 'Intl_WorkOrder',
  },
]

const groups: ServiceGroup[] = [
  {
    name: serve('debugTool'),
    permission: 'DebugTool',
    items: [
      {
        label: 'solvane.app.login.quickInstall',
        icon: icon('quick-install'),
        permission: 'QuickInstall',
        pageName: 'IntlConnectingDevice',
        params: { isFromQuickInstall: true, code: 'QuickInstall' },
        // Wrapped in a function so that the store is reached when prepare is called, not while
        // this module loads.
        prepare: () => useBluetoothStore().clearQuickInstallInfo(),
      },
      {
        label: serve('localDebug.localDebug'),
        icon: icon('local-access'),
        permission: 'LocalDebug',
        pageName: 'Intl_LocalDebug_SelectConnectionMode',
        params: { code: 'LocalDebug' },
      },
      {
        label: serve('wifiConfig.wifiConfig'),
        icon: icon('wifi-configuration'),
        permission: 'WifiConfiguration',
        pageName: 'IntlSelectConnectionMode',
        params: { code: 'WifiConfiguration' },
        prepare: forgetWifiConfiguration,
      },
      {
        label: serve('firmware.firmware'),
        icon: icon('firmware-download'),
        permission: 'FirmwareManagement',
        pageName: 'IntlFirmwareManagement',
      },
      {
        label: serve('downloadGridCode.downloadGridCode'),
        icon: icon('gird-code-download'),
        permission: 'GridCode',
        pageName: 'IntlGridCode',
      },
      {
        label: serve('deviceData.deviceData'),
        icon: icon('device-data'),
        permission: 'DeviceData',
        pageName: 'IntlDeviceData',
      },
    ],
  },
  {
    name: serve('commonService'),
    permission: 'CommonService',
    items: [
      {
        label: serve('warrantyInquiry.warrantyInquiry'),
        icon: icon('warranty-query'),
        permission: 'WarrantyInquiry',
        pageName: 'Intl_WarrantyInquiry',
      },
      {
        label: serve('extendWarranty.equipmentExtendWarranty'),
        icon: icon('service-extend-warranty-icon'),
        permission: 'ExtendWarranty',
        pageName: 'IntlExtendWarrantyList',
      },
    ],
  },
  {
    name: serve('helpCenter'),
    permission: 'SupportCenter',
    items: [
      {
        label: serve('customerService.customerService'),
        icon: icon('customer-service'),
        permission: 'ServiceHotline',
        pageName: 'Intl_ServiceHotline',
      },
      {
        label: serve('operatingManual.operatingManual'),
        icon: icon('operating-manual'),
        permission: 'OperationManual',
        pageName: 'Intl_OperationManual',
      },
      {
        label: serve('operationVideo.operationVideo'),
        icon: icon('video-tutoria'),
        permission: 'OperationVideo',
        pageName: 'Intl_OperationVideo',
      },
      {
        label: serve('commonProblem.commonProblem'),
        icon: icon('faqs'),
        permission: 'CommonQuestion',
        pageName: 'Intl_CommonQuestion',
      },
      {
        label: serve('feedfack.feedfack'),
        icon: icon('feedback'),
        permission: 'FeedBack',
        pageName: 'Intl_FeedBack',
      },
    ],
  },
]

/**
 * Keeps the order of the entries and returns a new array, so the constants above stay whole for
 * the next call.
 */
const allowed = <T extends { permission: string }>(entries: T[]) =>
  entries.filter(({ permission }) => hasButtonPermission(permission))

export const allowedShortcuts = () => allowed(shortcuts)
/** A group that would be empty is left out. */
export const allowedGroups = () =>
  allowed(groups)
    .map((group) => ({ ...group, items: allowed(group.items) }))
    .filter(({ items }) => items.length)
