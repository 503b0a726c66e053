import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import type { LocalFaultRecord } from '@/on-site/records/types'

/** The record that a page was opened with; after a reload it is found by its id. */
export function recordOfPage<Kind extends LocalFaultRecord['businessType']>(
  kind: Kind,
  { id, info }: { id?: unknown; info?: unknown },
): Extract<LocalFaultRecord, { businessType: Kind }> | undefined {
  const { getAllRecords, localEventRecordList, localFaultRecordList } = useLocalDebugStore()
  const given = info as LocalFaultRecord | undefined
  const found =
    given?.businessType === kind
      ? given
      : [...getAllRecords, ...localEventRecordList, ...localFaultRecordList].find(
          (record) => record.id === id && record.businessType === kind,
        )
  return found as Extract<LocalFaultRecord, { businessType: Kind }> | undefined
}

/** By which its tables are found, whatever device is being worked on. */
export const deviceOfRecord = ({ sn, deviceType, deviceProtocol }: LocalFaultRecord) => ({
  sn,
  productTypeCode: deviceType,
  productProtocol: deviceProtocol,
})
