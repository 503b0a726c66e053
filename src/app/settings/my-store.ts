import { ref } from 'vue'
import { defineStore } from 'pinia'
import { queryGeneralSettingsInfoApi } from '@/api/user'
import type { GeneralSettings } from '@/core/records/user'
import { resultOr } from '@/core/requests/reading'
import { thisUser } from '@/core/session/users-store'

export const useMyStore = defineStore('my', () => {
  const appAttributeInfo = ref<Record<string, unknown>>({})
  const appVersion = ref('')
  const appGeneralSetting = ref<GeneralSettings>({})
  const showAppUpdatePage = ref(false)
  const appUpdatePageStatus = ref(false)

  /** The user's settings or, with `isReset`, the defaults that a form can start again from. Nothing once he has signed out. */
  async function getAppGeneralSetting(isReset = false): Promise<GeneralSettings | undefined> {
    const isSameUser = thisUser()
    const settings = resultOr(await queryGeneralSettingsInfoApi({ isReset }), {})
    if (!isSameUser()) return undefined
    if (!isReset) appGeneralSetting.value = settings
    return settings
  }

  return {
    appAttributeInfo,
    appVersion,
    appGeneralSetting,
    /** An update found at start may be offered. */
    showAppUpdatePage,
    /** The update page is open: a second offer replaces it. */
    appUpdatePageStatus,
    getAppGeneralSetting,
    setAppVersion: (version: string) => void (appVersion.value = version),
    setAppAttributeInfo: (info: Record<string, unknown>) => void (appAttributeInfo.value = info),
    updateShowAppUpdatePage: (show: boolean) => void (showAppUpdatePage.value = show),
    updateAppUpdatePageStatus: (open: boolean) => void (appUpdatePageStatus.value = open),
  }
})
