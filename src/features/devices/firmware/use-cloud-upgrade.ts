import { computed, ref, shallowRef } from 'vue'
import { getFirmwareUpgradeStatusApi, upgradeFirmwareApi } from '@/api/firmware'
import { UpgradeStatus } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { FirmwareUpgradeTask } from '@/core/records/firmware'
import { outcomeOf } from '@/core/requests/outcome'
import { usePolling } from '@/core/requests/timers'
import { showToast } from '@/runtime'

const INTERVAL = 10_000
/** ms that the cloud has until it reports the new upgrade. */
const START_LIMIT = 60_000

const isRunning = (task: FirmwareUpgradeTask | undefined) =>
  task !== undefined && Number(task.upgradeStatus) === UpgradeStatus.UPGRADING
const same = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

/** The upgrade of a device through the cloud. Only what runs during the visit is shown, and that to its end. */
export function useCloudUpgrade(sn: string) {
  const task = shallowRef<FirmwareUpgradeTask>()
  /** Not known before the first answer. */
  const state = ref<'loading' | 'failed' | 'idle' | 'starting' | 'shown'>('loading')
  const notice = ref(false)

  let before: FirmwareUpgradeTask | undefined
  let startedAt = 0

  const ask = async () => {
    const reply = await getFirmwareUpgradeStatusApi({ snCode: sn })
    // A record without a state, as of a device that was never upgraded, would read as 0: under way.
    return isSuccess(reply)
      ? { task: reply.result?.upgradeStatus == null ? undefined : reply.result }
      : undefined
  }

  /** True at the end. A question that fails says nothing about the device. */
  const polling = usePolling(async () => {
    const answer = await ask().catch(() => undefined)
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

  async function start(firmwareId: number | string): Promise<void> {
    const answer = await ask()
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
