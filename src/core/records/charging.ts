/** An EV charger and the charge under way: kWh, A, V, kW and hours. */
export interface ChargingPileStatusInfo {
  /** 100 charging, 200 ready; else a `DeviceStatus`. */
  deviceStatus: number
  sn: string
  name: string
  ratedPower: number | null
  chargedAmount: number | null
  chargingActualCurrent: number | null
  chargingActualVoltage: number | null
  chargingActualPower: number | null
  chargedTime: number | null
}

export interface ChargingResultInfo {
  equipmentSn: string
  chargingStartTime: string
  chargingEndTime: string
  chargedTime: number
  chargedAmount: number
}

export interface ChargingRecordEntry {
  id: number
  /** Order number. */
  chargingCode: string
  /** 1 charged, 0 failed. */
  chargingStatus: number
  operationTime: string
  startingTime: string
  endTime: string
  /** kWh */
  chargingPower: number | null
  /** Hours. */
  chargingTime: number | null
}
