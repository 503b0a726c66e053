import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import type { GridCodeStandard } from '@/core/grid-code/types'
import { t } from '@/core/locale/i18n'
import type { Standard, StandardsOfCountry } from '@/features/device-kit/grid-code/types'
import type { DeviceOutcome } from '@/features/device-kit/outcome'
import type { CurrentDevice } from '@/on-site/devices'
import { presentStandard, valuesOfStandard } from '@/on-site/parameters/grid-code'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { needTables } from './need-tables'

export type OnSiteStandard = GridCodeStandard & Standard

/** The standards on the phone. Only after a reload of the page they aren't there yet. */
async function knownStandards(): Promise<readonly GridCodeStandard[]> {
  const store = useGirdCodeStore()
  if (!store.gridCodeCache.length) await store.setGridCodeCache()
  return store.gridCodeCache
}

/** What the device runs; nothing when the phone doesn't know it. */
export async function readOnSiteStandard(
  device: CurrentDevice,
  signal?: AbortSignal,
): Promise<OnSiteStandard | undefined> {
  await needTables()
  const known = await knownStandards()
  const tables = tablesOf(device)
  const addresses = tables.places?.gridCode ?? []
  if (!addresses.length) return undefined
  const { sn, productTypeCode, productProtocol } = device
  const { allSent, getRealTimeValueByModbus } = useLocalDebugParams()
  await allSent(device)
  const values = await getRealTimeValueByModbus(sn, productTypeCode, productProtocol, addresses, { signal })
  return presentStandard(device, tables, values, known) as OnSiteStandard | undefined
}

/** Countries without a fitting standard are listed, too. */
export async function fittingOnSiteStandards(
  device: Omit<CurrentDevice, 'sn'>,
): Promise<StandardsOfCountry<OnSiteStandard>[]> {
  await knownStandards()
  return Object.entries(useGirdCodeStore().gridCodeGroup).map(([name, standards]) => ({
    name,
    standards: standards.filter(
      ({ productModelCode, productTypeCode }) =>
        productModelCode === device.productProtocol &&
        String(productTypeCode) === String(device.productTypeCode),
    ) as OnSiteStandard[],
  }))
}

/**
 * All of a standard's values, from the first on, whatever was sent before. Nothing stops it half-way: the device would run a
 * mix of two standards.
 */
export async function sendOnSiteStandard(
  device: CurrentDevice,
  standard: OnSiteStandard,
): Promise<DeviceOutcome> {
  const values = valuesOfStandard(tablesOf(device), standard)
  const state = await useLocalDebugParams().writeMany(device, values)
  return state
    ? { state }
    : { state: 'refused', reason: t('solvane.app.localDebug.gridCodeSetting.paramNull') }
}
