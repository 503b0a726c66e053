import { VerifyMethod } from '@/core/enums'
import { accountText, isEmail, isPhoneNumber } from '@/core/validate'

/** What `VerifyCode` hands over: nobody has checked the code yet. */
export interface Proof {
  account: string
  code: string
}

/** Translation key of what is wrong with the account that a code shall go to; empty when nothing is. */
export function verifiableError(method: VerifyMethod, text: string): string {
  const account = accountText(text)
  if (method === VerifyMethod.PHONE) {
    if (!account) return 'solvane.app.my.setup.pleasePhone'
    return isPhoneNumber(account) ? '' : 'solvane.app.my.setup.pleaseMobile'
  }
  if (!account) return 'solvane.app.my.setup.pleaseEmails'
  return isEmail(account) ? '' : 'solvane.app.my.setup.pleaseEnterEmail'
}
