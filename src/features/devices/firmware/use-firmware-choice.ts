/*
 * Keeps what is ticked in a firmware list and fetches it onto the phone. The ids already held
 * decide which items are open, the ticks pick among those, and the batch is derived from the
 * picked ones, so a package drops out by itself once `look` has read the ids again. `look` runs
 * when the page shows and is handed to the download as its callback. While a download runs, ticks
 * stand still and going back has to pass `beforeBack`.
 */
import { sumBy, uniqBy } from 'es-toolkit'
import { computed, ref, shallowRef } from 'vue'
import { recordLogApi } from '@/api/settings'
import { usePage } from '@/core/navigation/page'
import type { FirmwareGroupTab, FirmwarePackage, FirmwareSeriesRecord } from '@/core/records/firmware'
import { letClientTell } from '@/core/requests/who-tells'
import { onBackPress, onShow } from '@/runtime'
import { readDownloadedFirmwareIds } from '@/features/device-kit/firmware/library'
import { keepModels } from './models'
import { useDownloads } from '@/features/device-kit/firmware/use-downloads'

export const noSeries: FirmwareSeriesRecord = {
  productTypeCode: '',
  productName: '',
  productIconUrl: '',
  subProductTypeCode: [],
}

/** Something to tick: a package, or a device model with several. */
export interface FirmwareItem {
  id: number | string
  packages: readonly FirmwarePackage[]
}

/** What of a list is ticked, and its way onto the phone. `typeGroup` is that of the tab, where there are several. */
export function useFirmwareChoice(
  series: FirmwareSeriesRecord,
  items: () => readonly FirmwareItem[],
  typeGroup: () => FirmwareGroupTab['typeGroup'] | undefined = () => undefined,
) {
  const page = usePage()
  const downloads = useDownloads()
  const held = shallowRef<ReadonlySet<string>>(new Set())
  const look = async () => {
    // When the reading fails, the ids known before stay, so held packages don't turn up as
    // missing.
    held.value = await readDownloadedFirmwareIds().catch(() => held.value)
  }
  // The page above may have fetched some.
  onShow(() => void look())

  const ticked = ref(new Set<string>())
  // Ids can be numbers or text while the held ones are text, hence `String` on every comparison.
  const missingOf = ({ packages }: FirmwareItem) => packages.filter(({ id }) => !held.value.has(String(id)))
  const open = computed(() => items().filter((item) => missingOf(item).length))
  const chosen = computed(() => open.value.filter(({ id }) => ticked.value.has(String(id))))
  // Two ticked models can share a package; by its id it is fetched once and counted once in
  // `chosenSize`.
  const batch = computed(() => uniqBy(chosen.value.flatMap(missingOf), ({ id }) => String(id)))

  const tickAll = (on: boolean) => (ticked.value = new Set(on ? open.value.map(({ id }) => String(id)) : []))
  function tick({ id }: FirmwareItem): void {
    if (downloads.running.value) return
    // `delete` answers whether the id was there, so one line turns the tick over.
    if (!ticked.value.delete(String(id))) ticked.value.add(String(id))
  }

  async function download(packages: readonly FirmwarePackage[] = batch.value): Promise<void> {
    if (!packages.length) return
    recordLogApi('FirmwareManagement')
    // Not awaited: the packages are fetched even when keeping the models fails.
    void keepModels(series.productTypeCode, series.subProductTypeCode, typeGroup()).catch(letClientTell)
    const failed = await downloads.start(packages, look)
    if (failed) tickAll(false)
  }

  const leaving = ref(false)
  function beforeBack(): boolean {
    leaving.value = downloads.running.value
    return !leaving.value
  }
  // Only a back press from outside the app is held up, and only during a download; `leave` stops
  // that first.
  onBackPress(({ from }) => from !== 'app' && !beforeBack())
  function leave(): void {
    leaving.value = false
    downloads.stop()
    void page.back()
  }

  return {
    ...downloads,
    held,
    missingOf,
    // During a download an item keeps its tick although its last package has just arrived.
    isTicked: (item: FirmwareItem) =>
      ticked.value.has(String(item.id)) && (downloads.running.value || missingOf(item).length > 0),
    tick,
    tickAll,
    chosen,
    chosenPackages: batch,
    chosenSize: computed(() => sumBy(batch.value, ({ fileBytes }) => Number(fileBytes) || 0)),
    /** How many of the packages that can still be fetched are ticked. */
    ticks: computed(() =>
      !chosen.value.length ? 'none' : chosen.value.length < open.value.length ? 'some' : 'all',
    ),
    canTick: computed(() => open.value.length > 0),
    download,
    leaving,
    beforeBack,
    leave,
  }
}
export type FirmwareChoice = ReturnType<typeof useFirmwareChoice>
