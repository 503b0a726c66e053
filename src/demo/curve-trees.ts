import { DeviceType } from '@/core/enums'
import type { DemoMoment } from '@/core/http/endpoint'
import type { CurveParamNode } from '@/core/records/chart'
import { treeOf, type FamilyName } from './inverter-params'

const families: Partial<Record<string, FamilyName>> = {
  [DeviceType.HYBRID_INVERTER]: 'hybrid-inverter',
  [DeviceType.INVERTER]: 'string-inverter',
  [DeviceType.CENTRALIZED_INVERTER]: 'string-inverter',
  [DeviceType.SING_PHASE_SERIES_INVERTER]: 'string-inverter',
}

/** The curves that a device's chart offers, by unit. Empty for devices without a choice. */
export async function deviceParamTree(
  { productTypeCode }: { productTypeCode: string },
  { lang }: DemoMoment,
): Promise<CurveParamNode[]> {
  const family = families[productTypeCode]
  return family ? treeOf(family, lang) : []
}
