import { ref } from 'vue'
import { PackageType } from '@/core/enums'
import { useHeadersStore } from '@/core/http/headers-store'
import { packageAddress } from '@/core/http/package-address'
import { t } from '@/core/locale/i18n'
import type { AppVersionRecord } from '@/core/records/app-version'
import { getAppPackageName } from '@/app/upgrade/install'
import { isCancelled, phone, type DownloadTask } from '@/phone'
import { showToast } from '@/runtime'

const MARKET = 'com.huawei.appmarket'

interface PackageOptions {
  leave: () => void
  onDownloading?: (active: boolean) => void
}

/** Brings a new version onto the phone: a package with its progress, a market page or a web page. */
export function usePackage(version: () => AppVersionRecord, { leave, onDownloading }: PackageOptions) {
  const percent = ref(0)
  const received = ref(0)
  const total = ref(0)
  const downloading = ref(false)
  let task: DownloadTask | undefined

  function setDownloading(active: boolean): void {
    downloading.value = active
    onDownloading?.(active)
  }

  async function download(): Promise<void> {
    const { url, packageType } = version()
    setDownloading(true)
    percent.value = 0
    try {
      task = phone.downloads.start(packageAddress(encodeURI(url)), {
        onProgress(done, all) {
          received.value = done
          total.value = all
          percent.value = all ? Math.floor((done / all) * 100) : 0
        },
      })
      const file = await task.done
      if (file.status !== 200) throw new Error(String(file.status))
      setDownloading(false)
      const installed = install(file.path, packageType)
      // The system's installer takes over from here.
      if (packageType === PackageType.FULL) leave()
      await installed
    } catch (error) {
      // The button comes back, so a forced update never ends in a page without a way on.
      setDownloading(false)
      if (!isCancelled(error)) showToast(t('solvane.app.common.layout.networkError'), { duration: 2000 })
    }
  }

  async function install(path: string, packageType: string): Promise<void> {
    try {
      await phone.updates.install(path, { force: true })
      if (packageType === PackageType.DIFFERENTIAL) phone.updates.restart()
    } catch (error) {
      showToast(error instanceof Error ? error.message : String(error), { duration: 2000 })
      if (packageType === PackageType.DIFFERENTIAL) setTimeout(leave, 2000)
    }
  }

  /** A package is downloaded here; anything else is in the hands of a market or a web page. */
  async function start(): Promise<void> {
    // A browser gets the new version with a reload.
    if (!phone.updates.available) return phone.updates.restart()
    const { url, packageType } = version()
    if (packageType === PackageType.DIFFERENTIAL || url.includes('.apk')) return download()
    const isHuawei = useHeadersStore().systemInfo.brand?.toLowerCase() === 'huawei'
    const openMarket = () => phone.apps.openInApp(MARKET, `market://details?id=${getAppPackageName()}`)
    const openAddress = () => phone.apps.openBrowser(url)
    try {
      // Some of these phones have no market: a forced update must not end there.
      await (isHuawei ? openMarket().catch(openAddress) : openAddress())
      leave()
    } catch {
      showToast(t('solvane.app.common.layout.networkError'))
    }
  }

  function stop(): void {
    task?.stop()
    setDownloading(false)
    leave()
  }

  return { percent, received, total, downloading, start, stop }
}
