import { computed, shallowRef } from 'vue'
import { getAlarmContentByParamApi } from '@/api/work-order'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { DeviceAlarms } from '@/core/records/work-order'
import { letClientTell } from '@/core/requests/who-tells'
import { showToast } from '@/runtime'

export type OpenAlarm = NonNullable<DeviceAlarms['alarmList']>[number] & { text: string }

/**
 * What the cloud knows of the device that a form is about. `take` gets it once for each number; a number that was typed over
 * since is nobody's any more.
 */
export function useDeviceLookup(number: () => string, take: (device: DeviceAlarms) => void) {
  const device = shallowRef<DeviceAlarms>()
  interface Question {
    sn: string
    answered?: Promise<void>
  }
  let asked: Question | undefined

  async function find(own: Question): Promise<void> {
    const reply = await getAlarmContentByParamApi({ pnOrSn: own.sn }).catch(letClientTell)
    if (asked !== own || number() !== own.sn) return
    if (!isSuccess(reply)) return void (asked = undefined)
    device.value = reply?.result ?? {}
    take(device.value)
  }

  async function lookUp(): Promise<void> {
    const sn = number()
    if (!sn) return
    if (asked?.sn !== sn) {
      asked = { sn }
      asked.answered = find(asked)
    }
    await asked.answered
  }

  /** The device's alarms that have no work order yet. */
  const alarms = computed((): OpenAlarm[] =>
    (device.value?.alarmList ?? [])
      .filter(({ orderId }) => !orderId)
      .map((alarm) => ({ ...alarm, text: `${alarm.createdTime} ${alarm.alarmContent}` })),
  )

  const hasNone = computed(() => device.value !== undefined && !alarms.value.length)

  return {
    alarms,
    /** The cloud has said that there is nothing to choose. */
    hasNone,
    lookUp,
    /** Whether there is an alarm to choose; the user is told why not. */
    async hasAlarms(): Promise<boolean> {
      if (!number()) showToast(t('solvane.app.serve.workOrderModule.deviceSnEmpty'))
      await lookUp()
      if (hasNone.value) showToast(t('solvane.app.serve.workOrderModule.noOpenAlarm'))
      return alarms.value.length > 0
    },
    /** Called when another serial number is typed. */
    drop(): void {
      asked = undefined
      device.value = undefined
    },
  }
}
