/*
 * Turns the fixed data of a plant and its inverters into the records that the API returns, and
 * into the Source from which energy figures are computed. List items and detail records start from
 * the same identity block, so name, address, capacity and status agree. The list item adds live
 * figures through plantSource and figuresOf; the detail record adds region codes, prices and
 * contact data. Capacity, load shares and device counts all rest on invertersOf.
 */
import { sum } from 'es-toolkit'
import { StationStatusEnum } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { PlantListItem, PlantRecord, PriceDateRange } from '@/core/records/plant'
import { settings } from '@/core/settings/settings'
import { PLANT_ZONE } from './clock'
import { devices, isInverter } from './data/devices/devices'
import { city, owner, province, written, type DemoPlant, type Price } from './data/plants/plants'
import { cents, type Source } from './energy'
import { figuresOf } from './energy-chart'
import { chineseOrEnglish, labelsOf } from './labels'
import { chance } from './sun'

/**
 * The code for the currency in the records. Plant records send it as a number, the user's
 * statistics as text.
 */
export const YUAN = 7

/** What a generated kWh saves: kg of emissions and of coal, and trees. */
export const savedByKwh = { emission: 0.997, coal: 0.4, trees: 0.054 }

/**
 * Returns an empty list for a plant id that no device carries, so callers have to handle unknown
 * plants themselves.
 */
export const invertersOf = (plantId: string) =>
  devices.filter((device) => device.powerPlantId === plantId && isInverter(device))

/** Installed kWp: its inverters' together. */
export const capacityOf = ({ id }: DemoPlant): number =>
  cents(sum(invertersOf(id).map(({ userKwp }) => userKwp ?? 0)))

const KWP_OF_MODULE = 0.55

/** The inverters share the load by their size, so that none sells what another buys. */
export function plantSource({ connected, feedIn, id, load }: DemoPlant): Source {
  // Each inverter's size is scaled by a factor derived from the last four digits of its record id:
  // a chance of 0.5 gives 0.97, so 10 kWp count as 9.7. capacityOf leaves this out and shows the
  // nominal size. A missing battery becomes 0, which later reads as no storage.
  const branches = invertersOf(id).map(({ batteryCapacity, id: recordId, sn, userKwp }) => ({
    sn,
    kwp: (userKwp ?? 0) * (0.94 + 0.06 * chance(Number(recordId.slice(-4)))),
    battery: batteryCapacity ?? 0,
  }))
  // The shares are taken from the scaled sizes, so that they add up to the plant's load: with
  // sizes 6 and 4, a load of 20 splits into 12 and 8. Without inverters there are no branches, and
  // nothing is divided by the zero sum.
  const all = sum(branches.map(({ kwp }) => kwp))
  return {
    id,
    branches: branches.map((branch) => ({ ...branch, load: (load * branch.kwp) / all })),
    price: feedIn.price,
    since: connected,
  }
}

/**
 * Chinese addresses run from the region down to the house number without separators, others from
 * the number up with commas. Traditional Chinese takes the Chinese order too and differs in the
 * sign after the number.
 */
function addressOf({ district, street: [chinese, latin, number] }: DemoPlant, lang: string): string {
  const [area, town, region] = [district, city, province].map(({ name }) => written(name, lang))
  return chineseOrEnglish(lang) === 'zh_CN'
    ? `${region}${town}${area}${chinese}${number}${lang === 'zh_TW' ? '號' : '号'}`
    : `${number} ${latin}, ${area}, ${town}, ${region}`
}

export function regionOf({ district }: DemoPlant, lang: string) {
  const places = { province, city, district }
  // The codes of places are prefixed with the country code, so 110000 would become 156110000. The
  // areaCode in plantRecord is the district's code without this prefix.
  const code = (place: keyof typeof places) => `156${places[place].code}`
  return {
    names: [province, city, district].map(({ name }) => written(name, lang)),
    codes: {
      countryCode: '156',
      provinceCode: code('province'),
      cityCode: code('city'),
      districtCode: code('district'),
    },
  }
}

