import { pick } from 'es-toolkit'
import { ref } from 'vue'
import { getUserInfoApi } from '@/api/user'
import { isSuccess } from '@/core/http/envelope'
import type { UserInfoRecord } from '@/core/records/user'
import { newestOnly } from '@/core/requests/newest-only'
import { letClientTell } from '@/core/requests/who-tells'
import { isDemoMode } from '@/core/session/demo-site'
import { useUsersStore } from '@/core/session/users-store'

/** Mainland numbers only: others are too different in length to hide a fixed part. */
export const maskPhone = (phone: string): string => phone.replace(/^(\d{3})\d{4}(\d{4})$/, '$1****$2')

/** Names of up to three characters would have nothing left to hide. */
export const maskEmail = (email: string): string => email.replace(/^(..).*?(..@)/, '$1***$2')

/** The signed-in user's record; what is known stands until its successor comes. */
export function useUserDetails(code?: string) {
  const known = () => pick(useUsersStore().userInformation, ['userName', 'phone', 'email'])
  const userDetails = ref<Partial<UserInfoRecord>>(isDemoMode() ? {} : known())
  const read = newestOnly(getUserInfoApi)

  async function queryUserInfo(): Promise<void> {
    const { id = '' } = useUsersStore().userInformation
    const reply = await read({ id }, code).catch(letClientTell)
    if (isSuccess(reply)) userDetails.value = reply?.result ?? {}
  }
  return { userDetails, queryUserInfo }
}
