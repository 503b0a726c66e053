import { ref } from 'vue'
import { defineStore } from 'pinia'
import type { PvStringConfig } from '@/core/records/pv-component'

/** The strings of the device that was looked at last. */
export const useDeviceStore = defineStore(
  'device',
  () => {
    const componentList = ref<PvStringConfig[]>([])
    return { componentList }
  },
  { persist: true },
)
