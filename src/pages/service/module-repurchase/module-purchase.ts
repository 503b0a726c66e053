import { getAppHotlineListApi } from '@/api/help'
import { getGoodInfoApi } from '@/api/module-order'
import { GrayType } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { serverConfig } from '@/core/http/http-client'
import type { GoodsPriceDetail } from '@/core/records/module-order'
import { letClientTell } from '@/core/requests/who-tells'
import { settings } from '@/core/settings/settings'
import { priceOf } from '@/features/orders/money'

export const moduleMaxCount = 9999

interface ModuleRepurchaseInfo {
  phoneNumber: string
  price: number | string
  discountList: GoodsPriceDetail[]
}

/** The offer and whom to call about it. Nothing when neither can be read. */
export async function loadModuleRepurchaseInfo(): Promise<ModuleRepurchaseInfo | undefined> {
  const [hotlines, goods] = await Promise.all([
    getAppHotlineListApi(undefined, '').catch(letClientTell),
    getGoodInfoApi().catch(letClientTell),
  ])
  if (!isSuccess(goods) && !isSuccess(hotlines)) return undefined
  const offer = isSuccess(goods) ? goods?.result : undefined
  const lines = isSuccess(hotlines) ? hotlines?.result : undefined
  return {
    phoneNumber: lines?.find(({ phoneList }) => phoneList)?.phoneList?.[0] ?? '',
    price: offer?.price ?? '',
    discountList: offer?.goodsPriceDetailBOList ?? [],
  }
}

/** The last tier that fits counts; 0 when none does. */
export function totalOf(tiers: readonly GoodsPriceDetail[], count: number): number {
  const tier = tiers.findLast(
    ({ minCount, maxCount }) => (minCount ?? 0) <= count && count <= (maxCount || moduleMaxCount),
  )
  return priceOf(tier?.price, count)
}

/** Origin of the pages that the China site's cloud serves. */
function pagesOrigin(): string {
  const isGrey = (serverConfig.grayType as GrayType) === GrayType.Blue
  return isGrey ? settings.greyReleaseUrl : serverConfig.CHINA_SERVER_URL.replace(/\/api\/?$/, '')
}

/** The page takes its values apart at "&&", as they stand. */
export const campaignAddress = (
  barHeight: number,
  { price, phoneNumber }: Pick<ModuleRepurchaseInfo, 'price' | 'phoneNumber'>,
): string =>
  `${pagesOrigin()}/app-files/moduleRepurchase.html?barHeight=${barHeight}&&price=${price}&&phone=${phoneNumber}`

/** The purchase page signs in with the user's token: its address goes to the cloud and nowhere else. */
export function purchaseAddress(token: string, userId: string | number, statusBarHeight: number): string {
  const query = new URLSearchParams({
    token,
    userId: String(userId),
    statusBarHeight: String(statusBarHeight),
  })
  return `${pagesOrigin()}/h5/#/pages/purchase/module-repurchase/moduleRepurchase?${query}`
}

const SAME = 500

/** What a web page says, bare or as the first of a list. Some phones hand it over twice. */
export function webMessages(act: (item: Record<string, unknown>) => void) {
  let last = ''
  let time = -SAME
  return (message: unknown): void => {
    const item: unknown = Array.isArray(message) ? message[0] : message
    if (typeof item !== 'object' || item === null) return
    const text = JSON.stringify(item)
    const now = performance.now()
    const isAgain = text === last && now - time < SAME
    last = text
    time = now
    if (!isAgain) act(item as Record<string, unknown>)
  }
}
