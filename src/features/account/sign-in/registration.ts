/*
 * Keeps the registration form in module state, checks it, sends it and carries the new account on
 * into a sign-in. `register` looks at no field itself, so `isComplete` has to pass before it. It
 * reads the form once, at the start, because the shared object can change while the request is
 * under way, and then hands name, password and the cloud's reply to `enter`. Where that sign-in
 * comes to nothing, the account name goes into `recovery` and the user starts from `homePage()`.
 */
import { isEqual } from 'es-toolkit'
import { reactive, ref, watch } from 'vue'
import { loginApi, registerApi, sendVerificationCodeApi } from '@/api/auth'
import { homePage } from '@/app/startup/home'
import { UserRole, VerifyOperation } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { SignInReply } from '@/core/records/user'
import { useSubmit } from '@/core/requests/submit'
import { letClientTell } from '@/core/requests/who-tells'
import { isFirm } from '@/core/session/roles'
import {
  accountText,
  hasNoWhitespace,
  isDigitsOnly,
  isPasswordValid,
  isUserNameLengthValid,
} from '@/core/validate'
import { showToast } from '@/runtime'
import { formSender, opensWith } from '../form-sender'
import { contactError, methodOf, readAccount, readContact } from './account'
import { useCheckedFields } from './checked-fields'
import { recovery } from './recovery'
import { useFormRefusal } from './refusal'
import { useSignedIn } from './session'

/**
 * A function, because `reactive` writes through to the object it wraps: with one shared constant,
 * the reset would copy the typed values onto themselves.
 */
const blank = () => ({
  roleKey: UserRole.OWNER as UserRole,
  userName: '',
  orgName: '',
  contact: '',
  code: '',
  password: '',
})
/** Lives beside the pages, so that going back to the choice of user kind loses nothing. */
export const registration = reactive(blank())
/** A user who goes back further leaves nothing for the next one. */
export const forgetRegistration = (): void => void Object.assign(registration, blank())

/**
 * Gives a translation key, not a text, and the first rule that fails wins: '12345' is told that it
 * is all digits, whatever its length. Callers trim before, so only whitespace inside the name is
 * blamed.
 */
export function userNameError(text: string): string {
  if (!text) return 'solvane.app.login.userNameEmpty'
  if (!hasNoWhitespace(text)) return 'solvane.app.my.userManagement.userNameWithSpaces'
  if (isDigitsOnly(text)) return 'solvane.app.my.userManagement.purelyNumericTips'
  return isUserNameLengthValid(text) ? '' : 'solvane.app.my.userManagement.lengthTips'
}

/**
 * Unlike the name, a password is judged and sent untrimmed: a space at its end belongs to it.
 */
export function passwordError(text: string): string {
  if (!text) return 'solvane.app.login.passwordEmpty'
  return isPasswordValid(text) ? '' : 'solvane.app.login.passwordRule'
}

/**
 * Needs a component's setup, as the page is injected. Each call has its own errors and `problem`,
 * but all work on the one `registration`.
 */
export function useRegistration() {
  const form = registration
  const refusalOf = useFormRefusal()
  const fields = useCheckedFields(form, {
    // Keyboards that suggest words put a space behind them.
    userName: (text) => userNameError(text.trim()),
    orgName: (text) => (text.trim() ? '' : 'solvane.app.login.inputCompanyNameTips'),
    contact: contactError,
    code: (text) => (text ? '' : 'solvane.app.login.codeEmpty'),
    password: passwordError,
  })
  /** The cloud's refusal, which names no field. */
  const problem = ref('')
  // A reactive source is watched deeply, so an edit of any field takes the message away.
  watch(form, () => (problem.value = ''))
  const isCompany = () => isFirm(form.roleKey)

  const page = usePage()
  const signedIn = useSignedIn()
  const { submit: enter } = useSubmit(
    async (userName: string, password: string, known?: SignInReply | null) => {
      const login = { ...readAccount(userName), password, loginType: 'app' as const, captchaBO: {} }
      // A registration reply that carries a token saves the login request; null, undefined or an
      // empty token leads to a login with the same name and password.
      const entry = known?.token ? known : (await loginApi(login).catch(letClientTell))?.result
      if (entry?.token && (await signedIn(entry, { checkedPrivacy: true }))) return
      // The account exists, so its form is done with: the user tries again where one signs in.
      page.whenOnTop(() => {
        recovery.account = userName
        void page.replaceAll(homePage())
      })
    },
  )

  const send = formSender()
  const tell = useOutcomeToast()
  const { submit: register } = useSubmit(async () => {
    problem.value = ''
    const sent = { ...form }
    const { roleKey, password, code, orgName } = sent
    const userName = form.userName.trim()
    // Only one of the two names is sent: a company's own, or the user name again as nickname.
    const name = isCompany() ? { orgName: orgName.trim() } : { nickname: userName }
    const contact = readContact(form.contact)
    const registerType = methodOf(form.contact)
    const user = { roleKey, userName, password, ...name, ...contact, registerType, verificationCode: code }
    const { done, message, result } = await send(
      () => registerApi(user),
      () => opensWith(userName, password),
    )
    // The form stays filled here, so that the user can mend it and send again.
    if (!done) return void (problem.value = message)
    // By now it can be the next one's.
    if (isEqual(form, sent)) forgetRegistration()
    const isReady = t('solvane.app.login.registerSuccess')
    // Who has gone back signs in himself, or somebody else does.
    tell(isReady, () => {
      showToast(isReady)
      void enter(userName, password, result)
    })
  })

  return {
    form,
    fields,
    problem,
    isCompany,
    register,
    // The order decides the focus: the first field that fails gets it. `orgName` is left out for
    // anyone but a company, whose empty text would otherwise block the form.
    isComplete: () =>
      fields.passes(
        ...(isCompany() ? (['orgName'] as const) : []),
        'contact',
        'code',
        'userName',
        'password',
      ),
    // False when the contact fails its check or the cloud refuses it. A refusal that is not about
    // the form is thrown by `refusalOf` instead.
    async sendCode(): Promise<boolean> {
      if (!fields.passes('contact')) return false
      const account = accountText(form.contact)
      const reply = await sendVerificationCodeApi({
        method: methodOf(account),
        account,
        operation: VerifyOperation.REGISTER,
      })
      const message = refusalOf(reply)
      // `blame` remembers the refused text, so the error stays until the contact is changed or
      // `passes` runs again.
      if (message) fields.blame('contact', message)
      return isSuccess(reply)
    },
  }
}
