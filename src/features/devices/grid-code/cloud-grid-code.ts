import { delay, withTimeout } from 'es-toolkit'
import {
  appGetInfoBySnApi,
  distributeGridCodeApi,
  gridCodeListBySnApi,
  gridCodeSendResultApi,
} from '@/api/grid-code'
import { isSuccess } from '@/core/http/envelope'
import type { GridCodeRecord } from '@/core/records/grid-code'
import { outcomeOf } from '@/core/requests/outcome'
import { resultOr } from '@/core/requests/reading'
import { isCutOff } from '../parameters/follow-batch'
import type { SendOutcome, Standard, StandardsOfCountry } from './types'

/** Seconds that the device has for its answer. */
export const SEND_LIMIT = 60
/** ms that the last question may still take. */
const LAST_ANSWER = 3000

const DONE = 2
const FAILED = 3

/** Nothing when the cloud knows of none. */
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
export async function sendCloudStandard(sn: string, { id = '' }: Standard): Promise<SendOutcome> {
  const sent = await outcomeOf(distributeGridCodeApi({ codeId: id, sn }))
  if (sent.state === 'unknown') return { state: 'unconfirmed' }
  if (sent.state === 'refused') return { state: 'refused', text: sent.message }
  const { recordId, isValidSuccess, errorDetailList } = sent.result ?? {}
  if (isValidSuccess === false) return { state: 'unfit', faults: errorDetailList ?? [] }
  // Without its number the cloud would tell of any older one.
  if (!recordId) return { state: 'unconfirmed' }

  const end = Date.now() + SEND_LIMIT * 1000
  let cutOff = false
  while (Date.now() < end && !cutOff) {
    const question = () => gridCodeSendResultApi({ id, sn, recordId })
    const answer = await withTimeout(question, end + LAST_ANSWER - Date.now()).catch((error) => {
      cutOff = isCutOff(error)
    })
    const result = answer && isSuccess(answer) ? answer.result : undefined
    if (result?.status === DONE) return { state: 'written', text: result.statusName }
    if (result?.status === FAILED) return { state: 'refused', text: result.reasonStatusName }
    await delay(1000)
  }
  return { state: 'unconfirmed' }
}
