/*
 * Picks pictures or a video through the phone, checks them and sends them to the cloud one after
 * the other, telling the owner by events. `pick` adds what passes the checks to `entries` and,
 * with autoUpload, starts `upload` at the first new place. `sending` is both the progress on show
 * and the lock against a second run; `stopped` and `task` let `cancel` end it. An entry's progress
 * of 100 means stored, anything less still to send. Removal takes two steps, with the owner's
 * confirmDeleteFlag between them.
 */
import { computed, onBeforeUnmount, ref, watch, type Ref } from 'vue'
import { AttachmentType, PermissionType } from '@/core/enums'
import { extensionOf, uploadFile } from '@/core/http/upload-file'
import { t } from '@/core/locale/i18n'
import { MediaPermissionError } from '@/core/phone-bridge/permission-dialogs'
import { objectStorage } from '@/core/settings/object-storage'
import { isAndroid, isHarmonyOS, isIOS } from '@/core/validate/platform'
import { isCancelled, phone, type MediaFile, type MediaSource } from '@/phone'
import { showToast } from '@/runtime'
import type NoUploadPermission from '../permission/NoUploadPermission.vue'
import type { UploadAnswer, UploadEntry, UploadEvents, UploadProps } from './upload-types'

const DEFAULT_COVER = '/web/icon/video-cover-20240111-1400.jpg'
const DIALOG_DELAY = 2000

const say = (key: string) => showToast(t(`solvane.app.component.${key}`))

type Emit = <K extends keyof UploadEvents>(event: K, ...args: UploadEvents[K]) => void
type Permission = InstanceType<typeof NoUploadPermission>

interface Uploader {
  props: Readonly<UploadProps>
  emit: Emit
  permission: Ref<Permission | null | undefined>
  address: () => string
  /** How many files may still come. */
  room: () => number
  /** Why a file can't be taken, as a translation key below `component`. */
  tooLarge: (file: MediaFile, type: AttachmentType, total: number) => string | undefined
  maxDuration?: () => number
  /** Place of a file in the uploader's own list, where the user sees the owner's. */
  placeOf?: (shown: number) => number
}