/** What the list and the details of a plant share. */
async function shared(plant: DemoPlant, lang: string) {
  const labels = await labelsOf('plants', lang)
  const identity = {
    id: plant.id,
    name: plant.name,
    plantImg: `${settings.objectStorageUrl}/service/plant/plantImg/plantstationimage-default.jpeg`,
    powerPlantTypeName: labels[`powerPlantType${plant.powerPlantType}`] ?? '--',
    organizationName: written(plant.organization.name, lang),
    ownerName: owner.name,
    userKwp: capacityOf(plant),
    status: StationStatusEnum.STATION_NORMAL,
    statusName: labels.normal ?? '',
    timezone: PLANT_ZONE,
    address: addressOf(plant, lang),
  }
  // The labels are handed back too, so that plantRecord can name network and payment types without
  // loading them again.
  return { labels, identity }
}

export async function plantListItem(plant: DemoPlant, moment: DemoMoment): Promise<PlantListItem> {
  const { identity } = await shared(plant, moment.lang)
  const { power, today, month, year, total } = figuresOf([plantSource(plant)], moment.now)
  // All inverters count as online, in line with the normal status in identity. fillTime is today's
  // yield per installed kWp: 30 kWh from 10 kWp give 3.
  return {
    ...identity,
    plantId: null,
    powerPlantType: plant.powerPlantType,
    alarmCount: null,
    nowKw: power.generation,
    todayKwh: today.generation,
    monthKwh: month.generation,
    yearKwh: year.generation,
    sumKwh: total.generation,
    deviceStatusOnline: invertersOf(plant.id).length,
    deviceStatusMalfunction: 0,
    deviceStatusAlarm: 0,
    deviceStatusOffline: 0,
    visitor: null,
    fillTime: cents(today.generation / identity.userKwp),
  }
}

/**
 * One price for the whole year, in a single division. With timeOfUse that division spans 00:00 to
 * 24:00; without it, both times are null.
 */
const wholeYear = (powerPriceType: number, { price, timeOfUse }: Price): PriceDateRange => ({
  startDate: '01-01',
  endDate: '12-31',
  priceTimeDivisionList: [
    {
      powerPriceType,
      isTimePrice: timeOfUse ? 1 : 0,
      price,
      startTime: timeOfUse ? '00:00' : null,
      endTime: timeOfUse ? '24:00' : null,
      tenantId: null,
    },
  ],
})

export async function plantRecord(plant: DemoPlant, { lang }: DemoMoment): Promise<PlantRecord> {
  const { labels, identity } = await shared(plant, lang)
  const { names, codes } = regionOf(plant, lang)
  const { id, networkType, paymentType, district, organization, connected } = plant
  // The order must match the names in regionOf: province, city, district.
  const [provinceName = '', cityName = '', districtName = ''] = names
  // powerPlantType is text here but a number in the list item. The module count is the capacity
  // divided by 0.55 and rounded, so 11 kWp give 20. In the price set, type 1 is the feed-in price
  // and type 2 the purchase price.
  return {
    ...identity,
    ...codes,
    realKwp: identity.userKwp,
    ownerId: owner.id,
    ownerUserEmail: null,
    ownerUserPhone: owner.phone,
    organizationId: organization.id,
    areaCode: district.code,
    country: '',
    province: provinceName,
    city: cityName,
    district: districtName,
    phone: owner.phone,
    email: null,
    serviceProviderName: null,
    serviceProviderEmail: null,
    serviceProviderPhone: null,
    subassemblyNumber: Math.round(identity.userKwp / KWP_OF_MODULE),
    powerPlantType: String(plant.powerPlantType),
    networkType,
    networkTypeName: labels[`networkType${networkType}`] ?? '--',
    networkTime: `${connected} 00:00:00`,
    paymentType,
    paymentTypeName: labels[`paymentType${paymentType}`] ?? '--',
    monetaryUnit: YUAN,
    monetaryUnitName: labels.currency ?? '',
    orientationAngle: null,
    dipAngle: null,
    installTime: `${connected} 00:00:00`,
    longitude: district.longitude,
    latitude: district.latitude,
    contactName: null,
    contactPhone: null,
    backflowPreventionFlag: 0,
    tenantId: '000008',
    remark: '',
    priceSetBO: {
      plantId: id,
      networkType,
      monetaryUnit: YUAN,
      tenantId: null,
      priceTimeDivisionBOList: [wholeYear(1, plant.feedIn), wholeYear(2, plant.purchase)],
    },
    taiyangKW: null,
  }
}
