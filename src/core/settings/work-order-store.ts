import { ref } from 'vue'
import { defineStore } from 'pinia'

/** Whom the last work order made from an alarm named: the next one begins with the same contact. */
export const useWorkOrderStore = defineStore(
  'workOrder',
  () => {
    const transferOrderUserName = ref('')
    const transferOrderPhone = ref('')
    return {
      transferOrderUserName,
      transferOrderPhone,
      updateTransferOrderUserName: (name: string) => void (transferOrderUserName.value = name),
      updateTransferOrderPhone: (phone: string) => void (transferOrderPhone.value = phone),
    }
  },
  { persist: true },
)
