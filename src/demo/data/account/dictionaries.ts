/** Chinese and English label, then the text's key without "solvane.server.sys."; codes count from 1. */
export type DictionaryRow = [zh_CN: string, en_US: string, key: string]

/**
 * Start of the keys that go on with an identifier instead of a readable word. It ends with its dot
 * because the rows append the identifier directly; without it the two parts would run together.
 */
const name = 'dict.name.'

/**
 * The position of a row is its code, so the order matters: in monetaryUnit RUB is 1, USD is 4 and
 * CNY is 7, the same numbers that priceLimits writes out as `value`. A new row belongs at the end
 * of its list, since one put in between would shift the codes after it. For the same reason the
 * currencies in `retired` keep their rows: without RUB, BRL would become 1. The labels in
 * `retired` must match the first column here letter for letter. priceLimits has its own text keys
 * for the same currencies, so a key changed here doesn't change there.
 */
export const dictionaries: Record<string, DictionaryRow[]> = {
  shareType: [
    ['我管理的电站', 'Managed Plant', `${name}3f0d5c1e8a7b4926b1d2e3f405162738`],
    ['可访问的电站', 'Accessible Plant', `${name}8b6a49d7c2e14f35a0918273645546f7`],
  ],
  powerPlantType: [
    ['户用光伏', 'Residential PV', 'household.light.storage.dict'],
    ['户用储能', 'Residential Storage', 'household.energy.storage'],
    ['工商业光伏', 'Commercial PV', 'distributed.optical.storage.dict'],
    ['微网', 'Microgrid', 'microgrid.dict'],
    ['地面电站', 'Utility Plant', 'surface.power.station.dict'],
  ],
  networkType: [
    ['全额上网', '100% Feed-in', 'full.internet.access'],
    ['自发自用余电上网', 'Surplus Energy to Grid', 'self.use.surplus.electricity.online.dict'],
    ['自发自用无馈网', 'Zero Export', 'no.feed.net.for.self.use.dict'],
    ['离网', 'Off-grid', 'off.network.dict'],
  ],
  paymentType: [
    ['业主全款', 'Fully funded by end-user', 'owners.payment.dict'],
    ['业主贷款', "Funded by end-user's loan", 'owners.loan'],
    ['自投电站', 'Own investment', 'self.propelled.power.station.dict'],
    ['与业主合资', 'Jointly funded with end-user', 'join.venture.with.owner.dict'],
  ],
  monetaryUnit: [
    ['卢布', 'RUB', 'rouble.dict'],
    ['雷亚尔', 'BRL', 'brl.real.dict'],
    ['卢比', 'INR', 'rupee.dict'],
    ['美元', 'USD', 'us.dollar.dict'],
    ['欧元', 'EUR', 'euro.dict'],
    ['英镑', 'GBP', 'pound.sterling.dict'],
    ['元', 'CNY', `${name}c47e19a5b3d84f60927a8e1d5b0c36f2`],
  ],
}

/** Currencies that are no longer offered for new plants. */
export const retired = ['卢布', '雷亚尔']

/** The highest electricity price that is accepted, by currency code. */
export const priceLimits: { value: number; limit: string; label: DictionaryRow }[] = [
  { value: 7, limit: '3', label: ['元', 'CNY', `${name}7a29d1675fee457ca8d490ed232af2f8`] },
  { value: 4, limit: '3', label: ['美元', 'USD', `${name}a32f3d63ac7140bd8ef85e64bbf99316`] },
  { value: 1, limit: '30', label: ['卢布', 'RUB', `${name}6d18aa5d12f549489d266c5e42b821a9`] },
  { value: 2, limit: '3', label: ['雷亚尔', 'BRL', `${name}5b08c3d22d3e42798b48e998ca0c3615`] },
  { value: 3, limit: '30', label: ['卢比', 'INR', `${name}0e433f83544542de90bce713425c42d4`] },
  { value: 5, limit: '3', label: ['欧元', 'EUR', `${name}f25752107cf341dfa2218128bc3cde97`] },
  { value: 6, limit: '3', label: ['英镑', 'GBP', `${name}a30d6b171d774819a760becb7ae0e03f`] },
  { value: 8, limit: '10', label: ['泰铢', 'THB', `${name}5e066448fd1d411e97d2fd42d8153eb9`] },
  { value: 9, limit: '5000', label: ['越南盾', 'VND', `${name}5040ab8af0044f449074d97eabcceafc`] },
  { value: 10, limit: '3', label: ['港币', 'HKD', `${name}b42431ef8e95454a9354c090252f8231`] },
]
