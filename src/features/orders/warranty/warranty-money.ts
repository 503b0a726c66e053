import { isInternationalSite } from '@/core/locale/locale-store'
import type { ExtendWarrantyOrder } from '@/core/records/warranty'
import { moneyText, yuanText } from '../money'

/** What is paid in the app is yuan; anything else names its currency. */
export const warrantyMoney = ({
  paymentMethod,
  orderAmount,
  monetaryUnitDesc,
}: ExtendWarrantyOrder): string =>
  paymentMethod === 0 && !isInternationalSite()
    ? yuanText(orderAmount)
    : `${moneyText(orderAmount)} ${monetaryUnitDesc ?? ''}`.trim()
