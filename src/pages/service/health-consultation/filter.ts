/*
 * Holds what the user filters health warnings by and turns it into the fields of a list query.
 */
import type { HealthListQuery } from '@/core/records/health'
import { anywhere, type Region } from '@/features/plants/detail/use-regions'

export interface HealthFilter {
  /** "0" open, "1" closed. */
  status: string[]
  durationDayList: string[]
  occurrenceTimeStart: string
  occurrenceTimeEnd: string
  region: Region
}

/** Warnings that nobody has dealt with. */
export const openWarnings = (): HealthFilter => ({
  status: ['0'],
  durationDayList: [],
  occurrenceTimeStart: '',
  occurrenceTimeEnd: '',
  region: anywhere(),
})

/**
 * An empty durationDayList goes out as null, while an empty status stays a list. The four region
 * codes stand at the top level, and the whole region goes along again as a copy in addressParams.
 */
export function queryOf({ region, durationDayList, ...rest }: HealthFilter) {
  const { countryCode, provinceCode, cityCode, districtCode } = region
  return {
    ...rest,
    countryCode,
    provinceCode,
    cityCode,
    districtCode,
    addressCode: [],
    addressParams: { ...region },
    durationDayList: durationDayList.length ? durationDayList : null,
  } satisfies Partial<HealthListQuery>
}
