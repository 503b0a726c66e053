import { ref } from 'vue'
import { defineStore } from 'pinia'

/** Changes whenever modules are ordered, or renewed: each recharge page that is open then begins anew. */
export const useTrafficRechargeStore = defineStore('trafficRecharge', () => {
  const payStatus = ref(0)
  return { payStatus, updatePayStatus: () => void payStatus.value++ }
})
