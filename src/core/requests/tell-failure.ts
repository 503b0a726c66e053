import type { ClientResponse } from '@/core/http/client'
import { Refused } from '@/core/http/envelope'
import { reasonOf, takeOver } from '@/core/http/telling'
import { t } from '@/core/locale/i18n'
import { tellOf } from '@/core/navigation/page-titles'
import { HttpFailure, isCancelled, PhoneError } from '@/phone'
import { type PageInstance } from '@/runtime'

/** Handed down by what knows devices: what the user is told of a failure on site; undefined for any other. */
export const deviceFailure = { text: (_error: unknown): string | undefined => undefined }

const isUnanswered = (error: unknown): error is ClientResponse =>
  typeof error === 'object' && error !== null && 'config' in error && 'message' in error

/** Empty for what the user knows already, or wanted himself. */
function textOf(error: unknown): string {
  const ofDevice = deviceFailure.text(error)
  if (ofDevice !== undefined) return ofDevice
  if (error instanceof Refused) return takeOver(error.reply) ? reasonOf(error.reply) : ''
  if (isUnanswered(error))
    return takeOver(error) && error.message !== HttpFailure.ABORT ? reasonOf(error) : ''
  if (isCancelled(error)) return ''
  if (!(error instanceof PhoneError)) reportError(error)
  return t('solvane.app.common.layout.createFailed')
}

/** No tap ends in silence, and no programming error is taken for a bad connection. */
export function tellFailure(error: unknown, page: PageInstance | undefined): void {
  const text = textOf(error)
  if (text) tellOf(page, text)
}

/** For what failed and is nothing that the user did. */
export function passOver(error: unknown): undefined {
  if (error instanceof Refused) takeOver(error.reply)
  else if (isUnanswered(error)) takeOver(error)
}
