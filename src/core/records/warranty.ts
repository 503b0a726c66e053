/*
 * Describes a device's warranty state, the orders that extend warranties and the paged query for
 * those orders. An order has optional payment fields of its own beside a separate block for an
 * offline payment, and its items each give a device count and a period.
 */
import type { OrderStatus, PayType } from '@/core/enums'

export interface WarrantyRecord {
  id: string
  equipmentSn: string
  /** 0 in warranty, 1 out of it. */
  warrantyStatus: number
  closingDate: string | null
}

export interface ExtendWarrantyOrder {
  id: string
  orderId: string
  orderStatus: OrderStatus
  orderStatusDesc: string
  orderType: string
  customerName: string
  contractDate: string | null
  createdTime: string
  deviceQuantity: number
  orderAmount: number
  monetaryUnitDesc: string
  /** 0 in the app, 1 outside. */
  paymentMethod: number
  payType?: PayType
  payFinishTime?: string
  tradeNo?: string
  payId?: string
  /**
   * Can be missing or null, so check before reading the fields inside.
   */
  offlinePaymentOrderBO?: {
    accountDate: string
    paymentChannelDesc: string
    checkedTime: string
    paymentAmount: number
    monetaryUnitDesc: string
  } | null
  itemList: {
    deviceAttr: string
    attrDeviceQuantity: number
    /** Months. */
    warrantyPeriod: number
  }[]
}

/** The app lists all orders: every filter is empty. */
export interface ExtendWarrantyQuery {
  pageNo: number
  pageSize: number
  /**
   * The type admits only the empty string, so passing a real filter value won't compile until it
   * is widened.
   */
  contractNo: ''
  customerName: ''
  orderDateEnd: ''
  orderDateStart: ''
  orderId: ''
  orderStatus: ''
  paymentMethod: ''
  sn: ''
  staffMemberName: ''
}
