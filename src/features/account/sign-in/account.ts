import { LoginWay, VerifyMethod } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { accountText, isEmail, isPhoneNumber } from '@/core/validate'

/** Seconds until another code can be sent. */
export const CODE_WAIT = 60
/** When the last one was sent, by the page and where it went: a page that is opened again goes on counting. */
export const codesSent = new Map<string, number>()

/** An account as the user wrote it, under the names that the cloud wants: one field is filled, the others are empty. */
export function readAccount(text: string) {
  const account = accountText(text)
  const empty = { userName: '', phone: '', email: '' }
  if (isPhoneNumber(account)) return { ...empty, phone: account, loginWay: LoginWay.LOGIN_WAY_PHONE }
  if (isEmail(account)) return { ...empty, email: account, loginWay: LoginWay.LOGIN_WAY_EMAIL }
  return { ...empty, userName: account, loginWay: LoginWay.LOGIN_WAY_USERNAME }
}

/** How a code reaches the user: by text message in China, by e-mail elsewhere; an e-mail address works on both sites. */
export function readContact(text: string) {
  const { phone, email } = readAccount(text)
  return phone ? { phone } : { email }
}

export const methodOf = (text: string): VerifyMethod =>
  readContact(text).phone ? VerifyMethod.PHONE : VerifyMethod.EMAIL

/** Translation key of what is wrong with a phone number or e-mail address; empty when nothing is. */
export function contactError(text: string): string {
  const contact = accountText(text)
  const international = isInternationalSite()
  if (isEmail(contact) || (!international && isPhoneNumber(contact))) return ''
  if (international) {
    return contact ? 'solvane.app.login.pleaseEnterEmailApp' : 'solvane.app.login.pleaseEnterEmail'
  }
  return contact ? 'solvane.app.login.pleaseMobile' : 'solvane.app.login.pleaseEnterPhone'
}
