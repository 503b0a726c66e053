/*
 * Gathers SIM cards into groups by plant and makes the recharge order from them. Pages of cards
 * are merged as they load, chosen cards are grouped anew in a fixed order, and the order is built
 * from those groups and one plan.
 */
import { groupBy, sortBy } from 'es-toolkit'
import type { DataPlanPackage, RechargeOrder, SimCard } from '@/core/records/order'
import { priceOf } from '@/features/orders/money'

/** The modules of one plant. */
export interface ModuleGroup {
  plantId: string
  name: string
  cards: SimCard[]
}

const RECHARGEABLE = '100'
/**
 * The source is compared as text, so 100 and "100" both count.
 */
export const canRecharge = ({ dataSource }: SimCard): boolean => String(dataSource) === RECHARGEABLE

/** A plant's modules can come on several pages. */
export function addModules(groups: readonly ModuleGroup[], page: Record<string, SimCard[]>): ModuleGroup[] {
  // Groups and their card lists are copied first, because the push below would otherwise change
  // the caller's groups.
  const all = groups.map((group) => ({ ...group, cards: [...group.cards] }))
  for (const [name, cards] of Object.entries(page)) {
    // The plant's id is read from the first card, so an empty list has to be passed over.
    if (!cards.length) continue
    const { plantId } = cards[0]!
    // Plants are matched by id, not by name; the name from the earlier page stays.
    const known = all.find((group) => group.plantId === plantId)
    if (known) known.cards.push(...cards.filter(({ pn }) => !known.cards.some((card) => card.pn === pn)))
    else all.push({ plantId, name, cards })
  }
  return all
}

/** The same modules make the same order, whichever was chosen first. */
export const byPlant = (cards: readonly SimCard[]): ModuleGroup[] =>
  Object.values(groupBy(sortBy(cards, ['pn']), ({ plantId }) => plantId)).map((own) => ({
    plantId: own[0]!.plantId,
    name: own[0]!.powerPlantName,
    cards: own,
  }))

/** What the recharge page hands on to be confirmed. */
export interface Recharge {
  groups: ModuleGroup[]
  plan: DataPlanPackage
}

/**
 * One plan is bought for each module: three cards give a goodsNumber of 3, and the total is worked
 * out for the same 3.
 */
export function rechargeOrder({ groups, plan }: Recharge, unionCode: string): RechargeOrder {
  const cards = groups.flatMap((group) => group.cards)
  return {
    deviceInfoBOList: cards.map(({ pn, plantId, powerPlantName, expirationTime }) => ({
      expireTime: expirationTime,
      plantId,
      plantName: powerPlantName,
      pn,
    })),
    orderGoodsList: [{ goodsId: plan.id, goodsNumber: cards.length }],
    totalMoney: priceOf(plan.price, cards.length),
    unionCode,
  }
}
