/** What the service tabs of both sites offer, who sees it and where it leads. */
import { computed } from 'vue'
import { OrderType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import type { RouteName } from '@/core/routes'
import { isDemoMode } from '@/core/session/demo-site'
import { hasButtonPermission } from '@/core/session/permissions'
import { enterNetworkSetup, enterQuickInstall } from '@/on-site/provisioning/entry'
import { showToast } from '@/runtime'

/**
 * An entry as a tab shows it, with the site already settled. entriesOf makes these from the table
 * below; the shortcuts are written in this form directly.
 */
export interface ServiceEntry {
  /** A translation key. */
  label: string
  /**
   * The whole path of the picture, whereas a Target holds only the bare file name.
   */
  icon: string
  /**
   * Without this button permission the entry is filtered out by `allowed`, not shown as disabled.
   */
  permission: string
  /**
   * `open` goes to this page only if the entry has no `enter`.
   */
  pageName: RouteName
  /**
   * Handed to the page that `open` goes to. `enter` is called without them, so a flow has to bring
   * its own values.
   */
  params?: Record<string, unknown>
  /** Opens a flow, in place of a page alone. */
  enter?: () => void
  /**
   * Unless this is true, `open` answers with a toast on the demo site and goes nowhere. The
   * shortcuts leave it out and so are closed there.
   */
  openOnDemoSite?: boolean
}

/**
 * The icon is a file name without folder and ending; entriesOf adds both, as the two sites keep
 * their pictures in different folders.
 */
type Target = [icon: string, pageName: RouteName]
/**
 * One line of the table, written once for both sites. entriesOf picks the target of the current
 * site and turns the line into a ServiceEntry.
 */
interface Entry extends Pick<ServiceEntry, 'permission' | 'params' | 'enter'> {
  label: string
  /** Left out where the site has no such page. */
  china?: Target
  intl?: Target
}
/**
 * The group's permission is tested before those of its entries: a user without it sees none of
 * them, even if he has theirs.
 */
interface Group {
  title: string
  permission: string
  entries: Entry[]
  /** Only on the China site, whose help needs no account. */
  openOnDemoSite?: boolean
}

/**
 * The order here is the order on screen, since filtering and mapping keep it. Icon names go into
 * the path letter by letter, so a name can change only together with its file.
 */
const groups: Group[] = [
  {
    title: 'solvane.app.serve.debugTool',
    permission: 'DebugTool',
    entries: [
      {
        label: 'solvane.app.login.quickInstall',
        permission: 'QuickInstall',
        intl: ['quick-install', 'IntlConnectingDevice'],
        enter: enterQuickInstall,
      },
      {
        label: 'solvane.app.serve.localDebug.localDebug',
        permission: 'LocalDebug',
        china: ['service-debug-icon', 'Intl_LocalDebug_SelectConnectionMode'],
        intl: ['local-access', 'Intl_LocalDebug_SelectConnectionMode'],
        params: { code: 'LocalDebug' },
      },
      {
        label: 'solvane.app.serve.wifiConfig.wifiConfig',
        permission: 'WifiConfiguration',
        china: ['service-wifi-icon', 'SelectConnectionMode'],
        intl: ['wifi-configuration', 'IntlSelectConnectionMode'],
        // `open` calls `enter` with no arguments, so the code is bound here and not given in
        // `params`. The targets above are still needed: they supply the icon, and a site without
        // one would lose the entry.
        enter: () => enterNetworkSetup({ code: 'WifiConfiguration' }),
      },
      {
        label: 'solvane.app.serve.firmware.firmware',
        permission: 'FirmwareManagement',
        china: ['service-firmware-icon', 'FirmwareManagement'],
        intl: ['firmware-download', 'IntlFirmwareManagement'],
      },
      {
        label: 'solvane.app.serve.downloadGridCode.downloadGridCode',
        permission: 'GridCode',
        china: ['service-netcode-icon', 'GridCode'],
        intl: ['gird-code-download', 'IntlGridCode'],
      },
      {
        label: 'solvane.app.serve.deviceData.deviceData',
        permission: 'DeviceData',
        china: ['service-device-data-icon', 'DeviceData'],
        intl: ['device-data', 'IntlDeviceData'],
      },
    ],
  },
  {
    title: 'solvane.app.serve.commonService',
    permission: 'CommonService',
    entries: [
      {
        label: 'solvane.app.serve.warrantyInquiry.warrantyInquiry',
        permission: 'WarrantyInquiry',
        china: ['service-quality-icon', 'WarrantyInquiry'],
        intl: ['warranty-query', 'Intl_WarrantyInquiry'],
      },
      {
        label: 'solvane.app.serve.trafficRecharge.trafficRecharge',
        permission: 'TrafficRecharge',
        china: ['service-traffic-icon', 'TrafficRecharge'],
      },
      {
        label: 'solvane.app.serve.repurchaseMudule.repurchase',
        permission: 'ModuleRepurchase',
        china: ['service-module-repurchase-icon', 'ModuleActivePage'],
      },
      {
        label: 'solvane.app.serve.workOrderModule.myWorkOrder',
        permission: 'MyWorkOrderPage',
        china: ['service-workorder-icon', 'MyWorkOrder'],
      },
      {
        label: 'solvane.app.serve.myOrder.myOrder',
        permission: 'MyOrder',
        china: ['service-order-icon', 'MyOrder'],
        params: { orderType: OrderType.ALL },
      },
      {
        label: 'solvane.app.serve.invoiceInqurity.invoiceRecord',
        permission: 'IssueInvoice',
        china: ['service-invoice-icon', 'InvoicingRecord'],
      },
      {
        label: 'solvane.app.serve.report.report',
        permission: 'OperateReport',
        china: ['service-report-icon', 'ReportList'],
      },
      {
        label: 'solvane.app.serve.extendWarranty.equipmentExtendWarranty',
        permission: 'ExtendWarranty',
        china: ['service-extend-warranty-icon', 'ExtendWarrantyList'],
        intl: ['service-extend-warranty-icon', 'IntlExtendWarrantyList'],
      },
      {
        label: 'solvane.app.serve.healthConsultation.healthConsultation',
        permission: 'HealthConsultation',
        china: ['service-health-consultation-icon', 'HealthConsultationList'],
      },
    ],
  },
  {
    title: 'solvane.app.serve.helpCenter',
    permission: 'SupportCenter',
    openOnDemoSite: true,
    entries: [
      {
        label: 'solvane.app.serve.customerService.customerService',
        permission: 'ServiceHotline',
        china: ['service-hotline-icon', 'ServiceHotline'],
        intl: ['customer-service', 'Intl_ServiceHotline'],
      },
      {
        label: 'solvane.app.serve.operatingManual.operatingManual',
        permission: 'OperationManual',
        china: ['service-manual-icon', 'OperationManual'],
        intl: ['operating-manual', 'Intl_OperationManual'],
      },
      {
        label: 'solvane.app.serve.operationVideo.operationVideo',
        permission: 'OperationVideo',
        china: ['service-video-icon', 'OperationVideo'],
        intl: ['video-tutoria', 'Intl_OperationVideo'],
      },
      {
        label: 'solvane.app.serve.commonProblem.commonProblem',
        permission: 'CommonQuestion',
        china: ['service-question-icon', 'CommonQuestion'],
        intl: ['faqs', 'Intl_CommonQuestion'],
      },
      {
        label: 'solvane.app.serve.onlineCustomerService.onlineCustomerService',
        permission: 'IntelligentCustomerService',
        china: ['service-chat-icon', 'OnlineCustomerService'],
      },
      {
        label: 'solvane.app.serve.feedfack.feedfack',
        permission: 'FeedBack',
        china: ['service-feedback-icon', 'FeedBack'],
        intl: ['feedback', 'Intl_FeedBack'],
      },
    ],
  },
]

/** Entries above the groups of the International tab. */
const shortcuts: ServiceEntry[] = [
  {
    label: 'solvane.app.common.layout.alarm',
    icon: '/static/svg-international/service-alarm.svg',
    permission: 'Alarm',
    pageName: 'Intl_Alarm',
  },
  {
    label: 'solvane.app.serve.workOrder',
    icon: '/static/svg-international/work-order.svg',
    permission: 'MyWorkOrder',
    pageName: 'Intl_WorkOrder',
  },
]

/**
 * Generic, so that groups, table lines and shortcuts pass through the same test and keep their own
 * type.
 */
const allowed = <T extends { permission: string }>(entries: T[]) =>
  entries.filter(({ permission }) => hasButtonPermission(permission))

/**
 * Drops what the user may not use, then what the site doesn't have, and gives the rest its icon
 * path and page. The result may be empty; useServiceMenu then leaves the group out.
 */
function entriesOf({ entries, openOnDemoSite }: Group): ServiceEntry[] {
  // Asked once for the whole group, so that folder, target and demo rule agree with each other.
  const international = isInternationalSite()
  const folder = international ? '/static/intl-svg/service' : '/static/svg/service/index'
  // `china` and `intl` are taken out here, so the rest spread below holds only fields of a
  // ServiceEntry.
  return allowed(entries).flatMap(({ china, intl, ...entry }) => {
    const target = international ? intl : china
    // flatMap makes nothing of an empty array. TrafficRecharge, for one, has only a `china` target
    // and so vanishes on the International site.
    if (!target) return []
    const [icon, pageName] = target
    // A single object counts as one element for flatMap. The target ['faqs',
    // 'Intl_CommonQuestion'] becomes the icon "/static/intl-svg/service/faqs.svg" and the page
    // Intl_CommonQuestion.
    return {
      ...entry,
      icon: `${folder}/${icon}.svg`,
      pageName,
      openOnDemoSite: openOnDemoSite && !international,
    }
  })
}

/** The menu of the current site, as far as the user may use it. A group that would be empty is left out. */
export function useServiceMenu() {
  // Taken once when the composable is called; each later `open` uses this same page.
  const page = usePage()
  return {
    shortcuts: computed(() => allowed(shortcuts)),
    groups: computed(() =>
      allowed(groups)
        .map((group) => ({ title: group.title, entries: entriesOf(group) }))
        .filter(({ entries }) => entries.length),
    ),
    /** Opens an entry, or says that the demo site has none of it. */
    open({ pageName, params, enter, openOnDemoSite }: ServiceEntry): void {
      // Comes before `enter`, so that on the demo site a flow isn't started either.
      if (isDemoMode() && !openOnDemoSite) return showToast(t('solvane.app.common.layout.indexTips1'))
      // A flow takes the place of the plain page: `pageName` and `params` are not used after this.
      if (enter) return enter()
      void page.open(pageName, params)
    },
  }
}
