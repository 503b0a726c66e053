/*
 * Builds the callable requests for signing in, registering, codes, captcha, signing out and the
 * menus and buttons of a user. `endpoint` turns a path and options into a function that takes the
 * first type parameter and answers with the second; `reshapedEndpoint` first passes the argument
 * through a function such as `emptyBody`. The demo handlers import their module only when they
 * run, so loading these requests does not load the demo account.
 */
import { endpoint } from '@/core/http/endpoint'
import { setDemoMode } from '@/core/session/demo-site'
import type { MenuRecord } from '@/core/session/users-store'
import type {
  CaptchaPicture,
  CaptchaProof,
  CodeCheck,
  CodeRequest,
  SignInReply,
  SignInRequest,
} from '@/core/records/user'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

export const loginApi = endpoint<SignInRequest, SignInReply>('/auth/sysAuth/login', { code: 'Login' })
/**
 * The reply can be null here, unlike that of `loginApi`, so check it before reading a session from
 * it. The request is typed `object`, which means that the compiler does not notice a missing or
 * misspelt field.
 */
export const registerApi = endpoint<object, SignInReply | null>('/auth/sysAuth/register', {
  code: 'Register',
  once: true,
})
export const sendVerificationCodeApi = endpoint<CodeRequest, unknown>('/auth/sysAuth/sendVerificationCode', {
  once: true,
})
export const checkVerificationCodeApi = endpoint<CodeCheck, unknown>('/auth/sysAuth/checkVerificationCode')
export const forgetPwdApi = endpoint<object, unknown>('/auth/sysAuth/forgetPwd', {
  code: 'SetNewPassword',
  once: true,
})

export const slipGetApi = reshapedEndpoint<void, CaptchaPicture>('/auth/captcha/slip/get', emptyBody)
/**
 * `pointJson` is a string: the caller turns the point into text before the call.
 */
export const slipCheckApi = endpoint<{ verifyToken: string; pointJson: string }, unknown>(
  '/auth/captcha/slip/check',
)

/** Ends the demo site, too. */
export const logoutApi = reshapedEndpoint<void, null>('/auth/sysAuth/logout', emptyBody, {
  code: 'Logout',
  // Demo mode goes off before the first `await`, so it is already off while the account module
  // loads, and it stays off if that import fails.
  demo: async () => {
    setDemoMode(false)
    return (await import('@/demo/account')).logout()
  },
})
export const loginSubAccountApi = endpoint<{ userId: string | number }, SignInReply>(
  '/auth/sysAuth/loginSubAccount',
  { as: 'form', code: '' },
)

interface PermissionQuery {
  userId: string | number
  clientType: number
}
/**
 * The answer is a list with a `clientType` on each entry, so pick the menus by that field and not
 * by position.
 */
interface MenuAnswer {
  clientType: number
  menuList: MenuRecord[]
}
/**
 * The demo function gets no query, so neither `userId` nor `clientType` can change its menus. The
 * cast hides differences between the demo records and `MenuAnswer`: compare them by hand when
 * either changes.
 */
export const getMenuByUserIdApi = endpoint<PermissionQuery, MenuAnswer[]>(
  '/sys/sysAuthUserModel/getMenuByUserId',
  { as: 'form', demo: async () => (await import('@/demo/account')).getMenuByUserId() as MenuAnswer[] },
)
export const getButtonByUserIdApi = endpoint<PermissionQuery, string[]>(
  '/sys/sysAuthUserModel/getButtonByUserId',
  { as: 'form', demo: async () => (await import('@/demo/account')).getButtonByUserId() },
)

/**
 * `openid` can come from `getWeChatOpenidApi`, which has to be asked first. The captcha, code,
 * email and phone are optional to the compiler, so the caller must fill in those that its way of
 * signing in needs.
 */
interface ThirdPartySignIn {
  openid: string
  loginWay: number
  loginType: 'app'
  captchaBO?: CaptchaProof
  code?: string
  email?: string
  phone?: string
}
/** WeChat's code is good for one question. */
export const getWeChatOpenidApi = endpoint<{ code: string }, { openid: string }>(
  '/auth/sysAuth/getWeChatOpenid',
  { once: true },
)
export const thirdPartyLoginApi = endpoint<ThirdPartySignIn, SignInReply>('/auth/sysAuth/thirdPartyLogin')
export const fastRegisterLoginApi = endpoint<object, SignInReply>('/auth/sysAuth/fastRegisterLogin', {
  code: 'QuickRegisterAndLogin',
  once: true,
})
export const fastRegisterLoginIosApi = endpoint<object, SignInReply>('/auth/sysAuth/fastRegisterLoginIos', {
  once: true,
})
export const weChatLoginGetCodeApi = endpoint<{ loginWay: number; phone?: string; email?: string }, unknown>(
  '/auth/sysAuth/weChatLoginGetCode',
  { once: true },
)
export const weChatLoginCheckCodeApi = endpoint<object, SignInReply>('/auth/sysAuth/weChatLoginCheckCode', {
  once: true,
})
