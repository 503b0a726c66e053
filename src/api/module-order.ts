/*
 * Orders replacement modules: reads the goods and the address, creates the order, then shows,
 * cancels or deletes it. The order requests use different keys, so keep the whole record at hand.
 */
import { endpoint } from '@/core/http/endpoint'
import type {
  CreatedModuleOrder,
  GoodInfo,
  ModuleGoods,
  ModuleOrderRequest,
  ShippingAddress,
} from '@/core/records/module-order'
import type { OrderRecord } from '@/core/records/order'
import { alsoInQuery, emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const getGoodInfoApi = reshapedEndpoint<void, GoodInfo>(
  '/operation/moduleExchange/getGoodInfo',
  emptyBody,
)
export const queryAllGoodsApi = reshapedEndpoint<void, ModuleGoods[]>(
  '/operation/moduleExchange/queryAllGoods',
  emptyBody,
)
/**
 * Null when there is no address to give; one can then be stored with `addUserAddressApi`, which
 * takes the same type.
 */
export const queryUserAddressApi = endpoint<object, ShippingAddress | null>(
  '/operation/moduleExchange/queryUserAddress',
)
export const addUserAddressApi = endpoint<ShippingAddress, unknown>(
  '/operation/moduleExchange/addUserAddress',
  {
    code: 'AddShippingAddress',
    once: true,
  },
)

/** Refused when the price has changed meanwhile. */
export const createOrderApi = endpoint<ModuleOrderRequest, CreatedModuleOrder>(
  '/operation/moduleExchange/createOrder',
  {
    code: 'CreateModuleOrder',
    once: true,
  },
)
/**
 * Goes by `orderId`, while cancelling goes by `orderNo` and deleting by `id`. They are all
 * strings, so only the field name shows which one is meant.
 */
export const moduleExchangeDetailsApi = reshapedEndpoint<{ orderId: string }, OrderRecord>(
  '/operation/moduleExchange/details',
  alsoInQuery,
)
export const moduleExchangeCancelOrderApi = reshapedEndpoint<{ orderNo: string }, unknown>(
  '/operation/moduleExchange/cancelOrder',
  alsoInQuery,
  { code: 'CancelModuleOrder', once: true },
)
export const delExchangeOrderApi = reshapedEndpoint<{ id: string }, unknown>(
  '/operation/moduleExchange/delExchangeOrder',
  alsoInQuery,
  { code: 'DeleteModuleOrder', once: true },
)
