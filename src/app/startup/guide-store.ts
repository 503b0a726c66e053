/*
 * Keeps one flag, false until it is set, and asks through `persist` that it outlast the run.
 */
import { ref } from 'vue'
import { defineStore } from 'pinia'

export const useGuideStore = defineStore(
  'guide',
  () => {
    const hasShowBrandGuide = ref(false)
    return {
      hasShowBrandGuide,
      setShowBrandGuide: (shown: boolean) => void (hasShowBrandGuide.value = shown),
    }
  },
  { persist: true },
)
