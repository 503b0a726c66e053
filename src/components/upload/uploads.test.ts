// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { AttachmentType } from '@/core/enums'
import { ResponseCode } from '@/core/http/envelope'
import { useUsersStore } from '@/core/session/users-store'
import { HttpFailure, phone, PhoneError, type HttpReply, type HttpUpload, type MediaFile } from '@/phone'
import { hideToast, toast } from '@/runtime/overlays'
import QxActionMenu from '../popup/QxActionMenu.vue'
import QxPlayVideo from '../video/QxPlayVideo.vue'
import AttachmentStrip from './AttachmentStrip.vue'
import QxUpload from './QxUpload.vue'
import QxUploadFile from './QxUploadFile.vue'
import UploadProgress from './UploadProgress.vue'
import type { UploadAnswer } from './upload-types'

// One store serves the whole file. Its token and user id come back in the upload request: as the
// headers token and userId, and as the 42 at the head of the stored file name.
setActivePinia(createPinia())
useUsersStore().$patch({ token: 'secret', userInformation: { id: 42 } })

const MIB = 1024 ** 2
/**
 * The path's picked/ is what the mocked upload strips to find the file's name in `cloud`, so both
 * must change together.
 */
const file = (name: string, size = 1000): MediaFile => ({
  path: `picked/${name}`,
  url: `blob:${name}`,
  name,
  size,
  type: '',
})
const stored = (address: string) => ({
  status: 200,
  headers: {},
  body: { code: ResponseCode.SUCCESS, result: address },
})

/** What the cloud does with each file; stored by default. */
let cloud: Record<string, () => Promise<HttpReply>>
let sent: HttpUpload[]

/**
 * Picking a video yields one file, picking pictures the whole list, so only the first argument
 * counts for videos. The spy for pictures is returned for checks on what it was asked.
 */
const picks = (...files: MediaFile[]) => {
  vi.spyOn(phone.media, 'pickVideo').mockResolvedValue(files[0]!)
  return vi.spyOn(phone.media, 'pickImages').mockResolvedValue(files)
}

beforeEach(() => {
  cloud = {}
  sent = []
  vi.spyOn(phone.http, 'upload').mockImplementation((upload) => {
    sent.push(upload)
    const name = String(upload.file).replace('picked/', '')
    // Racing against this promise lets abort end an upload whose answer never comes, with the same
    // kind of failure that a cancel has.
    let abort = () => {}
    const aborted = new Promise<never>((_, reject) => {
      abort = () => reject(new PhoneError('cancelled', HttpFailure.ABORT))
    })
    // Half is reported before any answer, so a hanging upload stands at 50 percent.
    upload.onProgress?.(1, 2)
    const answer = cloud[name]?.() ?? Promise.resolve(stored(`https://oss/${name}`))
    return { reply: Promise.race([answer, aborted]), abort }
  })
})

/** A page that keeps its list as the forms do. */
function attachments(props: object = {}) {
  // Stored files come back to the uploader only by the two handlers below, which answer its events
  // with a new list as prop; without them `addresses` would stay empty.
  const fileList: { fileUrl?: string; fileCover?: string; type?: AttachmentType }[] = []
  const uploader = mount(QxUploadFile, {
    props: {
      fileList,
      formData: { path: 'folder/' },
      'onOn-success': ({ result, fileCover, type }: UploadAnswer) =>
        void uploader.setProps({
          fileList: [...uploader.props('fileList')!, { fileUrl: result, fileCover, type }],
        }),
      'onOn-remove': (place: number) =>
        void uploader.setProps({
          fileList: uploader.props('fileList')!.filter((_, index) => index !== place),
        }),
      ...props,
    },
  })
  return {
    uploader,
    // Button 0 takes pictures, button 1 a video. The menu's choice is emitted by hand, and the
    // flush lets picking and those uploads that get an answer run to their end.
    async pick(button: number) {
      await uploader.findAll('.qx-upload-file__add')[button]!.trigger('click')
      uploader.findComponent(QxActionMenu).vm.$emit('change', { source: 'album' } as never, 0)
      await flushPromises()
    },
    addresses: () => uploader.props('fileList')!.map(({ fileUrl }) => fileUrl),
    failed: () => uploader.findAll('.upload-tile--failed'),
  }
}

