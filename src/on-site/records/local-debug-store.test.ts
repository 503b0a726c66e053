import { createPinia, setActivePinia } from 'pinia'
import { createPersistedState } from 'pinia-plugin-persistedstate'
import { beforeEach, expect, it } from 'vitest'
import { createApp, nextTick } from 'vue'
import { eventRecordItem } from './event-record-item'
import { useLocalDebugStore } from './local-debug-store'
import { RecordBusinessType, type EventRecord, type WaveRecord } from './types'

const entries = new Map<string, string>()
beforeEach(() => entries.clear())

/** The store as the app has it after a start. */
function started() {
  const storage = {
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) => void entries.set(key, value),
  }
  const pinia = createPinia().use(createPersistedState({ storage }))
  createApp({}).use(pinia)
  setActivePinia(pinia)
  return useLocalDebugStore()
}

const common = {
  sn: 'SN1',
  deviceType: 202,
  deviceProtocol: '600.000.000',
  deviceSeries: 'Inverter',
  fileSaveTime: '2024-05-01 10:20:30',
  uploaded: false,
}
const wave: WaveRecord = {
  ...common,
  id: 'SN1_600.000.000_1_2',
  businessType: RecordBusinessType.WAVE,
  sourceValue: '1',
  indexId: 2,
  flowId: 9,
  frameNum: 3,
  eventOccurTime: '2024-05-01 10:00:00',
  faultCode: [5],
  savedFilePath: '',
}

it('keeps its records over a restart, without curves and with few bytes an event', async () => {
  const list = Array.from({ length: 600 }, (_, i) =>
    eventRecordItem({ ...common, sourceValue: 1 }, i, '2024-05-01 10:00:00', 2, 7),
  )
  const event: EventRecord = {
    ...common,
    id: 'event',
    businessType: RecordBusinessType.EVENT,
    sourceValue: 1,
    sourceText: 'Grid side',
    total: 600,
    list,
    eventOccurTime: '2024-05-01 10:00:00',
  }

  const store = started()
  const shared = { ...wave }
  store.updateFaultRecord(wave.id, shared)
  store.addLocalFaultRecordList(shared)
  store.updateMultipleProperties(wave.id, {
    savedFilePath: 'documents/a.qxd',
    axisData: { xAxisData: [], yAxisData: [] },
  })
  store.addLocalFaultRecordList(event)
  await nextTick()
  expect(entries.get('localDebug')!.length).toBeLessThan(30_000)

  const restored = started()
  const saved = { ...wave, savedFilePath: 'documents/a.qxd' }
  expect(restored.localFaultRecordList).toEqual([saved, event])
  expect(restored.getRecordById(wave.id)).toEqual(saved)
  restored.updateFaultRecordProperty(wave.id, 'uploaded', true)
  restored.updateFaultRecordProperty('unknown', 'uploaded', true)
  expect(restored.getAllRecords).toEqual([{ ...saved, uploaded: true }])
})

it('reads records of earlier versions, and drops only what is none', () => {
  const item = { indexCode: 3, eventOccurTime: '2024-05-01 10:00:00', eventType: 2, eventCode: 7, sn: 'SN1' }
  const event = { ...common, id: 'event', businessType: '2', sourceValue: 1, list: [item, null, 5] }
  const stored = {
    localDebugMode: 2,
    faultRecordMap: { [wave.id]: wave, broken: null },
    localFaultRecordList: [wave, null, 'text', event],
  }
  entries.set('localDebug', JSON.stringify(stored))
  const store = started()
  expect(store.localFaultRecordList).toMatchObject([wave, { id: 'event', list: [item] }])
  expect(store.getAllRecords).toEqual([wave])
  expect(store.localDebugMode).toBe(2)
})

it('changes its list by position and ignores positions outside', () => {
  const store = started()
  for (const id of ['a', 'b', 'c', 'd']) store.addLocalFaultRecordList({ ...wave, id })
  store.updateLocalFaultRecordList(1, 'uploaded', true)
  store.updateLocalFaultRecordList(-1, 'uploaded', true)
  store.updateLocalFaultRecordList(4, 'uploaded', true)
  store.deleteLocalFaultRecord([0, 2, 9])
  expect(store.localFaultRecordList.map(({ id, uploaded }) => [id, uploaded])).toEqual([
    ['b', true],
    ['d', false],
  ])
  expect(store.generateUniqueId('A1', 100, 3, 0)).toBe('A1_100_3_0')
})
