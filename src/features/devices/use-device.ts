import { computed, ref, watch } from 'vue'
import { getDeviceDetailsApi } from '@/api/device'
import { isManagedPlant } from '@/app/managed-plant'
import type { DeviceDetailRecord } from '@/core/records/device'
import { newestOnly } from '@/core/requests/newest-only'
import { useAnswer } from '@/core/requests/reading'

/** A device's record, and whether the user may change it. What is known stands until its successor comes. */
export function useDevice(sn: string, request = getDeviceDetailsApi, operation?: string) {
  // The cloud answers with nothing for a device that it doesn't know.
  const { data, state, problem, reload } = useAnswer(
    () => request({ sn }, operation),
    {} as DeviceDetailRecord,
  )
  const device = computed(() => (data.value?.sn ? data.value : undefined))

  /** False until the cloud has said so. */
  const managed = ref(false)
  const askWhoManages = newestOnly(isManagedPlant)
  watch(device, async (record) => {
    if (record) managed.value = (await askWhoManages(record.powerPlantId)) ?? managed.value
  })
  return { device, state, problem, managed, reload }
}