// Of four files one is stored, two fail and stay as failed tiles, and d.gif does neither, as its
// type is refused before sending.
test('a failed file is shown, can be sent again, and takes no other with it', async () => {
  const { uploader, pick, addresses, failed } = attachments()
  const pickImages = picks(file('a.jpg'), file('b.PNG'), file('c.jpg'), file('d.gif'))
  cloud['b.PNG'] = () => Promise.resolve({ status: 500, headers: {}, body: 'busy' })
  // Delivered, and refused all the same.
  cloud['c.jpg'] = () => Promise.resolve({ status: 200, headers: {}, body: { code: ResponseCode.FAIL } })
  await pick(0)
  expect(pickImages).toHaveBeenLastCalledWith({ source: 'album', count: 5, compressed: false })
  expect(addresses()).toEqual(['https://oss/a.jpg'])
  expect(failed()).toHaveLength(2)
  expect(uploader.emitted('on-error')).toHaveLength(2)
  expect(sent[0]).toMatchObject({
    url: expect.stringMatching(/\/manage\/fileUpload\/ossUpload$/),
    name: 'file',
    headers: { token: 'secret', userId: '42' },
    fields: { path: 'folder/', fileName: expect.stringMatching(/^42-\d+\.jpg$/) },
  })

  // With its answer gone from `cloud`, b.PNG falls back to being stored; c.jpg keeps its refusal
  // and remains the one failed tile.
  delete cloud['b.PNG']
  await failed()[0]!.find('.upload-tile__retry').trigger('click')
  await flushPromises()
  expect(addresses()).toEqual(['https://oss/a.jpg', 'https://oss/b.PNG'])
  // A failed tile goes at once. The check below finds a single request to confirm, which belongs
  // to the stored file.
  await failed()[0]!.find('.upload-tile__remove').trigger('click')
  expect(failed()).toHaveLength(0)

  // Beside the failed ones, the owner's list decides what is removed.
  await uploader.findAll('.upload-tile__remove')[0]!.trigger('click')
  expect(uploader.emitted('update:isDeleteVisiable')).toEqual([[true]])
  await uploader.setProps({ confirmDeleteFlag: true })
  await flushPromises()
  expect(addresses()).toEqual(['https://oss/b.PNG'])
  expect(uploader.emitted('update:confirmDeleteFlag')).toEqual([[false]])
})

test('a stopped upload keeps what was picked', async () => {
  const { uploader, pick, addresses, failed } = attachments()
  picks(file('a.jpg'), file('b.jpg'))
  // a.jpg never gets an answer, so b.jpg waits behind it unsent when the cancel comes.
  cloud['a.jpg'] = () => new Promise(() => {})
  await pick(0)
  const progress = uploader.findComponent(UploadProgress)
  expect(progress.props('sending')).toEqual({ place: 0, last: 1, percent: 50 })
  progress.vm.$emit('cancel')
  await flushPromises()
  expect(failed()).toHaveLength(2)
  expect(progress.props('sending')).toBeUndefined()
  expect(uploader.emitted('on-error')).toBeUndefined()
  cloud = {}
  // One retry is enough for both: sending starts at the tapped place and goes on to the end of the
  // list.
  await failed()[0]!.find('.upload-tile__retry').trigger('click')
  await flushPromises()
  expect(addresses()).toEqual(['https://oss/a.jpg', 'https://oss/b.jpg'])
})

test.each([
  ['a cover of its own', () => Promise.resolve('cache/cover.jpg'), /cover\.jpg$/],
  ['the common cover', () => Promise.reject(new Error('no picture')), /video-cover-20240111-1400\.jpg$/],
])('a video gets %s', async (_, videoCover, cover) => {
  vi.spyOn(phone.media, 'videoCover').mockImplementation(videoCover)
  const { uploader, pick } = attachments()
  // Exactly 30 MiB is still taken; one byte more is refused in the table of the next test.
  picks(file('film.mp4', 30 * MIB))
  await pick(1)
  expect(uploader.props('fileList')).toEqual([
    { fileUrl: 'https://oss/film.mp4', fileCover: expect.stringMatching(cover), type: AttachmentType.VIDEO },
  ])
  // The cover must not take the video's place in the storage.
  expect(new Set(sent.map(({ fields }) => fields!.fileName)).size).toBe(sent.length)
})

