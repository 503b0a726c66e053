import { ref } from 'vue'
import { defineStore } from 'pinia'
import { queryGeneralSettingsInfoApi } from '@/api/user'
import type { GeneralSettings } from '@/core/records/user'
import { resultOr } from '@/core/requests/reading'
import { thisUser } from '@/core/session/users-store'

export const useMyStore = defineStore('my', () => {
  const appGeneralSetting = ref<GeneralSettings>({})
  const showAppUpdatePage = ref(false)

  /** The user's settings or, with `isReset`, the defaults that a form can start again from. Nothing once he has signed out. */
  async function getAppGeneralSetting(isReset = false): Promise<GeneralSettings | undefined> {
    const isSameUser = thisUser()
    const settings = resultOr(await queryGeneralSettingsInfoApi({ isReset }), {})
    if (!isSameUser()) return undefined
    if (!isReset) appGeneralSetting.value = settings
    return settings
  }

  return {
    appGeneralSetting,
    /** An update found at start may be offered. */
    showAppUpdatePage,
    getAppGeneralSetting,
    updateShowAppUpdatePage: (show: boolean) => void (showAppUpdatePage.value = show),
  }
})
