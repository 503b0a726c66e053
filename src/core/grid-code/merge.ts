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
  const merged = shipped.flatMap((country) =>
    country.grisStdCodeStandardBOList.map((standard) => {
      const own: GridCodeStandard = {
        ...standard,
        countryName: nameIn(country.countryLanguageCache, lang),
        productName: nameIn(standard.productLanguageCache, lang),
      }
      known.add(identityOf(own))
      const newer = stored.findLast(
        (entry) => identityOf(entry) === identityOf(own) && compareVersion(entry.version, own.version) === 1,
      )
      return newer ? { ...newer } : own
    }),
  )
  return [
    ...merged,
    ...stored.filter((entry) => !known.has(identityOf(entry))).map((entry) => ({ ...entry })),
  ]
}

export const groupByCountry = (list: GridCodeStandard[]): GridCodeGroup =>
  groupBy(list, (entry) => entry.countryName ?? entry.country)
