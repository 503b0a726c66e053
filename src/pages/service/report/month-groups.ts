/*
 * Groups the entries of the report list by year and gives each month a short sign and a
 * translation key.
 */
import { groupBy } from 'es-toolkit'
import type { ReportListEntry } from '@/core/records/report'

/**
 * The order counts, as the month's number less one is the index. The names also end the
 * translation keys.
 */
const names = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
]

interface MonthGroup {
  year: string
  months: { entry: ReportListEntry; sign: string; nameKey?: string }[]
}

/** Months by year, the newest year first. A date that names no month stands for itself. */
export function monthGroups(list: ReportListEntry[] = []): MonthGroup[] {
  // Entries without a date share the year "", which counts as 0 in the sort.
  const years = groupBy(list, ({ date }) => (date ?? '').split('-')[0]!)
  return Object.entries(years)
    .map(([year, entries]) => ({
      year,
      months: entries.map((entry) => {
        // "2024-01" finds index 0; "2024-xx" gives NaN, hence no name.
        const name = names[Number(entry.date?.split('-')[1]) - 1]
        return {
          entry,
          sign: name?.slice(0, 3).toUpperCase() ?? entry.date ?? '',
          nameKey: name && `solvane.app.component.basis.${name}`,
        }
      }),
    }))
    .sort((one, other) => Number(other.year) - Number(one.year))
}
