import { getSendMsgListApi } from '@/api/parameter'
import { accepted, type PagedResult } from '@/core/http/envelope'
import type { ParamSendRecord } from '@/core/records/parameter'
import { followDevice, type Patience } from '../follow-device'
import type { DeviceOutcome } from '@/features/device-kit/outcome'

export interface SentDevice {
  sn: string
  productTypeCode: string
}

const DONE = '2'
const FAILED = '3'
const RETRIED = '4'

interface SendPatience extends Patience {
  /** The cloud sends it once more by itself: not the end yet. */
  waitsForRetry?: boolean
}

/** What a device was sent, the newest first: one batch, or all values of a parameter. */
const sentTo = (
  { sn, productTypeCode }: SentDevice,
  what: { batchId: string } | { paramKey: string },
): ReturnType<typeof getSendMsgListApi> =>
  getSendMsgListApi({
    batchId: '',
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
    ...what,
  })

function outcomeOfNewest(
  page: PagedResult<ParamSendRecord> | null,
  waitsForRetry: boolean | undefined,
): DeviceOutcome | undefined {
  const { status, reasonStatusName } = page?.records?.[0] ?? {}
  if (String(status) === DONE) return { state: 'written' }
  if (String(status) === FAILED) return { state: 'refused', reason: reasonStatusName }
  return String(status) === RETRIED && !waitsForRetry ? { state: 'refused' } : undefined
}

/** What became of a batch that the cloud sends to a device. */
export async function followBatch(
  batchId: string,
  device: SentDevice,
  { waitsForRetry, ...patience }: SendPatience,
): Promise<DeviceOutcome> {
  // Without the batch's number the cloud would tell of any older one.
  if (!batchId) return { state: 'unconfirmed' }
  return followDevice(
    () => sentTo(device, { batchId }),
    (page) => outcomeOfNewest(page, waitsForRetry),
    patience,
  )
}

/** How often the cloud has sent a parameter to a device. */
export const countSent = async (paramKey: string, device: SentDevice): Promise<number | undefined> =>
  accepted(await sentTo(device, { paramKey }))?.total

/** The same for a batch whose number got lost: it is the one that the cloud has sent more than `before`. */
export const followLostBatch = (
  paramKey: string,
  before: number,
  device: SentDevice,
  { waitsForRetry, ...patience }: SendPatience,
): Promise<DeviceOutcome> =>
  followDevice(
    () => sentTo(device, { paramKey }),
    (page) => (page?.total > before ? outcomeOfNewest(page, waitsForRetry) : undefined),
    patience,
  )
