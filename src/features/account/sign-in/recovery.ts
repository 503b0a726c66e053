import { reactive } from 'vue'
import { checkVerificationCodeApi, forgetPwdApi, sendVerificationCodeApi } from '@/api/auth'
import { VerifyOperation } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { isInternationalSite } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import { onShow } from '@/runtime'
import { methodOf, readContact } from './account'
import { refusalOf } from './refusal'
import { renewRememberedPassword } from './session'

const operation = VerifyOperation.FORGET_PASSWORD

/** What the pages before a sign-in hand on: the account, then the code that proved it. Never in the address. */
export const recovery = reactive({ account: '', code: '' })

/** A page that was opened without the steps before it, by the browser's forward for instance, goes to the first one. */
export function needsRecovery(step: keyof typeof recovery): void {
  const page = usePage()
  onShow(() => {
    if (!recovery[step]) void page.replace(isInternationalSite() ? 'Intl_Forget' : 'Forget')
  })
}

type Outcome = { done: boolean; message: string }
const outcomeOf = (reply: Parameters<typeof refusalOf>[0]): Outcome => ({
  done: isSuccess(reply),
  message: refusalOf(reply),
})

export async function sendRecoveryCode(): Promise<Outcome> {
  const { account } = recovery
  return outcomeOf(await sendVerificationCodeApi({ method: methodOf(account), account, operation }))
}

export async function checkRecoveryCode(code: string): Promise<Outcome> {
  const { account } = recovery
  const body = { verifyMethod: methodOf(account), operation, account, code }
  const outcome = outcomeOf(await checkVerificationCodeApi(body))
  if (outcome.done) recovery.code = code
  return outcome
}

export async function saveNewPassword(password: string): Promise<Outcome> {
  const { account, code } = recovery
  const outcome = outcomeOf(
    await forgetPwdApi({ ...readContact(account), password, code, verificationCode: code }),
  )
  if (!outcome.done) return outcome
  // The account stays, for the login form.
  recovery.code = ''
  await renewRememberedPassword(account, password)
  return outcome
}
