import { onBackPress, onLoad, onUnload } from '@/runtime'
import { PackageType, YesNoFlag } from '@/core/enums'
import { usePage } from '@/core/navigation/page'
import type { AppVersionRecord } from '@/core/records/app-version'
import { useMyStore } from '@/app/settings/my-store'
import { useOverviewStore } from '@/app/messages/overview-store'
import { readRecord } from '@/core/navigation/read-record'
import { usePackage } from './use-package'

export const noVersion = {
  versionName: '',
  updateDescription: '',
  url: '',
  forceFlag: YesNoFlag.NO,
  packageType: PackageType.FULL,
} as unknown as AppVersionRecord

/** An offered app update, of either site. Only its own buttons leave the page. */
export function useUpdatePage() {
  const page = usePage<'AppUpdate'>()
  const my = useMyStore()
  const version = readRecord(page.params.updateObj, noVersion)
  const download = usePackage(() => version, { leave: close })

  onLoad(() => my.updateAppUpdatePageStatus(true))
  onUnload(() => my.updateAppUpdatePageStatus(false))
  onBackPress(({ from }) => from !== 'app')

  function close(): void {
    my.updateAppUpdatePageStatus(false)
    if (page.params.fromMessageStack === 'true') void useOverviewStore().closeAppMessage('update')
    else void page.back()
  }

  /** An update that is put off is offered again at the next launch. */
  function dismiss(): void {
    my.updateShowAppUpdatePage(false)
    close()
  }

  return { ...download, version, dismiss, closeable: version.forceFlag === YesNoFlag.NO }
}
