/*
 * Holds the unread count, a notice flag and the message categories, which one request fills
 * together and `clear` empties together. The count is kept as a number, and the capped form is
 * computed from it: 99 stays 99, 100 reads '99+'.
 */
import { computed, ref } from 'vue'
import { defineStore } from 'pinia'
import { getInteriorParentApi } from '@/api/message'
import { isSuccess } from '@/core/http/envelope'
import type { MessageCategory } from '@/core/records/message'
import { letClientTell } from '@/core/requests/who-tells'
import { thisUser } from '@/core/session/users-store'

export const useNewsStore = defineStore('news', () => {
  const unread = ref(0)
  const noticeStatus = ref(false)
  const noticeList = ref<MessageCategory[]>([])

  /** A failure leaves the store as it was, and answers false. */
  async function getInteriorParent(): Promise<boolean> {
    // Must be taken before the request, to tell afterwards whether the user has changed.
    const isSameUser = thisUser()
    const reply = await getInteriorParentApi({ receptionTerminal: 0 }).catch(letClientTell)
    if (!isSuccess(reply)) return false
    // The request itself went well, hence true, but a former user's news is not written.
    if (!isSameUser()) return true
    // Nobody has written to a new user.
    const { totalityInform, informFlag, parentDetailList } = reply?.result ?? {}
    // A total that is null, missing or not a number counts as 0.
    unread.value = Number(totalityInform) || 0
    noticeStatus.value = Boolean(informFlag)
    noticeList.value = parentDetailList ?? []
    return true
  }

  function clear(): void {
    unread.value = 0
    noticeStatus.value = false
    noticeList.value = []
  }

  return {
    unread,
    noticeTotal: computed(() => (unread.value > 99 ? '99+' : unread.value)),
    noticeStatus,
    noticeList,
    getInteriorParent,
    clear,
  }
})
