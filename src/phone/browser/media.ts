/*
 * Lets the user pick images and videos, shrinks photos on request, draws covers for videos and
 * hands files over for saving. A picked file passes through `pick`, perhaps `compress`, and
 * `keep`, which gives it a path for the file store and an object URL for display.
 */
import { PhoneError } from '../capability'
import type { Media, MediaFile, MediaSource } from '../media'
import { phonePages } from '../own-pages'
import { handOver, pickFiles } from './dom'

const store = () => import('./file-store')

async function pick(accept: string, source: MediaSource, count = 1): Promise<File[]> {
  const chosen = await pickFiles({ accept, camera: source === 'camera', multiple: count > 1 })
  // The picker is told one or many, not how many, so the count is enforced here: of five files
  // chosen for a count of 3, the first three stay.
  return chosen.slice(0, count)
}

async function keep(file: File): Promise<MediaFile> {
  return { ...(await store()).keepPicked(file), url: URL.createObjectURL(file) }
}

const LARGE_FILE = 500_000
const LONG_SIDE = 2048

/** A photo as phones take it is larger than the cloud accepts, or of a kind that others can't see, such as HEIC. */
async function compress(file: File): Promise<File> {
  const isCommon = /^image\/(jpeg|png)$/.test(file.type)
  // A JPEG or PNG of up to 500,000 bytes goes unchanged; other kinds are redrawn whatever their
  // size.
  if (isCommon && file.size <= LARGE_FILE) return file
  // Formats that the browser can't draw go as they are.
  const image = await createImageBitmap(file).catch(() => undefined)
  if (!image) return file
  // Never enlarges: 4032 × 3024 gives about 0.508 and so 2048 × 1536, while 1000 × 800 keeps scale
  // 1.
  const scale = Math.min(1, LONG_SIDE / Math.max(image.width, image.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(image.width * scale)
  canvas.height = Math.round(image.height * scale)
  const context = canvas.getContext('2d')!
  // What lets light through would turn black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  // Frees the decoded pixels now instead of leaving them to garbage collection.
  image.close()
  const small = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.85))
  // Redrawing can make a well-packed JPEG larger, and then the original is better. Other kinds are
  // replaced even by a larger JPEG, since their format is the problem.
  if (!small || (isCommon && small.size >= file.size)) return file
  // Replaces the ending or adds one: `a.heic` and `a` both become `a.jpg`.
  return new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: small.type })
}

/** ms. An iPhone that saves power loads no video by itself, and says nothing. */
const VIDEO_LIMIT = 5000

/**
 * Resolves once the first frame can be drawn, and rejects on a load error or after `VIDEO_LIMIT`.
 * The timer also fires after a success, but a settled promise ignores it.
 */
async function openVideo(url: string): Promise<HTMLVideoElement> {
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  video.preload = 'auto'
  await new Promise((resolve, reject) => {
    const fail = () => reject(new PhoneError('failed', 'This browser cannot play the video.'))
    setTimeout(fail, VIDEO_LIMIT)
    video.onloadeddata = resolve
    video.onerror = fail
    video.src = url
  })
  return video
}

export const media: Media = {
  available: true,
  async pickImages({ source, count, compressed }) {
    const chosen = await pick('image/*', source, count)
    return Promise.all(chosen.map(async (file) => keep(compressed ? await compress(file) : file)))
  },
  async pickVideo({ source }) {
    const [chosen] = await pick('video/*', source)
    if (!chosen) throw new PhoneError('cancelled', 'Nothing was picked.')
    const file = await keep(chosen)
    // A video that won't load here is still a valid pick; it just has no duration.
    const video = await openVideo(file.url).catch(() => undefined)
    return { ...file, duration: video?.duration }
  },
  // Draws the loaded frame at the video's own size. The cover lies under `cache/`, so it goes with
  // the next clearing unless it is saved.
  async videoCover(path) {
    const { readFile, writeFile } = await store()
    const url = URL.createObjectURL(await readFile(path))
    try {
      const video = await openVideo(url)
      const canvas = document.createElement('canvas')
      canvas.width = video.videoWidth
      canvas.height = video.videoHeight
      canvas.getContext('2d')?.drawImage(video, 0, 0)
      const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.8))
      if (!picture) throw new PhoneError('failed', 'The video shows no picture.')
      const cover = `cache/cover-${Date.now()}.jpg`
      await writeFile(cover, picture)
      return cover
    } finally {
      // Needed after failures too, or the browser would hold on to the video for as long as the
      // page lives.
      URL.revokeObjectURL(url)
    }
  },
  preview: (urls, current = 0) => phonePages.previewImages(urls, current),
  async saveToAlbum(
    file,
    name = file.startsWith('data:') ? 'picture.png' : file.split(/[?#]/)[0]?.split('/').pop(),
  ) {
    const blob = /^(data|blob|https?):/.test(file)
      ? await fetch(file).then((reply) => {
          if (reply.ok) return reply.blob()
          throw new PhoneError('failed', `The file's server answered ${reply.status}.`)
        })
      : await (await store()).readFile(file)
    // `||` also catches the empty name of an address that ends in a slash.
    handOver(blob, name || 'picture')
  },
}
