import { computed, ref } from 'vue'
import { useNewsStore } from '@/app/news-store'
import { useMyStore } from '@/app/settings/my-store'
import { httpClient } from '@/core/http/http-client'
import { isInternationalSite } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import { refusedOnDemoSite } from '@/core/requests/change'
import { useSubmit } from '@/core/requests/submit'
import { letClientTell } from '@/core/requests/who-tells'
import { signOut } from '../sign-in/session'
import { useCache } from './cache'
import { useMyMenu, type MenuEntry } from './menu'
import { maskEmail, maskPhone, useUserDetails } from './user-details'

/** All that the My tabs of both sites show and do. `refresh` belongs to each show of the tab. */
export function useMyTab() {
  const page = usePage<'My'>()
  const news = useNewsStore()
  const { userDetails, queryUserInfo } = useUserDetails('MyPage')
  const { cacheSize, measure, clear } = useCache()
  const menu = useMyMenu(() => cacheSize.value)
  /** The question that stands open. */
  const asking = ref<'cache' | 'signOut'>()

  /** Phone number or e-mail address by which the site knows the user, with its middle hidden. */
  const contact = computed(() => {
    const { phone, email } = userDetails.value
    return isInternationalSite() ? maskEmail(email ?? '') : maskPhone(phone ?? '')
  })
  const unread = computed(() => (news.noticeStatus && news.noticeTotal ? news.noticeTotal : undefined))

  function refresh(): void {
    void queryUserInfo()
    if (menu.hasNews.value) void news.getInteriorParent()
    void useMyStore().getAppGeneralSetting().catch(letClientTell)
    void measure()
  }

  function openEntry({ opens, params, notOnDemoSite }: MenuEntry): void {
    if (notOnDemoSite && refusedOnDemoSite()) return
    if (opens === 'Cache') asking.value = 'cache'
    else if (opens) void page.push(opens, params)
  }

  const { submit: confirmSignOut } = useSubmit(
    async () => {
      if (await signOut(page.visible)) asking.value = undefined
    },
    // Here no way back ends the wait for a cloud that can't be reached.
    { stop: httpClient.cancel },
  )
  const { submit: clearCache } = useSubmit(clear)
  function confirm(): void {
    if (asking.value === 'signOut') return void confirmSignOut()
    asking.value = undefined
    void clearCache()
  }

  return { ...menu, userDetails, contact, unread, asking, refresh, openEntry, confirm }
}
