/*
 * Adds up all demo plants into the figures of the user's overview. Energy and earnings come from
 * figuresOf over the sources of all plants at once, while the present power is asked plant by
 * plant and then summed. Everything is worked out from the moment of the request, and nothing is
 * stored between calls.
 */
import type { DemoMoment } from '@/core/http/endpoint'
import type { PowerCapacity, UserStatistics } from '@/core/records/chart'
import { sum } from 'es-toolkit'
import { presentOf } from './clock'
import { plants } from './data/plants/plants'
import { cents, powerAt } from './energy'
import { figuresOf } from './energy-chart'
import { capacityOf, plantSource, savedByKwh, YUAN } from './plant-records'
import { demoUserId } from './world'

/**
 * Kept apart from the emission factor in savedByKwh: 1000 kWh give a totalReduction of 997 but a
 * totalCO2Reduction of 900.
 */
const KG_CO2 = 0.9

/** All plants together. */
export function getStatisticsDataByUserId(_body: unknown, { now }: DemoMoment): UserStatistics {
  const { today, month, year, total } = figuresOf(plants.map(plantSource), now)
  // Savings are based on the energy of the whole lifetime, not on that of the day or year.
  const saved = (factor: number) => cents(total.generation * factor)
  return {
    userId: demoUserId,
    dayKwh: today.generation,
    totalKwh: total.generation,
    dayEarnings: today.earnings,
    totalEarnings: total.earnings,
    monthKwh: month.generation,
    monthEarnings: month.earnings,
    yearKwh: year.generation,
    yearEarnings: year.earnings,
    totalReduction: saved(savedByKwh.emission),
    treePlanting: saved(savedByKwh.trees),
    totalCoalSave: saved(savedByKwh.coal),
    totalCO2Reduction: saved(KG_CO2),
    moneyUnit: String(YUAN),
    moneyUnitFlag: true,
  }
}

export function getPowerCapacityByUserId(_body: unknown, { now }: DemoMoment): PowerCapacity {
  // Date and slot are taken once, so that all plants are read at the same moment.
  const { date, slot } = presentOf(now)
  const power = plants.map((plant) => powerAt(plantSource(plant), date, slot).generation)
  return { realPowerSum: cents(sum(power)), kwpSum: cents(sum(plants.map(capacityOf))) }
}

/** The user's plants by state. */
export const queryPowerPlantData = () => ({
  onlineSum: plants.length,
  alarmSum: 0,
  offlineSum: 0,
  unboundSum: 0,
  allSum: plants.length,
})
