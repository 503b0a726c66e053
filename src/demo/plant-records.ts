import { sum } from 'es-toolkit'
import { ChartDateType, StationStatusEnum } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { PlantListItem, PlantRecord, PriceDateRange } from '@/core/records/plant'
import { settings } from '@/core/settings/settings'
import { periodOf, upToNow } from './clock'
import { total, years } from './data/charts/plant'
import { devices, isInverter } from './data/devices/devices'
import { city, owner, province, written, type DemoPlant, type Price } from './data/plants/plants'
import { chineseOrEnglish, labelsOf } from './labels'

export const YUAN = 7

export const cents = (value: number) => Math.round(value * 100) / 100

export const invertersOf = (plantId: string) =>
  devices.filter((device) => device.powerPlantId === plantId && isInverter(device))

/** Power in kW and energy in kWh: those of today are its inverters' together. */
export function figuresOf({ id, monthKwh, share }: DemoPlant) {
  const inverters = invertersOf(id)
  const all = (field: 'realTimePower' | 'electricToday' | 'fullHour') =>
    sum(inverters.map((inverter) => inverter[field] ?? 0))
  return {
    power: cents(all('realTimePower')),
    today: all('electricToday'),
    month: monthKwh,
    total: cents(sum(total.map(Number)) * share),
    fullHours: cents(all('fullHour') / inverters.length),
  }
}

/** This year's energy, as the plant's chart has it. */
export function yearKwh({ share }: DemoPlant, now: Date): number {
  const period = periodOf(ChartDateType.YEAR, String(now.getFullYear()), now)
  return period ? cents(sum(upToNow(years[0] ?? [], period).map(Number)) * share) : 0
}

function addressOf({ district, street: [chinese, latin, number] }: DemoPlant, lang: string): string {
  const [area, town, region] = [district, city, province].map(({ name }) => written(name, lang))
  return chineseOrEnglish(lang) === 'zh_CN'
    ? `${region}${town}${area}${chinese}${number}${lang === 'zh_TW' ? '號' : '号'}`
    : `${number} ${latin}, ${area}, ${town}, ${region}`
}

export function regionOf({ district }: DemoPlant, lang: string) {
  const places = { province, city, district }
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
    userKwp: plant.userKwp,
    status: StationStatusEnum.STATION_NORMAL,
    statusName: labels.normal ?? '',
    timezone: '+08:00',
    address: addressOf(plant, lang),
  }
  return { labels, identity }
}

export async function plantListItem(plant: DemoPlant, { lang, now }: DemoMoment): Promise<PlantListItem> {
  const { power, today, month, total: all, fullHours } = figuresOf(plant)
  return {
    ...(await shared(plant, lang)).identity,
    plantId: null,
    powerPlantType: plant.powerPlantType,
    alarmCount: null,
    nowKw: power,
    todayKwh: today,
    monthKwh: month,
    yearKwh: yearKwh(plant, now),
    sumKwh: all,
    deviceStatusOnline: invertersOf(plant.id).length,
    deviceStatusMalfunction: 0,
    deviceStatusAlarm: 0,
    deviceStatusOffline: 0,
    visitor: null,
    fillTime: fullHours,
  }
}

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
  const [provinceName = '', cityName = '', districtName = ''] = names
  return {
    ...identity,
    ...codes,
    realKwp: plant.userKwp,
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
    subassemblyNumber: plant.moduleCount ?? null,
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
