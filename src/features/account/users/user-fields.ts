import { accountText, isDigitsOnly, isEmail, isPasswordValid, isPhoneNumber } from '@/core/validate'
import { userNameError } from '../sign-in/registration'

const users = (key: string) => `solvane.app.my.userManagement.${key}`

/**
 * Translation key of what is wrong with a field; empty when nothing is. A blank is wrong only in an account's name. Each site
 * reaches its users in one way, which it can't do without; the other way is as the user likes it.
 */
export function userChecks({ isNew, international }: { isNew: boolean; international: boolean }) {
  /** A firm can be called "360": the China site lets its users be renamed so. */
  const takesDigits = !isNew && !international
  const nameError = (text: string, missing: string, onlyDigits: string) => {
    if (!text.trim()) return missing
    return isDigitsOnly(text.trim()) && !takesDigits ? users(onlyDigits) : ''
  }
  return {
    roleKey: (text: string) => (text ? '' : 'solvane.app.my.userManagement.addusersTips'),
    userName: (text: string) =>
      text.trim() ? userNameError(text.trim()) : 'solvane.app.my.userManagement.UserAccountTipe',
    orgName: (text: string) => nameError(text, 'solvane.app.login.inputCompanyNameTips', 'orgNameAsPureNums'),
    nickname: (text: string) =>
      nameError(text, 'solvane.app.my.userManagement.UserNicknameTipe', 'nicknameAsPureNums'),
    password(text: string) {
      if (!text) return 'solvane.app.my.userManagement.passwordTipe'
      return isPasswordValid(text) ? '' : 'solvane.app.my.setup.passwordRuleCheck'
    },
    phone(text: string) {
      if (international) return ''
      if (!text.trim()) return 'solvane.app.my.userManagement.phoneNumberTipe'
      return isPhoneNumber(accountText(text)) ? '' : 'solvane.app.my.userManagement.pleaseMobile'
    },
    email(text: string) {
      if (!text.trim()) return international ? 'solvane.app.my.userManagement.pleaseEmails' : ''
      return isEmail(text.trim()) ? '' : 'solvane.app.my.userManagement.pleaseEnterEmail'
    },
  }
}
