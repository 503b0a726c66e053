import { delay } from 'es-toolkit'
import { ref, shallowReactive } from 'vue'
import { defineStore } from 'pinia'
import {
  getActivePopApi,
  getAppVersionApi,
  getForceUpgradeUrlListApi,
  getReportNoticeApi,
  getSystemNoticeApi,
} from '@/api/start-up'
import { PackageType, YesNoFlag } from '@/core/enums'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { isInternationalSite } from '@/core/locale/locale-store'
import { navigator, router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { hasButtonPermission } from '@/core/session/permissions'
import { outcomeOf } from '@/core/requests/outcome'
import { tellUnanswered } from '@/core/requests/unanswered'
import { thisUser, useUsersStore } from '@/core/session/users-store'
import { getAppPackageName, installUpdateSilently } from '@/app/upgrade/install'
import { useMyStore } from '@/app/settings/my-store'
import { useUpgradeStore } from '@/app/upgrade/upgrade-store'
import type { AppVersionRecord } from '@/core/records/app-version'
import { phone } from '@/phone'
import type { MoveResult } from '@/runtime'
import type { ActivityRecord, ReportNotice, SystemNotice } from '@/core/records/start-up-message'

interface Slots {
  update?: AppVersionRecord
  system?: SystemNotice
  report?: ReportNotice
  activity?: ActivityRecord
}
export type MessageSlot = keyof Slots
type Mark = () => Promise<ApiEnvelope<unknown>>

/** Shown one after another, in this order. */
const order: MessageSlot[] = ['update', 'system', 'report', 'activity']

export const useOverviewStore = defineStore('overview', () => {
  const fullscreenFlag = ref(false)
  const slots = shallowReactive<Slots>({})
  const noMoreActivities = ref(false)
  /** Whatever has taken its page away, the stack knows. */
  const openMessagePage = () =>
    navigator.stack.find(({ name, params }) => name === 'AppNotice' || params.fromMessageStack)
  /** Another page may lie above the message's: only a forced update comes to the top again. */
  const isForced = () => slots.update?.forceFlag === YesNoFlag.YES
  const signedIn = () => Boolean(useUsersStore().token)

  /** How the cloud learns that messages were read. Until it has, it offers them again. */
  const marks = new Map<MessageSlot, { send: Mark; isSameUser: () => boolean }>()

  /** True when the cloud has nothing left to learn. */
  async function sendMark(type: MessageSlot): Promise<boolean> {
    const mark = marks.get(type)
    if (!mark?.isSameUser()) return true
    const outcome = await outcomeOf(mark.send())
    // Without an answer it stays, and goes out again before the next message of its kind is fetched.
    if (outcome.state === 'done' || (outcome.state === 'refused' && outcome.code)) marks.delete(type)
    return outcome.state === 'done'
  }

  /** Nobody needs to wait for it. True once the cloud has taken it. */
  function markRead(type: MessageSlot, send: Mark): Promise<boolean> {
    marks.set(type, { send, isSameUser: thisUser() })
    return sendMark(type)
  }

  /** For the next message of a kind: the last one is closed, and the cloud knows it. */
  const hasRoom = async (type: MessageSlot) => (await sendMark(type)) && signedIn() && !slots[type]

  async function fetchSystemNotice(): Promise<void> {
    if (!(await hasRoom('system'))) return
    const isSameUser = thisUser()
    const reply = await getSystemNoticeApi({ sysUpdateCode: 'sysUpdate' })
    if (isSuccess(reply) && isSameUser() && reply.result?.id) slots.system ??= reply.result
  }

  async function fetchReport(): Promise<void> {
    if (!(await hasRoom('report')) || isInternationalSite() || !hasButtonPermission('OperateReport')) return
    const isSameUser = thisUser()
    const reply = await getReportNoticeApi()
    if (isSuccess(reply) && isSameUser() && reply.result?.push) slots.report ??= reply.result
  }

  async function fetchActivity(pageNo = 1): Promise<void> {
    if (!(await hasRoom('activity')) || noMoreActivities.value || isInternationalSite()) return
    if (!hasButtonPermission('ModuleRepurchase')) return
    const isSameUser = thisUser()
    const reply = await getActivePopApi({ signType: 2, pageNo, pageSize: 1 })
    if (isSuccess(reply) && isSameUser() && reply.result?.popFlag) slots.activity ??= reply.result
  }

  async function fetchVersion(): Promise<void> {
    const installed = (await phone.system.info()).appVersionCode
    const body = { currentAppVersion: installed, packageName: getAppPackageName() }
    const reply = await getAppVersionApi(body)
    const version = reply.result
    if (!isSuccess(reply) || !version || !(Number(version.versionCode) > Number(installed))) return
    if (version.releaseFlag === YesNoFlag.YES) {
      if (version.packageType === PackageType.DIFFERENTIAL && version.silenceFlag === YesNoFlag.YES) {
        // The other messages don't wait for it; what fails is tried again at the next show.
        void delay(5000).then(() => installUpdateSilently(version.url).catch(() => undefined))
        return
      }
      const isDue = useMyStore().showAppUpdatePage || version.forceFlag === YesNoFlag.YES
      // A browser gets its new version with a reload.
      if (isDue && phone.updates.available) slots.update ??= version
    }
    await refreshGate(version, body)
  }

  /** A new version can put pages under forced upgrade, or free them. */
  async function refreshGate(
    version: AppVersionRecord,
    body: { currentAppVersion: number | string; packageName: string },
  ): Promise<void> {
    const reply = await getForceUpgradeUrlListApi(body)
    if (!isSuccess(reply)) return
    const upgrade = useUpgradeStore()
    upgrade.updateUpgradeData(reply.result?.menuUrlList ?? [], version)
    if (openMessagePage()) return
    if (!upgrade.showUpgradeDialog) return void upgrade.checkPageStackUpgrade()
    if (upgrade.isDownloading) return
    if (upgrade.isClosed(upgrade.triggerUpgradeRouter)) await upgrade.updateFunctionUpgradePage()
    else await upgrade.closeFunctionUpgradePage()
  }

  async function initAppMessage(): Promise<void> {
    tellUnanswered()
    await Promise.allSettled([fetchVersion(), fetchSystemNotice(), fetchReport(), fetchActivity()])
    await delay(5000)
    await checkAppMessage()
  }

  let checking = false
  async function checkAppMessage(): Promise<void> {
    if (checking) return
    checking = true
    try {
      const upgrade = useUpgradeStore()
      while (upgrade.showUpgradeDialog || upgrade.checkPageStackUpgrade()) await delay(500)
      const open = openMessagePage()
      const type = order.find((slot) => slots[slot])
      if (!open && type) await openMessage(type)
      if (open && isForced()) await navigator.lift(open, 'top')
    } finally {
      checking = false
    }
  }

  function openMessage(type: MessageSlot): Promise<MoveResult> {
    const record = slots[type]
    if (type !== 'update') {
      return router.push('AppNotice', { data: encodeURIComponent(JSON.stringify({ data: record, type })) })
    }
    const page = ofSite('AppUpdate')
    const params = { updateObj: encodeURIComponent(JSON.stringify(record)), fromMessageStack: 'true' }
    return (router.currentName() === page ? router.replace : router.push)(page, params)
  }

  /** `close` takes away the message's own page, whatever lies above it by now; `mark` tells the cloud that it was read. */
  async function closeAppMessage(
    type: MessageSlot,
    close: () => Promise<unknown>,
    mark?: Mark,
    extra?: Partial<ActivityRecord>,
  ): Promise<void> {
    if (!order.includes(type)) return
    slots[type] = undefined
    const marked = mark && markRead(type, mark)
    await close()
    await delay(400)
    const next = {
      update: () => undefined,
      system: fetchSystemNotice,
      report: fetchReport,
      activity: () => {
        if (extra?.total === 0) noMoreActivities.value = true
        return extra?.total ? fetchActivity((extra.pageNo ?? 1) + 1) : undefined
      },
    }[type]
    // Without the mark the cloud would offer the same message again, however often it is closed.
    const fetchNext = async () => (await marked) !== false && next()
    // Those that are here already don't wait for a slow cloud: the user would be at something else by then.
    await Promise.race([fetchNext().catch(() => undefined), delay(3000)])
    await checkAppMessage()
  }

  function clearAppMessage(types: MessageSlot[] = order): void {
    for (const type of types) slots[type] = undefined
  }

  return {
    fullscreenFlag,
    slots,
    initAppMessage,
    checkAppMessage,
    markRead,
    closeAppMessage,
    clearAppMessage,
    setActivityFlag: (flag: boolean) => void (noMoreActivities.value = flag),
    setFullscreenFlag: (flag: boolean) => void (fullscreenFlag.value = flag),
  }
})
