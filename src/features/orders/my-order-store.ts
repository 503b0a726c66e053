import { ref } from 'vue'
import { defineStore } from 'pinia'
import { OrderType } from '@/core/enums'

/** Which orders the order pages begin with. */
export const useMyOrderStore = defineStore('myOrder', () => {
  const orderType = ref<OrderType>(OrderType.TRAFFIC_RECHARGE)
  return {
    orderType,
    updateOrderType: (type: OrderType) => void (orderType.value = type),
  }
})
