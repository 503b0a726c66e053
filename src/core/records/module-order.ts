import type { OrderType } from '@/core/enums'

/** Price of a module when so many are bought. */
export interface GoodsPriceDetail {
  /** Empty: from the first one on. */
  minCount?: number | null
  /** Empty: no upper end. */
  maxCount?: number | null
  price: number | string
  desc: string
}

export interface GoodInfo {
  price: number | string
  goodsPriceDetailBOList?: GoodsPriceDetail[] | null
}

export interface ModuleGoods {
  id: string
  goodsName: string
  goodsImgUrl: string
  goodsSmallImgUrl: string
}

export interface ShippingAddress {
  address: string
  city: string
  country: string
  district: string
  /** Empty for a new address. */
  id: string
  latitude: string | number
  longitude: string | number
  phone: string
  province: string
  userId: string
  userName: string
}

export interface ModuleOrderRequest {
  address: string
  city: string
  country: string
  district: string
  orderGoodsList: { goodsId: string; goodsNumber: number }[]
  orderType: OrderType
  phoneNumber: string
  /** Id of the shipping address. */
  id: string
  province: string
  recipient: string
  remark: string
  totalMoney: number
  userId: string | number
}

export interface CreatedModuleOrder {
  id: string
  payId: string
  totalMoney: number
  createdTime: string
  orderNo: string
}
