import { ref } from 'vue'
import { defineStore } from 'pinia'

/** Whether the phone was connected at its last network change. */
export const useNetworkStore = defineStore('network', () => {
  const isConnected = ref(true)
  return {
    isConnected,
    updateNetworkStatus: (status: { isConnected: boolean }) => void (isConnected.value = status.isConnected),
  }
})
