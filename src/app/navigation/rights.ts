import { uniq } from 'es-toolkit'
import { getDeviceDetailsApi } from '@/api/device'
import { isManagedPlant } from '@/app/managed-plant'
import { loadPermissions } from '@/app/startup/permissions'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { letClientTell } from '@/core/requests/who-tells'
import type { RouteName } from '@/core/routes'
import { isDemoMode, isSignedIn } from '@/core/session/demo-site'
import { hasButtonPermission } from '@/core/session/permissions'
import { showToast, type Destination } from '@/runtime'

/** Pages that change something, by the rights of the menu entries that lead there: one of them is enough. */
const pages: Record<string, RouteName[]> = {
  // Devices.
  ComponentConfigure: [
    'ComponentConfigure',
    'ComponentEdit',
    'Intl_ComponentConfigure',
    'Intl_ComponentEdit',
  ],
  FirmwareUpgradeButton: ['CloudFirmwareUpgrade', 'IntlCloudFirmwareUpgrade'],
  NetworkCodeSettingButton: ['GridCodeSetting', 'Intl_GridCodeSet'],
  ParameterSettingEntry: ['ParamSetting', 'Intl_ParamSetting'],
  PowerSettingButton: ['PowerSetting', 'Intl_PowerSetting'],
  // Plants.
  AddDeviceByScanCode: ['BindEquipment', 'Intl_BindEquipment'],
  EditPowerStationInfo: ['EditStation'],
  'EditPowerStationInfo PowerStationAuth': ['IntlEditStation'],
  PowerStationAuth: ['StationAuthorization', 'IntlStationAuthorization'],
  ToCreateStationPage: ['CreateStation'],
  'ToCreateStationPage QuickInstall': ['IntlCreateStation'],
  'AddDeviceByScanCode QuickInstall': ['Intl_CreateOrselectPlant', 'Intl_SelectPlant'],
  // Alarms, work orders and feedback.
  'AddWorkOrder CreateWorkOrder': ['Intl_CreateWorkOrder'],
  AlarmMenu: [
    'Intl_NotifyLang',
    'Intl_NotifySetting',
    'Intl_PushNotify',
    'NotifyLang',
    'NotifySetting',
    'PushNotify',
  ],
  CreateMyWorkOrderButton: ['CreateWorkOrder'],
  FeedBack: ['Intl_FeedBack'],
  'FeedBack HealthConsultation': ['FeedBack'],
  HealthConsultation: ['HealthNotificationSetting', 'HealthPushNotification'],
  MyWorkOrderPage: ['HandleWorkOrder'],
  // Records, reports, orders and invoices.
  DeviceData: ['DeviceDataSetting', 'IntlDeviceDataSetting'],
  'IssueInvoice MyOrder': ['IssueInvoice'],
  ModuleRepurchase: ['ModuleRepurchase'],
  OperateReport: ['ReportSetting'],
  TrafficRecharge: ['TrafficRecharge'],
  // Accounts.
  AccountModifyEmail: ['Intl_ModifyEmail', 'ModifyEmail'],
  AccountModifyName: ['Intl_ModifyName', 'ModifyName'],
  AccountModifyPhone: ['ModifyPhone'],
  AccountModifySuperior: ['Intl_ModifySuperior', 'ModifySuperior'],
  MyIncomeEp: ['Intl_IncomeEp', 'MyIncomeEp'],
  MyIncomeUnit: ['Intl_IncomeUnit'],
  MyModifyPassword: ['Intl_ModifyPassword'],
  MyUserManage: [
    'CreateUser',
    'EditUser',
    'Intl_CreateUser',
    'Intl_EditUser',
    'Intl_UserDetails',
    'Intl_UserManage',
    'UserDetails',
    'UserManage',
  ],
}
export const rightsOf = new Map(
  Object.entries(pages).flatMap(([rights, names]) => names.map((name) => [name, rights.split(' ')])),
)
/** Offered to all who manage the plant. */
const forManagers: RouteName[] = ['AntiReflux', 'Charging', 'IntlAntiReflux']

/**
 * What the menus ask before they show: whether the plant that a page is about is the user's, or he its guest. An address can name
 * a plant of his beside a device of others.
 */
async function isManaged({ sn, plantId, stationId, powerPlantId }: Destination['params']) {
  const plants = [plantId, stationId, powerPlantId].filter(Boolean).map(String)
  if (sn) {
    const device = await getDeviceDetailsApi({ sn: String(sn) }).catch(letClientTell)
    if (!isSuccess(device) || !device?.result) return undefined
    plants.push(device.result.powerPlantId)
  }
  const verdicts = await Promise.all(uniq(plants).map(isManagedPlant))
  return verdicts.includes(false) ? false : verdicts.includes(undefined) ? undefined : true
}

/** An address, which anybody can write, opens no page that changes what the user's menus keep from him. */
export async function mayOpenByAddress({ name, params }: Destination): Promise<boolean> {
  const page = name as RouteName
  const rights = rightsOf.get(page)
  // A user who has yet to sign in is sent to do so; the demo site changes nothing.
  if ((!rights && !forManagers.includes(page)) || !isSignedIn() || isDemoMode()) return true
  const holdsOne = () => !rights || rights.some(hasButtonPermission)
  // The user's list of rights may be older than this one, or not here yet.
  if (!holdsOne()) await loadPermissions()
  const verdict = holdsOne() && (await isManaged(params))
  if (verdict === false) showToast(t('solvane.app.deviceDetail.gridcodeSetting.permissionDenied'))
  return verdict === true
}
