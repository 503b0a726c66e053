import type { Capability } from './capability'

export type MediaSource = 'album' | 'camera'

export interface MediaFile {
  /** The path that `phone.files`, `phone.http.upload` and `phone.media` take. */
  path: string
  /** The address that <img> and <video> take. */
  url: string
  name: string
  size: number
  type: string
  /** Seconds, of a video. */
  duration?: number
}

/** What pickers answer when the user has not let the app at the album, the camera or the microphone. */
export const MediaRefusal = {
  ALBUM: 'album-denied',
  CAMERA_FOR_IMAGE: 'pickImages:fail camera denied',
  CAMERA_FOR_VIDEO: 'pickVideo:fail camera denied',
  MICROPHONE_FOR_VIDEO: 'pickVideo:fail microphone denied',
  ANDROID_IMAGE: 'pickImages:fail no permission',
} as const

export interface Media extends Capability {
  /** Rejects as cancelled, or as denied with a `MediaRefusal` as its message or, for the album, its code. */
  pickImages(options: { source: MediaSource; count: number; compressed?: boolean }): Promise<MediaFile[]>
  pickVideo(options: { source: MediaSource; maxDuration?: number; compressed?: boolean }): Promise<MediaFile>
  /** A still picture out of a video, as the path of a picture file. */
  videoCover(path: string): Promise<string>
  /** Pictures over the whole screen, beginning with one of them. */
  preview(urls: string[], current?: number): Promise<void>
  /** A path, a data address or a web address; in a browser the user gets it as a download. */
  saveToAlbum(file: string, name?: string): Promise<void>
}
