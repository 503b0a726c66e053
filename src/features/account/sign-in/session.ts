import { withTimeout } from 'es-toolkit'
import { onScopeDispose, watch, type Ref } from 'vue'
import { loginSubAccountApi, logoutApi } from '@/api/auth'
import { useOverviewStore } from '@/app/messages/overview-store'
import { useNewsStore } from '@/app/news-store'
import { useMyStore } from '@/app/settings/my-store'
import { openHome } from '@/app/startup/home'
import { loadPermissions } from '@/app/startup/permissions'
import { useAlarmParamStore } from '@/core/alarms/filter-store'
import { DeviceName, PasswordStrength, PermissionLevel } from '@/core/enums'
import { accepted, isSuccess, Refused, ResponseCode } from '@/core/http/envelope'
import { colon, t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { loginPage } from '@/core/navigation/login-page'
import { navigator, router } from '@/core/navigation/router'
import { useStationStore } from '@/core/plants/station-store'
import { inTurn } from '@/core/requests/in-turn'
import { tellRefusal } from '@/core/requests/tell-failure'
import { unanswered } from '@/core/requests/unanswered'
import type { SignInReply } from '@/core/records/user'
import { isSignedIn, setDemoMode } from '@/core/session/demo-site'
import { thisUser, useUsersStore, type ParentAccount, type UserInformation } from '@/core/session/users-store'
import { useDeviceDataStore } from '@/core/settings/device-data-store'
import { useWorkOrderStore } from '@/core/settings/work-order-store'
import { forgetSearchWords } from '@/features/search/words'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { showToast } from '@/runtime'

/** What the user chose on the login page and the reply can't tell. */
interface SignInChoices {
  password?: string
  /** Undefined where no password was typed: then what is remembered of the account stays. */
  rememberPassword?: boolean
  checkedPrivacy?: boolean
}

const userOf = (reply: SignInReply): UserInformation => ({
  id: reply.id,
  userName: reply.userName,
  nickname: reply.nickname ?? undefined,
  tenantId: reply.tenantId,
  roleKey: reply.roleKey,
  phone: reply.phone ?? '',
  email: reply.email ?? '',
  lackInfoType: reply.lackInfoType ?? 0,
  organizationId: reply.organizationId,
  permissionLevel: reply.devicePermissionLevel ?? PermissionLevel.DEFAULT,
})

/** Whose notifications come to this phone. It can take long to say so, and takes no second word meanwhile: nobody waits for it. */
const alias = inTurn('push alias')
/** A push service that never came up doesn't answer: whoever comes next must not wait for that. */
const ALIAS_LIMIT = 60_000
function changeAlias(change: () => Promise<void>): void {
  if (phone.push.available) void alias.change(() => withTimeout(change, ALIAS_LIMIT)).catch(() => undefined)
}
const setPushAlias = (id: string | number) => changeAlias(() => phone.push.setAlias(String(id), 1))
const deletePushAlias = () => changeAlias(() => phone.push.deleteAlias(1))

/** Whatever belongs to one account and must not meet the next. Sign-ins call it, too: an expired one had no end of its own. */
function forgetAccount(): void {
  useUsersStore().loginSubUsersList = []
  useOverviewStore().clearAppMessage()
  useOverviewStore().setActivityFlag(false)
  useNewsStore().clear()
  useMyStore().appGeneralSetting = {}
  useAlarmParamStore().clearAlarmParam()
  Object.assign(useWorkOrderStore(), { transferOrderUserName: '', transferOrderPhone: '' })
  useDeviceDataStore().clear()
  Object.assign(useStationStore(), {
    curSelectStatusIndex: 0,
    stationPageDeviceType: DeviceName.POWERPLANT,
    sortItem: {},
    regionItem: {},
    selectedRegionLabels: [],
    classisStationGuideHasShow: false,
  })
}

/** What the phone keeps of an account's work. Whoever signs in again, or goes on as a sub-user, finds it. */
function forgetWork(): void {
  const station = useStationStore()
  for (const series of Object.keys(station.searchHistoryMap)) station.updateSearchHistoryMap([], series)
  Object.assign(station, { customCombinationParameterIds: [], customCombinationParameterTitle: [] })
  forgetSearchWords()
  unanswered.forgetAll()
  useWifiStore().clearHomeWiFiInfo()
  // Invoices, for instance. Records from on site lie elsewhere: nobody could fetch them again.
  void phone.files.clearCache().catch(() => undefined)
}

/** Makes the account of a reply the current one. False when its rights could not be loaded. */
function takeOver(reply: SignInReply, choices: SignInChoices = {}): Promise<boolean> {
  const users = useUsersStore()
  users.setUserInfo({ ...userOf(reply), ...choices })
  users.updateToken(reply.token)
  return loadPermissions(tellRefusal)
}

async function remember(reply: SignInReply, choices: SignInChoices): Promise<void> {
  const users = useUsersStore()
  const known = users.allRememberPasswordUsers.find(({ userName }) => userName === reply.userName)
  const { password, rememberPassword } = choices.rememberPassword === undefined ? (known ?? {}) : choices
  // The next who holds this phone may be somebody else.
  if (!rememberPassword) return users.forgetUser(reply.userName)
  const { checkedPrivacy } = choices
  await users.rememberUser({ ...userOf(reply), checkedPrivacy, rememberPassword, password })
}

/** A password was replaced: the login form would go on offering the old one. */
export async function renewRememberedPassword(account: string, password: string): Promise<void> {
  const users = useUsersStore()
  const known = users.allRememberPasswordUsers.find((user) =>
    [user.userName, user.phone, user.email].includes(account),
  )
  if (known) await users.rememberUser({ ...known, password: known.rememberPassword ? password : undefined })
}

/**
 * All that follows a sign-in, up to the home page; a weak password is changed first. False when the user's rights could not be
 * loaded, or when he has `left` before: he is not signed in then.
 */
export async function signedIn(
  reply: SignInReply,
  choices: SignInChoices = {},
  left?: AbortSignal,
): Promise<boolean> {
  if (left?.aborted) return false
  const users = useUsersStore()
  const { id } = users.userInformation
  // An expired sign-in leaves its user here.
  if (id !== undefined && String(id) !== String(reply.id)) forgetWork()
  forgetAccount()
  setDemoMode(false)
  if (reply.simplePasswordFlag === PasswordStrength.WEAKPWD && !isInternationalSite()) {
    const { rememberPassword, checkedPrivacy } = choices
    users.setUserInfo({ ...userOf(reply), rememberPassword, checkedPrivacy })
    const { simplePasswordFlag, token } = reply
    await router.push('ModifyPassword', { simplePasswordFlag, token })
    return true
  }
  const rights = takeOver(reply, choices)
  void remember(reply, choices)
  // The user's record stays, as after an expired sign-in: what he has typed is not for the next. Another may be here already.
  const end = () => users.token === reply.token && users.clearToken()
  left?.addEventListener('abort', end)
  const hasRights = await rights
  left?.removeEventListener('abort', end)
  if (!hasRights) {
    end()
    return false
  }
  setPushAlias(reply.id)
  void useOverviewStore().initAppMessage()
  await openHome()
  return true
}

/** `signedIn` for a page: who goes back from it signs in himself, or somebody else does. */
export function useSignedIn() {
  const left = new AbortController()
  onScopeDispose(() => left.abort())
  return (reply: SignInReply, choices?: SignInChoices) => signedIn(reply, choices, left.signal)
}

/**
 * Goes on with the account of a reply and its rights. Where these don't load, the account that was stays: it would act with
 * the rights of the other. The same for a user who is on another page by then: what he does there is for his own account.
 */
async function changeAccount(
  reply: SignInReply,
  parents: ParentAccount[],
  isHere: Ref<boolean>,
): Promise<boolean> {
  const users = useUsersStore()
  const { token, userInformation, menuPermissions, buttonsPermissions } = users
  function restore(): void {
    // A user who has signed out meanwhile stays out.
    if (users.userInformation.id === reply.id)
      Object.assign(users, { token, userInformation, menuPermissions, buttonsPermissions })
  }
  const stopWatching = watch(isHere, restore, { flush: 'sync' })
  const hasRights = isHere.value && (await takeOver(reply))
  stopWatching()
  if (!hasRights) {
    restore()
    if (users.token === token) showToast(t('solvane.app.login.changeAccountFailed'))
    return false
  }
  forgetAccount()
  for (const parent of parents) users.setLoginSubUsersList(parent)
  showToast(`${reply.userName}${colon()}${t('solvane.app.common.layout.loginSuccess')}`)
  await openHome()
  return true
}

/** Goes on as one of the user's own sub-users, if he is still `here` then; signing out leads back. */
export async function signInAsSubUser(userId: string | number, isHere: Ref<boolean>): Promise<boolean> {
  const isSameUser = thisUser()
  const { userInformation, loginSubUsersList } = useUsersStore()
  const reply = accepted(await loginSubAccountApi({ userId }, 'MyLoginUser'))
  const { id = '', userName = '' } = userInformation
  const parents = [...loginSubUsersList, { id, userName }]
  if (!isSameUser() || !(await changeAccount(reply, parents, isHere))) return false
  void useOverviewStore().initAppMessage()
  return true
}

/**
 * Nobody is signed in any more: the login page opens and says why. Whoever has come since `isSameUser` was taken stays, and so
 * does a login page that stands there already: false for both. `id` is whose sign-in ends.
 */
export async function endSession(
  reason: string,
  isSameUser: () => boolean,
  id: UserInformation['id'],
): Promise<boolean> {
  if (isSignedIn() && !isSameUser()) return false
  showToast(reason)
  const users = useUsersStore()
  // Over already: whoever works on without a sign-in has come from the login page, and would lose his entries.
  const isOver = !isSignedIn() && navigator.stack.some(({ name }) => name === loginPage())
  // An expired sign-in leaves its user here, and he wants to be gone.
  if (isOver && users.userInformation.id !== id) return false
  deletePushAlias()
  users.clearToken()
  users.removeUserInfo()
  forgetAccount()
  forgetWork()
  if (!isOver) await openHome()
  // Only now: the page that was left would lose its entries before the user's eyes.
  users.updateUserMenuPermissions([])
  users.updateButtonsPermissions([])
  return !isOver
}

/** Says nothing about an account: the cloud is busy, or a gateway answers in its place, with an HTTP status or a page. */
const isPassing = (code = 0): boolean =>
  code < 1000 || code === ResponseCode.OVER_REQUEST_LIMIT || code === ResponseCode.SERVER_ERROR

/** Signs out, or back in as the account that went on as this sub-user. False when that one's rights could not be loaded. */
export async function signOut(isHere: Ref<boolean>): Promise<boolean> {
  const isSameUser = thisUser()
  const { loginSubUsersList, userInformation } = useUsersStore()
  const parent = loginSubUsersList.at(-1)
  if (parent) {
    const reply = await loginSubAccountApi({ userId: parent.id })
    if (!isSameUser()) return false
    if (isSuccess(reply)) {
      const done = await changeAccount(reply.result, loginSubUsersList.slice(0, -1), isHere)
      if (done) setPushAlias(reply.result.id)
      return done
    }
    if (isPassing(reply.code)) throw new Refused(reply)
    // That account takes nobody back: what remains is the way out.
    tellRefusal(reply)
  }
  const reply = await logoutApi().catch((error: unknown) => {
    // Another request has found the sign-in ended before this answer came.
    if (isSignedIn()) throw error
  })
  // Sent again after a time-out, it finds that itself.
  if (reply && reply.code !== ResponseCode.TOKEN_INVALID) accepted(reply)
  await endSession(t('solvane.app.my.setup.logoutSuccess'), isSameUser, userInformation.id)
  return true
}

/** A look around without an account. */
export async function jumpDemoSite(): Promise<void> {
  const users = useUsersStore()
  // An expired sign-in leaves its user here.
  if (users.userInformation.id !== undefined) {
    deletePushAlias()
    forgetWork()
  }
  // A user who is still signed in would see and change his own records among the samples.
  users.clearToken()
  users.passingToken = ''
  users.removeUserInfo()
  forgetAccount()
  setDemoMode(true)
  if (await loadPermissions()) return void (await openHome())
  setDemoMode(false)
  showToast(t('solvane.app.common.layout.networkError'))
}
