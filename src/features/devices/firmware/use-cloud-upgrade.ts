import { delay } from 'es-toolkit'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { getFirmwareUpgradeStatusApi, upgradeFirmwareApi } from '@/api/firmware'
import { UpgradeStatus } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { colon, t } from '@/core/locale/i18n'
import type { FirmwareUpgradeTask } from '@/core/records/firmware'
import { outcomeOf } from '@/core/requests/outcome'
import { usePolling } from '@/core/requests/timers'
import { useUsersStore } from '@/core/session/users-store'
import { showToast } from '@/runtime'

const INTERVAL = 10_000
/** ms that the cloud has until it reports the new upgrade. */
const START_LIMIT = 60_000

const isRunning = (task: FirmwareUpgradeTask | undefined) =>
  task !== undefined && Number(task.upgradeStatus) === UpgradeStatus.UPGRADING
const same = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

const ask = async (sn: string) => {
  const reply = await getFirmwareUpgradeStatusApi({ snCode: sn })
  // A record without a state, as of a device that was never upgraded, would read as 0: under way.
  return isSuccess(reply)
    ? { task: reply.result?.upgradeStatus == null ? undefined : reply.result }
    : undefined
}

/** No upgrade takes longer. */
const LONGEST = 30 * 60_000
/** By serial number: whose page was left while they ran. */
const left = new Map<string, object>()

/** Tells how it ended to a user who does something else by then. `before` is the task that is over already. */
async function followLeft(sn: string, before: FirmwareUpgradeTask | undefined): Promise<void> {
  const own = {}
  left.set(sn, own)
  const users = useUsersStore()
  const { token } = users
  const tell = (text: string) => showToast(`${sn}${colon()}${text}`)
  const began = Date.now()
  while (Date.now() < began + LONGEST) {
    await delay(INTERVAL)
    // Its page is open again, or another user is here.
    if (left.get(sn) !== own || users.token !== token) return
    // Without a network he would be told of that again and again.
    const answer = await ask(sn).catch(() => undefined)
    if (!answer) return
    const { task } = answer
    const isOld = !task || same(task, before)
    if (isOld && Date.now() > began + START_LIMIT)
      return tell(t('solvane.app.deviceDetail.firmwareUpgrade.notBegun'))
    if (isOld || isRunning(task)) continue
    left.delete(sn)
    const outcome = (key: string) => t(`solvane.app.localDebug.firmwareUpgrade.${key}`)
    const isDone = Number(task.upgradeStatus) === UpgradeStatus.SUCCESS
    const text = isDone ? outcome('upgradeSuc') : task.deviceUpgradeDescribeText || outcome('upgradeFail')
    return tell(text)
  }
}

/** The upgrade of a device through the cloud. Only what runs during the visit is shown, and that to its end. */
export function useCloudUpgrade(sn: string) {
  const task = shallowRef<FirmwareUpgradeTask>()
  /** Not known before the first answer. */
  const state = ref<'loading' | 'failed' | 'idle' | 'starting' | 'shown'>('loading')
  const notice = ref(false)

  let before: FirmwareUpgradeTask | undefined
  let startedAt = 0

  /** True at the end. A question that fails says nothing about the device. */
  const polling = usePolling(async () => {
    const answer = await ask(sn).catch(() => undefined)
    if (state.value === 'loading') {
      state.value = !answer ? 'failed' : isRunning(answer.task) ? 'shown' : 'idle'
      if (state.value !== 'shown') return true
    }
    // Right after a start the cloud may still tell of the last upgrade.
    if (state.value === 'starting' && (!answer || same(answer.task, before))) {
      if (Date.now() - startedAt < START_LIMIT) return false
      state.value = 'idle'
      showToast(t('solvane.app.deviceDetail.firmwareUpgrade.notBegun'))
      return true
    }
    if (!answer?.task) return false
    state.value = 'shown'
    task.value = answer.task
    notice.value = isRunning(answer.task)
    return !notice.value
  }, INTERVAL)

  function look(): void {
    state.value = 'loading'
    void polling.start()
  }
  look()
  left.delete(sn)
  onScopeDispose(() => {
    if (state.value === 'starting' || (state.value === 'shown' && isRunning(task.value)))
      void followLeft(sn, state.value === 'starting' ? before : undefined)
  })

  async function start(firmwareId: number | string): Promise<void> {
    const answer = await ask(sn)
    if (!answer) return
    if (isRunning(answer.task)) return showToast(answer.task?.deviceUpgradeDescribeText ?? '')
    const sent = await outcomeOf(upgradeFirmwareApi({ firmwareId, snList: [sn] }))
    if (sent.state === 'refused')
      return showToast(sent.message || t('solvane.app.common.layout.networkError'))
    // After a lost answer the device's own state tells.
    before = answer.task
    startedAt = Date.now()
    task.value = undefined
    state.value = 'starting'
    void polling.start()
  }

  return {
    task,
    state,
    notice,
    status: computed(
      () => Number(task.value?.upgradeStatus ?? UpgradeStatus.UPGRADING) as (typeof UpgradeStatus)['FAIL'],
    ),
    look,
    start,
  }
}
