import { endpoint } from '@/core/http/endpoint'
import type { ChargingPileStatusInfo, ChargingRecordEntry, ChargingResultInfo } from '@/core/records/charging'
import { isDemoMode } from '@/core/session/demo-site'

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

/** The cloud keeps no list of charges: only the demo site has some to show. */
export const listChargingRecords = async (): Promise<ChargingRecordEntry[]> =>
  isDemoMode() ? (await import('@/demo/charging')).chargingRecords : []
