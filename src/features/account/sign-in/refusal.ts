import { ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import { takeUntold } from '@/core/http/untold'
import { hideToast } from '@/runtime'

const aboutTheForm: number[] = [ResponseCode.FAIL, ResponseCode.THREE_PASSWORD_ERROR]

/**
 * The cloud's words about what was typed, for the field they belong to; empty for other failures, which the HTTP client has
 * told already. Beside the field the words stay, so their toast goes.
 */
export function refusalOf({ code, message }: ApiEnvelope): string {
  if (!aboutTheForm.includes(code) || !message) return ''
  hideToast()
  takeUntold()
  return message
}
