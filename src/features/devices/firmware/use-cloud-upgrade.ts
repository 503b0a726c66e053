import { delay } from 'es-toolkit'
import { computed, inject, onScopeDispose, ref, shallowRef } from 'vue'
import { getFirmwareUpgradeStatusApi, upgradeFirmwareApi } from '@/api/firmware'
import { UpgradeStatus } from '@/core/enums'
import { accepted, Refused } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isOfOther, tellOf } from '@/core/navigation/page-subject'
import type { FirmwareUpgradeTask } from '@/core/records/firmware'
import { outcomeOf } from '@/core/requests/outcome'
import { askQuietly, letClientTell } from '@/core/requests/who-tells'
import { usePolling } from '@/core/requests/timers'
import { pageKey, type PageInstance } from '@/runtime'

const INTERVAL = 10_000
/** ms that the cloud has until it reports the new upgrade. */
const START_LIMIT = 60_000

const isRunning = (task: FirmwareUpgradeTask | undefined) =>
  task !== undefined && Number(task.upgradeStatus) === UpgradeStatus.UPGRADING
const same = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

async function ask(sn: string): Promise<{ task?: FirmwareUpgradeTask }> {
  const task = accepted(await getFirmwareUpgradeStatusApi({ snCode: sn }))
  // A record without a state, as of a device that was never upgraded, would read as 0: under way.
  return task?.upgradeStatus == null ? {} : { task }
}

/** No upgrade takes longer. */
const LONGEST = 30 * 60_000
interface Start {
  /** The task that is over already. */
  before?: FirmwareUpgradeTask
  /** 0 once the cloud has told of the new one. */
  at: number
}
/** Upgrades whose page was left while they ran, by serial number. */
const left = new Map<string, Start>()

/** Tells how it ended to a user who does something else by then. */
async function followLeft(sn: string, start: Start, page: PageInstance | undefined): Promise<void> {
  const own = { ...start }
  left.set(sn, own)
  const tell = (text: string) => tellOf(page, text)
  const began = Date.now()
  while (Date.now() < began + LONGEST) {
    await delay(INTERVAL)
    // The upgrade's page is open again, or another user is here.
    if (left.get(sn) !== own || isOfOther(page)) return
    const answer = await askQuietly(() =>
      ask(sn).catch((error: unknown) => {
        if (error instanceof Refused && error.isFinal) return 'over' as const
        throw error
      }),
    )
    if (answer === 'over') return
    if (!answer) continue
    const { task } = answer
    // The end can read the same as that of the last upgrade, of the same package.
    if (isRunning(task)) own.before = undefined
    const isOld = !task || same(task, own.before)
    if (isOld && Date.now() > began + START_LIMIT) {
      left.delete(sn)
      return tell(t('solvane.app.deviceDetail.firmwareUpgrade.notBegun'))
    }
    if (isOld || isRunning(task)) continue
    left.delete(sn)
    const isDone = Number(task.upgradeStatus) === UpgradeStatus.SUCCESS
    const text = isDone
      ? t('solvane.app.localDebug.firmwareUpgrade.upgradeSuc')
      : task.deviceUpgradeDescribeText || t('solvane.app.localDebug.firmwareUpgrade.upgradeFail')
    return tell(text)
  }
}

/** The upgrade of a device through the cloud. Only what runs during the visit is shown, and that to its end. */
export function useCloudUpgrade(sn: string) {
  const page = inject(pageKey, undefined)
  const tell = (text: string) => tellOf(page, text)
  const task = shallowRef<FirmwareUpgradeTask>()
  /** Not known before the first answer. */
  const state = ref<'loading' | 'failed' | 'idle' | 'starting' | 'shown'>('loading')
  const notice = ref(false)

  let newest: Start = { at: 0 }
  /** What an earlier visit waited for, until there is an answer. */
  let earlier = left.get(sn)
  left.delete(sn)

  /** True at the end. A question that fails says nothing about the device. */
  const polling = usePolling(async () => {
    const answer = await ask(sn).catch(letClientTell)
    if (state.value === 'loading') {
      // A user who has waited for the end elsewhere finds it here.
      const isAwaited = earlier && answer?.task && !same(answer.task, earlier.before)
      state.value = !answer ? 'failed' : isRunning(answer.task) || isAwaited ? 'shown' : 'idle'
      if (answer) earlier = undefined
      if (state.value !== 'shown') return true
    }
    if (!answer) return false
    // Right after a start the cloud may still tell of the last upgrade.
    if (state.value === 'starting' && same(answer.task, newest.before)) {
      if (Date.now() - newest.at < START_LIMIT) return false
      state.value = 'idle'
      tell(t('solvane.app.deviceDetail.firmwareUpgrade.notBegun'))
      return true
    }
    if (!answer.task) return false
    state.value = 'shown'
    task.value = answer.task
    notice.value = isRunning(answer.task)
    return !notice.value
  }, INTERVAL)

  function look(): void {
    state.value = 'loading'
    void polling.start()
  }
  let isGone = false
  onScopeDispose(() => {
    isGone = true
    if (earlier) void followLeft(sn, earlier, page)
    else if (state.value === 'starting') void followLeft(sn, newest, page)
    else if (state.value === 'shown' && isRunning(task.value)) void followLeft(sn, { at: 0 }, page)
  })
  function expectTask(start: Start): void {
    newest = start
    earlier = undefined
    task.value = undefined
    state.value = 'starting'
    // The user can go while it is being sent.
    void (isGone ? followLeft(sn, start, page) : polling.start())
  }

  // The cloud may not know of it yet, and would take another one.
  if (earlier && Date.now() - earlier.at < START_LIMIT) expectTask(earlier)
  else look()

  /** An earlier visit's order was still being sent when this one began. */
  function resume(): void {
    const begun = left.get(sn)
    if (!begun) return
    left.delete(sn)
    expectTask(begun)
  }

  async function start(firmwareId: number | string): Promise<void> {
    const { task: before } = await ask(sn)
    if (isRunning(before)) {
      // Somebody else began it.
      tell(before?.deviceUpgradeDescribeText || t('solvane.app.localDebug.firmwareUpgrade.upgrading'))
      return look()
    }
    const sent = await outcomeOf(upgradeFirmwareApi({ firmwareId, snList: [sn] }))
    if (sent.state === 'refused') return tell(sent.message)
    // After a lost answer the device's own state tells.
    expectTask({ before, at: Date.now() })
  }

  return {
    task,
    state,
    notice,
    status: computed(
      () => Number(task.value?.upgradeStatus ?? UpgradeStatus.UPGRADING) as (typeof UpgradeStatus)['FAIL'],
    ),
    look,
    resume,
    start,
  }
}
