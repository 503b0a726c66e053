import { getSendMsgListApi } from '@/api/parameter'
import { followDevice, type Patience } from '../follow-device'
import type { DeviceOutcome } from '@/features/device-kit/outcome'

export interface SentDevice {
  sn: string
  productTypeCode: string
}

const DONE = '2'
const FAILED = '3'
const RETRIED = '4'

/** What became of a batch that the cloud sends to a device. */
export async function followBatch(
  batchId: string,
  { sn, productTypeCode }: SentDevice,
  {
    waitsForRetry,
    ...patience
  }: Patience & {
    /** The cloud sends it once more by itself: not the end yet. */
    waitsForRetry?: boolean
  },
): Promise<DeviceOutcome> {
  // Without the batch's number the cloud would tell of any older one.
  if (!batchId) return { state: 'unconfirmed' }
  const query = {
    batchId,
    createdEndTime: 0,
    createdStartTime: 0,
    deviceName: '',
    includeSubOrganization: 0,
    organizationId: '',
    organizationIds: [],
    ownerId: '',
    pageNo: 1,
    pageSize: 10,
    paramKey: '',
    plantName: '',
    productTypeCode,
    sn,
    status: '',
    tenantId: '',
  }
  return followDevice(
    () => getSendMsgListApi(query),
    (page) => {
      const { status, reasonStatusName } = page?.records?.[0] ?? {}
      if (String(status) === DONE) return { state: 'written' }
      if (String(status) === FAILED) return { state: 'refused', reason: reasonStatusName }
      return String(status) === RETRIED && !waitsForRetry ? { state: 'refused' } : undefined
    },
    patience,
  )
}
