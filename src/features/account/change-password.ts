import { reactive, watch } from 'vue'
import { loginApi } from '@/api/auth'
import { modifyPasswordApi } from '@/api/user'
import { homePage } from '@/app/startup/home'
import { PasswordStrength } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { useChange } from '@/core/requests/change'
import { isSignedIn } from '@/core/session/demo-site'
import { thisUser, useUsersStore } from '@/core/session/users-store'
import { isPasswordValid } from '@/core/validate'
import { formSender, opensWith } from './form-sender'
import { readAccount } from './sign-in/account'
import { useCheckedFields } from './sign-in/checked-fields'
import { recovery } from './sign-in/recovery'
import { endSession, renewRememberedPassword, useSignedIn } from './sign-in/session'
import { onShow, onUnload } from '@/runtime'

/** Ends on the login page; for a weak password, which let nobody in yet, on the home page. */
export function useChangePassword() {
  const page = usePage<'ModifyPassword'>()
  const users = useUsersStore()
  const { userName = '' } = users.userInformation
  const { simplePasswordFlag, token, code } = page.params
  const isWeak = Number(simplePasswordFlag) === PasswordStrength.WEAKPWD
  // After a reload the token is gone: a weak password is typed in again.
  onShow(() => {
    if (isWeak ? !token : !isSignedIn()) void page.replaceAll(homePage())
  })

  const form = reactive({ oldPassword: '', newPassword: '', confirmation: '' })
  const fields = useCheckedFields(form, {
    oldPassword: (text) => (text ? '' : 'solvane.app.my.setup.pleaseUsedPassword'),
    newPassword(text) {
      if (!text) return 'solvane.app.my.setup.pleaseNewPassword'
      return isPasswordValid(text) ? '' : 'solvane.app.my.setup.passwordRuleCheck'
    },
    confirmation(text) {
      if (!text) return 'solvane.app.my.setup.confirmPassword'
      return text === form.newPassword ? '' : 'solvane.app.my.setup.loginTips10'
    },
  })
  watch(
    () => form.newPassword,
    () => fields.recheck('confirmation'),
  )

  const send = formSender()
  const tell = useOutcomeToast()
  async function change(operation?: string): Promise<boolean> {
    const { id = '' } = users.userInformation
    const { oldPassword: pwdOld, newPassword: pwdNew } = form
    const { done, message } = await send(
      () => modifyPasswordApi({ userId: id, pwdNew, pwdOld }, operation),
      () => opensWith(userName, pwdNew),
    )
    if (done) await renewRememberedPassword(userName, pwdNew)
    if (message) fields.blame('oldPassword', message)
    return done
  }

  /** The token counts for this one request: whoever leaves with his weak password is not signed in. */
  async function changeWeakPassword(): Promise<boolean> {
    users.passingToken = String(token)
    try {
      return await change('WeakPasswordModify')
    } finally {
      users.passingToken = ''
    }
  }

  // Whoever signs in after that is another one to the HTTP client.
  if (isWeak) onUnload(() => (users.passingToken = ''))

  const signedIn = useSignedIn()
  async function signInAgain(): Promise<boolean> {
    const { rememberPassword, checkedPrivacy } = users.userInformation
    const password = form.newPassword
    const reply = await loginApi({ ...readAccount(userName), password, loginType: 'app' }).catch(
      () => undefined,
    )
    if (!reply || !isSuccess(reply)) return false
    const entry = { ...reply.result, simplePasswordFlag: PasswordStrength.STRONGPWD }
    // A user who came by a code was never asked whether to remember a password.
    const typed = rememberPassword === undefined ? {} : { password, rememberPassword }
    return signedIn(entry, { ...typed, checkedPrivacy })
  }

  const { submit } = useChange(async () => {
    if (!fields.passes('oldPassword', 'newPassword', 'confirmation')) return
    const isSameUser = thisUser()
    const operation = isInternationalSite() ? 'MyModifyPassword' : code ? String(code) : undefined
    const changed = await (isWeak ? changeWeakPassword() : change(operation))
    if (!changed) return
    const signInFirst = t('solvane.app.my.setup.resetLoginName')
    const end = async () => {
      recovery.account = userName
      if (!(await endSession(signInFirst, isSameUser))) recovery.account = ''
    }
    // Who has signed out since is out already, and may be at work without a sign-in.
    if (!isWeak && !isSameUser()) return tell(signInFirst)
    // Who has gone back to the login page signs in there, or somebody else does.
    if (isWeak && !page.isTop()) return tell(signInFirst, end)
    // The old password is gone: should signing in fail now, this page could not try again.
    if (!isWeak || !(await signInAgain())) await end()
  })

  return { isWeak, fields, submit, userName }
}
