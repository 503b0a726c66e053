import dayjs from 'dayjs'
import { RecordBusinessType, type EventRecord, type EventRecordItem } from './types'

export type EventOrigin = Pick<
  EventRecord,
  'sn' | 'deviceType' | 'deviceProtocol' | 'deviceSeries' | 'sourceValue'
>

/** One event of a record, in the form in which the server registers it. */
export const eventRecordItem = (
  origin: EventOrigin,
  indexCode: number,
  eventOccurTime: string,
  eventType: number,
  eventCode: number,
): EventRecordItem => ({
  type: RecordBusinessType.EVENT,
  sn: origin.sn,
  parentProductTypeCode: origin.deviceSeries,
  productcode: origin.deviceType,
  productModelcode: origin.deviceProtocol,
  source: origin.sourceValue,
  waveTime: dayjs(eventOccurTime).toDate(),
  eventOccurTime,
  indexCode,
  eventType,
  eventCode,
  faultCodeList: [eventCode],
})
