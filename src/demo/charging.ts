/*
 * Builds three sample charging records that share one set of times; each chargingCode is a fixed
 * prefix with the id appended, so id 1 gives 2023022800001.
 */
import type { ChargingRecordEntry } from '@/core/records/charging'

const operationTime = '2023-02-28 12:11:11'
const startingTime = '2023-02-28 12:11:12'
const endTime = '2023-02-28 13:11:12'
const record = (
  id: number,
  chargingStatus: number,
  chargingPower: number,
  chargingTime: number,
): ChargingRecordEntry => ({
  ...{ id, chargingCode: `202302280000${id}`, chargingStatus, operationTime, startingTime, endTime },
  ...{ chargingPower, chargingTime },
})

export const chargingRecords = [record(1, 0, 37.89, 2.3), record(2, 1, 18.89, 1.5), record(3, 1, 18.89, 1.5)]
