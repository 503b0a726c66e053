import { ref } from 'vue'
import { defineStore } from 'pinia'
import { phone, type SystemInfo } from '@/phone'

/** The phone's offset as "+08:00", "-03:30", or "00:00" at UTC. */
export function timeZoneText(minutesEast: number): string {
  const size = Math.abs(minutesEast)
  const sign = minutesEast > 0 ? '+' : minutesEast < 0 ? '-' : ''
  const two = (value: number) => String(value).padStart(2, '0')
  return `${sign}${two(Math.floor(size / 60))}:${two(size % 60)}`
}

export const useHeadersStore = defineStore(
  'headers',
  () => {
    const systemInfo = ref<Partial<SystemInfo>>({})
    const termialTimeZone = ref('')

    /** What the system tells is also stored under the key "systemInfo", which the tests of the phone's system read. */
    async function updateSystemInfo(): Promise<void> {
      const info = await phone.system.info()
      systemInfo.value = info
      phone.storage.set('systemInfo', info)
    }
    const updateTermialTimeZone = () =>
      void (termialTimeZone.value = timeZoneText(-new Date().getTimezoneOffset()))

    return { systemInfo, termialTimeZone, updateSystemInfo, updateTermialTimeZone }
  },
  { persist: true },
)
