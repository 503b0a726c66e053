import { saveGeneralSettingsApi } from '@/api/user'
import { useMyStore } from '@/app/settings/my-store'
import type { GeneralSettings } from '@/core/records/user'
import { onceSender } from '@/core/requests/send-once'

/** Saves some of the account's general settings. True when the cloud has them, also after a lost answer. */
export function settingsSender() {
  const send = onceSender()
  return async (change: GeneralSettings, operation: string): Promise<boolean> => {
    const names = Object.keys(change) as (keyof GeneralSettings)[]
    const sent = await send(
      () => saveGeneralSettingsApi(change, operation),
      async () => {
        const saved = await useMyStore().getAppGeneralSetting()
        // Numbers come as text, too.
        return saved && names.every((name) => Number(saved[name]) === Number(change[name]))
      },
    )
    return Boolean(sent)
  }
}