/** The files of an uploader: picked, sent one after the other, removed. */
export function useUploads(uploader: Uploader) {
  const { props, emit, permission, address, room, tooLarge, maxDuration } = uploader
  const { placeOf = (shown: number) => shown } = uploader
  const entries = ref<UploadEntry[]>([])
  // Closes the arguments of the events that concern the list: the live entries, not a copy, and
  // the owner's index.
  const about = (): [UploadEntry[], number | string] => [entries.value, props.index ?? '']
  watch(entries, () => emit('on-list-change', ...about()), { deep: true })

  /** What is on its way; nothing while all rests. */
  const sending = ref<{ place: number; last: number; percent: number }>()
  let task: ReturnType<typeof uploadFile> | undefined
  let dialogTimer: ReturnType<typeof setTimeout> | undefined
  let stopped = false

  // Only on Android can the answer here stop the pick; without a permission component it goes
  // ahead. On HarmonyOS the dialog is awaited and the pick follows.
  async function mayPick(source: MediaSource): Promise<boolean> {
    const type = source === 'camera' ? PermissionType.CAMERA : PermissionType.ALBUM
    if (isAndroid()) return (await permission.value?.openAndroidPermissionSettingDialog(type)) ?? true
    if (isHarmonyOS()) await permission.value?.openHarmonyOsPermissionSetting(type)
    return true
  }

  function explain(error: unknown): void {
    if (isCancelled(error)) return
    const failure = error as { message?: string; code?: string | number }
    if (isIOS()) {
      void permission.value?.openIosPermissionSetting(failure)
    } else if (isAndroid() && failure.message === MediaPermissionError.ANDROID_CHOOSE_IMAGE_NO_PERMISSION) {
      dialogTimer = setTimeout(() => {
        if (permission.value) permission.value.permissionDialogVisible = true
      }, DIALOG_DELAY)
    } else {
      say('qxUpload.uploadFailed')
    }
  }

  // One reason is told per refused file, in this order: type, size, count. Without limitType any
  // type passes.
  function add(file: MediaFile, type: AttachmentType, total: number): void {
    const extensions = props.limitType?.map((extension) => extension.toLowerCase())
    const refusal = tooLarge(file, type, total)
    if (extensions && !extensions.includes(extensionOf(file.name || file.path))) {
      say('qxUpload.imageFormatIsNotSupport')
    } else if (refusal) {
      emit('on-oversize', file, ...about())
      say(refusal)
    } else if (room() <= 0) {
      emit('on-exceed', file, ...about())
      say('qxUpload.overCountLimit')
    } else {
      const url = type === AttachmentType.VIDEO ? '' : file.url
      entries.value.push({ url, progress: 0, error: false, file, type, size: file.size })
    }
  }

  async function pick(source: MediaSource, type: AttachmentType = AttachmentType.PICTURE): Promise<void> {
    if (!(await mayPick(source))) return
    // At most 9 in one pick: room for 12 asks for 9, room for 4 asks for 4, and an uploader that
    // is not multiple asks for 1 at most.
    const count = props.multiple ? Math.min(9, room()) : Math.min(1, room())
    if (count <= 0) return
    const isVideo = type === AttachmentType.VIDEO
    let files: MediaFile[]
    try {
      files = isVideo
        ? [await phone.media.pickVideo({ source, maxDuration: maxDuration?.(), compressed: true })]
        : await phone.media.pickImages({ source, count, compressed: !props.sizeType?.includes('original') })
    } catch (error) {
      if (!isVideo) emit('on-choose-fail', error)
      return explain(error)
    }
    // Taken before the new files are added: with two entries held it is 2, so the automatic upload
    // leaves earlier failed ones alone.
    const first = entries.value.length
    const total = entries.value.reduce((sum, entry) => sum + (entry.size ?? 0), 0)
    for (const file of props.multiple ? files : files.slice(0, 1)) add(file, type, total)
    if (!isVideo) emit('on-choose-complete', ...about())
    if (props.autoUpload) void upload(first)
    if (!isVideo) emit('on-choose-image-done', files)
  }

  // Files and covers both go through here, which leaves the latest of them in `task` for `cancel`
  // to abort.
  function send(file: string, onProgress?: (sent: number, total: number) => void): Promise<UploadAnswer> {
    task = uploadFile({
      file,
      folder: props.formData?.path ?? '',
      url: address(),
      field: props.name,
      headers: props.header,
      onProgress,
    })
    return task.stored
  }

  /** The cover of a stored video; the common one where the phone makes none. */
  async function sendCover(path: string): Promise<string> {
    const common = objectStorage(DEFAULT_COVER)
    if (isHarmonyOS()) return common
    // A failed cover, even one cut off by `cancel`, must not spoil a video that is already stored.
    try {
      return (await send(await phone.media.videoCover(path))).result || common
    } catch {
      return common
    }
  }

  async function sendEntry(entry: UploadEntry, place: number): Promise<UploadAnswer> {
    // Still the picked file here: a stored video has an address in its place, but `upload` skips
    // what is at 100.
    const file = entry.file as MediaFile
    const answer = await send(file.path, (sent, total) => {
      // 100 is kept for what the cloud has confirmed: 1000 of 1000 bytes gives 99. A total of 0
      // gives 0 and no event.
      const progress = total ? Math.min(99, Math.round((sent / total) * 100)) : 0
      if (!progress) return
      entry.progress = progress
      if (sending.value) sending.value.percent = progress
      emit('on-progress', { progress, sent, total }, place, ...about())
    })
    if (entry.type !== AttachmentType.VIDEO) {
      return { ...answer, type: AttachmentType.PICTURE, filePath: file.path }
    }
    const fileCover = await sendCover(file.path)
    return { ...answer, type: AttachmentType.VIDEO, fileCover, filePath: file.path }
  }

  // A hook refuses by returning false, by throwing or by a promise that rejects. What a promise
  // resolves to is not looked at.
  async function refusedBy(hook: UploadProps['beforeUpload'], place: number): Promise<boolean> {
    if (!hook) return false
    try {
      const answer = hook(place, entries.value)
      if (answer === false) return true
      await answer
      return false
    } catch {
      return true
    }
  }

  /** Sends what the cloud has not yet, beginning at one place. */
  async function upload(from = 0): Promise<void> {
    if (sending.value || props.disabled) return
    stopped = false
    const waiting = entries.value.filter(({ progress }, place) => progress < 100 && place >= from)
    // With nothing waiting this looks up undefined and gets -1, so the run ends at once as
    // uploaded, without taking the lock.
    const last = entries.value.indexOf(waiting[waiting.length - 1]!)
    if (last < 0) return emit('on-uploaded', ...about())
    // Set before the first await; later, a second call could slip in while beforeUpload is
    // pending.
    sending.value = { place: from, last, percent: 0 }
    // The length is read anew each turn, so files picked during a run, whose own `upload` returns
    // at the lock, are still reached.
    for (let place = from; place < entries.value.length && !stopped; place++) {
      const entry = entries.value[place]!
      if (entry.progress === 100 || (await refusedBy(props.beforeUpload, place))) continue
      if (!address()) {
        say('qxUpload.configureTheUploadAddress')
        break
      }
      Object.assign(entry, { error: false, progress: 0, response: undefined })
      sending.value = { place, last, percent: 0 }
      let result: unknown
      try {
        const response = await sendEntry(entry, place)
        result = response
        Object.assign(entry, { progress: 100, response })
        // For a video the cover's address becomes the url to show, and the stored address replaces
        // the picked file.
        if (response.fileCover) Object.assign(entry, { url: response.fileCover, file: response.result })
        emit('on-success', response, place, ...about())
      } catch (error) {
        result = error
        Object.assign(entry, { progress: 0, error: true })
        if (!isCancelled(error)) {
          say('qxUpload.uploadFailed')
          emit('on-error', error, place, ...about())
        }
      }
      emit('on-change', result, place, ...about())
    }
    sending.value = undefined
    // What waited behind a stopped one can be sent again, like the one itself.
    for (const entry of entries.value) if (entry.progress < 100) entry.error = true
    // Told even when some files failed, but not after a cancel.
    if (!stopped) emit('on-uploaded', ...about())
  }

  // Both are needed: the abort ends the file on its way, the flag keeps the loop from the next.
  function cancel(): void {
    stopped = true
    task?.abort()
  }

  // The check matters for -1, where splice would take the last entry.
  function remove(place: number): void {
    if (place >= 0 && place < entries.value.length) entries.value.splice(place, 1)
  }

  // Place as the user sees it, kept from the question to the confirmation; only `placeOf` turns it
  // into a place in `entries`.
  let toRemove = -1
  function askRemoval(shown: number): void {
    toRemove = shown
    emit('update:isDeleteVisiable', true)
  }
  async function removeConfirmed(): Promise<void> {
    if (await refusedBy(props.beforeRemove, toRemove)) {
      say('qxUpload.terminatedRemoval')
    } else {
      remove(placeOf(toRemove))
      emit('on-remove', toRemove, ...about())
      showToast(t('solvane.app.common.layout.removeSuccess'))
    }
    emit('update:isDeleteVisiable', false)
    // Lowered after a refusal too: the watcher below needs a change from false to true for the
    // next removal.
    emit('update:confirmDeleteFlag', false)
  }
  watch(
    () => props.confirmDeleteFlag,
    (confirmed) => confirmed && void removeConfirmed(),
  )

  onBeforeUnmount(() => {
    clearTimeout(dialogTimer)
    cancel()
  })

  const sources = computed(() =>
    (props.sourceType ?? []).map((source) => ({
      source,
      text: t(`solvane.app.common.layout.${source}`),
    })),
  )

  return {
    entries,
    sending,
    sources,
    pick,
    upload,
    cancel,
    remove,
    askRemoval,
  }
}
