import { delay, withTimeout } from 'es-toolkit'
import { getSendMsgListApi } from '@/api/parameter'
import type { ClientResponse } from '@/core/http/client'
import { isSuccess } from '@/core/http/envelope'

export interface SentDevice {
  sn: string
  productTypeCode: string
}
export type BatchOutcome = { state: 'written' | 'unconfirmed' } | { state: 'refused'; reason?: string }

interface Patience {
  /** How often the cloud is asked at most. */
  questions?: number
  /** ms after which nobody knows. */
  limit?: number
  /** ms before each question. */
  interval: number
  /** The cloud sends it once more by itself: not the end yet. */
  waitsForRetry?: boolean
}

const USUAL_LIMIT = 30_000
/** ms that the last question may still take. */
const LAST_ANSWER = 3000

const DONE = '2'
const FAILED = '3'
const RETRIED = '4'

/** On a device's hotspot there is no cloud to ask, and each further question would bring up that notice again. */
export const isCutOff = (error: Partial<ClientResponse>): boolean => error.notSent === true

/**
 * What became of a batch that the cloud sends to a device. A question that fails says nothing about the device: the next
 * one may. Without an answer in time nobody knows, and the device may take the values yet.
 */
export async function followBatch(
  batchId: string,
  { sn, productTypeCode }: SentDevice,
  { questions = Infinity, limit = USUAL_LIMIT, interval, waitsForRetry }: Patience,
): Promise<BatchOutcome> {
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
  // Without its number the cloud would tell of any older one.
  if (!batchId) return { state: 'unconfirmed' }
  const start = Date.now()
  let cutOff = false
  for (let asked = 0; asked < questions && !cutOff && Date.now() - start < limit; asked++) {
    await delay(interval)
    const left = limit + LAST_ANSWER - (Date.now() - start)
    const reply = await withTimeout(() => getSendMsgListApi(query), left).catch((error) => {
      cutOff = isCutOff(error)
    })
    const record = reply && isSuccess(reply) ? reply.result?.records?.[0] : undefined
    const status = String(record?.status ?? '')
    if (status === DONE) return { state: 'written' }
    if (status === FAILED) return { state: 'refused', reason: record?.reasonStatusName }
    if (status === RETRIED && !waitsForRetry) return { state: 'refused' }
  }
  return { state: 'unconfirmed' }
}
