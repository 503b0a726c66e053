import { onBackPress, onHide } from '@/runtime'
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
  const version = readRecord(page.params.updateObj, noVersion)
  const isForced = version.forceFlag === YesNoFlag.YES
  const isFromQueue = page.params.fromMessageStack === 'true'
  const messages = useOverviewStore()

  onBackPress(({ from }) => from !== 'app')

  // A notification that leads elsewhere is no way round a forced update.
  onHide(() => {
    if (isForced && isFromQueue) void messages.checkAppMessage()
  })

  const close = () => void (isFromQueue ? messages.closeAppMessage('update', page.close) : page.close())
  const download = usePackage(() => version, { leave: close })

  /** An update that is put off is offered again at the next launch. */
  function dismiss(): void {
    useMyStore().updateShowAppUpdatePage(false)
    close()
  }

  return { ...download, version, dismiss, closeable: !isForced }
}
