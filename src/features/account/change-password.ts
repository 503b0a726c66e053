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
import { letClientTell } from '@/core/requests/who-tells'
import { isSignedIn } from '@/core/session/demo-site'
import { thisUser, useUsersStore } from '@/core/session/users-store'
import { isPasswordValid } from '@/core/validate'
import { formSender, opensWith } from './form-sender'
import { readAccount } from './sign-in/account'
import { useCheckedFields } from './sign-in/checked-fields'
import { recovery } from './sign-in/recovery'
import { endSession, renewRememberedPassword, useSignedIn } from './sign-in/session'
import { onShow, onUnload, showToast } from '@/runtime'

/** Ends on the login page; for a weak password, which let nobody in yet, on the home page. */
export function useChangePassword() {
  const page = usePage<'ModifyPassword'>()
  const users = useUsersStore()
  const { id = '', userName = '' } = users.userInformation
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

  // Else the next sign-in would go out with it, and its answer be dropped as another user's.
  if (isWeak) onUnload(() => (users.passingToken = ''))

  const signedIn = useSignedIn()
  async function signInAgain(): Promise<void> {
    const { rememberPassword, checkedPrivacy } = users.userInformation
    const password = form.newPassword
    const reply = await loginApi({ ...readAccount(userName), password, loginType: 'app' }).catch(
      letClientTell,
    )
    if (!reply || !isSuccess(reply)) return
    const entry = { ...reply.result, simplePasswordFlag: PasswordStrength.STRONGPWD }
    // A user who came by a code was never asked whether to remember a password.
    const typed = rememberPassword === undefined ? {} : { password, rememberPassword }
    await signedIn(entry, { ...typed, checkedPrivacy })
  }

  const { submit } = useChange(async () => {
    if (!fields.passes('oldPassword', 'newPassword', 'confirmation')) return
    const isSameUser = thisUser()
    const operation = isInternationalSite() ? 'MyModifyPassword' : code ? String(code) : undefined
    const changed = await (isWeak ? changeWeakPassword() : change(operation))
    if (!changed) return
    const signInFirst = t('solvane.app.my.setup.resetLoginName')
    if (!isWeak) {
      // Somebody may be replacing a lost password by then.
      const { account } = recovery
      recovery.account = userName
      if (!(await endSession(signInFirst, isSameUser, id))) recovery.account = account
      return
    }
    // Who has gone back to the login page signs in there, or somebody else does.
    if (page.isTop()) await signInAgain()
    if (users.token) return
    // The old password is gone: this page could not try again.
    tell(signInFirst, () => {
      recovery.account = userName
      showToast(signInFirst)
      void page.replaceAll(homePage())
    })
  })

  return { isWeak, fields, submit, userName }
}
