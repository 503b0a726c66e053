/*
 * Works out what an inverter shows for a device, a date and a ten-minute slot. `measuring` fetches
 * what holds for the whole day once and returns a function of the slot, which joins the direct
 * current side, the mains, the battery and the energy counters and rounds them as its last step.
 * `presentReadings` asks it for the slot of a given time, and `batteryState` reads the sign in a
 * finished result. Nothing is kept here between calls.
 */
import dayjs from 'dayjs'
import { range, round, sum } from 'es-toolkit'
import { DeviceType } from '@/core/enums'
import { deviceSource } from './device-records'
import type { DemoDevice } from './data/devices/devices'
import { dayLabels, presentOf } from './clock'
import { cents, chargedTo, energyOfDay, powerAt } from './energy'
import { energyBefore } from './energy-chart'
import { chance, daylightOf, temperatureAt, wandering } from './sun'

/** Values by the key of their curve. */
export type Readings = Record<string, number>

export const TRACKERS = 4
export const phases = ['A', 'B', 'C'] as const
export const lines = ['AB', 'BC', 'CA'] as const
const KWP_OF_STRING = 5.5
const FULL_BATTERY = 430

const isHybrid = ({ productTypeCode }: DemoDevice) => productTypeCode === DeviceType.HYBRID_INVERTER

const stringsOfTracker = (device: DemoDevice) => (isHybrid(device) ? 2 : 5)

/** The numbers of the strings in use, spread over the trackers. */
export function stringsOf(device: DemoDevice): { string: number; tracker: number }[] {
  const each = stringsOfTracker(device)
  // At least one string, even without a capacity, and no more than there are inputs: 33 kWp give
  // 33 / 5.5 = 6 strings, 200 kWp stop at 20 on an inverter with 5 per tracker.
  const count = Math.min(Math.max(Math.round((device.userKwp ?? 0) / KWP_OF_STRING), 1), TRACKERS * each)
  // Goes round the trackers, so they differ by one string at most. With 5 per tracker, six strings
  // get the numbers 1, 6, 11, 16, 2 and 7.
  return range(count).map((index) => ({
    string: (index % TRACKERS) * each + Math.floor(index / TRACKERS) + 1,
    tracker: (index % TRACKERS) + 1,
  }))
}

function directCurrent(device: DemoDevice, power: number, light: number): Readings {
  // The weights lie between 0.98 and 1.02 and follow from the string's number alone. Dividing by
  // their sum keeps the total at the power put in.
  const strings = stringsOf(device).map((input) => ({ ...input, share: 0.98 + 0.04 * chance(input.string) }))
  const all = sum(strings.map(({ share }) => share))
  const voltageOf = (tracker: number) => (power ? 604 - 50 * light - 2 * tracker : 0)
  const readings: Readings = {}
  // Unused inputs need their keys too, so each starts at 0 before the strings in use overwrite
  // theirs.
  for (const string of range(1, TRACKERS * stringsOfTracker(device) + 1)) {
    readings[`pvStr${string}Power`] = 0
    readings[`pv${string}InputCurrent`] = 0
  }
  for (const { share, string, tracker } of strings) {
    const kW = (power * share) / all
    readings[`pvStr${string}Power`] = kW
    // Without power the voltage is 0 as well, and `kW &&` keeps the 0 instead of dividing 0 by 0.
    // Otherwise 5.62 kW at 562 V give 10 A.
    readings[`pv${string}InputCurrent`] = kW && (kW * 1000) / voltageOf(tracker)
  }
  for (const tracker of range(1, TRACKERS + 1)) {
    const own = strings.filter((input) => input.tracker === tracker)
    const kW = sum(own.map(({ string }) => readings[`pvStr${string}Power`] ?? 0))
    readings[`mppt${tracker}InputVoltage`] = own.length ? voltageOf(tracker) : 0
    readings[`mppt${tracker}InputPower`] = kW
    readings[`mppt${tracker}Curr`] = kW && (kW * 1000) / voltageOf(tracker)
  }
  return readings
}

/** Mains voltage, and what this power in kW draws. */
export function gridAt(date: string, slot: number, power: number): Readings {
  // Each quantity has its own number in `wandering`: 1 to 3 here, 4 for the frequency, 5 for the
  // insulation. Two with the same number would rise and fall together.
  const volts = phases.map((_, phase) => 218 + 5 * wandering(date, slot, phase + 1))
  const readings: Readings = { gridFrequency: 49.96 + 0.08 * wandering(date, slot, 4) }
  phases.forEach((phase, index) => {
    const [own = 0, next = 0] = [volts[index], volts[(index + 1) % 3]]
    readings[`${phase.toLowerCase()}PhaseVol`] = own
    readings[`grid${phase}PhaseCurrentI${phase.toLowerCase()}`] = (Math.abs(power) * 1000) / 3 / own
    // Phases are 120° apart, hence the plus before the product: 220 V and 220 V give 381 V. The
    // modulo pairs C with A, in the order of `lines`.
    readings[`grid${lines[index]}LineVoltage`] = Math.sqrt(own ** 2 + next ** 2 + own * next)
  })
  return readings
}

const DAYLIGHT_HOURS = 12

