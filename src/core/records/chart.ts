import type { ChartDateType } from '@/core/enums'

/** Null where there is no value. */
export type ChartValues = (number | null)[]

export interface ChartQuery {
  type: ChartDateType
  /** "YYYY-MM-DD", "YYYY-MM", "YYYY", or empty for the total. */
  dateStr: string
}

export interface ChartSeries {
  paramName: string
  i18nName?: string
  paramValue: ChartValues
  paramUnit: string
}

/** Curves over a period. Day totals come as texts, "--" when there are none. */
export interface ParamCurveRecord {
  id?: string | null
  sn?: string
  paramListBO: {
    timeList: string[]
    paramListValue: ChartSeries[]
  }
  dailyPowerGen?: string
  fullHourDay?: string
  dailybattChargeCapacity?: string
  dailybattDischargeQuantity?: string
  forwardActiveEnergy?: string
  reverseActiveEnergy?: string
}

/** Energy of a user or plant over a period: power in kW for a day, else energy in kWh. */
export interface EnergyChartRecord {
  userId?: string | null
  userKwh?: number | null
  userEarnings?: number | null
  plantKwh?: number | null
  plantEarnings?: number | null
  fullHour?: number | null
  timeList: string[] | null
  powerList: ChartValues | null
  batteryPowerList?: ChartValues | null
  powerGridList?: ChartValues | null
  loadPowerList?: ChartValues | null
  kwhList: ChartValues | null
  earningsList: ChartValues | null
  chargeKwh?: number | null
  dischargeKwh?: number | null
  purchaseKwhList?: ChartValues | null
  feedKwhList?: ChartValues | null
  loadKwhList?: ChartValues | null
  productModelCode?: string | null
  /** A value of the dictionary "monetaryUnit", as number or text. */
  moneyUnit: number | string | null
  /** Earnings are shown beside the energy. */
  moneyUnitFlag?: boolean
}

/** Energy of a device by month, year or in total, kWh. */
export interface DeviceEnergyBarRecord {
  kwh: number | string | null
  fullHour: number | string | null
  chargeKwh: number | string | null
  dischargeKwh: number | string | null
  timeList: string[] | null
  kwhList: ChartValues | null
  chargeKwhList: ChartValues | null
  dischargeKwhList: ChartValues | null
}

export interface MeterEnergyBarRecord {
  timeList: string[]
  kwhList?: ChartValues
  forwardActiveKwhList: ChartValues
  reverseActiveKwhList: ChartValues
  chargeKwhList?: ChartValues
  dischargeKwhList?: ChartValues
  forwardActiveKwh?: number | string | null
  reverseActiveKwh?: number | string | null
}

/** A group of curves, or a curve to choose. */
export interface CurveParamNode {
  id: string
  groupName: string
  i18nKey: string | null
  parentGroupId: string | null
  thingModelFunctionDefinitionId?: string
  /** Null on groups. */
  dataModelParamKey: string | null
  childDeviceParamList: CurveParamNode[] | null
  /** "1": shown until the user chooses. */
  defaultDisplay: string | null
  paramUnit: string | null
}

export interface BatteryCurveParamNode {
  /** Null on groups. */
  paramKey: string | null
  paramName: string
  unit: string | null
  paramTreeList: BatteryCurveParamNode[] | null
}

/** The user's plants together: energy in kWh, masses in kg. */
export interface UserStatistics {
  userId: string
  dayKwh: number
  totalKwh: number
  dayEarnings: number
  totalEarnings: number
  monthKwh: number
  monthEarnings: number
  yearKwh: number
  yearEarnings: number
  totalReduction: number
  treePlanting: number
  totalCoalSave: number
  totalCO2Reduction: number
  moneyUnit: number | string
  moneyUnitFlag: boolean
}

export interface PowerCapacity {
  /** kW. */
  realPowerSum: number
  /** kWp. */
  kwpSum: number
}
