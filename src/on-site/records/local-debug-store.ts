import { computed, markRaw, ref, type Ref } from 'vue'
import { defineStore, type StateTree } from 'pinia'
import { LocalDebugMode } from '@/core/enums'
import { eventRecordItem } from './event-record-item'
import { FaultRecordMap } from './fault-record-map'
import { RecordBusinessType, type EventRecord, type EventRecordItem, type LocalFaultRecord } from './types'

export const useLocalDebugStore = defineStore(
  'localDebug',
  () => {
    const localDebugMode = ref<LocalDebugMode>(LocalDebugMode.CHINA_STATION_WIFI)
    /** Waves and parameter files of the latest acquisition from each device. */
    const faultRecordMap = ref(new FaultRecordMap()) as Ref<FaultRecordMap>
    /** Every record saved on the phone, in the order saved. */
    const localFaultRecordList = ref<LocalFaultRecord[]>([])
    /** Event records of the latest acquisition from each device. */
    const localEventRecordList = ref<EventRecord[]>([])

    return {
      localDebugMode,
      faultRecordMap,
      localFaultRecordList,
      localEventRecordList,
      getAllRecords: computed(() => [...faultRecordMap.value.values()]),
      getRecordById: computed(() => (id: string) => faultRecordMap.value.get(id)),
      getRecordCount: computed(() => faultRecordMap.value.totalCount),

      updateLocalDebugMode: (mode: LocalDebugMode) => void (localDebugMode.value = mode),
      updateFaultRecord: (id: string, record: LocalFaultRecord) => void faultRecordMap.value.set(id, record),
      updateFaultRecordProperty: (id: string, field: string, value: unknown) =>
        faultRecordMap.value.addProperty(id, field, value),
      updateMultipleProperties: (id: string, fields: object) =>
        faultRecordMap.value.updateProperties(id, fields),
      removeFaultRecord: (id: string) => void faultRecordMap.value.delete(id),
      clearAllRecords: () => faultRecordMap.value.clear(),
      generateUniqueId: (...parts: (string | number)[]) => parts.join('_'),
      addLocalFaultRecordList: (record: LocalFaultRecord) => void localFaultRecordList.value.push(record),
      deleteLocalFaultRecord(positions: readonly number[]): void {
        localFaultRecordList.value = localFaultRecordList.value.filter((_, i) => !positions.includes(i))
      },
      updateLocalFaultRecordList(position: number, field: string, value: unknown): void {
        const record = localFaultRecordList.value[position]
        if (record) Object.assign(record, { [field]: value })
      },
      /** The new list takes the place of the device's old one. */
      updateLocalEventRecordList(sn: string, list: EventRecord[]): void {
        localEventRecordList.value = [...localEventRecordList.value.filter((old) => old.sn !== sn), ...list]
      },
    }
  },
  {
    persist: {
      pick: ['localDebugMode', 'faultRecordMap', 'localFaultRecordList', 'localEventRecordList'],
      serializer: { serialize, deserialize },
    },
  },
)

type StoredItem = [indexCode: number, eventOccurTime: string, eventType: number, eventCode: number]

/**
 * Key-value storage is small: curves stay in their record files, and of an event only what its record does not
 * tell is written.
 */
function serialize(state: StateTree): string {
  return JSON.stringify(state, (key, value) => {
    if (key === 'axisData' || key === 'stateParams') return undefined
    if (value instanceof FaultRecordMap) return [...value]
    if (key === 'list') {
      return (value as EventRecordItem[]).map<StoredItem>((item) => [
        item.indexCode,
        item.eventOccurTime,
        item.eventType,
        item.eventCode,
      ])
    }
    return value
  })
}

function deserialize(text: string): StateTree {
  const { faultRecordMap, localFaultRecordList, localEventRecordList, ...rest } = JSON.parse(
    text,
  ) as StateTree
  const entries = Array.isArray(faultRecordMap) ? faultRecordMap : Object.entries(faultRecordMap ?? {})
  return {
    ...rest,
    faultRecordMap: new FaultRecordMap(
      readEach(entries, ([id, record]: [string, LocalFaultRecord]) => [id, readRecord(record)] as const),
    ),
    localFaultRecordList: readEach(localFaultRecordList, readRecord),
    localEventRecordList: readEach(localEventRecordList, readRecord),
  }
}

/** Records of another version of the app may lie among them: one that can't be read doesn't take the others along. */
function readEach<Stored, Read>(list: unknown, read: (stored: Stored) => Read): Read[] {
  return (Array.isArray(list) ? (list as Stored[]) : []).flatMap((stored) => {
    try {
      return [read(stored)]
    } catch {
      return []
    }
  })
}

function readRecord(record: LocalFaultRecord): LocalFaultRecord {
  if (!record.id || !record.businessType) throw new TypeError('No record')
  if (record.businessType !== RecordBusinessType.EVENT) return record
  const list = readEach(record.list, (item: EventRecordItem | StoredItem) => {
    if (Array.isArray(item)) return eventRecordItem(record, ...item)
    // Earlier versions wrote an event so.
    if (!item.eventOccurTime) throw new TypeError('No event')
    return eventRecordItem(record, item.indexCode, item.eventOccurTime, item.eventType, item.eventCode)
  })
  return { ...record, list: markRaw(list) }
}
