/** What a battery has taken and given since its start, kWh. It rests today. */
export const batteryEnergy = { charged: 128.12, discharged: 78.26 }

/** Key, unit and value in the order shown; a word without a unit is a label's key. */
export const batteryValues: [key: string, unit: string, value: string][] = [
  ['ratedPower', 'kW', '12'],
  ['battDischargePower', 'kW', '163.62'],
  ['battPower', 'kW', '163.62'],
  ['maximumDischargeCurr', 'A', '74.00'],
  ['battStatus', '', 'fault'],
  ['battSoc', '%', '0.0'],
  ['dailybattDischargeQuantity', 'kWh', '0.00'],
  ['totalbattChargeCapacity', 'kWh', '0.00'],
  ['battSoh', '%', '0.0'],
  ['battChargingPower', 'kW', '0.00'],
  ['dailybattChargeFromPv', 'kWh', ''],
  ['totalbattDischargeCapacity', 'kWh', '0.00'],
  ['battCurr', 'A', '0.00'],
  ['battVol', 'V', '0.0'],
  ['battAccessSel', '', 'noAccess'],
  ['maximumChargingCurr', 'A', '55.00'],
  ['ergManagementMode', '', 'selfConsumption'],
  ['dailybattChargeCapacity', 'kWh', '0.00'],
  ['battTemp', '℃', '0.0'],
]
