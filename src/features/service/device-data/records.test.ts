/*
 * Checks how saved records become a list of devices, the files of one device and the sources of
 * its series. The records are small objects cast to their types, so they hold just the fields
 * these functions read. Times are text with the year first, which puts them in order by plain
 * comparison.
 */
import { expect, it } from 'vitest'
import type { DictEntry } from '@/core/records/dictionary'
import type { EventRecord, LocalFaultRecord, ParameterRecord, WaveRecord } from '@/on-site/records/types'
import { devicesOf, devicesWith, filesOf, filterFor, sourcesOf, type FileFilter } from './records'

const common = { id: 'x', deviceType: 202, deviceSeries: 'Inverter', deviceProtocol: 'A', uploaded: false }
const wave = (sn: string, time: string, fields: Partial<WaveRecord> = {}) =>
  ({
    ...common,
    sn,
    businessType: '1',
    sourceValue: '1',
    fileSaveTime: time,
    eventOccurTime: time,
    ...fields,
  }) as WaveRecord
/**
 * Empty lists and empty days restrict nothing, so a test spreads this and sets just the field it
 * is about.
 */
const all: FileFilter = { fileType: [], dataSource: [], occurrenceDateStart: '', occurrenceDateEnd: '' }

it('lists each device once, as its newest record tells of it', () => {
  const records = [
    wave('ab1', '2024-05-01 10:00:00'),
    wave('ab1', '2024-05-02 09:00:00', { deviceProtocol: 'B' }),
    wave('XAB2', '2024-05-03 09:00:00', { deviceSeries: 'PCS' }),
    wave('c3', '2024-05-04 09:00:00', { deviceSeries: '' }),
  ]
  expect(devicesOf(records).map(({ sn, deviceProtocol }) => `${sn} ${deviceProtocol}`)).toEqual([
    'c3 A',
    'XAB2 A',
    'ab1 B',
  ])
  // The blank series of c3 counts as a series of its own here and is left out too.
  expect(devicesOf(records, ['Inverter']).map(({ sn }) => sn)).toEqual(['ab1'])
  // The text is trimmed and compared in lower case, so ' Ab' finds XAB2 as well as ab1.
  expect(devicesWith(records, ' Ab').map(({ sn }) => sn)).toEqual(['XAB2', 'ab1'])
})

it('filters the files of one device by kind, source and day', () => {
  // Saved two days after it happened, and with a number as its source, to show which time counts
  // and that 2 matches '2'.
  const event = {
    ...wave('a', '2024-05-03 08:00:00'),
    businessType: '2',
    sourceValue: 2,
    eventOccurTime: '2024-05-01 23:59:59',
  } as unknown as EventRecord
  const parameters = {
    ...common,
    sn: 'a',
    businessType: '3',
    sourceValue: '1',
    fileSaveTime: '2024-05-02 00:00:00',
  }
  const records: LocalFaultRecord[] = [
    wave('a', '2024-04-30 10:00:00'),
    event,
    parameters as ParameterRecord,
    wave('b', '2024-05-01 10:00:00'),
  ]
  const kinds = (filter: Partial<FileFilter>) =>
    filesOf(records, 'a', { ...all, ...filter }).map(({ businessType }) => businessType)
  expect(kinds({})).toEqual(['3', '2', '1'])
  expect(kinds({ fileType: [2, '3'] })).toEqual(['3', '2'])
  expect(kinds({ dataSource: ['2'] })).toEqual(['2'])
  // The end day counts in full: 23:59:59 is cut off before the days are compared.
  expect(kinds({ occurrenceDateStart: '2024-05-01', occurrenceDateEnd: '2024-05-01' })).toEqual(['2'])
  expect(kinds({ occurrenceDateStart: '2024-05-02', occurrenceDateEnd: '2024-05-09' })).toEqual(['3'])
})

it('knows the sources of a series, and forgets one that was picked for another', () => {
  // '206_0_1' repeats source 1, whose first text stays, and '5' names no source.
  const entries = ['202_0_1', '206_0_1', '201_9_2', '220_0_3', '999_0_4', '5'].map(
    (dictValue, index) => ({ dictValue, labelName: `source ${index}` }) as DictEntry,
  )
  const sources = sourcesOf(entries, 'Inverter')
  expect(sources).toEqual([
    { value: '1', text: 'source 0' },
    { value: '2', text: 'source 2' },
  ])
  expect(filterFor({ ...all, dataSource: ['3', 2] }, sources).dataSource).toEqual([2])
})
