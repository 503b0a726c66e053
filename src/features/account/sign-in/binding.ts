/*
 * Ties the identity in `newcomer` to an existing account or registers a new one for it. `sendCode`
 * has a code sent to the contact; `submit` then sends identity, contact and code together and
 * hands the reply to `enter`, which signs in. `isNew` and `roleKey` decide which call goes out and
 * whether a company name is needed. Without an identity neither of the two does anything.
 */
import { reactive, ref, watch } from 'vue'
import {
  fastRegisterLoginApi,
  fastRegisterLoginIosApi,
  weChatLoginCheckCodeApi,
  weChatLoginGetCodeApi,
} from '@/api/auth'
import { homePage } from '@/app/startup/home'
import { LoginWay, UserRole } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { SignInReply } from '@/core/records/user'
import { useSubmit } from '@/core/requests/submit'
import { isFirm } from '@/core/session/roles'
import { formSender } from '../form-sender'
import { contactError, readContact } from './account'
import { useCheckedFields } from './checked-fields'
import { useFormRefusal } from './refusal'
import { useSignedIn } from './session'
import { loginAs, newcomer } from './third-party'

/** Gives a WeChat or Apple identity its account here: one that exists, or a new one. */
export function useBinding() {
  // Taken once, so the form keeps its identity although `newcomer` is cleared after success.
  const identity = newcomer.value
  const refusalOf = useFormRefusal()
  const form = reactive({ contact: '', code: '', orgName: '' })
  const isNew = ref(false)
  const roleKey = ref<UserRole>(UserRole.OWNER)
  const problem = ref('')
  // The watch reaches into the fields of `form`, so the last refusal disappears as soon as
  // anything is edited.
  watch([form, isNew, roleKey], () => (problem.value = ''))
  // For an existing account the chosen role is not sent, so it asks for no company name either.
  const isCompany = () => isNew.value && isFirm(roleKey.value)
  const fields = useCheckedFields(form, {
    contact: contactError,
    code: (text) => (text ? '' : 'solvane.app.login.codeEmpty'),
    orgName: (text) => (text.trim() ? '' : 'solvane.app.login.inputCompanyNameTips'),
  })
  // The company name is checked only for a new firm; otherwise its empty field would block
  // everybody else.
  const isComplete = () => fields.passes(...(isCompany() ? (['orgName'] as const) : []), 'contact', 'code')

  const page = usePage()
  const signedIn = useSignedIn()
  const { submit: enter } = useSubmit(async (entry: SignInReply | undefined) => {
    // The identity has its account now, and the code is used up: the next try begins where one signs in.
    if (!entry || !(await signedIn(entry, { checkedPrivacy: true })))
      page.whenOnTop(() => void page.replaceAll(homePage()))
  })

  const send = formSender()
  const tell = useOutcomeToast()
  const { submit } = useSubmit(async () => {
    if (!identity || !isComplete()) return
    const { openid, loginWay } = identity
    const proof = { openid, loginWay, loginType: 'app', ...readContact(form.contact), code: form.code }
    const register = loginWay === LoginWay.LOGIN_WAY_APPLE ? fastRegisterLoginIosApi : fastRegisterLoginApi
    const company = isCompany() ? { orgName: form.orgName.trim() } : {}
    // Filled by the second function given to `send`, which tries to sign in with the identity: a
    // token proves that it has an account. `enter` uses this reply where `result` is missing.
    let found: SignInReply | undefined
    const { done, message, result } = await send(
      () =>
        isNew.value
          ? register({ ...proof, ...company, roleKey: roleKey.value })
          : weChatLoginCheckCodeApi(proof),
      async () => {
        found = (await loginAs(identity)).result
        return Boolean(found?.token)
      },
    )
    problem.value = message
    if (!done) return
    // Who has gone back signs in himself, or somebody else does.
    tell(t(`solvane.app.${isNew.value ? 'login.registerSuccess' : 'my.setup.bindSuccess'}`), () => {
      // Cleared before signing in, so that a form opened later does not find an identity that
      // already has its account.
      newcomer.value = undefined
      void enter(result ?? found)
    })
  })

  return {
    identity,
    form,
    fields,
    isNew,
    roleKey,
    problem,
    isCompany,
    submit,
    // Checks the contact alone, since the code can't be there yet. A refusal is shown at the
    // contact field, and true comes back only when the cloud has accepted the request.
    async sendCode(): Promise<boolean> {
      if (!identity || !fields.passes('contact')) return false
      const { loginWay } = identity
      const reply = await weChatLoginGetCodeApi({ loginWay, ...readContact(form.contact) })
      const message = refusalOf(reply)
      if (message) fields.blame('contact', message)
      return isSuccess(reply)
    },
  }
}
