import { sumBy } from 'es-toolkit'
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { packageAddress } from '@/core/http/package-address'
import type { FirmwarePackage } from '@/core/records/firmware'
import { phone, type DownloadTask, type Phone } from '@/phone'
import { partsOf, saveFirmwareRecord, type SavedFile } from './library'

const sizeOf = ({ fileBytes }: FirmwarePackage): number => Number(fileBytes) || 0
const HTTP_OK = 200

/** Blanks and the like in addresses become what a server takes. */
const encoded = (address: string): string => {
  try {
    return new URL(address).href
  } catch {
    return encodeURI(address)
  }
}

/**
 * Brings packages into the phone's library, one file after another. A package that fails stays out, and the next one has
 * its turn. All ends with the page.
 */
export function useDownloads({ downloads, files }: Pick<Phone, 'downloads' | 'files'> = phone) {
  const batch = shallowRef<readonly FirmwarePackage[]>([])
  const failed = shallowRef<readonly FirmwarePackage[]>([])
  const running = ref(false)
  /** Bytes by package. */
  const received = reactive(new Map<string, number>())
  let task: DownloadTask | undefined
  let run = 0

  const total = computed(() => sumBy([...batch.value], sizeOf))
  const written = computed(() =>
    Math.min(
      total.value,
      sumBy([...batch.value], ({ id }) => received.get(String(id)) ?? 0),
    ),
  )
  const percentOf = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

  async function fetchPart(firmware: FirmwarePackage, url: string, before: number): Promise<SavedFile> {
    const note = (bytes: number) => received.set(String(firmware.id), before + bytes)
    task = downloads.start(packageAddress(encoded(url)), { onProgress: note })
    const { status, path, size } = await task.done
    if (status !== HTTP_OK) {
      await files.remove(path)
      throw new Error(`${url} answered ${status}`)
    }
    note(size)
    return { path: await files.save(path), size }
  }

  async function fetchPackage(firmware: FirmwarePackage, isCurrent: () => boolean): Promise<void> {
    const saved: SavedFile[] = []
    try {
      for (const url of partsOf(firmware)) {
        saved.push(
          await fetchPart(
            firmware,
            url,
            sumBy(saved, ({ size }) => size),
          ),
        )
        if (!isCurrent()) throw new Error('Stopped')
      }
      // A log-in page of a hotel's WiFi comes with success, too.
      const whole = saved.length > 0 && sumBy(saved, ({ size }) => size) === sizeOf(firmware)
      if (!whole || !(await saveFirmwareRecord(firmware, saved, files))) throw new Error('Not kept')
    } catch (error) {
      await Promise.all(saved.map(({ path }) => files.remove(path).catch(() => undefined)))
      throw error
    }
  }

  /** Gives what failed; nothing when it was stopped. */
  async function start(
    packages: readonly FirmwarePackage[],
    onKept?: (firmware: FirmwarePackage) => unknown,
  ): Promise<readonly FirmwarePackage[] | undefined> {
    if (running.value) return undefined
    const own = ++run
    batch.value = packages
    failed.value = []
    received.clear()
    running.value = true
    const lost: FirmwarePackage[] = []
    for (const firmware of packages) {
      try {
        await fetchPackage(firmware, () => own === run)
        await onKept?.(firmware)
      } catch {
        received.delete(String(firmware.id))
        lost.push(firmware)
      }
      if (own !== run) return undefined
    }
    running.value = false
    failed.value = lost
    return lost
  }

  function stop(): void {
    run++
    running.value = false
    task?.stop()
  }
  onScopeDispose(stop)

  return {
    running,
    batch,
    failed,
    total,
    written,
    percent: computed(() => percentOf(written.value, total.value)),
    finished: computed(
      () => batch.value.filter((one) => (received.get(String(one.id)) ?? 0) >= sizeOf(one)).length,
    ),
    progressOf: (firmware: FirmwarePackage) =>
      percentOf(received.get(String(firmware.id)) ?? 0, sizeOf(firmware)),
    start,
    stop,
  }
}