// Columns are button, size, name, extra props and whether the file is sent. The limits include
// their own value: 5 MiB passes, 5 MiB and one byte does not.
test.each([
  [0, 5 * MIB, 'a.jpg', {}, true],
  [0, 5 * MIB + 1, 'a.jpg', {}, false],
  [0, 5 * MIB + 1, 'a.jpg', { isLimitPictureSize: false }, true],
  [1, 30 * MIB + 1, 'a.mp4', {}, false],
  [1, 10, 'a.mov', {}, false],
])('button %i with %i bytes of %s, %o: taken %s', async (button, size, name, props, taken) => {
  vi.spyOn(phone.media, 'videoCover').mockRejectedValue(new Error('none'))
  const { uploader, pick } = attachments(props)
  picks(file(name, size))
  // Toasts are shared by the tests of this file, so what earlier ones left must go before the
  // check for none.
  while (toast.value) hideToast()
  await pick(button)
  expect(sent.length > 0).toBe(taken)
  expect(toast.value === undefined).toBe(taken)
  // The .mov is small and refused for its type, which gives a toast but no oversize event.
  expect(uploader.emitted('on-oversize')?.length ?? 0).toBe(!taken && !name.endsWith('mov') ? 1 : 0)
})

test('the picture uploader shows what a plant has, and asks before it removes', async () => {
  const beforeRemove = vi.fn<() => boolean>(() => false)
  const uploader = mount(QxUpload, {
    props: { action: '/upload', fileList: [{ url: 'https://oss/plant.jpg' }], maxCount: 1, beforeRemove },
  })
  const tiles = () => uploader.findAll('.upload-tile')
  expect(tiles()).toHaveLength(1)
  expect(uploader.find('.qx-upload__add').exists()).toBe(false)
  await tiles()[0]!.find('.upload-tile__remove').trigger('click')
  await uploader.setProps({ confirmDeleteFlag: true })
  await flushPromises()
  expect(tiles()).toHaveLength(1)
  beforeRemove.mockReturnValue(true)
  // No handler here takes up the uploader's wish to lower the flag, and a flag that stays true is
  // no change to watch: it has to fall before it can rise.
  await uploader.setProps({ confirmDeleteFlag: false })
  await uploader.setProps({ confirmDeleteFlag: true })
  await flushPromises()
  expect(tiles()).toHaveLength(0)
  expect(uploader.find('.qx-upload__add').exists()).toBe(true)
  expect(sent).toHaveLength(0)
})

test('a tap shows the pictures alone, beginning with the one tapped, or plays the video', async () => {
  const preview = vi.spyOn(phone.media, 'preview').mockResolvedValue()
  const strip = mount(AttachmentStrip, {
    props: {
      files: [
        { fileUrl: 'a.jpg', type: AttachmentType.PICTURE },
        { fileUrl: 'b.mp4', fileCover: 'b.jpg', type: AttachmentType.VIDEO },
        { fileUrl: '', type: AttachmentType.PICTURE },
        // As some records spell it.
        { fileUrl: 'c.jpg', type: '0' as never },
      ],
    },
  })
  const tap = (place: number) => strip.findAll('.upload-tile__picture')[place]!.trigger('click')
  await tap(3)
  await tap(1)
  await tap(2)
  // The second argument is the place among the pictures: c.jpg is fourth in the strip but second
  // of the two shown, so 1. The tap on the video adds no preview.
  expect(preview.mock.calls).toEqual([[['a.jpg', 'c.jpg'], 1]])
  expect(strip.findComponent(QxPlayVideo).props()).toMatchObject({ visible: true, videoOssUrl: 'b.mp4' })
})
