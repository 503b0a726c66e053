import type { EnergyFlowDirectionRecord } from '@/core/records/device-values'
import type { Measured } from '@/core/units'
import type { EnergyFlowState, FlowLine } from '@/on-site/parameters/places'
import { isMeasured } from '@/features/device-kit/power-text'

const line = (flow: number | undefined, power: Measured): FlowLine => ({
  flow: flow === 1 || flow === -1 ? flow : 0,
  power: isMeasured(power) ? Number(power) : undefined,
})

/** The cloud's directions and powers as they are drawn. */
export function cloudEnergyFlow(
  record: Partial<EnergyFlowDirectionRecord>,
  isHybrid: boolean,
): EnergyFlowState {
  const { acActivePower, dcInputPower, battPower, gridConnActivePower, totalBackupLoadPower } = record
  if (!isHybrid) {
    return { pv: line(record.pvFlow, dcInputPower), grid: line(record.loadFlow, acActivePower) }
  }
  return {
    pv: line(record.pvFlow, acActivePower),
    grid: line(record.gridFlow, gridConnActivePower),
    battery: {
      ...line(record.batteryFlow, battPower),
      stateOfCharge: isMeasured(record.soc) ? Number(record.soc) : undefined,
    },
    backup: line(record.backupFlow, totalBackupLoadPower),
  }
}
