import { ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import { leaveUntold } from '@/core/http/untold'
import { hideToast } from '@/runtime'

const aboutTheForm: number[] = [ResponseCode.FAIL, ResponseCode.THREE_PASSWORD_ERROR]

/**
 * The cloud's words about what was typed, for the field they belong to; empty for other failures, which the HTTP client has
 * told already. Beside the field the words stay, so their toast goes; who has left the page is still told.
 */
export function refusalOf({ code, message }: ApiEnvelope): string {
  if (!aboutTheForm.includes(code) || !message) return ''
  hideToast()
  leaveUntold(message, { besideField: true })
  return message
}
