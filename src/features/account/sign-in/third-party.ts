import { shallowRef } from 'vue'
import { getWeChatOpenidApi, thirdPartyLoginApi } from '@/api/auth'
import { LoginWay, type ThirdPartyProvider } from '@/core/enums'
import { accepted } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { isCancelled, phone } from '@/phone'
import { showToast } from '@/runtime'
import type { useSignedIn } from './session'

interface Identity {
  openid: string
  loginWay: LoginWay
  code?: string
  email?: string
}

/** A user who signed in elsewhere and has no account here yet. */
export const newcomer = shallowRef<Identity>()

/** What WeChat or Apple says of the user. Without it he has declined, or is told why. */
async function authorised<T>(ask: () => Promise<T>): Promise<T | undefined> {
  try {
    return await ask()
  } catch (error) {
    if (!isCancelled(error)) showToast(t('solvane.app.my.setup.authorizationFailed'))
    return undefined
  }
}

/** Nothing when the user declines, or when it can't be found out. */
export async function identify(provider: ThirdPartyProvider): Promise<Identity | undefined> {
  if (provider === 'apple') {
    const user = await authorised(() => phone.signIn.apple())
    if (!user) return undefined
    // Apple gives them at the first time only, and the cloud wants both all the same.
    const { openId, authorizationCode: code = '', email = '' } = user
    return { openid: openId, loginWay: LoginWay.LOGIN_WAY_APPLE, code, email }
  }
  const proof = await authorised(() => phone.signIn.weixin())
  if (!proof) return undefined
  const { openid } = accepted(await getWeChatOpenidApi(proof))
  return { openid, loginWay: LoginWay.LOGIN_WAY_WECHAT }
}

const operations = { weixin: 'LoginWechatLogin', apple: 'LoginAppleIdLogin' }
const missing = { weixin: 'solvane.app.login.wechatUnsupported', apple: 'solvane.app.login.appleUnsupported' }

/** Without a result the identity has no account here yet. */
export function loginAs(identity: Identity, operation?: string) {
  const apple = identity.loginWay === LoginWay.LOGIN_WAY_APPLE ? { phone: '' } : {}
  return thirdPartyLoginApi({ ...apple, ...identity, loginType: 'app', captchaBO: {} }, operation)
}

/** "new" when the identity belongs to no account yet: `newcomer` holds it then. */
export async function signInWith(
  provider: ThirdPartyProvider,
  signedIn: ReturnType<typeof useSignedIn>,
): Promise<'done' | 'new' | 'refused'> {
  if (!phone.signIn.has(provider)) {
    showToast(t(missing[provider]))
    return 'refused'
  }
  const identity = await identify(provider)
  if (!identity) return 'refused'
  const entry = accepted(await loginAs(identity, operations[provider]))
  if (entry?.token) return (await signedIn(entry, { checkedPrivacy: true })) ? 'done' : 'refused'
  newcomer.value = identity
  return 'new'
}
