/*
 * Maps each page name to its source path, its site, its flags and the names it may be opened with,
 * and derives the types for opening a page from the same table. The helpers made by `on` build
 * each entry from a string such as 'id sn data!'. At run time only the words marked "!" survive,
 * as `memory`; the whole string lives on in the type, where `Words` splits it for `RouteParams`.
 * The entries are built once, when the module loads, so the helpers and the shared strings must
 * stand above the table that uses them.
 */
import type { RouteDef } from '@/runtime'

/**
 * The site is only recorded here; no entry is left out because of it. 'both' is a value of its
 * own, so a reader that compares with 'china' or 'intl' alone would miss pages such as `Scan` and
 * `SelectRegion`. Neither the name nor the path of a page tells its site reliably:
 * `Intl_Ble_LocalDebug_GridCode` lies under pages/international and is 'both', while `GoogleMap`
 * has no prefix, lies under pages/common and is 'intl'. Go by the helper that built the entry.
 */
type Site = 'china' | 'intl' | 'both'

/**
 * Adds the app's own field to the route type of the runtime. As it extends `RouteDef`, an entry
 * can be handed over wherever the runtime's type is asked for, without being converted. The
 * parameter string isn't declared here: `on` adds it to the type of each single entry, because it
 * differs from page to page and would be lost in one common type.
 */
interface AppRoute extends RouteDef {
  /**
   * Required, so an entry written into the table by hand without a site fails to compile at
   * `routes`. Entries that come from `on` are cast to this type, so for them it is the returned
   * object that guarantees the field, not the compiler: whoever changes that object must keep the
   * site in it.
   */
  site: Site
}

/** The words of "id sn data!": what a page may be opened with. */
type Words<Text extends string> = Text extends `${infer First} ${infer Rest}`
  ? Words<First> | Words<Rest>
  : Text extends `${infer Name}!`
    ? Name
    : Text extends ''
      ? never
      : Text

/**
 * The only fields an entry may set through the third argument. The narrow choice matters because
 * `on` spreads the flags after the path and the site: a field of the same name in them would win.
 * A flag that isn't given is absent from the entry, not false, so readers should test whether it
 * is truthy rather than compare it with false. `Alarm`, for example, has `tabBar: true` and no
 * `ignoreAuth` key at all.
 */
type Flags = Pick<RouteDef, 'tabBar' | 'ignoreAuth' | 'overlay'>

/**
 * Called in two steps so that the site is fixed once, while the type of the parameter string is
 * inferred anew for each page. `extends string` makes the compiler keep the exact text, 'id
 * sysColumn' for instance, instead of widening it to string. With plain string, `Words` would give
 * string back and `RouteParams` would accept any name. A page without parameters falls back to the
 * default '', from which `Words` makes never, so it has no keys. Flags come third, so a page that
 * has flags but no parameters passes '' in between.
 */
const on =
  (site: Site) =>
  <Parameters extends string = ''>(path: string, parameters?: Parameters, flags?: Flags) => {
    // Picks the marked words, still with their mark: 'source account!' gives ['account!'], and
    // 'ssid password! moduleWiFiSSID pn' gives ['password!']. The mark must be the last character
    // of its word, and words are parted by spaces, just as `Words` reads them; the two must be
    // changed together. Without a parameter string the result is undefined; with '' the split
    // gives one empty word, which the filter drops, leaving an empty list. The check of the length
    // below covers both cases.
    const memory = parameters?.split(' ').filter((word) => word.endsWith('!'))
    // For `ChangeAlarmEmail`, opened with 'source account!', the entry has its path, the site
    // 'china' and `memory: ['account']`. The mark is cut off so that the name equals the key in
    // `RouteParams`. Without marked words the spread gets undefined or 0 and adds nothing, so
    // `memory` is absent rather than empty. The cast claims a `parameters` field that the object
    // doesn't have: it only carries the text to the type level, and reading it at run time gives
    // undefined. So 'source' leaves no trace here, and unmarked names can't be checked while the
    // app runs.
    return {
      path,
      site,
      ...flags,
      ...(memory?.length && { memory: memory.map((word) => word.slice(0, -1)) }),
    } as AppRoute & { parameters?: Parameters }
  }
/**
 * What `on` returns is still generic, so one helper serves pages with quite different parameter
 * strings, and each entry keeps its own. All pages flagged `tabBar` are built with this one:
 * `Alarm`, `My`, `Overview`, `Service` and `Station`. Whoever needs such a page for the other site
 * adds an entry with the flag there; nothing derives it from these.
 */
const china = on('china')
/**
 * Many of these pages have a namesake built with `china`, but the two entries are independent, and
 * their parameters may differ. `CreateWorkOrder` takes 'id workOrderId urlParams!' and
 * `Intl_CreateWorkOrder` only 'alarmId'; `DeviceGridCode` takes three names and
 * `IntlDeviceGridCode` one. So a parameter added to one page must be added to its counterpart by
 * hand if both need it, and code that opens either of them can't pass the same object unseen. The
 * prefix comes in two spellings, `Intl_` and `Intl`, and both are part of the names.
 */
const intl = on('intl')
/**
 * One entry and one source path for both sites, so a change to such a page or its parameters
 * reaches both at once. The site isn't part of the resulting type: the compiler sees the same
 * `AppRoute` whichever helper was used. Moving a page from here to `china` or `intl` therefore
 * raises no error where its name is still used for the other site; these places have to be looked
 * up by hand.
 */
const both = on('both')

