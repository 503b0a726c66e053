import { Refused, type ApiEnvelope } from '@/core/http/envelope'
import { answerIn, reasonOf, takeOver } from '@/core/http/telling'
import { t } from '@/core/locale/i18n'
import { tellOf } from '@/core/navigation/page-subject'
import { HttpFailure, isCancelled, PhoneError } from '@/phone'
import type { PageInstance } from '@/runtime'

/** Handed down by what knows devices: what the user is told of a failure on site; undefined for any other. */
export const deviceFailure = { text: (_error: unknown): string | undefined => undefined }

/** Empty for what the user knows already, or wanted himself. */
function textOf(error: unknown): string {
  const ofDevice = deviceFailure.text(error)
  if (ofDevice !== undefined) return ofDevice
  const answer = answerIn(error)
  if (answer) return takeOver(answer) && answer.message !== HttpFailure.ABORT ? reasonOf(answer) : ''
  if (isCancelled(error)) return ''
  if (!(error instanceof PhoneError)) reportError(error)
  return t('solvane.app.common.layout.createFailed')
}

/** No tap ends in silence, and no programming error is taken for a bad connection. */
export const tellFailure = (error: unknown, page: PageInstance | undefined): void =>
  tellOf(page, textOf(error))

/** For a refusal that doesn't end the work that met it. */
export const tellRefusal = (reply: ApiEnvelope): void => tellFailure(new Refused(reply), undefined)
