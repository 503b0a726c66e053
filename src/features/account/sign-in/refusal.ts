import { hasInjectionContext, inject } from 'vue'
import { isSuccess, Refused, ResponseCode, type ApiEnvelope } from '@/core/http/envelope'
import { takeOver } from '@/core/http/telling'
import { tellOf } from '@/core/navigation/page-subject'
import { pageKey } from '@/runtime'

/** Refusals of what was typed; their words belong to its field. */
export const isAboutTheForm = ({ code, message }: { code?: number; message: string }): boolean =>
  message !== '' && (code === ResponseCode.FAIL || code === ResponseCode.THREE_PASSWORD_ERROR)

/**
 * Gives the cloud's words about what was typed, for the field they belong to; who has left the form is told them. Any other
 * refusal ends the work, and `useSubmit` tells it.
 */
export function useFormRefusal(): (reply: ApiEnvelope<unknown>) => string {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  return (reply) => {
    if (isSuccess(reply)) return ''
    if (!isAboutTheForm(reply)) throw new Refused(reply)
    if (takeOver(reply) && page?.visible.value === false) tellOf(page, reply.message)
    return reply.message
  }
}
