/*
 * Builds one row of the device list from layers: blanks, the stored device, the fields shared with
 * the details, the region codes, and then the figures that its type measures. The type picks a
 * function from a table: inverters and meters read the simulated energy, loggers count their
 * inverters, weather instruments look up the present slot. The moment of the request is handed
 * down to each of them that depends on time.
 */
import dayjs from 'dayjs'
import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { DeviceRecord } from '@/core/records/device'
import { formatCurrentTime, presentOf } from './clock'
import type { DemoDevice } from './data/devices/devices'
import { owner, plantOf, written } from './data/plants/plants'
import { deviceSource, iconOf, loadsOf, sharedFields } from './device-records'
import { cents } from './energy'
import { figuresOf } from './energy-chart'
import { meteredSource } from './meters'
import { regionOf } from './plant-records'
import { weatherAt } from './weather-instruments'

/** What a device doesn't measure. */
const unmeasured = {
  dailyCharge: null,
  cumulativeCharge: null,
  realTimePower: 0,
  ratedVoltage: 0,
  electricToday: 0,
  electricMonth: 0,
  electricYear: 0,
  electricTotal: 0,
  runtimeTotal: 0,
  cmSimNo: null,
  plantLongitude: null,
  plantDimension: null,
  plantAddress: null,
  communicationProtocolVersion: null,
  realTimeVoltage: null,
  realTimeCurrent: null,
  fullHour: 0,
  signalStrength: '--',
  onlineNumber: 0,
  offlineNumber: 0,
  gridConnected: 0,
  currPosTotalActiveErg: null,
  currReverseTotalActiveErg: null,
  todayPosTotalActiveErg: null,
  currPosTotalActiveErgInPlant: null,
  todayCurrReverseTotalActiveErg: null,
  currReverseTotalActiveErgInPlant: null,
  totalActivePower: null,
  arrPlaneIrradiance: null,
  horizontalIrradiance: '--',
  obliqueIrradiance: '--',
  envAirTemp: null,
  relativeHumidity: null,
  modelPlaneTemp: null,
  windSpeed: null,
  windDirection: null,
  operateTime: null,
  chargingStartTime: null,
  chargingEndTime: null,
  chargedAmount: null,
  chargedTime: null,
  chargingActualVoltage: null,
  chargingActualCurrent: null,
  chargingActualPower: null,
}

/**
 * Needs the inverter's plant to exist, which deviceListItem has checked before. fullHour is
 * today's kWh per installed kWp: 40 kWh on 8 kWp is 5, and without a userKwp the divisor is 1.
 */
function inverterFigures(inverter: DemoDevice, now: Date) {
  const { power, today, month, year, total } = figuresOf([deviceSource(inverter)], now)
  return {
    realTimePower: power.generation,
    electricToday: today.generation,
    electricMonth: month.generation,
    electricYear: year.generation,
    electricTotal: total.generation,
    fullHour: cents(today.generation / (inverter.userKwp || 1)),
  }
}

function meterFigures(meter: DemoDevice, now: Date) {
  // The net power is negative while more is fed in than bought: 0 kW bought and 3 kW fed in gives
  // -3.
  const { power, today, total } = figuresOf([meteredSource(meter)], now)
  return {
    currPosTotalActiveErg: total.purchase,
    currReverseTotalActiveErg: total.feedIn,
    todayPosTotalActiveErg: today.purchase,
    currPosTotalActiveErgInPlant: total.purchase,
    todayCurrReverseTotalActiveErg: today.feedIn,
    currReverseTotalActiveErgInPlant: total.feedIn,
    totalActivePower: cents(power.purchase - power.feedIn),
  }
}

/**
 * Modules and chargers have no entry, so their rows keep the blanks.
 */
const measured: Partial<Record<string, (device: DemoDevice, now: Date) => Partial<DeviceRecord>>> = {
  [DeviceType.INVERTER]: inverterFigures,
  [DeviceType.HYBRID_INVERTER]: inverterFigures,
  [DeviceType.DTU]: (logger) => {
    // Each inverter counts as online and grid-connected, whatever its present status.
    const count = loadsOf(logger).length
    return { onlineNumber: count, gridConnected: count }
  },
  [DeviceType.AMMETER]: meterFigures,
  [DeviceType.WEATHER_INSTRUMENT]: (_instrument, now) => {
    const { date, slot } = presentOf(now)
    return weatherAt(date, slot)
  },
}

const REPORTED_AGO = 10_000

export async function deviceListItem(device: DemoDevice, moment: DemoMoment): Promise<DeviceRecord> {
  const { lang, now } = moment
  const plant = plantOf(device.powerPlantId)
  // Within a page one such device rejects the whole page, as the rows are awaited together.
  if (!plant) throw new Error(`${device.sn} belongs to no plant of the demo world.`)
  const { names, codes } = regionOf(plant, lang)
  // Ten seconds back can cross midnight: at 00:00:04 the row says 23:59:54 of the day before, in
  // the text and the timestamp alike.
  const reported = dayjs(now).subtract(REPORTED_AGO, 'ms').toDate()
  const shared = await sharedFields(device, moment)
  // Later spreads win, so the order matters: shared replaces the stored deviceStatus with the
  // present one, and measured figures replace the blanks.
  return {
    ...unmeasured,
    ...device,
    ...shared,
    ...codes,
    ...measured[device.productTypeCode]?.(device, now),
    region: names.map((name) => `${name} `).join(''),
    organizationName: written(plant.organization.name, lang),
    ownerName: owner.name,
    deviceIconUrl: iconOf(device),
    activateTime: shared.createdTime.slice(0, 10),
    updatedTime: formatCurrentTime(reported),
    updatedTimestamp: reported.getTime(),
  }
}
