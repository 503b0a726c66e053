/*
 * Holds the master data of the six demo plants: place, street, prices, organization and load.
 * Names that depend on the language are stored in three spellings, and written picks one of them.
 * Districts, organizations and the common roof settings are objects of their own that the plants
 * refer to, and plantOf finds a plant by its station id.
 */
import { recordId, stationIDs } from '../../world'

/** As written in simplified and traditional Chinese, and everywhere else. */
export type Written = readonly [simplified: string, traditional: string, latin: string]

/**
 * Any language but the two Chinese ones gets the Latin spelling, so an unknown code doesn't fail.
 */
export const written = (text: Written, lang: string): string =>
  text[lang === 'zh_CN' ? 0 : lang === 'zh_TW' ? 1 : 2]

export interface Price {
  price: number
  /** One time-of-use period for the whole day. */
  timeOfUse?: boolean
}

export interface DemoPlant {
  /**
   * One of the station ids, which also key the tables in figures.ts.
   */
  id: string
  name: string
  /** Codes of the dictionaries. */
  powerPlantType: number
  networkType: number
  paymentType: number
  organization: { id: string; name: Written }
  district: { code: string; name: Written; latitude: string; longitude: string }
  /** Chinese and Latin name of the street, and the number. */
  street: [string, string, number]
  /**
   * Day as YYYY-MM-DD.
   */
  connected: string
  feedIn: Price
  purchase: Price
  /** The most that the plant uses itself, kW. */
  load: number
}

export const owner = { id: recordId(5, 9), name: 'solarowner', phone: '13800138000' }

/**
 * The cast keeps the three spellings a tuple; a bare array would be a string[] and not fit
 * Written.
 */
export const province = { code: '320000', name: ['江苏省', '江蘇省', 'Jiangsu'] as Written }
export const city = { code: '320500', name: ['苏州市', '蘇州市', 'Suzhou'] as Written }

const wuzhong = {
  code: '320506',
  name: ['吴中区', '吳中區', 'Wuzhong'] as Written,
  latitude: '31.262716',
  longitude: '120.631898',
}
const wujiang = {
  code: '320509',
  name: ['吴江区', '吳江區', 'Wujiang'] as Written,
  latitude: '31.138677',
  longitude: '120.645157',
}
/**
 * Shared by plants three to six, so a change to its code or coordinates moves all four.
 */
const xiangcheng = {
  code: '320507',
  name: ['相城区', '相城區', 'Xiangcheng'] as Written,
  latitude: '31.368925',
  longitude: '120.642437',
}

export const installer = { id: recordId(2, 1), name: ['示例组织', '示例組織', 'Demo Organization'] as Written }
const maker = { id: recordId(2, 2), name: ['kestrane', 'kestrane', 'kestrane'] as Written }

/** On a roof: what the owner doesn't use goes to the grid. */
const roof = { powerPlantType: 3, networkType: 2, paymentType: 1, organization: installer }

/**
 * Each plant spreads roof first and then overrides it: plant two changes the payment type, plant
 * three the plant type and the organization. A field written before the spread would be lost to
 * it. The loads of plants one and two, 9.1 and 8.1, also stand as loadConsume in figures.ts.
 */
export const plants: readonly DemoPlant[] = [
  {
    ...roof,
    id: stationIDs.STATIONID_ONE,
    name: 'Plant01',
    district: wuzhong,
    street: ['越溪路', 'Yuexi Road', 18],
    connected: '2023-11-27',
    feedIn: { price: 1 },
    purchase: { price: 2, timeOfUse: true },
    load: 9.1,
  },
  {
    ...roof,
    id: stationIDs.STATIONID_TWO,
    name: 'Plant02',
    paymentType: 3,
    district: wujiang,
    street: ['松陵大道', 'Songling Avenue', 206],
    connected: '2023-11-28',
    feedIn: { price: 0.39 },
    purchase: { price: 0.78 },
    load: 8.1,
  },
  {
    ...roof,
    id: stationIDs.STATIONID_THREE,
    name: 'Plant03',
    powerPlantType: 1,
    organization: maker,
    district: xiangcheng,
    street: ['元和路', 'Yuanhe Road', 71],
    connected: '2023-11-28',
    feedIn: { price: 0.39 },
    purchase: { price: 2 },
    load: 6.4,
  },
  {
    ...roof,
    id: stationIDs.STATIONID_FOUR,
    name: 'Plant04',
    district: xiangcheng,
    street: ['太平路', 'Taiping Road', 9],
    connected: '2022-04-13',
    feedIn: { price: 1 },
    purchase: { price: 2 },
    load: 7.2,
  },
  {
    ...roof,
    id: stationIDs.STATIONID_FIVE,
    name: 'Plant05',
    powerPlantType: 1,
    district: xiangcheng,
    street: ['元和路', 'Yuanhe Road', 71],
    connected: '2023-06-26',
    feedIn: { price: 0.36 },
    purchase: { price: 1.1 },
    load: 3.8,
  },
  {
    ...roof,
    id: stationIDs.STATIONID_SIX,
    name: 'Plant06',
    // Sells all that it makes.
    networkType: 1,
    district: xiangcheng,
    street: ['春申路', 'Chunshen Road', 130],
    connected: '2022-09-08',
    feedIn: { price: 0.4, timeOfUse: true },
    purchase: { price: 0.7778 },
    load: 0,
  },
]

/**
 * Gives undefined for an id that no plant has, so callers have to deal with that case.
 */
export const plantOf = (id: string): DemoPlant | undefined => plants.find((plant) => plant.id === id)
