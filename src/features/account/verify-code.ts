import { VerifyMethod } from '@/core/enums'
import { isEmail, isPhoneNumber } from '@/core/validate'

/** What `VerifyCode` hands over: nobody has checked the code yet. */
export interface Proof {
  account: string
  code: string
}

/** Translation key of what is wrong with the account that a code shall go to; empty when nothing is. */
export function verifiableError(method: VerifyMethod, text: string): string {
  const account = text.trim()
  const key = (name: string) => `solvane.app.my.setup.${name}`
  if (method === VerifyMethod.PHONE) {
    if (!account) return key('pleasePhone')
    return isPhoneNumber(account) ? '' : key('pleaseMobile')
  }
  if (!account) return key('pleaseEmails')
  return isEmail(account) ? '' : key('pleaseEnterEmail')
}
