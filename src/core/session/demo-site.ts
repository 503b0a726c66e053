import { ref } from 'vue'
import { phone } from '@/phone'
import { useUsersStore } from './users-store'

const key = 'isDemoSite'
const on = ref<boolean>()

/** True while the demo site answers instead of the cloud. */
export const isDemoMode = (): boolean => (on.value ??= Boolean(phone.storage.get(key)))

export function setDemoMode(active: boolean): void {
  on.value = active
  phone.storage.set(key, active)
}

/** The demo site has no token, yet it is as good as a sign-in. */
export const isSignedIn = (): boolean => Boolean(useUsersStore().token) || isDemoMode()
