/*
 * Holds the state of the login form and takes an attempt from the checked fields through the
 * agreement and the cloud's reply to the session. One form serves password and code alike:
 * `byCode` chooses which secret is checked, sent and blamed. It starts out filled from the last
 * remembered user, or from an account that another page left in `recovery`, which also carries the
 * typed account onwards.
 */
import { reactive, ref, watch } from 'vue'
import { loginApi, weChatLoginGetCodeApi } from '@/api/auth'
import { isSuccess, ResponseCode } from '@/core/http/envelope'
import { httpClient } from '@/core/http/http-client'
import type { CaptchaProof } from '@/core/records/user'
import { useSubmit } from '@/core/requests/submit'
import { useUsersStore, type UserInformation } from '@/core/session/users-store'
import { contactError, readAccount, readContact } from './account'
import { useAgreement } from './agreement'
import { useCheckedFields } from './checked-fields'
import { recovery } from './recovery'
import { useFormRefusal } from './refusal'
import { useSignedIn } from './session'

/** The login form of both sites. */
export function useSignIn() {
  const users = useUsersStore()
  const refusalOf = useFormRefusal()
  const form = reactive({ account: '', password: '', code: '' })
  const byCode = ref(false)
  const remember = ref(false)
  const needsCaptcha = ref(false)
  const agreement = useAgreement()

  const fields = useCheckedFields(form, {
    account: (text) => {
      if (byCode.value) return contactError(text)
      return text.trim() ? '' : 'solvane.app.login.accountEmpty'
    },
    password: (text) => (text ? '' : 'solvane.app.login.passwordEmpty'),
    code: (text) => (text.trim() ? '' : 'solvane.app.login.codeEmpty'),
  })

  /** The phone knows the password, which doesn't mean that whoever holds it may see it. */
  const isKept = ref(false)
  let kept = ''
  watch(
    () => form.password,
    (text) => {
      // Once set, the flag survives edits and `kept` follows them; emptying the field or replacing
      // the whole text ends it. With "abc" kept, typing "abcd" stays kept, "" doesn't, and
      // bringing "abcd" back makes it kept again.
      isKept.value = text !== '' && (isKept.value || text === kept)
      if (isKept.value) kept = text
    },
    { flush: 'sync' },
  )
  function fill(user: Partial<UserInformation>): void {
    byCode.value = false
    remember.value = user.rememberPassword ?? false
    // Must precede the change of the form: the watcher runs synchronously and compares the new
    // password with `kept`.
    kept = user.password ?? ''
    Object.assign(form, { account: user.userName ?? '', password: kept })
    // The watcher stays silent when the password doesn't change, so the flag is set here as well.
    isKept.value = kept !== ''
    agreement.agreed.value = user.checkedPrivacy ?? false
  }
  const last = users.allRememberPasswordUsers.at(-1)
  if (last) fill(last)
  // Another page may know better which account is wanted: its password was just recovered, for instance.
  const { account } = recovery
  // An account that is the last user's name, phone or email leaves the filled form alone. Any
  // other starts a form without a password and with the agreement unticked.
  if (account && ![last?.userName, last?.phone, last?.email].includes(account)) fill({ userName: account })
  recovery.account = ''

  const signedIn = useSignedIn()
  const { submit: signIn } = useSubmit(
    async (captchaBO: CaptchaProof = {}) => {
      const secret = byCode.value ? { password: '', code: form.code.trim() } : { password: form.password }
      const request = { ...readAccount(form.account), ...secret, loginType: 'app' as const, captchaBO }
      const reply = await loginApi(request)
      if (isSuccess(reply)) {
        recovery.account = ''
        // A login by code hands on neither a password nor the choice to remember one.
        const typed = byCode.value ? {} : { password: form.password, rememberPassword: remember.value }
        await signedIn(reply.result, { ...typed, checkedPrivacy: true })
        return
      }
      // Decided anew by each refusal, so one for another reason takes the captcha away again.
      needsCaptcha.value = reply.code === ResponseCode.THREE_PASSWORD_ERROR
      const message = refusalOf(reply)
      if (message) fields.blame(byCode.value ? 'code' : 'password', message)
    },
    { stop: httpClient.cancel },
  )

  return {
    form,
    byCode,
    remember,
    isKept,
    /** What takes the place of the whole text is another password, but for what undo brings back. */
    beforeInput({ target, inputType }: InputEvent): void {
      // The event comes before the change, so the selection still refers to the old text.
      const { value, selectionStart, selectionEnd } = target as HTMLInputElement
      const isWhole = selectionStart === 0 && selectionEnd === value.length
      if (isWhole && !inputType.startsWith('history')) isKept.value = false
    },
    agreement,
    fields,
    fill,
    /** Takes what was typed along to the next page. */
    handOn(): void {
      recovery.account = form.account.trim()
    },
    needsCaptcha,
    submit(): void {
      if (fields.passes('account', byCode.value ? 'code' : 'password')) agreement.whenAgreed(() => signIn())
    },
    /** The slider was passed: the same try again, with its proof. */
    passCaptcha(proof: CaptchaProof): void {
      needsCaptcha.value = false
      // Goes straight to the request, without repeating the field checks or the question about the
      // agreement.
      void signIn(proof)
    },
    async sendCode(): Promise<boolean> {
      // False stands for an invalid account as well as for a refusal by the cloud.
      if (!fields.passes('account')) return false
      const { loginWay } = readAccount(form.account)
      const reply = await weChatLoginGetCodeApi({ loginWay, ...readContact(form.account) })
      const message = refusalOf(reply)
      if (message) fields.blame('account', message)
      return isSuccess(reply)
    },
  }
}
