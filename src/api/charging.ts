import { endpoint } from '@/core/http/endpoint'
import type { ChargingPileStatusInfo, ChargingResultInfo } from '@/core/records/charging'

interface OfCharger {
  sn: string
}

export const getChargingParamListApi = endpoint<OfCharger, ChargingPileStatusInfo | null>(
  '/device/chargingPiles/getChargingParamList',
)
/** `actionCode` 0 starts charging, 1 stops it. */
export const operateChargingApi = endpoint<OfCharger & { actionCode: 0 | 1 }, unknown>(
  '/device/chargingPiles/operateCharging',
  { once: true },
)
export const getChargingResultApi = endpoint<OfCharger, ChargingResultInfo>(
  '/device/chargingPiles/getChargingResult',
)
