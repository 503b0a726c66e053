import { groupBy } from 'es-toolkit'
import { compareVersion } from '@/core/validate/version'
import type { GridCodeCountry, GridCodeStandard, NameInLanguage } from './types'

export type GridCodeGroup = Record<string, GridCodeStandard[]>

export const identityOf = (entry: GridCodeStandard): string =>
  `${entry.country}${entry.standard}${entry.productModelCode}${entry.productTypeCode}`

const nameIn = (names: NameInLanguage[] | undefined, lang: string) =>
  names?.find((name) => name.lang === lang)?.value

/** Standards that come with the app, each replaced by a newer one of the phone; then those that only the phone has. */
export function mergeGridCodes(
  shipped: GridCodeCountry[],
  stored: GridCodeStandard[],
  lang: string,
): GridCodeStandard[] {
  const known = new Set<string>()
  const countryNames = new Map<string, string | undefined>()
  const merged = shipped.flatMap((country) =>
    country.grisStdCodeStandardBOList.map((standard) => {
      const own: GridCodeStandard = {
        ...standard,
        countryName: nameIn(country.countryLanguageCache, lang),
        productName: nameIn(standard.productLanguageCache, lang),
      }
      known.add(identityOf(own))
      countryNames.set(own.country, own.countryName)
      const newer = stored.findLast(
        (entry) => identityOf(entry) === identityOf(own) && compareVersion(entry.version, own.version) === 1,
      )
      // A download keeps the names of the language that it was made in.
      return newer ? { ...newer, countryName: own.countryName, productName: own.productName } : own
    }),
  )
  return [
    ...merged,
    ...stored
      .filter((entry) => !known.has(identityOf(entry)))
      .map((entry) => ({ ...entry, countryName: countryNames.get(entry.country) ?? entry.countryName })),
  ]
}

export const groupByCountry = (list: GridCodeStandard[]): GridCodeGroup =>
  groupBy(list, (entry) => entry.countryName ?? entry.country)
