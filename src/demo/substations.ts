import type { PackagedSubstationData, RealTimeDataRow } from '@/core/records/device-values'

/** No plant of the demo world has a substation: whichever is asked for reports nothing. */
export const packageSubstationData = (): PackagedSubstationData => ({
  aPhaseWindingTemperature: '--',
  bPhaseWindingTemperature: '--',
  cPhaseWindingTemperature: '--',
  highVoltageAphaseProtectionCurrent: '--',
  highVoltageBphaseProtectionCurrent: '--',
  highVoltageCphaseProtectionCurrent: '--',
})

export const packageSubstationRealTimeData = (): RealTimeDataRow[] => []
