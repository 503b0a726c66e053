import type { ParamFormat } from '@/core/enums'
import type {
  EventRecordTable,
  LanguageTextMap,
  ParamChildEntry,
  PointTable,
  PointTableParam,
  TableLanguage,
} from './types'

/** What the files of a family share: each text once, in the order of `languages`. */
export interface TableTexts {
  languages: TableLanguage[]
  texts: Record<string, string[]>
}
export interface PointNames extends TableTexts {
  /** [value or bit, text] */
  choices: Record<string, [string, string][]>
}
export interface EventNames extends TableTexts {
  /** [class, codes, text] */
  sets: Record<string, [string, string, string][]>
}

interface MoreOfRow {
  count?: string
  min?: string
  max?: string
  formula?: string
  choices?: string
}
/** One line stands for a run of registers that differ in their number only. */
type ShortRow = [
  addresses: string,
  name: string,
  format: ParamFormat,
  scale: string,
  unit: string,
  more?: MoreOfRow,
]
export interface ShortPointTable {
  rows: ShortRow[]
  groups: [number: string, type: '1' | '2', title: string, members: string][]
}
export interface ShortEventTable {
  sources: [value: string, name: string, ...sets: string[]][]
}

/** "0-2,10-14/2" → 0, 1, 2, 10, 12, 14 */
const numbersOf = (runs: string): string[] =>
  runs.split(',').flatMap((run) => {
    const [first = 0, last = first, step = 1] = run.split(/[-/]/).map(Number)
    return Array.from({ length: (last - first) / step + 1 }, (_, i) => String(first + i * step))
  })

/** "mpptVoltage:1-4" → its key and what stands in place of `{n}`. */
function readName(name: string): { key: string; marks: string[] } {
  const [key = '', marks = ''] = name.split(':')
  return { key, marks: /^\d+-\d+$/.test(marks) ? numbersOf(marks) : marks.split(',') }
}

/** Tables name the same things, so each name is made once and shared. */
function nameMaker({ languages, texts }: TableTexts) {
  const made = new Map<string, LanguageTextMap>()
  return (key: string, mark = ''): LanguageTextMap => {
    const id = `${key}:${mark}`
    const known = made.get(id)
    if (known) return known
    const patterns = texts[key]
    if (!patterns) throw new Error(`The tables have no text "${key}".`)
    const name = Object.fromEntries(
      languages.map((language, i) => [language, patterns[i]!.replace('{n}', mark)]),
    ) as LanguageTextMap
    made.set(id, name)
    return name
  }
}

export function pointTableExpander(names: PointNames): (table: ShortPointTable) => PointTable {
  const nameOf = nameMaker(names)
  const choices = new Map<string, ParamChildEntry[]>(
    Object.entries(names.choices).map(([set, entries]) => [
      set,
      entries.map(([value, name]) => {
        const { key, marks } = readName(name)
        return { enum_bit16: value, description: nameOf(key, marks[0]) }
      }),
    ]),
  )

  return ({ rows, groups }) => ({
    paramList: rows.flatMap(([addresses, name, format, scale, unit, more = {}]) => {
      const { key, marks } = readName(name)
      return numbersOf(addresses).map((address, i): PointTableParam => ({
        modbus_addr: address,
        param_format: format,
        count: more.count ?? '1',
        scale,
        param_unit: unit,
        param_name: nameOf(key, marks[i]),
        min_value: more.min ?? '',
        max_value: more.max ?? '',
        range_formula: more.formula ?? '',
        children: (more.choices && choices.get(more.choices)) || [],
        permission_level: '1',
      }))
    }),
    groupList: groups.map(([groupNum, type, title, members]) => ({
      groupName: nameOf(title),
      permissionLevel: '1',
      groupNum,
      type,
      paramId: numbersOf(members),
    })),
  })
}

export function eventTableExpander(
  names: EventNames,
): (table: ShortEventTable, deviceType: string, version: string) => EventRecordTable {
  const nameOf = nameMaker(names)

  return ({ sources }, deviceType, version) => ({
    source: sources.map(([sourceValue, name]) => ({ sourceName: nameOf(name), sourceValue })),
    eventRecord: sources.flatMap(([device, , ...sets]) =>
      sets.flatMap((set) =>
        names.sets[set]!.flatMap(([eventType, codes, name]) => {
          const { key, marks } = readName(name)
          return numbersOf(codes).map((code, i) => ({
            powerStage: '0',
            device,
            code,
            key: `solvane.server.diagnosis.Event_${deviceType}_${version}_0_${device}_${code}`,
            eventType: eventType as '0' | '1' | '2',
            eventName: nameOf(key, marks[i]),
          }))
        }),
      ),
    ),
  })
}
