import { ref } from 'vue'
import { defineStore } from 'pinia'

/** The International home's current tab, for pages that return to it. */
export const useTabbarStore = defineStore('tabbar', () => {
  const currentKey = ref<number>()
  return { currentKey, updateCurrentKeyStore: (key: number) => void (currentKey.value = key) }
})
