import type { OrderStatus, OrderType, PayChannel, PayType } from '@/core/enums'

/** Events come newest first. */
export interface LogisticInfo {
  stateName: string
  time: string
  context: string
}

/** A data-plan or module order. Money in yuan. */
export interface OrderRecord {
  id?: string
  orderNo?: string
  orderNumber?: string
  orderType?: OrderType
  orderTypeName?: string
  state?: OrderStatus
  stateName?: string
  amount?: number
  totalMoney?: number
  realMoney?: number
  payType?: PayType | 3
  payTypeName?: string
  payTime?: string
  payId?: string
  tradeNo?: string
  duration?: number
  /** "月" months, "年" years. */
  unit?: string
  orderExpirationTime?: string
  /** Milliseconds left to pay. */
  expireTime?: number
  createdTime?: string
  cancelTime?: string
  receiveTime?: string
  /** 1: an invoice can be asked for. */
  invoiceStatus?: number
  newestLogisticInfo?: LogisticInfo | null
  logisticInfoList?: LogisticInfo[] | null
  logisticsCompanyName?: string
  trackingNumber?: string
  goodsName?: string
  goodsNumber?: number
  recipient?: string
  phone?: string
  address?: string
  remark?: string
}

export interface OrderListQuery {
  /** Empty for orders of all types; the same goes for `state`. */
  orderType: OrderType | ''
  state: OrderStatus | ''
  pageNo: number
  pageSize: number
  delFlag: 0
  appMark: 1
}

/** A communication module with its data plan. */
export interface SimCard {
  pn: string
  expirationTime: string
  plantId: string
  powerPlantName: string
  /** "100": its plan can be recharged here. */
  dataSource: string
}

export interface DataPlanPackage {
  id: string
  price: number
  duration: number
  unit: string
}

export interface RechargeOrder {
  deviceInfoBOList: { expireTime: string; plantId: string; plantName: string; pn: string }[]
  orderGoodsList: { goodsId: string; goodsNumber: number }[]
  totalMoney: number | string
  /** New for every submission. */
  unionCode: string
}

export interface SubmittedOrder {
  id: string
  orderNo: string
  orderExpirationTime: string
  payId: string
}

export interface PrePayRequest {
  payChannel: PayChannel
  payType: PayType
  payId: string
  extraParam: Record<string, never>
}

/** The order for the payment app: fields for WeChat Pay, a text for Alipay. */
export interface PrePayReply {
  appid?: string
  noncestr?: string
  package?: string
  partnerid?: string
  prepayid?: string
  timestamp?: string | number
  sign?: string
  prePayOrderInfo?: string
}