/** An inverter runs from dawn to dusk: its last start and stop, and its hours of today and in all. */
export function runOf(device: DemoDevice, now: Date) {
  const { date, slot } = presentOf(now)
  const before = dayjs(now).subtract(1, 'day').format('YYYY-MM-DD')
  const timeOf = (day: string, last: boolean) => {
    const { power } = daylightOf(day)
    return last ? power.findLastIndex(Boolean) : power.findIndex(Boolean)
  }
  const written = (day: string, at: number) => `${day} ${dayLabels()[at]}:00`
  const [dawn, dusk] = [timeOf(date, false), timeOf(date, true)]
  // Slots run so far, six to the hour: with dawn at 40 and dusk at 100, slot 70 gives 5 hours and
  // the evening stays at 61 / 6 = 10.17. Before dawn the difference is negative and becomes 0.
  const today = cents(Math.max(Math.min(slot, dusk + 1) - dawn, 0) / 6)
  // Until the dusk slot is over the last stop is yesterday's, so by day the stop lies before the
  // start.
  return {
    started: slot < dawn ? written(before, timeOf(before, false)) : written(date, dawn),
    stopped: slot <= dusk ? written(before, timeOf(before, true)) : written(date, dusk),
    today,
    total: cents(dayjs(date).diff(device.createdTime.slice(0, 10), 'day') * DAYLIGHT_HOURS + today),
  }
}

/** How finely an inverter measures: every page that shows a reading rounds alike. */
export const decimalsOf = (key: string) =>
  key === 'powerFactor' ? 3 : /(Vol|Voltage|Temp|Temperature|Impedance|Soc|Soh)$/.test(key) ? 1 : 2

/** What an inverter measures in the slots of a day. */
export function measuring(device: DemoDevice, date: string): (slot: number) => Readings {
  const source = deviceSource(device)
  const before = energyBefore(source, date)
  const ratedPower = device.ratedPower || 1

  return (slot) => {
    const light = daylightOf(date).power[slot] ?? 0
    const now = powerAt(source, date, slot)
    const day = energyOfDay(source, date, slot)
    const output = now.generation + now.discharge - now.charge
    const used = Math.abs(output) / ratedPower
    // Climbs from 96.5 % near idle towards 98.6 %; a tenth of the rated power gives about 98 %.
    const efficiency = output ? 98.6 - 2.1 * Math.exp(-12 * used) : 0
    // Except for hybrids, the input carries the loss: 10 kW at 98 % need 10.2 kW. Without output
    // the efficiency is 0 and must not become a divisor.
    const dcPower = isHybrid(device) || !efficiency ? now.generation : (now.generation * 100) / efficiency
    // Positive while charging; `battPower` takes the opposite sign, which `batteryState` relies
    // on.
    const charging = now.charge - now.discharge
    const soc = chargedTo(source, date, slot)
    const battVol = FULL_BATTERY * (0.9 + soc / 1000)
    const air = temperatureAt(date, slot)
    const insulation = 880 + 240 * wandering(date, slot, 5)
    const reactive = 0.02 * output

    const readings: Readings = {
      ...directCurrent(device, dcPower, light),
      ...gridAt(date, slot, output),
      ACActivePower: now.generation,
      dcInputPower: dcPower,
      invTotalActivePower: output,
      ACReactivePower: reactive,
      invTotalReactPower: reactive,
      powerFactor: output ? 1 - 0.03 * Math.exp(-20 * used) : 0,
      inverterEfficiency: efficiency,
      internalTemperature: air + 7 + 24 * used,
      insulImpedance: insulation,
      insulationImpedance: insulation,
      totalBackupLoadPower: now.load,
      photovoltaicDailyGridPower: now.feedIn - now.purchase,
      battPower: -charging,
      battChargingPower: now.charge,
      battDischargePower: now.discharge,
      maximumChargingCurr: 55,
      maximumDischargeCurr: 74,
      battVol,
      battCurr: (-charging * 1000) / battVol,
      battTemp: air + 5 + 1.5 * Math.abs(charging),
      battSoc: soc,
      battSoh: 98,
      dayElectricity: day.generation,
      totalGeneratingCapacity: before.generation + day.generation,
      dailybattChargeCapacity: day.charge,
      totalbattChargeCapacity: before.charge + day.charge,
      dailybattChargeFromPv: before.charge + day.charge,
      dailybattDischargeQuantity: day.discharge,
      totalbattDischargeCapacity: before.discharge + day.discharge,
      dailyFeedNwQuantity: day.feedIn,
      totalPowerOfFeedNw: before.feedIn + day.feedIn,
      dailyPurchasedElecQuantity: day.purchase,
      totalQuantityPurchasedElec: before.purchase + day.purchase,
      dailyPowerConsumptionBackupPower: day.load,
      totalPowerConsumedByBackupLoad: before.load + day.load,
    }
    // Adding 0 makes a 0 of a -0.
    for (const key in readings) readings[key] = round(readings[key] ?? 0, decimalsOf(key)) + 0
    return readings
  }
}

export function presentReadings(device: DemoDevice, now: Date): Readings {
  const { date, slot } = presentOf(now)
  return measuring(device, date)(slot)
}

export const batteryState = ({ battPower = 0 }: Readings) =>
  battPower < 0 ? 'charging' : battPower > 0 ? 'discharging' : 'halt'
