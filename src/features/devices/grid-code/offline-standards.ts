import { groupBy, sumBy } from 'es-toolkit'
import { useGirdCodeStore } from '@/core/grid-code/grid-code-store'
import { groupByCountry, identityOf } from '@/core/grid-code/merge'
import type { GridCodeStandard } from '@/core/grid-code/types'
import type { GridCodeCountryGroup, GridCodeRecord } from '@/core/records/grid-code'
import { compareVersion } from '@/core/validate/version'

export type OfflineStatus = 'downloaded' | 'update' | 'download'

/** A country's standard with its records for several products. */
export interface OfflineStandard {
  name: string
  status: OfflineStatus
  /** What the phone still lacks. */
  missing: GridCodeRecord[]
  /** Bytes of that. */
  size: number
}
export interface OfflineCountry {
  name: string
  standards: OfflineStandard[]
  /** Holds something newer than the phone. */
  marked: boolean
}

const bytesOf = (entry: GridCodeRecord): number => new Blob([JSON.stringify(entry)]).size

/** What the cloud lists, held against what the phone has. An older version is nothing to fetch. */
export function offlineCountries(
  listed: readonly GridCodeCountryGroup[],
  cache: readonly GridCodeStandard[],
): OfflineCountry[] {
  const versions = new Map(cache.map((entry) => [identityOf(entry), entry.version]))
  const statusOf = (entry: GridCodeRecord): OfflineStatus => {
    const own = versions.get(identityOf(entry))
    if (own === undefined) return 'download'
    return compareVersion(entry.version, own) === 1 ? 'update' : 'downloaded'
  }

  return listed.map(({ countryName, grisStdCodeStandardBOList }) => {
    const records = (grisStdCodeStandardBOList ?? []).map((record) => ({ ...record, countryName }))
    const standards = Object.entries(groupBy(records, ({ standard }) => standard)).map(([name, entries]) => {
      const statuses = new Set(entries.map(statusOf))
      const missing = entries.filter((entry) => statusOf(entry) !== 'downloaded')
      const status = statuses.size === 1 ? [...statuses][0]! : 'update'
      return { name, status, missing, size: sumBy(missing, bytesOf) }
    })
    return { name: countryName, standards, marked: standards.some(({ status }) => status === 'update') }
  })
}

/** Keeps standards on the phone, each in place of its other versions. */
export function keepStandards(standards: readonly OfflineStandard[]): void {
  const store = useGirdCodeStore()
  const fresh = standards.flatMap(({ missing }) => missing)
  const replaced = new Set(fresh.map(identityOf))
  const list = [...fresh, ...store.gridCodeCache.filter((entry) => !replaced.has(identityOf(entry)))]
  store.updateGridCodeCache(list)
  store.updateGridCodeGroup(groupByCountry(list))
}
