/*
 * Gives the entries of two fixed dictionaries, labelled in the language asked for. An unknown key
 * yields undefined rather than an empty list, so that the caller can look elsewhere.
 */
import type { DictEntry } from '@/core/records/dictionary'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId } from '@/demo/world'

/**
 * Each pair is Chinese first, then English; recordDictionary picks by that position.
 */
const sides = {
  inverter: ['逆变侧', 'Inverter side'],
  boost: ['升压侧', 'Boost side'],
  arc: ['拉弧检测', 'Arc detection'],
}

/** What health and device records are filtered by; a source's value begins with the type of its device. */
const dictionaries: Record<string, Record<string, readonly string[]>> = {
  abnormalDuration: { 1: ['1~3天', '1 to 3 days'], 2: ['4~7天', '4 to 7 days'], 3: ['7天以上', 'Longer'] },
  eventRecordSource: {
    '202_600_1': sides.inverter,
    '202_600_2': sides.boost,
    '202_600_5': sides.arc,
    '206_600_1': sides.inverter,
    '220_600_1': ['交流侧', 'AC side'],
    '220_600_2': ['直流侧', 'DC side'],
  },
}

export function recordDictionary(dictKey: string, lang: string): Partial<DictEntry>[] | undefined {
  const labels = dictionaries[dictKey]
  // The id comes from an entry's position, so an entry put in between shifts the ids of those
  // after it.
  return (
    labels &&
    Object.entries(labels).map(([dictValue, names], index) => ({
      id: recordId(65, index),
      dictKey,
      dictValue,
      labelName: names[chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1],
    }))
  )
}
