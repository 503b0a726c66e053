/*
 * Answers the routes about accounts: reading and changing users, creating sub-users, roles,
 * contact bindings, superiors and general settings. Accounts form a tree through managerId, and
 * mayManage, which climbs that tree, decides whose records a caller can read, list or edit.
 * Handlers change the user objects held in the world directly, so a change shows in the next call
 * without a save step. Changing the currency starts a longer process: saving marks the calculation
 * as open, and later queries of the settings close it once the work is done.
 */
import { LoginWay, UserRole } from '@/core/enums'
import { ResponseCode } from '@/core/http/envelope'
import type { GeneralSettings, UserInfoRecord } from '@/core/records/user'
import { paged } from '@/demo/answers'
import { buttons } from '@/demo/data/account/buttons'
import { chineseOrEnglish } from '@/demo/labels'
import { open, Refusal, type Call, type Routes } from '../call'
import { proveCode } from '../codes'
import { progressOf } from '../work'
import { labelOf } from '../label-of'
import { createUser, defaultSettings, newId, type User, type World } from '../world'

/**
 * These entries also make up the answer of getRoleListApi, so a role added here appears in that
 * list too.
 */
const roleNames: Record<string, { zh_CN: string; en_US: string }> = {
  [UserRole.TENANT]: { zh_CN: '租户管理员', en_US: 'Manager' },
  [UserRole.DISTRIBUTOR]: { zh_CN: '经销商', en_US: 'Distributor' },
  [UserRole.OWNER]: { zh_CN: '业主', en_US: 'Owner' },
}
/**
 * A role without an entry gets an empty name rather than an error.
 */
export const roleName = (roleKey: string, lang: string) => roleNames[roleKey]?.[chineseOrEnglish(lang)] ?? ''

/** What the demo site hides. */
const more = `
AbnormalTemperature AddWorkOrder BluetoothLocalDebug ComponentConfigure CreateMyWorkOrderButton DeviceData
DeviceDataBatchDelete DeviceDataBatchUpload ExtendWarranty FeedBack HallAnomaly HealthConsultation
IntelligentCustomerService ModuleRepurchase MyIncomeEp MyIncomeUnit MyModifyPassword MyOrder MyOrderConfirmReceipt
MyWorkOrderPage NotificationCenter PlantRevenueCorrection PowerSettingButton WiFiLocalDebug reminderWorkOrderButton`
  .trim()
  .split(/\s+/)

/**
 * The fields taken out here are the ones that must not reach the app. Whatever else a User holds
 * goes out with the rest, so a new internal field has to be added to this list.
 */
function userRecord(user: User, { lang, origin }: Call<never>): UserInfoRecord {
  const {
    password: _password,
    managerId: _managerId,
    pushOff: _pushOff,
    settings: _settings,
    ...record
  } = user
  // Paths that start with a slash belong to this server and get its origin in front; full
  // addresses and null pass unchanged.
  const imgUrl = record.imgUrl?.startsWith('/') ? origin + record.imgUrl : record.imgUrl
  return { ...record, imgUrl, roleName: roleName(user.roleKey, lang) }
}

/** Accounts see themselves and whom they manage, at any depth. */
export function mayManage(world: World, manager: User, user: User | undefined): user is User {
  // The climb begins with the user itself, so everyone may manage their own account. If an owner's
  // manager is a distributor whose manager is a tenant, the tenant is reached in the third round.
  // It ends with false when a managerId names nobody, and at once for an undefined user.
  for (let one = user; one; one = world.users.find(({ id }) => id === one?.managerId)) {
    if (one.id === manager.id) return true
  }
  return false
}

function managed({ world, user }: Call<never>, id: string | undefined): User {
  // The id is turned into text because it may come as a number. An unknown id and a foreign
  // account get the same refusal, so the answer doesn't tell whether the account exists.
  const found = world.users.find((one) => one.id === String(id))
  if (!mayManage(world, user, found))
    throw new Refusal('无权限', 'This account is not yours', ResponseCode.PERMISSION_DENIED)
  return found
}

/**
 * Finds parts of a text, for searching. Fields that are null are skipped, and an empty text
 * matches any field that is filled in.
 */
const matches = (user: User, text = '') =>
  [user.userName, user.phone, user.email].some((field) => field?.includes(text))
/**
 * Compares whole values and, unlike matches, looks at the organization name too.
 */
const equals = (user: User, text: string) =>
  [user.userName, user.phone, user.email, user.orgName].includes(text)

interface Page {
  pageNo: number
  pageSize: number
}