// What several pages are opened with.
const onSiteDevice = 'sn productTypeCode deviceProtocolVer hasDtuDevice current deviceId'
/**
 * Shared by pages that set or examine a device on site, such as `LocalDebug_GridCode`,
 * `ParamSettingLocalDebug` and `LocalDebug_Sn_Setting`; a word added here is accepted by all of
 * them. It is close to `onSiteDevice` but not a part of it: the protocol is called
 * `productProtocol` here and `deviceProtocolVer` there, and `current` is missing. So parameters
 * received under one list must be renamed before they are passed on under the other.
 * `Intl_GridCodeSetting` has a similar list of its own, with `hasDtu` in place of `hasDtuDevice`.
 */
const deviceToSet = 'sn productTypeCode productProtocol hasDtuDevice deviceId'
/**
 * Used by `ConnectWiFiNetwork` and `Intl_ConnectWiFiNetwork`. The "!" gives both entries `memory:
 * ['password']`; the other three names stay unmarked. Keep the mark when editing: `Words` strips
 * it, so `RouteParams` has the key `password` with or without it, and the compiler wouldn't notice
 * that it had gone. The password would then count as an ordinary parameter, which may show in the
 * address.
 */
const setUpOverHotspot = 'ssid password! moduleWiFiSSID pn'
/**
 * The counterpart for `NetworkConfig` and `IntlNetworkConfig`: it names the device by `deviceId`
 * and has no `moduleWiFiSSID`. As the string is shared, both pages accept `isFromQuickInstall`,
 * although `SelectHomeWiFi` on the 'china' side doesn't declare it and only `Intl_SelectHomeWiFi`
 * does. No key is required, so a caller may leave it out, and the page must cope with its absence.
 * The mark on the password matters here as it does above.
 */
const setUpOverBluetooth = 'ssid password! deviceId pn isFromQuickInstall'
/**
 * Used alone by `PowerSetting`, `Intl_PowerSetting` and `Intl_ParamSetting`, and as the tail of a
 * longer string by the two progress pages: 'paramSign batchId ' and these four make six names. The
 * space before the insertion is needed, or the last word before it and the first one here would
 * melt into a single name. Like the other shared strings it must stay a const without a string
 * annotation, or its exact text is lost to the types. `ParamSetting` spells out the same four
 * words itself, so a change here doesn't reach it.
 */
const cloudDevice = 'dataSourceCode productTypeCode productModelCode sn'

/**
 * Every page: where it lives in src/, what it may be opened with, and its flags. Parameters marked "!" are records and
 * secrets: they stay in memory and never show in the address. So no address opens a page that takes one, which also suits
 * pages that send something by themselves.
 */
