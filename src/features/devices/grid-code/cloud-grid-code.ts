import {
  appGetInfoBySnApi,
  distributeGridCodeApi,
  gridCodeListBySnApi,
  gridCodeSendResultApi,
} from '@/api/grid-code'
import type { GridCodeRecord } from '@/core/records/grid-code'
import { outcomeOf } from '@/core/requests/outcome'
import { resultOr } from '@/core/requests/reading'
import { followDevice } from '../follow-device'
import type { StandardOutcome, Standard, StandardsOfCountry } from '@/features/device-kit/grid-code/types'

/** Seconds that the device has for its answer. */
export const SEND_LIMIT = 60

const DONE = 2
const FAILED = 3

/** The device's standard; nothing when the cloud knows of none. */
export async function presentCloudStandard(sn: string): Promise<Standard | undefined> {
  const held = resultOr(await appGetInfoBySnApi({ sn }), null)
  return held?.standard ? { id: held.id, standard: held.standard } : undefined
}

export async function fittingCloudStandards(sn: string): Promise<StandardsOfCountry<GridCodeRecord>[]> {
  const countries = resultOr(await gridCodeListBySnApi({ sn }), [])
  return countries.map(({ countryName, grisStdCodeStandardBOList }) => ({
    name: countryName,
    standards: grisStdCodeStandardBOList ?? [],
  }))
}

/** Has the cloud send a standard, and asks until the device has taken or refused it, also after the page has been left. */
export async function sendCloudStandard(sn: string, { id = '' }: Standard): Promise<StandardOutcome> {
  const sent = await outcomeOf(distributeGridCodeApi({ codeId: id, sn }))
  if (sent.state === 'unknown') return { state: 'unconfirmed' }
  if (sent.state === 'refused') return { state: 'refused', reason: sent.message }
  const { recordId, isValidSuccess, errorDetailList } = sent.result ?? {}
  if (isValidSuccess === false) return { state: 'unfit', faults: errorDetailList ?? [] }
  // Without the record's number the cloud would tell of any older one.
  if (!recordId) return { state: 'unconfirmed' }

  return followDevice(
    () => gridCodeSendResultApi({ id, sn, recordId }),
    (answer) => {
      if (answer?.status === DONE) return { state: 'written', reason: answer.statusName }
      return answer?.status === FAILED ? { state: 'refused', reason: answer.reasonStatusName } : undefined
    },
    { limit: SEND_LIMIT * 1000, interval: 1000 },
  )
}
