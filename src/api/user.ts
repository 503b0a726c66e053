import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { DistributorMatch } from '@/core/records/plant'
import type { GeneralSettings, NewUser, UserChange, UserInfoRecord, UserMatch } from '@/core/records/user'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const getUserInfoApi = endpoint<{ id: string | number }, UserInfoRecord>(
  '/sys/sysAuthUserModel/getUserInfo',
  {
    demo: async (body, moment) => (await import('@/demo/account')).getUserInfo(body, moment),
  },
)
/** By user name, phone number or e-mail address; null when nobody matches. */
export const getUserInfoByEqualKeyApi = endpoint<{ equalKey: string }, UserMatch | null>(
  '/sys/sysAuthUserModel/getUserInfoByEqualKey',
)
/** Callers name the operation: a change of the own name, of the avatar or of another user. */
export const updateUserInfoApi = endpoint<UserChange, unknown>('/sys/sysAuthUserModel/updateUserInfo')
export const createUserApi = endpoint<NewUser, unknown>('/sys/sysAuthUserModel/createUser', { once: true })
export const getRoleListApi = endpoint<
  { tenantId: string; roleType: number | string; pageFlag: false },
  { roleKey: string; roleName: string; roleType: number }[]
>('/sys/sysAuthRoleModel/getRoleList')

/** `userId` is the user, `id` his record among the administrators. */
export const getAdminUserPageApi = endpoint<
  { pageNo: number; pageSize: number; name: string },
  PagedResult<UserMatch & { userId: string; imgUrl: string | null }>
>('/sys/sysAuthUserModel/getAdminUserPage')
export const getOwnerUserPageApi = endpoint<
  { pageNo: number; pageSize: number; userName: string },
  PagedResult<UserMatch & { imgUrl: string | null }>
>('/sys/sysAuthUserModel/getOwnerUserPage')

export const modifyPasswordApi = endpoint<
  { userId: string | number; pwdNew: string; pwdOld: string },
  unknown
>('/sys/sysAuthUserModel/modifyPassword', { once: true })
export const phoneBindApi = endpoint<
  { userId: string | number; verificationCode: string; phone: string },
  unknown
>('/sys/sysAuthUserModel/phoneBind', { code: 'AccountModifyPhone', once: true })
export const bindEmailApi = endpoint<
  { userId: string | number; verificationCode: string; email: string },
  unknown
>('/sys/sysAuthUserModel/emailBind', { once: true })

interface ThirdParty {
  loginWay: number
  openid: string
}
export const bindThirdPartyApi = endpoint<ThirdParty, unknown>('/sys/sysAuthUserModel/bindThirdParty', {
  once: true,
})
export const unbindThirdPartyApi = endpoint<ThirdParty, unknown>('/sys/sysAuthUserModel/unbindThirdParty', {
  once: true,
})

export const findDistributorApi = endpoint<{ param: string }, DistributorMatch | null>(
  '/sys/sysOrganizationModel/findDistributor',
)
export const updateSuperiorApi = endpoint<{ pid: string }, unknown>(
  '/sys/sysOrganizationModel/updateSuperior',
  { once: true },
)

/** Only after the account's phone number or e-mail address was verified. */
export const logoffAccountApi = reshapedEndpoint<void, unknown>(
  '/sys/sysAuthUserModel/logoffAccount',
  emptyBody,
  { once: true },
)

/** With `isReset` the defaults that a form can start again from. The demo account has none. */
export const queryGeneralSettingsInfoApi = reshapedEndpoint<{ isReset: boolean }, GeneralSettings | null>(
  '/sys/sysAuthUserModel/queryGeneralSettingsInfo',
  (query) => ({ query }),
  { code: 'GetGeneralSettingsInfo', demo: () => ({}) },
)
/** The currency changes once: sent again, it would be refused. */
export const saveGeneralSettingsApi = endpoint<GeneralSettings, unknown>(
  '/sys/sysAuthUserModel/saveGeneralSettings',
  { once: true },
)
