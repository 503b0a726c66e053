import { onScopeDispose, ref, watch } from 'vue'
import { UpgradeStatus } from '@/core/enums'
import { pageEvents } from '@/core/events'
import { router } from '@/core/navigation/router'
import type { StoredPackage } from '@/features/devices/firmware/library'
import type { CurrentDevice } from '@/near-end/devices'
import { LinkCancelled } from '@/near-end/errors'
import { planUpgrade, resumeUpgrade, runUpgrade } from '@/near-end/firmware/upgrade-run'
import { useWifiStore, type LocalUpgradeProgress } from '@/near-end/tables/wifi-store'

export interface UpgradedDevice extends CurrentDevice {
  /** "true" for a module from before modules could tell their devices. */
  needToUpdateFlag?: string
}

/**
 * The upgrade of the device that a page was opened for, or without one of the device whose upgrade was left alone. What
 * runs is kept in storage, for whoever comes back.
 */
export function useSiteUpgrade(given: UpgradedDevice) {
  const store = useWifiStore()
  const left = store.pinaFirmwareInfos
  const isLeftHere = store.pinaUpgradeResult.isUpgrading && (!given.sn || given.sn === left.sn)
  const device: UpgradedDevice = isLeftHere
    ? { productProtocol: '', ...left, sn: left.sn, productTypeCode: left.productTypeCode }
    : given

  /** Of this device: another one's may be in storage. */
  const progress = ref<LocalUpgradeProgress>()
  const fileName = ref(isLeftHere ? left.fileName : '')
  const pageName = router.currentName()
  watch(
    progress,
    (now) => {
      if (now?.isUpgrading) store.pinaUpgradeResult = { ...now, upgradePageName: pageName }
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
      store.clearPinaUpgradeResult()
      store.clearPinaFirmwareInfos()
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
    store.clearPinaUpgradeResult()
    store.pinaFirmwareInfos = {
      ...device,
      productTypeCode: String(device.productTypeCode),
      fileName: firmware.fileName,
    }
    const begun = { ...store.pinaUpgradeResult, isUpgrading: true, upgradeWiFiPn: job.moduleSn }
    void follow(begun, (tell) => runUpgrade(job, stop.signal, tell))
  }

  if (isLeftHere) {
    const before = { ...store.pinaUpgradeResult }
    void follow(before, (tell) => resumeUpgrade(device.sn, before, stop.signal, tell))
  }

  return { device, progress, fileName, wasLeft: isLeftHere, start }
}
