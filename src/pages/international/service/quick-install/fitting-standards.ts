import { gridCodeListApi } from '@/api/grid-code'
import { resultOr } from '@/core/requests/reading'
import { isSignedIn } from '@/core/session/demo-site'
import type { StandardsOfCountry } from '@/features/devices/grid-code/types'
import { needTables } from '@/features/on-site/need-tables'
import { fittingSiteStandards, type SiteStandard } from '@/features/on-site/site-grid-code'
import type { CurrentDevice } from '@/near-end/devices'
import { valuesOfStandard } from '@/near-end/parameters/grid-code'
import { tablesOf } from '@/near-end/tables/wifi-store'
import { phone } from '@/phone'

async function cloudStandards(device: CurrentDevice): Promise<StandardsOfCountry<SiteStandard>[]> {
  if (!isSignedIn() || (await phone.network.type().catch(() => 'none')) === 'none') return []
  const { productTypeCode, productProtocol } = device
  const query = { productTypeCode: String(productTypeCode), productModelcode: productProtocol }
  const listed = resultOr(await gridCodeListApi(query), [])
  return listed.map(({ countryName, grisStdCodeStandardBOList }) => ({
    name: countryName,
    standards: grisStdCodeStandardBOList as unknown as SiteStandard[],
  }))
}

/** The standards that a device can be given, as the cloud has them, else the phone. */
export async function fittingStandards(device: CurrentDevice): Promise<StandardsOfCountry<SiteStandard>[]> {
  await needTables()
  const tables = tablesOf(device)
  const fits = (standard: SiteStandard) =>
    standard.productModelCode === device.productProtocol &&
    String(standard.productTypeCode) === String(device.productTypeCode) &&
    valuesOfStandard(tables, standard).length > 0
  const usable = (countries: StandardsOfCountry<SiteStandard>[]) =>
    countries
      .map(({ name, standards }) => ({ name, standards: standards.filter(fits) }))
      .filter(({ standards }) => standards.length)

  const listed = usable(await cloudStandards(device).catch(() => []))
  return listed.length ? listed : usable(await fittingSiteStandards(device))
}