const table = {
  About: china('pages/my/about/about'),
  Account: china('pages/my/account/account'),
  Alarm: china('pages/alarm/alarm', '', { tabBar: true }),
  AlarmDetails: china('pages/alarm/alarm-details/alarmDetails', 'id'),
  Amap: china('pages/common/map/amap', 'longitude latitude address'),
  AntiReflux: china('pages/station/station-detail/anti-reflux/index', 'equipmentList plantId'),
  AppNotice: both('pages/common/app-dialog/index', 'data!', { overlay: true }),
  AppUpdate: china('pages/common/app-dialog/update', 'fromMessageStack updateObj!', {
    ignoreAuth: true,
    overlay: true,
  }),
  Article: china('pages/common/article/article', 'id sysColumn', { ignoreAuth: true }),
  Authentication: china('pages/my/logoff/authentication', 'account!'),
  BindEquipment: china('pages/station/equipment/bind-equipment/index', 'plantId result'),
  BindEquipment_4G: china(
    'pages/station/equipment/bind-equipment/bind-4G-success/index',
    'plantId productTypeCode pictureUrl',
  ),
  BindEquipment_WIFI: china(
    'pages/station/equipment/bind-equipment/bind-wifi-success/index',
    'plantId pn productTypeCode pictureUrl',
  ),
  CalibrationRecord: both('pages/common/calibration-record/index', 'plantId'),
  ChangeAlarmEmail: china('pages/alarm/push-notify/changeEmail', 'source account!'),
  ChangeAlarmPhone: china('pages/alarm/push-notify/changePhone', 'source account!'),
  Charging: china('pages/station/equipment/ev-charge/charging/index', 'sn'),
  ChargingRecord: china('pages/station/equipment/ev-charge/charging-record/index'),
  chargingResult: china(
    'pages/station/equipment/ev-charge/charging-result/index',
    'resultStatus chargingPileStatusInfo!',
  ),
  CloudFirmwareUpgrade: china(
    'pages/station/equipment/cloud-firmware-upgrade/cloud-firmware-upgrade/index',
    'sn',
  ),
  CommonQuestion: china('pages/service/common-question/commonQuestion'),
  CommunicationModuleDetail: china('pages/station/equipment/communication-module-detail/index', 'sn'),
  CommunicationModuleDetailLocalDebug: china(
    'pages/service/local-debug/device-details/communication-module-detail/index',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  ComponentConfigure: china('pages/station/equipment/component-configure/index', 'sn name'),
  ComponentEdit: china('pages/station/equipment/component-configure/edit', 'sn index'),
  ComponentInfo: china('pages/station/equipment/component-configure/info', 'data!'),
  ConnectingDevice: china('pages/service/wifi-config/bluetooth-distribution-network/connectingDevice', 'pn', {
    ignoreAuth: true,
  }),
  ConnectWiFiFail: china('pages/service/wifi-config/connectWiFiFail', 'reasonBit', { ignoreAuth: true }),
  ConnectWiFiNetwork: china('pages/service/wifi-config/connectWiFiNetwork', setUpOverHotspot, {
    ignoreAuth: true,
  }),
  ConnectWiFiSuccess: china('pages/service/wifi-config/connectWiFiSuccess', '', { ignoreAuth: true }),
  CreateStation: china('pages/station/create-station/index'),
  CreateStationSuccess: china('pages/station/create-station-success/index', 'plantId'),
  CreateUser: china('pages/my/user-manage/createUser'),
  CreateWorkOrder: china('pages/service/work-order/createWorkOrder', 'id workOrderId urlParams!'),
  CustomParameter: china('pages/station/equipment/custom-parameter/index', 'sn'),
  DarkPage: china('pages/login/dark-page/darkPage', 'code', { ignoreAuth: true }),
  DataloggerDetail: china('pages/station/equipment/datalogger-detail/index', 'sn'),
  DataloggerDetailLocalDebug: china(
    'pages/service/local-debug/device-details/datalogger-detail/index',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  DcParams: china('pages/station/equipment/inverter-detail/dc-params/dcParams', 'sn'),
  DcParamsLocalDebug: china(
    'pages/service/local-debug/device-details/inverter-detail/dc-params/dcParams',
    'dcInfo!',
    { ignoreAuth: true },
  ),
  DeviceData: china('pages/service/device-data/deviceData'),
  DeviceDataSearch: china('pages/service/device-data/search/index'),
  DeviceDataSetting: china('pages/service/device-data/setting/index'),
  DeviceFileList: china(
    'pages/service/device-data/file-list/index',
    'sn deviceSeries deviceType deviceProtocol',
  ),
  DeviceFirmware: china('pages/service/firmware-management/device-firmware/index', 'deviceInfo!'),
  DeviceGridCode: china('pages/service/grid-code/deviceGridCode', 'deviceType sn standard'),
  DistributionNetworkFail: china(
    'pages/service/wifi-config/bluetooth-distribution-network/distributionNetworkFail',
    'reasonBit',
    { ignoreAuth: true },
  ),
  DistributionNetworkSuccess: china(
    'pages/service/wifi-config/bluetooth-distribution-network/distributionNetworkSuccess',
    '',
    { ignoreAuth: true },
  ),
  DownloadElectronicInvoice: china('pages/service/invoicing/downloadElectronicInvoice', 'ossUrl!'),
  EditStation: china(
    'pages/station/edit-station/index',
    'stationId isFromInformationTab isFromModifiedTariff',
  ),
  EditUser: china('pages/my/user-manage/editUser', 'id'),
  ElectricalMeterDetail: china('pages/station/equipment/electrical-meter-detail/index', 'sn'),
  EmsPcsDetailLocalDebug: china(
    'pages/service/local-debug/device-details/ems-pcs-module-detail/index',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  EquipmentParameters: china('pages/alarm/alarm-details/equipmentParameters', 'sn alarmArgsReportTime'),
  EvChargeDetail: china('pages/station/equipment/ev-charge/ev-charge-detail/index', 'sn'),
  ExtendWarrantyDetails: china('pages/service/extend-warranty/extendWarrantyDetails', 'id'),
  ExtendWarrantyInfo: china('pages/service/extend-warranty/extendWarrantyInfo', 'id'),
  ExtendWarrantyList: china('pages/service/extend-warranty/extendWarrantyList'),
  ExtendWarrantyOrderResult: china('pages/service/extend-warranty/orderResult', 'id'),
  ExtendWarrantyPay: china('pages/service/extend-warranty/orderPay', 'id'),
  FeedBack: china('pages/service/feedback/index', 'sn'),
  FeedBackDetail: china('pages/service/feedback/details', 'id'),
  FeedBackList: china('pages/service/feedback/list', 'isHealthChannel'),
  FirmwareManagement: china('pages/service/firmware-management/firmware-management/index'),
  Forget: china('pages/login/forget/forget', '', { ignoreAuth: true }),
  FunctionUpgrade: both('pages/common/app-dialog/function-upgrade', 'updateObj!', {
    ignoreAuth: true,
    overlay: true,
  }),
  GoogleMap: intl('pages/common/map/googleMap', 'longitude latitude address'),
  GoogleMapWrapPage: both('pages/common/map/googleMapWrapPage'),
  GridCode: china('pages/service/grid-code/gridCode'),
  GridCodeDetails: china('pages/service/grid-code/gridCodeDetails', 'id'),
  GridCodeFault: china('pages/station/equipment/grid-code-setting/gridCodeFault', 'list!'),
  GridCodeSetting: china('pages/station/equipment/grid-code-setting/gridCodeSetting', 'sn deviceType'),
  Guide: both('pages/login/guide/guide', '', { ignoreAuth: true }),
  HandleWorkOrder: china(
    'pages/service/work-order/handleWorkOrder',
    'orderId roleKey workOrderStatus handleType',
  ),
  HealthConsultationDetail: china('pages/service/health-consultation/detail', 'id type'),
  HealthConsultationList: china('pages/service/health-consultation/list'),
  HealthNotificationSetting: china('pages/service/health-consultation/notificationSetting'),
  HealthPushNotification: china('pages/service/health-consultation/pushNotification'),
  HistoricalAlarm: china('pages/alarm/alarm-details/historicalAlarm', 'sn'),
  HybridInverterDetail: china('pages/station/equipment/hybrid-inverter-detail/index', 'sn'),
  Intl_About: intl('pages/international/my/about/about'),
  Intl_Account: intl('pages/international/my/account/account'),
  Intl_Alarm: intl('pages/international/service/alarm/index', 'stationId sn'),
  Intl_AlarmDetail: intl('pages/international/service/alarm/detail', 'id'),
  Intl_AlarmSearch: intl('pages/international/service/alarm/search', 'input'),
  Intl_AppUpdate: intl('pages/international/common/app-dialog/update', 'fromMessageStack updateObj!', {
    ignoreAuth: true,
    overlay: true,
  }),
  Intl_Article: intl('pages/international/common/article/article', 'id sysColumn', { ignoreAuth: true }),
  Intl_Authentication: intl('pages/international/my/account/authentication', 'account!'),
  Intl_BindEquipment: intl(
    'pages/international/station/device-detail/bind',
    'plantId result bindEquipScanFlag',
  ),
  Intl_BindEquipmentSuccess: intl(
    'pages/international/station/device-detail/success',
    'plantId pn productTypeCode pictureUrl',
  ),
  Intl_BindingRegister: intl('pages/international/login/register/bindingRegister', '', { ignoreAuth: true }),
  Intl_Ble_LocalDebug_CommunicationDetails: both(
    'pages/international/service/bluetooth-local-debug/device-details/communication-module-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_DataloggerDetails: both(
    'pages/international/service/bluetooth-local-debug/device-details/datalogger-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_GridCode: both(
    'pages/international/service/bluetooth-local-debug/grid-code-setting/index',
    deviceToSet,
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_GridCode_Select: both(
    'pages/international/service/bluetooth-local-debug/grid-code-setting/select-grid-code/index',
    'productTypeCode productProtocol standard',
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_InverterDetails: both(
    'pages/international/service/bluetooth-local-debug/device-details/inverter-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_ParamSetting: both(
    'pages/international/service/bluetooth-local-debug/param-setting/index',
    deviceToSet,
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_ParamSettingDetails: both(
    'pages/international/service/bluetooth-local-debug/param-setting/param-list-details/index',
    'hasDtuDevice paramGroupOption! devParamListParam! deviceId',
    { ignoreAuth: true },
  ),
  Intl_Ble_LocalDebug_PcsDetails: both(
    'pages/international/service/bluetooth-local-debug/device-details/ems-pcs-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_BluetoothLocalDebug_DeviceDetails: both(
    'pages/international/service/bluetooth-local-debug/device-details/index',
    `${onSiteDevice} known!`,
    { ignoreAuth: true },
  ),
  Intl_BluetoothLocalDebugDeviceList: both(
    'pages/international/service/bluetooth-local-debug/localDebugDeviceList',
    'deviceId',
    { ignoreAuth: true },
  ),
  Intl_ChangeAlarmEmail: intl('pages/international/service/alarm/push-notify/changeEmail', 'source account!'),
  Intl_ChangeAlarmPhone: intl('pages/international/service/alarm/push-notify/changePhone', 'source account!'),
  Intl_CommonQuestion: intl('pages/international/service/common-question/commonQuestion'),
  Intl_CommunicationModuleDetailLocalDebugDetails: intl(
    'pages/international/service/local-debug/device-details/communication-module-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_ComponentConfigure: intl(
    'pages/international/station/device-detail/component-configure/index',
    'sn name',
  ),
  Intl_ComponentEdit: intl('pages/international/station/device-detail/component-configure/edit', 'sn index'),
  Intl_ComponentInfo: intl('pages/international/station/device-detail/component-configure/info', 'data!'),
  Intl_ConnectWiFiFail: intl(
    'pages/international/service/wifi-config/wifi-distribution-network/connectWiFiFail',
    'reasonBit',
    { ignoreAuth: true },
  ),
  Intl_ConnectWiFiNetwork: intl(
    'pages/international/service/wifi-config/wifi-distribution-network/connectWiFiNetwork',
    setUpOverHotspot,
    { ignoreAuth: true },
  ),
  Intl_ConnectWiFiSuccess: intl(
    'pages/international/service/wifi-config/wifi-distribution-network/connectWiFiSuccess',
    '',
    { ignoreAuth: true },
  ),
  Intl_CreateOrselectPlant: intl('pages/international/service/quick-install/createOrselectPlant', 'pn'),
  Intl_CreateUser: intl('pages/international/my/user-manage/createUser'),
  Intl_CreateWorkOrder: intl(
    'pages/international/service/work-order/create-work-order/createWorkOrder',
    'alarmId',
  ),
  Intl_CustomParameter: intl('pages/international/station/device-detail/customParameter', 'sn'),
  Intl_DataloggerDetailLocalDebugDetails: intl(
    'pages/international/service/local-debug/device-details/datalogger-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_DeviceData: intl('pages/international/station/device-detail/data', 'sn isBattery productTypeCode'),
  Intl_DeviceDetail: intl('pages/international/station/device-detail/index', 'sn isBattery'),
  Intl_DeviceHistory: intl('pages/international/station/device-detail/history', 'sn alarmTime'),
  Intl_DeviceInformation: intl('pages/international/station/device-detail/record', 'sn isBattery pn'),
  Intl_DeviceManagement: intl('pages/international/service/quick-install/deviceManagement', 'pn deviceId', {
    ignoreAuth: true,
  }),
  Intl_EditUser: intl('pages/international/my/user-manage/editUser', 'id'),
  Intl_EmsDetailLocalDebugDetails: intl(
    'pages/international/service/local-debug/device-details/ems-pcs-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_FeedBack: intl('pages/international/service/feedback/index', 'sn'),
  Intl_FeedBackDetail: intl('pages/international/service/feedback/details', 'id'),
  Intl_FeedBackList: intl('pages/international/service/feedback/list'),
  Intl_Forget: intl('pages/international/login/forget/forget', '', { ignoreAuth: true }),
  Intl_GridCodeFault: intl('pages/international/station/device-detail/gridCodeFault', 'list!'),
  Intl_GridCodeSelect: intl('pages/international/station/device-detail/gridCodeSelect', 'sn standard'),
  Intl_GridCodeSet: intl('pages/international/station/device-detail/gridCodeSetting', 'sn productTypeCode'),
  Intl_GridCodeSetting: intl(
    'pages/international/service/quick-install/gridCodeSetting',
    'sn productTypeCode productProtocol hasDtu pn deviceId',
    { ignoreAuth: true },
  ),
  Intl_HistoricalAlarm: intl('pages/international/service/alarm/historicalAlarm', 'sn'),
  Intl_IncomeEp: intl('pages/international/my/general/incomeEp'),
  Intl_IncomeUnit: intl('pages/international/my/general/incomeUnit'),
  Intl_InverterDetailLocalDebugDetails: intl(
    'pages/international/service/local-debug/device-details/inverter-detail/details',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  Intl_LocalDebug: intl('pages/international/service/local-debug/localDebug', 'pn', { ignoreAuth: true }),
  Intl_LocalDebug_ConnectingDevice: both(
    'pages/international/service/bluetooth-local-debug/connectingDevice',
    'pn',
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_DeviceDetails: intl(
    'pages/international/service/local-debug/device-details/index',
    `${onSiteDevice} known!`,
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_FirmwareUpgrade: intl(
    'pages/international/service/local-debug/local-firmware-upgrade/firmwareUpgrade',
    'sn productTypeCode productProtocol needToUpdateFlag hasDtuDevice',
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_FirmwareUpgradeDeviceList: intl(
    'pages/international/service/local-debug/local-firmware-upgrade/firmwareUpgradeDeviceList',
    '',
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_GridCode: intl(
    'pages/international/service/local-debug/grid-code-setting/index',
    deviceToSet,
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_GridCode_Select: intl(
    'pages/international/service/local-debug/grid-code-setting/select-grid-code/index',
    'productTypeCode productProtocol standard',
    { ignoreAuth: true },
  ),
  Intl_LocalDebug_SelectConnectionMode: both('pages/international/service/local-debug/index', 'code pn', {
    ignoreAuth: true,
  }),
  Intl_LocalDebug_SelectFirmwarePackage: intl(
    'pages/international/service/local-debug/local-firmware-upgrade/selectFirmwarePackage',
    'sn productTypeCode productProtocol productCode fileId',
    { ignoreAuth: true },
  ),
  Intl_LocalDebugDeviceList: intl('pages/international/service/local-debug/localDebugDeviceList', '', {
    ignoreAuth: true,
  }),
  Intl_Login: intl('pages/international/login/index', '', { ignoreAuth: true }),
  Intl_Logoff: intl('pages/international/my/account/logoff', 'proven!'),
  Intl_ModifyEmail: intl('pages/international/my/account/modifyEmail'),
  Intl_ModifyName: intl('pages/international/my/account/modifyName'),
  Intl_ModifyPassword: intl('pages/international/my/modify-password/modifyPassword'),
  Intl_ModifySuperior: intl('pages/international/my/account/modifySuperior', 'superior'),
  Intl_Multilingual: intl('pages/international/my/multilingual/multilingual', 'code', { ignoreAuth: true }),
  Intl_News: intl('pages/international/my/news/news'),
  Intl_NewsDetails: intl('pages/international/my/news/details', 'detail!'),
  Intl_NewsList: intl('pages/international/my/news/list', 'title key'),
  Intl_NewsSetting: intl('pages/international/my/news/setting'),
  Intl_NotifyLang: intl('pages/international/service/alarm/notify-setting/notifyLang'),
  Intl_NotifySetting: intl('pages/international/service/alarm/notify-setting/notifySetting'),
  Intl_OperationManual: intl('pages/international/service/operation-manual/operationManual'),
  Intl_OperationVideo: intl('pages/international/service/operation-video/operationVideo'),
  Intl_OperationVideoPlayer: intl('pages/international/service/operation-video/operationVideoPlayer', 'id'),
  Intl_ParamSetting: intl('pages/international/station/device-detail/param-setting/index', cloudDevice),
  Intl_ParamSetting_ParamList: intl(
    'pages/international/station/device-detail/param-setting/param-list-details/index',
    'paramGroupOption! devParamListParam!',
  ),
  Intl_ParamSettingDetailsLocalDebug: intl(
    'pages/international/service/local-debug/param-setting/param-list-details/index',
    'hasDtuDevice paramGroupOption! devParamListParam! deviceId',
    { ignoreAuth: true },
  ),
  Intl_ParamSettingLocalDebug: intl(
    'pages/international/service/local-debug/param-setting/index',
    deviceToSet,
    { ignoreAuth: true },
  ),
  Intl_PowerProgress: intl(
    'pages/international/station/device-detail/power-setting/progress',
    `paramSign batchId ${cloudDevice}`,
  ),
  Intl_PowerSetting: intl('pages/international/station/device-detail/power-setting/index', cloudDevice),
  Intl_Protocol: intl('pages/international/my/protocol/protocol'),
  Intl_PushNotify: intl('pages/international/service/alarm/push-notify/pushNotify'),
  Intl_Register: intl('pages/international/login/register/register', '', { ignoreAuth: true }),
  Intl_SelectHomeWiFi: intl(
    'pages/international/service/wifi-config/wifi-distribution-network/selectHomeWiFi',
    'pn deviceId isFromQuickInstall',
    { ignoreAuth: true },
  ),
  Intl_SelectModuleWiFi: intl(
    'pages/international/service/wifi-config/wifi-distribution-network/selectModuleWiFi',
    'ssid pn',
    { ignoreAuth: true },
  ),
  Intl_SelectPlant: intl('pages/international/service/quick-install/selectPlant', 'pn'),
  Intl_SelectUser: intl('pages/international/login/register/selectUser', '', { ignoreAuth: true }),
  Intl_ServiceHotline: intl('pages/international/service/service-hotline/serviceHotline'),
  Intl_SetNewPassword: intl('pages/international/login/forget/setNewPassword', '', { ignoreAuth: true }),
  Intl_Share: intl('pages/international/my/share/share'),
  Intl_UserDetails: intl('pages/international/my/user-manage/userDetails', 'id'),
  Intl_UserManage: intl('pages/international/my/user-manage/userManage'),
  Intl_VerificationCode: intl('pages/international/login/forget/verificationCode', '', { ignoreAuth: true }),
  Intl_WarrantyInquiry: intl('pages/international/service/warranty-inquiry/warrantyInquiry'),
  Intl_WorkOrder: intl('pages/international/service/work-order/workOrder'),
  Intl_WorkOrderInformation: intl(
    'pages/international/service/work-order/work-order-information/workOrderInformation',
    'id alarmId',
  ),
  IntlAntiReflux: intl(
    'pages/international/station/station-detail/anti-reflux/index',
    'equipmentList plantId',
  ),
  IntlCloudFirmwareUpgrade: intl(
    'pages/international/station/cloud-firmware-upgrade/cloud-firmware-upgrade/index',
    'sn',
  ),
  IntlConnectingDevice: intl(
    'pages/international/service/wifi-config/bluetooth-distribution-network/connectingDevice',
    'isFromQuickInstall pn',
    { ignoreAuth: true },
  ),
  IntlCreateStation: intl('pages/international/station/create-station/index', 'result'),
  IntlCreateStationSuccess: intl('pages/international/station/create-station-success/index', 'plantId'),
  IntlDeviceData: intl('pages/international/service/device-data/deviceData'),
  IntlDeviceDataSearch: intl('pages/international/service/device-data/search/index'),
  IntlDeviceDataSetting: intl('pages/international/service/device-data/setting/index'),
  IntlDeviceFileList: intl(
    'pages/international/service/device-data/file-list/index',
    'sn deviceSeries deviceType deviceProtocol',
  ),
  IntlDeviceFirmware: intl(
    'pages/international/service/firmware-management/device-firmware/index',
    'deviceInfo!',
  ),
  IntlDeviceGridCode: intl('pages/international/service/grid-code/deviceGridCode', 'deviceType'),
  IntlDistributionNetworkFail: intl(
    'pages/international/service/wifi-config/bluetooth-distribution-network/distributionNetworkFail',
    'reasonBit pn isFromQuickInstall',
    { ignoreAuth: true },
  ),
  IntlDistributionNetworkSuccess: intl(
    'pages/international/service/wifi-config/bluetooth-distribution-network/distributionNetworkSuccess',
    '',
    { ignoreAuth: true },
  ),
  IntlEditStation: intl(
    'pages/international/station/edit-station/index',
    'stationId isFromInformationTab isShowVisitor powerPriceType',
  ),
  IntlExtendWarrantyDetails: intl('pages/international/service/extend-warranty/extendWarrantyDetails', 'id'),
  IntlExtendWarrantyList: intl('pages/international/service/extend-warranty/extendWarrantyList'),
  IntlFirmwareManagement: intl('pages/international/service/firmware-management/firmware-management/index'),
  IntlGridCode: intl('pages/international/service/grid-code/gridCode'),
  IntlHome: intl('pages/international/home/index', 'activeTabKey'),
  IntlModelFirmware: intl(
    'pages/international/service/firmware-management/model-firmware/index',
    'deviceInfo! firmwareInfo! pointTableData!',
  ),
  IntlNetworkConfig: intl(
    'pages/international/service/wifi-config/bluetooth-distribution-network/networkConfig',
    setUpOverBluetooth,
    { ignoreAuth: true },
  ),
  IntlSearchHistory: intl('pages/international/station/search-history/index', 'deviceType searchType'),
  IntlSelectConnectionMode: intl('pages/international/service/wifi-config/selectConnectionMode', 'code pn', {
    ignoreAuth: true,
  }),
  IntlSelectFirmwarePackage: intl(
    'pages/international/station/cloud-firmware-upgrade/select-firmware-package/index',
    'sn fileId productTypeCode parentProductTypeCode current',
  ),
  IntlStationAuthorization: intl(
    'pages/international/station/station-authorization/index',
    'powerPlantId plantName',
  ),
  IntlStationDetail: intl(
    'pages/international/station/station-detail/index',
    'stationId stationDetailTabCurrent plant',
  ),
  InverterDetail: china('pages/station/equipment/inverter-detail/index', 'sn'),
  InverterDetailLocalDebug: china(
    'pages/service/local-debug/device-details/inverter-detail/index',
    onSiteDevice,
    { ignoreAuth: true },
  ),
  InvoiceDetail: china('pages/service/invoicing/invoiceDetail', 'invoiceInfo!'),
  InvoicingRecord: china('pages/service/invoicing/invoicingRecord', 'activeTab'),
  IssueInvoice: china('pages/service/invoicing/issueInvoice', 'orderType'),
  LocalDebug: china('pages/service/local-debug/localDebug', 'pn', { ignoreAuth: true }),
  LocalDebug_Device_Address: both('pages/common/local-debug/device-address/index', deviceToSet, {
    ignoreAuth: true,
  }),
  LocalDebug_FirmwareUpgrade: china(
    'pages/service/local-debug/local-firmware-upgrade/firmwareUpgrade',
    'sn productTypeCode productProtocol needToUpdateFlag hasDtuDevice',
    { ignoreAuth: true },
  ),
  LocalDebug_FirmwareUpgradeDeviceList: china(
    'pages/service/local-debug/local-firmware-upgrade/firmwareUpgradeDeviceList',
    '',
    { ignoreAuth: true },
  ),
  LocalDebug_GridCode: china('pages/service/local-debug/grid-code-setting/index', deviceToSet, {
    ignoreAuth: true,
  }),
  LocalDebug_GridCode_Select: china(
    'pages/service/local-debug/grid-code-setting/select-grid-code/index',
    'productTypeCode productProtocol standard',
    { ignoreAuth: true },
  ),
  LocalDebug_SelectFirmwarePackage: china(
    'pages/service/local-debug/local-firmware-upgrade/selectFirmwarePackage',
    'sn productTypeCode productProtocol productCode fileId',
    { ignoreAuth: true },
  ),
  LocalDebug_Sn_Setting: both('pages/common/local-debug/sn-setting/index', deviceToSet, { ignoreAuth: true }),
  LocalDebugDeviceList: china('pages/service/local-debug/localDebugDeviceList', '', { ignoreAuth: true }),
  LocalDebugEventRecordList: both('pages/common/local-debug/event-record/eventRecordList', 'id info!', {
    ignoreAuth: true,
  }),
  LocalDebugFaultWaveParamsDetails: both(
    'pages/common/local-debug/fault-record/paramsDetails',
    'title modbus value productTypeCode productProtocol',
    { ignoreAuth: true },
  ),
  LocalDebugIntelligentDiagnosis: both('pages/common/local-debug/data-acquisition/index', deviceToSet, {
    ignoreAuth: true,
  }),
  LocalDebugIntelligentDiagnosisDetails: both(
    'pages/common/local-debug/data-acquisition/details',
    'sn productTypeCode productProtocol',
    { ignoreAuth: true },
  ),
  LocalDebugSelectChannelData: both('pages/common/local-debug/fault-record/selectChannelData', 'id info!', {
    ignoreAuth: true,
  }),
  Login: china('pages/login/login', 'redirect tabBar'),
  Logoff: china('pages/my/logoff/logoff', 'proven!'),
  ModelFirmware: china(
    'pages/service/firmware-management/model-firmware/index',
    'deviceInfo! firmwareInfo! pointTableData!',
  ),
  ModifyEmail: both('pages/my/modify-email/modifyEmail'),
  ModifyName: china('pages/my/modify-name/modifyName'),
  ModifyPassword: china('pages/my/modify-password/modifyPassword', 'code simplePasswordFlag token!', {
    ignoreAuth: true,
  }),
  ModifyPhone: both('pages/my/modify-phone/modifyPhone'),
  ModifySuperior: china('pages/my/modify-superior/modifySuperior', 'superior'),
  ModuleActivePage: china('pages/service/module-repurchase/activePage'),
  ModuleOrderDetail: china('pages/service/module-repurchase/orderDetail', 'orderId'),
  ModuleOrderPay: china('pages/service/module-repurchase/orderPay', 'orderId'),
  ModuleOrderResult: china('pages/service/module-repurchase/orderResult', 'orderId'),
  ModuleRepurchase: china('pages/service/module-repurchase/moduleRepurchase'),
  ModuleRepurchaseWebview: china('pages/service/module-repurchase/moduleRepurchaseWebview'),
  ModuleShoppingAddress: china('pages/service/module-repurchase/shoppingAddress', 'orderInfo!'),
  Multilingual: china('pages/my/multilingual/multilingual', 'code', { ignoreAuth: true }),
  My: china('pages/my/my', '', { tabBar: true }),
  MyIncomeEp: china('pages/my/general/incomeEp'),
  MyOrder: china('pages/service/my-order/myOrder', 'orderType'),
  MyWorkOrder: china('pages/service/work-order/myWorkOrder'),
  NetworkConfig: china(
    'pages/service/wifi-config/bluetooth-distribution-network/networkConfig',
    setUpOverBluetooth,
    {
      ignoreAuth: true,
    },
  ),
  News: china('pages/my/news/news'),
  NewsDetails: china('pages/my/news/details', 'detail!'),
  NewsList: china('pages/my/news/list', 'title key'),
  NewsSetting: china('pages/my/news/setting'),
  NotifyLang: china('pages/alarm/notify-setting/notifyLang'),
  NotifySetting: china('pages/alarm/notify-setting/notifySetting'),
  OnlineCustomerService: china('pages/service/online-customer-service/index'),
  OperationManual: china('pages/service/operation-manual/operationManual'),
  OperationVideo: china('pages/service/operation-video/operationVideo'),
  OperationVideoPlayer: china('pages/service/operation-video/operationVideoPlayer', 'id'),
  OrderConfirm: china('pages/service/traffic-recharge/orderConfirm', 'orderInfo!'),
  OrderDetails: china('pages/service/traffic-recharge/orderDetails', 'orderNo isFromNews'),
  OrderPay: china('pages/service/traffic-recharge/orderPay', 'orderNo'),
  OrderResult: china('pages/service/traffic-recharge/orderResult', 'orderNo'),
  Overview: china('pages/overview/overview', '', { tabBar: true }),
  PackagedSubstationDetail: china('pages/station/equipment/packaged-substation-detail/index', 'sn'),
  ParamSetting: china(
    'pages/station/equipment/param-setting/index',
    'dataSourceCode productTypeCode productModelCode sn',
  ),
  ParamSetting_ParamList: china(
    'pages/station/equipment/param-setting/param-list-details/index',
    'paramGroupOption! devParamListParam!',
  ),
  ParamSettingDetailsLocalDebug: china(
    'pages/service/local-debug/param-setting/param-list-details/index',
    'hasDtuDevice paramGroupOption! devParamListParam! deviceId',
    { ignoreAuth: true },
  ),
  ParamSettingLocalDebug: china('pages/service/local-debug/param-setting/index', deviceToSet, {
    ignoreAuth: true,
  }),
  PCSInverterDetail: china('pages/station/equipment/pcs-inverter-detail/index', 'sn'),
  PowerProgress: china(
    'pages/station/equipment/power-setting/powerProgress',
    `paramSign batchId ${cloudDevice}`,
  ),
  PowerSetting: china('pages/station/equipment/power-setting/powerSetting', cloudDevice),
  Protocol: china('pages/my/protocol/protocol'),
  PushNotify: china('pages/alarm/push-notify/pushNotify'),
  ReportDetails: china('pages/service/report/report', 'type date'),
  ReportList: china('pages/service/report/list'),
  ReportSetting: china('pages/service/report/setting'),
  Scan: both('pages/common/scan/scan', 'bindEquipScanFlag pageRouterName plantId', { ignoreAuth: true }),
  SearchAlarm: china('pages/alarm/search-alarm/searchAlarm'),
  SearchHistory: china('pages/station/search-history/index', 'deviceType searchType'),
  SelectConnectionMode: china('pages/service/wifi-config/selectConnectionMode', 'code pn', {
    ignoreAuth: true,
  }),
  SelectFaultName: china('pages/service/work-order/selectFaultName', 'value'),
  SelectFirmwarePackage: china(
    'pages/station/equipment/cloud-firmware-upgrade/select-firmware-package/index',
    'sn fileId productTypeCode parentProductTypeCode current',
  ),
  SelectHomeWiFi: china('pages/service/wifi-config/selectHomeWiFi', 'pn deviceId', {
    ignoreAuth: true,
  }),
  SelectModuleWiFi: china('pages/service/wifi-config/selectModuleWiFi', 'ssid pn', { ignoreAuth: true }),
  SelectRegion: both(
    'pages/common/select-region/index',
    'countryCode provinceCode cityCode districtCode country province city district',
  ),
  SelectUser: china('pages/login/register/selectUser', '', { ignoreAuth: true }),
  Service: china('pages/service/service', '', { tabBar: true }),
  ServiceHotline: china('pages/service/service-hotline/serviceHotline', 'isHealthChannel'),
  Station: china('pages/station/station', '', { tabBar: true }),
  StationAuthorization: china('pages/station/station-authorization/index', 'powerPlantId plantName'),
  StationDetail: china('pages/station/station-detail/index', 'stationId plant'),
  SubInvoice: china('pages/service/invoicing/subInvoice', 'price! orderNumberList! orderType!'),
  SubmitSuccess: china('pages/service/invoicing/submitSuccess', 'orderType'),
  TrafficRecharge: china('pages/service/traffic-recharge/trafficRecharge', 'searchKey'),
  UserDetails: china('pages/my/user-manage/userDetails', 'id'),
  UserManage: china('pages/my/user-manage/userManage'),
  ViewOrder: china('pages/service/invoicing/viewOrder', 'invoiceId'),
  WarrantyInquiry: china('pages/service/warranty-inquiry/warrantyInquiry'),
  WeatherInstrumentDetail: china('pages/station/equipment/weather-instrument-detail/index', 'sn'),
  WorkOrderDetail: china('pages/service/work-order/workOrderDetail', 'id urlParams'),
}

/**
 * Taken from `table`, which has no annotation for this reason: declared as a record with string
 * keys, it would make every string a valid name. It can't be taken from `routes` either, whose own
 * type needs these names. A new page thus needs only its entry in the table to become a known
 * name, and renaming one turns each typed use of the old name into a compile error. Names are
 * matched to the letter, `chargingResult` with its small first letter included. A name that
 * arrives as text at run time isn't checked by this.
 */
export type RouteName = keyof typeof table

/**
 * The same object as `table`, not a copy, seen through a wider type. The annotation checks that
 * each entry is a full `AppRoute` and hides the parameter text of the single pages, which is why
 * `RouteParams` reads `table` instead. Looking up a `RouteName` always finds an entry. A string
 * from elsewhere that is merely cast to `RouteName` may find none, and the type won't warn of it,
 * so it has to be checked before the lookup.
 */
export const routes: Record<RouteName, AppRoute> = table

/** What a page may be opened with. */
export type RouteParams<Name extends RouteName> = {
  /**
   * For `CreateWorkOrder` the text 'id workOrderId urlParams!' is split at the first space into
   * 'id' and the rest, then again, and the mark is cut off: the keys are `id`, `workOrderId` and
   * `urlParams`. `NonNullable` removes the undefined that the optional field brings along, since
   * `Words` takes only strings. Each key is optional and its value unknown: the type catches a
   * misspelt name in an object literal for such a page, but neither a forgotten parameter nor a
   * value of the wrong kind. The page that is opened must check both for itself.
   */
  [Key in Words<NonNullable<(typeof table)[Name]['parameters']>>]?: unknown
}
