import { markRaw } from 'vue'
import { FetchStatus } from '@/core/enums'
import { formatUtcDateTime } from '@/on-site/codec'
import { LinkTimeout } from '@/on-site/errors'
import { eventRecordItem } from '@/on-site/records/event-record-item'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { RecordBusinessType, type EventRecord, type EventRecordItem } from '@/on-site/records/types'
import { EventRecordCommand, EventRecordIndexParam } from '@/on-site/sci/commands'
import {
  createEventRecordFrame,
  createGetOneEventRecordFrame,
  SciIndexCodeFrame,
  SciParamReplyFrame,
} from '@/on-site/sci/frames'
import { parseHeader } from '@/on-site/sci/layout'
import { answerOrNothing } from '@/on-site/sci/request'
import { RecordScope, type AcquisitionRun } from './run'
import { savedRecord } from './saved-record'

/** Slots have two bytes in a request. */
const mostSlots = 0xffff

/** The slots to fetch, newest first, of a ring numbered from 1. */
export function eventRecordIndexes(
  newIndex: number,
  oldIndex: number,
  limit: number,
  total: number,
): number[] {
  const inRing = (slot: number) => slot >= 1 && slot <= total
  if (total > mostSlots || !inRing(newIndex) || !inRing(oldIndex)) return []
  const held = ((newIndex - oldIndex + total) % total) + 1
  return Array.from({ length: Math.min(limit, held) }, (_, k) => ((newIndex - k - 1 + total) % total) + 1)
}

const limits: Partial<Record<RecordScope, number>> = {
  [RecordScope.TWO_HUNDRED_RECORD]: 200,
  [RecordScope.SIX_HUNDRED_RECORD]: 600,
}

/** Reads the event records of each source and saves one record a source. */
export async function getAllEventRecordParam(run: AcquisitionRun, scope: RecordScope): Promise<FetchStatus> {
  const { link, device, sources, onProgress, signal } = run
  const store = useLocalDebugStore()
  const limit = limits[scope] ?? Infinity

  const ask = <Answer>(frame: Uint8Array, read: (reply: Uint8Array) => Answer) =>
    answerOrNothing(link, () => ({ frame }), read, 4, 200, signal)
  const readIndex = (source: number, id: number) =>
    ask(createEventRecordFrame(source, id), (reply) => parseHeader(reply, SciParamReplyFrame).waveTotalNumber)
  const readRecord = (source: number, command: number, slot: number) =>
    ask(
      createGetOneEventRecordFrame(source, command, slot),
      (reply) => parseHeader(reply, SciIndexCodeFrame).data,
    )

  const rings: { source: number; text: string; slots: number[] }[] = []
  let unanswered = false
  for (const { key, text } of sources) {
    const source = Number(key)
    const total = await readIndex(source, EventRecordIndexParam.RECORD_TOTAL)
    if (!total) continue
    const newIndex = await readIndex(source, EventRecordIndexParam.RECORD_NEW_INDEX)
    const oldIndex = await readIndex(source, EventRecordIndexParam.RECORD_OLD_INDEX)
    if (newIndex === undefined || oldIndex === undefined) unanswered = true
    else rings.push({ source, text, slots: eventRecordIndexes(newIndex, oldIndex, limit, total) })
  }
  rings.sort((a, b) => a.source - b.source)

  const expected = rings.reduce((sum, { slots }) => sum + slots.length, 0)
  const saved: EventRecord[] = []
  let asked = 0
  for (const { source, text, slots } of rings) {
    const origin = { ...savedRecord(device), sourceValue: source }
    const list: EventRecordItem[] = []
    for (const slot of slots) {
      const time = await readRecord(source, EventRecordCommand.DATE_CMD, slot)
      const word = await readRecord(source, EventRecordCommand.EVENT_CMD, slot)
      if (time === undefined || word === undefined) unanswered = true
      else list.push(eventRecordItem(origin, slot, formatUtcDateTime(time), (word >> 16) & 7, word & 0xfff))
      onProgress(Math.floor((100 * ++asked) / expected))
    }
    if (!list.length) continue
    list.sort((a, b) => b.eventOccurTime.localeCompare(a.eventOccurTime))
    const record: EventRecord = {
      ...origin,
      id: store.generateUniqueId(device.sn, device.productProtocol, 'event', source, Date.now()),
      businessType: RecordBusinessType.EVENT,
      sourceText: text,
      total: list.length,
      list: markRaw(list),
      eventOccurTime: list[0]!.eventOccurTime,
    }
    store.addLocalFaultRecordList(record)
    saved.push(record)
  }

  if (saved.length) {
    store.updateLocalEventRecordList(device.sn, saved)
    return FetchStatus.SUCCESS
  }
  if (unanswered) throw new LinkTimeout('No event record could be read')
  return FetchStatus.NO_DATA
}
