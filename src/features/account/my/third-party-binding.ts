/*
 * Links the account with a WeChat or Apple identity and unlinks it. `change` must come first: it
 * sets the provider that `bind` and `unbind` read, then starts `bind` at once where the record has
 * no identity, or opens the menu where it has one. After a success both reload the record, from
 * which the next `change` decides.
 */
import { ref, type Ref } from 'vue'
import { bindThirdPartyApi, unbindThirdPartyApi } from '@/api/user'
import { LoginWay, type ThirdPartyProvider } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { UserInfoRecord } from '@/core/records/user'
import { refusedOnDemoSite } from '@/core/requests/change'
import { useSubmit } from '@/core/requests/submit'
import { onceSender } from '@/core/requests/send-once'
import { ownRecord } from '../form-sender'
import { identify } from '../sign-in/third-party'

/**
 * `field` is where the provider's identity stands in the user's record. `operation` gets its
 * ending at the call, as in 'AccountWechatBinding'.
 */
const providers = {
  weixin: {
    loginWay: LoginWay.LOGIN_WAY_WECHAT,
    field: 'openId',
    operation: 'AccountWechat',
    name: 'wechatBinding',
  },
  apple: {
    loginWay: LoginWay.LOGIN_WAY_APPLE,
    field: 'appleOpenId',
    operation: 'AccountApple',
    name: 'appleBinding',
  },
} as const

/** Links the account to WeChat or Apple, so that the user can sign in with it, and takes the link off. */
export function useThirdPartyBinding(user: Ref<Partial<UserInfoRecord>>, reload: () => Promise<void>) {
  const provider = ref<ThirdPartyProvider>('weixin')
  /** How far the user has come with taking a link off. */
  const unbinding = ref<'menu' | 'question'>()
  const tell = useOutcomeToast()
  const text = (key: string) => t(`solvane.app.my.setup.${key}`)

  const send = onceSender()
  const { submit: bind } = useSubmit(async () => {
    const { field, operation, name } = providers[provider.value]
    const identity = await identify(provider.value)
    if (!identity) return
    const { loginWay, openid } = identity
    // The second function tells from the account's own record whether the link stands. It compares
    // the openid, because a field that is merely filled could hold another identity.
    const bound = await send(
      () => bindThirdPartyApi({ loginWay, openid }, `${operation}Binding`),
      () => ownRecord((own) => own[field] === openid),
    )
    if (!bound) return
    tell(text('bindSuccess'), undefined, text(name))
    await reload()
  })

  const { submit: unbind } = useSubmit(async () => {
    const { loginWay, field, operation, name } = providers[provider.value]
    const openid = user.value[field] ?? ''
    try {
      const unbound = await send(
        () => unbindThirdPartyApi({ loginWay, openid }, `${operation}Unbinding`),
        () => ownRecord((own) => !own[field]),
      )
      if (!unbound) return
      tell(text('unbindSuccess'), undefined, text(name))
      await reload()
    } finally {
      // Closes the menu or the question however the attempt ended, also after an error.
      unbinding.value = undefined
    }
  })

  function change(chosen: ThirdPartyProvider): void {
    if (refusedOnDemoSite()) return
    provider.value = chosen
    // Relies on the record being loaded, which is why the account page wraps this call in
    // `onceRead`.
    if (user.value[providers[chosen].field]) unbinding.value = 'menu'
    else void bind()
  }

  return { unbinding, change, unbind }
}
