import { shallowRef } from 'vue'
import { getWeChatOpenidApi, thirdPartyLoginApi } from '@/api/auth'
import { LoginWay } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isCancelled, phone } from '@/phone'
import { showToast } from '@/runtime'
import { signedIn } from './session'

export type Provider = 'weixin' | 'apple'

interface Identity {
  openid: string
  loginWay: LoginWay
  code?: string
  email?: string
}

/** Who signed in elsewhere and has no account here yet. */
export const newcomer = shallowRef<Identity>()

async function identify(provider: Provider): Promise<Identity | undefined> {
  if (provider === 'apple') {
    const { openId, authorizationCode, email } = await phone.signIn.apple()
    return { openid: openId, loginWay: LoginWay.LOGIN_WAY_APPLE, code: authorizationCode, email }
  }
  const reply = await getWeChatOpenidApi(await phone.signIn.weixin())
  if (!isSuccess(reply)) return undefined
  return { openid: reply.result.openid, loginWay: LoginWay.LOGIN_WAY_WECHAT }
}

const operations = { weixin: 'LoginWechatLogin', apple: 'LoginAppleIdLogin' }
const missing = { weixin: 'solvane.app.login.wechatUnsupported', apple: 'solvane.app.login.appleUnsupported' }

/** Without a result the identity has no account here yet. */
export function loginAs(identity: Identity, operation?: string) {
  const apple = identity.loginWay === LoginWay.LOGIN_WAY_APPLE ? { email: '', phone: '', code: '' } : {}
  return thirdPartyLoginApi({ ...apple, ...identity, loginType: 'app', captchaBO: {} }, operation)
}

/** "new" when the identity belongs to no account yet: `newcomer` holds it then. */
export async function signInWith(provider: Provider): Promise<'done' | 'new' | 'refused'> {
  if (!phone.signIn.has(provider)) {
    showToast(t(missing[provider]))
    return 'refused'
  }
  let identity: Identity | undefined
  try {
    identity = await identify(provider)
  } catch (error) {
    if (!isCancelled(error)) showToast(t('solvane.app.my.setup.authorizationFailed'))
  }
  if (!identity) return 'refused'
  const reply = await loginAs(identity, operations[provider])
  if (!isSuccess(reply)) return 'refused'
  if (reply.result?.token)
    return (await signedIn(reply.result, { checkedPrivacy: true })) ? 'done' : 'refused'
  newcomer.value = identity
  return 'new'
}
