import { onScopeDispose, ref, watch } from 'vue'
import { UpgradeStatus } from '@/core/enums'
import { pageEvents } from '@/core/events'
import { router } from '@/core/navigation/router'
import type { StoredPackage } from '@/features/device-kit/firmware/library'
import type { CurrentDevice } from '@/on-site/devices'
import { LinkCancelled } from '@/on-site/errors'
import { planUpgrade, resumeUpgrade, runUpgrade } from '@/on-site/firmware/upgrade-run'
import { noUpgrade, useWifiStore, type LocalUpgradeProgress } from '@/on-site/tables/wifi-store'

export interface UpgradedDevice extends CurrentDevice {
  /** "true" for a module from before modules could tell their devices. */
  needToUpdateFlag?: string
}

/** The upgrade of a device. What runs is kept in storage, for whoever comes back. */
export function useOnSiteUpgrade(device: UpgradedDevice) {
  const store = useWifiStore()
  const { sn } = device
  // Old modules share a number, and can't be asked how it went.
  const left = device.needToUpdateFlag ? undefined : store.pinaUpgradeResult[sn]
  const progress = ref<LocalUpgradeProgress>()
  const fileName = ref(left ? (store.pinaFirmwareInfos[sn]?.fileName ?? '') : '')
  const pageName = router.currentName()
  watch(
    progress,
    (now) => {
      if (now?.isUpgrading) store.pinaUpgradeResult[sn] = { ...now, upgradePageName: pageName }
    },
    { deep: true, flush: 'sync' },
  )

  const stop = new AbortController()
  onScopeDispose(() => stop.abort())

  async function follow(
    start: LocalUpgradeProgress,
    run: (tell: (news: Partial<LocalUpgradeProgress>) => void) => Promise<void>,
  ): Promise<void> {
    progress.value = start
    const own = progress.value
    const end = (news: Partial<LocalUpgradeProgress>) => {
      Object.assign(own, { isUpgrading: false, ...news })
      store.clearPinaUpgradeResult(sn)
      store.clearPinaFirmwareInfos(sn)
    }
    try {
      await run((news) => void Object.assign(own, news))
      end({ upgradeStatus: UpgradeStatus.SUCCESS, progress: 100 })
      // With its version a device may have changed its tables.
      pageEvents.emit('refresh-topo')
    } catch (error) {
      // The page has gone; the device goes on.
      if (error instanceof LinkCancelled) return
      end({ upgradeStatus: UpgradeStatus.FAIL, upgradeStatusText: (error as Error).message })
    }
  }

  /** Rejects before anything was sent when the device can't be upgraded now. */
  async function start(firmware: StoredPackage): Promise<void> {
    const job = await planUpgrade(device, firmware, stop.signal)
    fileName.value = firmware.fileName
    store.pinaFirmwareInfos[sn] = {
      productTypeCode: String(device.productTypeCode),
      productProtocol: device.productProtocol,
      fileName: firmware.fileName,
    }
    const begun = { ...noUpgrade(), isUpgrading: true, upgradeWiFiPn: job.moduleSn }
    void follow(begun, (tell) => runUpgrade(job, stop.signal, tell))
  }

  if (left) {
    const before = { ...left }
    void follow(before, (tell) => resumeUpgrade(sn, before, stop.signal, tell))
  }

  return { progress, fileName, wasLeft: Boolean(left), start }
}