/**
 * Lists everybody below the caller at any depth, without the caller. The owners flag splits them
 * into two lists that don't overlap: owners for one page, all other roles for the other.
 */
const usersBelow = (call: Call<Page & { name?: string; userName?: string }>, owners: boolean) => {
  const { world, user, body } = call
  const users = world.users.filter(
    (one) =>
      one.id !== user.id &&
      mayManage(world, user, one) &&
      (one.roleKey === UserRole.OWNER) === owners &&
      matches(one, body.name ?? body.userName),
  )
  // Page numbers may arrive as text, hence the conversion. The id is repeated as userId in each
  // record.
  return paged(
    users.map((one) => ({ ...userRecord(one, call as Call<never>), userId: one.id })),
    { pageNo: Number(body.pageNo), pageSize: Number(body.pageSize) },
  )
}

export const routes: Routes = {
  '/sys/sysAuthUserModel/getButtonByUserId': ({ user }: Call) => [
    ...buttons,
    ...more,
    ...(user.roleKey === UserRole.OWNER ? [] : ['MyUserManage']),
  ],

  getUserInfoApi: (call: Call<{ id: string }>) =>
    userRecord(managed(call as Call<never>, call.body.id), call as Call<never>),
  updateUserInfoApi: (call: Call<Partial<User>>) => {
    // The fields are picked by name, so role, manager or password in the body have no effect here.
    const { id, userName, nickname, orgName, phone, email, userStatus, imgUrl } = call.body
    const user = managed(call as Call<never>, id)
    // The user's own record is left out, so sending the unchanged name along isn't a clash.
    const taken = call.world.users.some((one) => one !== user && one.userName === userName)
    if (taken) throw new Refusal('用户名已存在', 'This user name is taken')
    for (const [field, value] of Object.entries({
      userName,
      nickname,
      orgName,
      phone,
      email,
      userStatus,
      imgUrl,
    })) {
      // An undefined field means "leave it alone", while null or an empty text is written and so
      // clears the value.
      if (value !== undefined) Object.assign(user, { [field]: value })
    }
    return null
  },
  createUserApi: ({ world, user, body }: Call<Partial<User>>) => {
    const { userName = '', password = '', roleKey = UserRole.OWNER, nickname, orgName, phone, email } = body
    // Empty contacts are skipped, or two users without a phone would clash. As equals covers
    // organization names, a user name that is already somebody's orgName is refused as well.
    if (
      world.users.some((one) => [userName, phone, email].some((account) => account && equals(one, account)))
    ) {
      throw new Refusal('账号已存在', 'This account exists already')
    }
    // managerId hangs the new account below the caller, which is what lets mayManage find it.
    // Nickname and organization name stand in for each other: with orgName "Solar" alone both
    // become "Solar", and with neither both become the user name.
    world.users.push(
      createUser({
        id: newId(world),
        userName,
        password,
        roleKey,
        nickname: nickname || orgName || userName,
        orgName: orgName || nickname || userName,
        phone: phone || null,
        email: email || null,
        managerId: user.id,
        parentOrganizationId: user.organizationId,
        parentOrganizationName: user.orgName,
        isNewcomer: true,
      }),
    )
    return null
  },
  // The tenant role has type 2 and the others type 3; another roleType gives an empty list.
  getRoleListApi: ({ lang, body }: Call<{ roleType: number }>) =>
    Object.keys(roleNames)
      .map((roleKey) => ({
        roleKey,
        roleName: roleName(roleKey, lang),
        roleType: roleKey === UserRole.TENANT ? 2 : 3,
      }))
      .filter(({ roleType }) => roleType === Number(body.roleType)),
  getAdminUserPageApi: (call: Call<Page>) => usersBelow(call, false),
  getOwnerUserPageApi: (call: Call<Page>) => usersBelow(call, true),

  modifyPasswordApi: ({ world, user, body }: Call<{ pwdNew: string; pwdOld: string }>) => {
    if (user.password !== body.pwdOld) throw new Refusal('原密码错误', 'The old password is wrong')
    world.users.find(({ id }) => id === user.id)!.password = body.pwdNew
    return null
  },
  '/sys/sysAuthUserModel/phoneBind': ({
    world,
    user,
    body,
  }: Call<{ phone: string; verificationCode: string }>) => {
    // Proving the code comes first, so the phone is stored only after proveCode has returned.
    proveCode(world, body.phone, body)
    user.phone = body.phone
    return null
  },
  bindEmailApi: ({ world, user, body }: Call<{ email: string; verificationCode: string }>) => {
    proveCode(world, body.email, body)
    user.email = body.email
    return null
  },
  bindThirdPartyApi: ({ user, body }: Call<{ loginWay: number; openid: string }>) => {
    // As in sign-in, whatever isn't WeChat counts as Apple.
    user[Number(body.loginWay) === LoginWay.LOGIN_WAY_WECHAT ? 'openId' : 'appleOpenId'] = body.openid
    return null
  },
  unbindThirdPartyApi: ({ user, body }: Call<{ loginWay: number }>) => {
    user[Number(body.loginWay) === LoginWay.LOGIN_WAY_WECHAT ? 'openId' : 'appleOpenId'] = null
    return null
  },
  logoffAccountApi: ({ world, user, token }: Call) => {
    // Needs an earlier call of checkVerificationCode, which leaves the word 'checked' under the
    // phone or email. A code that was merely sent isn't enough.
    const proved = [user.phone, user.email].some(
      (account) => account && world.codes.get(account) === 'checked',
    )
    if (!proved)
      throw new Refusal('请先验证身份', 'Please prove who you are first', ResponseCode.PERMISSION_DENIED)
    // indexOf compares objects, so user has to be the very one held in world.users. For a copy it
    // would give -1, and splice would then remove the last account.
    world.users.splice(world.users.indexOf(user), 1)
    world.tokens.delete(token)
    return null
  },

  findDistributorApi: ({ world, body }: Call<{ param: string }>) => {
    // The id in the answer is the organization's, not the user's; updateSuperiorApi expects the
    // same kind in pid.
    const found = world.users.find((one) => one.roleKey === UserRole.DISTRIBUTOR && equals(one, body.param))
    return found
      ? { id: found.organizationId, orgName: found.orgName, phone: found.phone, email: found.email }
      : null
  },
  updateSuperiorApi: ({ world, user, body }: Call<{ pid: string }>) => {
    // If no account has this organization, all three fields become null and the user leaves the
    // tree. A new managerId also changes who may manage the user and who first receives their work
    // orders.
    const superior = world.users.find(({ organizationId }) => organizationId === body.pid)
    user.parentOrganizationId = superior?.organizationId ?? null
    user.parentOrganizationName = superior?.orgName ?? null
    user.managerId = superior?.id ?? null
    return null
  },
  '/sys/sysAuthUserModel/getUserInfoByEqualKey': open(({ world, body }: Call<{ equalKey: string }>) => {
    const found = world.users.find((one) => equals(one, body.equalKey))
    return found ? { id: found.id, userName: found.userName, phone: found.phone, email: found.email } : null
  }),

  '/sys/sysAuthUserModel/queryGeneralSettingsInfo': ({ world, user, body }: Call<{ isReset?: string }>) => {
    const { coalSave, reduction, treePlanting } = defaultSettings
    const { settings } = user
    // The earnings of years aren't converted at once.
    if (settings.calculationCompleted === 0 && progressOf(world, 'currency', user.id, 5).state === 'done') {
      settings.calculationCompleted = 1
    }
    // A reset only shows the default factors in the answer. The stored ones stay until
    // saveGeneralSettingsApi writes them.
    return body.isReset === 'true' ? { ...settings, coalSave, reduction, treePlanting } : settings
  },
  saveGeneralSettingsApi: async (call: Call<GeneralSettings>) => {
    const { user, body } = call
    const { coalSave, reduction, treePlanting, newMonetaryUnit } = body
    const factors = { coalSave, reduction, treePlanting }
    for (const [field, value] of Object.entries(factors)) {
      if (value !== undefined) Object.assign(user.settings, { [field]: Number(value) })
    }
    if (newMonetaryUnit === undefined) return null
    // The flag is set by the first change and not taken back here, which makes that change final.
    if (user.settings.monetaryUnitUpdatedStatus) {
      throw new Refusal('货币单位只能修改一次', 'The currency can be changed only once')
    }
    // The label is awaited while the new values are being gathered, so the four fields change
    // together. The 0 is what the settings query waits on.
    Object.assign(user.settings, {
      newMonetaryUnit: String(newMonetaryUnit),
      newMonetaryUnitName: await labelOf(call as Call<never>, 'monetaryUnit', newMonetaryUnit),
      monetaryUnitUpdatedStatus: true,
      calculationCompleted: 0,
    })
    return null
  },

  '/sys/sysAuthUserModel/getPushButtonSign': ({ user }: Call) => user.pushOff,
  '/sys/sysAuthUserModel/pushButtonSwitchover': ({ user }: Call) => {
    // The request names no wanted state, so sending it twice restores the old one.
    user.pushOff = !user.pushOff
    return null
  },
}
