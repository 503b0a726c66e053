import { reactive } from 'vue'
import { checkVerificationCodeApi, forgetPwdApi, sendVerificationCodeApi } from '@/api/auth'
import { VerifyOperation } from '@/core/enums'
import { type ApiEnvelope, isSuccess } from '@/core/http/envelope'
import { usePage } from '@/core/navigation/page'
import { ofSite } from '@/core/navigation/twins'
import { onShow } from '@/runtime'
import { formSender, opensWith, type FormOutcome } from '../form-sender'
import { methodOf, readContact } from './account'
import { useFormRefusal } from './refusal'
import { renewRememberedPassword } from './session'

const operation = VerifyOperation.FORGET_PASSWORD

/** What the pages before a sign-in hand on: the account, then the code that proved it. Never in the address. */
export const recovery = reactive({ account: '', code: '' })

/** A page that was opened without the steps before it, by the browser's forward for instance, goes to the first one. */
export function needsRecovery(step: keyof typeof recovery): void {
  const page = usePage()
  onShow(() => {
    if (!recovery[step]) void page.replace(ofSite('Forget'))
  })
}

export function useRecoveryCode() {
  const refusalOf = useFormRefusal()
  const outcomeOf = (reply: ApiEnvelope): FormOutcome => ({
    message: refusalOf(reply),
    done: isSuccess(reply),
  })
  return {
    async send(): Promise<FormOutcome> {
      const { account } = recovery
      return outcomeOf(await sendVerificationCodeApi({ method: methodOf(account), account, operation }))
    },
    async check(code: string): Promise<FormOutcome> {
      const { account } = recovery
      const body = { verifyMethod: methodOf(account), operation, account, code }
      const outcome = outcomeOf(await checkVerificationCodeApi(body))
      if (outcome.done) recovery.code = code
      return outcome
    },
  }
}

export function passwordSaver(): (password: string) => Promise<FormOutcome> {
  const send = formSender()
  return async (password) => {
    const { account, code } = recovery
    const outcome = await send(
      () => forgetPwdApi({ ...readContact(account), password, code, verificationCode: code }),
      () => opensWith(account, password),
    )
    if (outcome.done) await renewRememberedPassword(account, password)
    return outcome
  }
}
