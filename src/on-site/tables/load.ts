import { tableCatalogue, type TableFamily } from './catalogue'
import {
  eventTableExpander,
  pointTableExpander,
  type EventNames,
  type PointNames,
  type ShortEventTable,
  type ShortPointTable,
} from './expand'
import type { EventRecordTable, PointTable, SpecialParamMap } from './types'

interface TableOf {
  'debug-group-config': PointTable
  'debug-special-param-config': [SpecialParamMap]
  'debug-event-record': EventRecordTable
}
type Expand<Table> = (file: unknown, deviceType: string, version: string) => Table

/** Gives the JSON of a file that comes with the app, such as "static/debug-event-record/names.json". */
export type FetchJson = (path: string) => Promise<unknown>

const expanders: { [Family in TableFamily]: (fetchJson: FetchJson) => Promise<Expand<TableOf[Family]>> } = {
  'debug-group-config': async (fetchJson) => {
    const expand = pointTableExpander((await fetchJson('static/debug-group-config/names.json')) as PointNames)
    return (file) => expand(file as ShortPointTable)
  },
  'debug-special-param-config': async () => (file) => file as [SpecialParamMap],
  'debug-event-record': async (fetchJson) => {
    const expand = eventTableExpander((await fetchJson('static/debug-event-record/names.json')) as EventNames)
    return (file, deviceType, version) => expand(file as ShortEventTable, deviceType, version)
  },
}

/**
 * Reads tables. One reader for many tables fetches what they share once, and they share their names in memory.
 * A type or version without a table gives nothing: that of another version would name wrong registers.
 */
export function tableReader(fetchJson: FetchJson) {
  const ready: Partial<Record<TableFamily, Promise<Expand<unknown>>>> = {}

  return async function readTable<Family extends TableFamily>(
    family: Family,
    deviceType: string,
    version: string,
  ): Promise<TableOf[Family] | undefined> {
    const versions = (tableCatalogue[family] as Record<string, readonly string[]>)[deviceType]
    if (!versions?.includes(version)) return undefined
    const [expand, file] = await Promise.all([
      (ready[family] ??= expanders[family](fetchJson)),
      fetchJson(`static/${family}/${deviceType}/${version}.json`),
    ])
    return expand(file, deviceType, version) as TableOf[Family]
  }
}
