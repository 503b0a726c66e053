/*
 * Holds the fixed numbers of the six demo plants and the weather forecasts by language. The plant
 * tables are keyed by station id, so a plant's statistics, inverter count and energy flow are
 * found with the same key. The energy flows are put together from shared bases, and each plant
 * adds only what differs.
 */
import type { EnergyFlowRecord } from '@/core/records/plant'
import { stationIDs } from '../../world'

/**
 * Short names for use as computed keys in the tables below.
 */
const {
  STATIONID_ONE: one,
  STATIONID_TWO: two,
  STATIONID_THREE: three,
  STATIONID_FOUR: four,
  STATIONID_FIVE: five,
  STATIONID_SIX: six,
} = stationIDs

/** Power now and installed, then energy in kWh and what it saved. Earnings are 1 a kWh. */
export const statistics: Record<string, number[]> = {
  [one]: [0, 8.81, 239, 450.43, 839.21, 836.69, 335.68, 45.32],
  [two]: [0, 222, 114, 362.428, 950.43, 2.24, 0.9, 0.12],
  [three]: [314, 15, 23, 269.38, 1003.35, 47.21, 18.94, 2.56],
  [four]: [0, 30.67, 156, 502.41, 1236.78, 17.68, 7.09, 0.96],
  [five]: [0, 40, 39, 398.12, 1367.54, 0, 0, 0],
  [six]: [0, 1.11, 231, 536.96, 1874.25, 0, 0, 0],
}

/** Inverters of a plant; all of them run. */
export const inverterCounts: Record<string, number> = {
  [one]: 4,
  [two]: 2,
  [three]: 1,
  [four]: 2,
  [five]: 1,
  [six]: 4,
}

/**
 * Fields that are the same in the energy flow of each plant.
 */
const flow = {
  hasDevice: 1,
  monetaryUnit: 7,
  batteryChargePower: 0,
  batteryDischargePower: 0,
  gridConnectedAp: null,
  takeElectricityGridAp: null,
  chargingPileRealTimePower: null,
}
/**
 * For plants with a battery. Load and inverter power start at 0 here, so a plant may leave them
 * out.
 */
const storage = {
  ...flow,
  ratedPower: 12,
  networkType: 1,
  pcsInstalled: true,
  batteryStatus: 4,
  batteryPower: 163.62,
  batteryCapacitySum: 0,
  soc: 0,
  gridFinalAp: 0,
  loadConsume: 0,
  invTotalPower: 0,
}
/**
 * Without a battery its fields are null, not 0. Load and inverter power have no default, so each
 * plant built on this base gives its own.
 */
const pv = {
  ...flow,
  ratedPower: 40,
  networkType: 2,
  pcsInstalled: false,
  batteryStatus: null,
  batteryPower: null,
  batteryCapacitySum: null,
  soc: null,
  gridFinalAp: 0,
}

/**
 * The base is spread first, so the fields after it win. In plant one the grid's 20.55 and the
 * load's 9.1 add up to the 29.65 of realTimePower; plants two and six use all they make.
 */
export const energyFlows: Record<string, EnergyFlowRecord> = {
  [one]: {
    ...storage,
    batteryStatus: 1,
    realTimePower: 29.65,
    gridFinalAp: 20.55,
    loadConsume: 9.1,
    invTotalPower: 15.15,
  },
  [two]: { ...pv, realTimePower: 8.1, loadConsume: 8.1, invTotalPower: 8.1 },
  [three]: { ...storage, realTimePower: 11.2 },
  [four]: { ...storage, realTimePower: 11.4 },
  [five]: { ...storage, realTimePower: 8.3 },
  [six]: { ...pv, realTimePower: 25.8, loadConsume: 25.8, invTotalPower: 25.8 },
}

/** Highest and lowest temperature, the sky, the wind's direction and strength; from today on. */
export const forecasts = {
  zh_CN: [
    [23, 16, '多云', '无风向', '1-3'],
    [24, 17, '多云', '无风向', '1-3'],
    [25, 18, '多云', '无风向', '1-3'],
    [26, 18, '多云', '无风向', '1-3'],
  ],
  en_US: [
    [16, 12, 'overcast clouds', 13, '7.23'],
    [13, 10, 'overcast clouds', 34, '4.97'],
    [20, 13, 'overcast clouds', 56, '2.69'],
    [23, 16, 'broken clouds', 25, '1.65'],
    [14, 10, 'scattered clouds', 13, '5.06'],
    [9, 8, 'few clouds', 27, '6.65'],
  ],
}
