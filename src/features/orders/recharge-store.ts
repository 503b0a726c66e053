import { ref } from 'vue'
import { defineStore } from 'pinia'

/** Whether the recharge page begins anew: its modules are ordered, or renewed. */
export const useTrafficRechargeStore = defineStore('trafficRecharge', () => {
  const payStatus = ref(0)
  return { payStatus, updatePayStatus: (status: number) => void (payStatus.value = status) }
})
