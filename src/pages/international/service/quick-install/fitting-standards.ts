/*
 * Finds the grid standards that can be written to a device, grouped by country. The cloud's list
 * is tried first and the phone's own is the fallback; both pass through the same filter, which
 * needs the device's tables to be loaded beforehand.
 */
import { gridCodeListApi } from '@/api/grid-code'
import { resultOr } from '@/core/requests/reading'
import { askQuietly } from '@/core/requests/who-tells'
import { isSignedIn } from '@/core/session/demo-site'
import type { StandardsOfCountry } from '@/features/device-kit/grid-code/types'
import { needTables } from '@/features/on-site/need-tables'
import { fittingOnSiteStandards, type OnSiteStandard } from '@/features/on-site/on-site-grid-code'
import type { CurrentDevice } from '@/on-site/devices'
import { valuesOfStandard } from '@/on-site/parameters/grid-code'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'

async function cloudStandards(device: CurrentDevice): Promise<StandardsOfCountry<OnSiteStandard>[]> {
  // Signed out or offline counts as an empty list, not an error, and so leads to the phone's
  // standards. A network type that cannot be read is taken as offline.
  if (!isSignedIn() || (await phone.network.type().catch(() => 'none')) === 'none') return []
  const { productTypeCode, productProtocol } = device
  const query = { productTypeCode: String(productTypeCode), productModelcode: productProtocol }
  const listed = resultOr(await gridCodeListApi(query), [])
  return listed.map(({ countryName, grisStdCodeStandardBOList }) => ({
    name: countryName,
    standards: grisStdCodeStandardBOList as unknown as OnSiteStandard[],
  }))
}

/** The standards that a device can be given, as the cloud has them, else the phone. */
export async function fittingStandards(device: CurrentDevice): Promise<StandardsOfCountry<OnSiteStandard>[]> {
  // Has to finish before tablesOf, whose result the filter below relies on.
  await needTables()
  const tables = tablesOf(device)
  const fits = (standard: OnSiteStandard) =>
    standard.productModelCode === device.productProtocol &&
    String(standard.productTypeCode) === String(device.productTypeCode) &&
    valuesOfStandard(tables, standard).length > 0
  // Countries left without a fitting standard are dropped, so an empty result means that nothing
  // fits.
  const usable = (countries: StandardsOfCountry<OnSiteStandard>[]) =>
    countries
      .map(({ name, standards }) => ({ name, standards: standards.filter(fits) }))
      .filter(({ standards }) => standards.length)

  const listed = usable((await askQuietly(() => cloudStandards(device))) ?? [])
  // The choice is made after filtering: a cloud list with entries but none that fit falls back to
  // the phone just as a failed request does.
  return listed.length ? listed : usable(await fittingOnSiteStandards(device))
}
