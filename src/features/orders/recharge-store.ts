import { reactive, ref, shallowRef } from 'vue'
import { defineStore } from 'pinia'

/** What pages that offer modules must know of orders that were made elsewhere. */
export const useTrafficRechargeStore = defineStore('trafficRecharge', () => {
  /** Changes whenever modules are ordered, or renewed: each recharge page that is open then reads them again. */
  const payStatus = ref(0)
  const updatePayStatus = () => void payStatus.value++

  /** Serial numbers of modules whose order is being sent: they can't be chosen for another one meanwhile. */
  const underWay = reactive(new Set<string>())
  /** Those of the newest order. */
  const ordered = shallowRef<readonly string[]>([])
  function order(modules: readonly string[]): void {
    ordered.value = [...modules]
    updatePayStatus()
  }
  return { payStatus, updatePayStatus, underWay, ordered, order }
})
