/*
 * Asks the cloud for the published version and compares its code with the installed one. `check`
 * only fills `latest`, while `update` asks again and then reports that the app is up to date,
 * opens the update page or installs silently.
 */
import { computed, ref } from 'vue'
import { getAppVersionApi } from '@/api/start-up'
import { getAppPackageName, installUpdateSilently } from '@/app/upgrade/install'
import { PackageType, YesNoFlag } from '@/core/enums'
import { useHeadersStore } from '@/core/http/headers-store'
import { accepted } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { AppVersionRecord } from '@/core/records/app-version'
import { useSubmit } from '@/core/requests/submit'
import { showToast } from '@/runtime'

interface Answers {
  /** Shows the update page, with the record as it takes it. */
  open: (updateObj: string) => unknown
  upToDate: () => unknown
}

/** The installed version and the one that is published. */
export function useAppUpdate({ open, upToDate }: Answers) {
  const { systemInfo } = useHeadersStore()
  const latest = ref<AppVersionRecord | null>()
  // Codes may be text, and as text '99' would be greater than '101'. Without a record the left
  // side is NaN, which is greater than nothing, so the result is false.
  const isNewer = computed(() => Number(latest.value?.versionCode) > Number(systemInfo.appVersionCode ?? 0))

  /** Without an answer what is shown stays. */
  async function query(operation?: string): Promise<void> {
    const currentAppVersion = systemInfo.appVersionCode ?? 0
    const packageName = getAppPackageName()
    latest.value = accepted(await getAppVersionApi({ currentAppVersion, packageName }, operation))
  }

  const { submit: check } = useSubmit(() => query('MyAboutApp'))
  const { submit: update } = useSubmit(async () => {
    await query()
    const record = latest.value
    if (!record || !isNewer.value || record.status !== YesNoFlag.YES) {
      // Makes `isNewer` false as well, so an offer from an earlier `check` goes away.
      latest.value = null
      return upToDate()
    }
    // Silent needs both: a differential package and the flag.
    if (record.packageType !== PackageType.DIFFERENTIAL || record.silenceFlag !== YesNoFlag.YES) {
      return open(encodeURIComponent(JSON.stringify(record)))
    }
    return installUpdateSilently(record.url).catch(() =>
      showToast(t('solvane.app.common.layout.networkError')),
    )
  })

  return { installed: computed(() => systemInfo.appVersion), latest, isNewer, check, update }
}
