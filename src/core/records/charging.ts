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
