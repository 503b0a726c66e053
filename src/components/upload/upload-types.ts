import type { AttachmentType } from '@/core/enums'
import type { StoredFile } from '@/core/http/upload-file'
import type { MediaFile, MediaSource } from '@/phone'

/** Sent beside each file. */
interface UploadForm {
  /** Folder of the file in the storage. */
  path?: string
}

export interface UploadAnswer extends StoredFile {
  /** Where the file lies on the phone. */
  filePath?: string
}

export interface UploadEntry {
  /** Address of the picture, or of a stored video's cover. */
  url: string
  /** Per cent; 100 once the cloud has it. */
  progress: number
  error: boolean
  /** What was picked; of a stored video its address. */
  file?: MediaFile | string
  type?: AttachmentType
  size?: number
  response?: UploadAnswer
}

/** An answer, or a promise of it; `false` or a rejected promise refuses. */
type UploadHook = (index: number, entries: UploadEntry[]) => unknown

export interface UploadProps {
  header?: Record<string, unknown>
  formData?: UploadForm
  /** Field name of the file. */
  name?: string
  multiple?: boolean
  autoUpload?: boolean
  beforeUpload?: UploadHook
  beforeRemove?: UploadHook
  /** Tells several uploaders of a page apart: the last argument of their events. */
  index?: number | string
  /** The owner shows his question whether to remove the file … */
  isDeleteVisiable?: boolean
  /** … and sets this when the user has said yes. */
  confirmDeleteFlag?: boolean
  sourceType?: MediaSource[]
  /** File extensions. */
  limitType?: string[]
  sizeType?: string[]
  maxCount?: number
  disabled?: boolean
}

type About = [entries: UploadEntry[], index: number | string]

export interface UploadEvents {
  'on-list-change': About
  'on-oversize': [file: MediaFile, ...about: About]
  'on-exceed': [file: MediaFile, ...about: About]
  'on-choose-complete': About
  'on-choose-image-done': [files: MediaFile[]]
  'on-choose-fail': [error: unknown]
  'on-success': [answer: UploadAnswer, place: number, ...about: About]
  'on-error': [error: unknown, place: number, ...about: About]
  'on-progress': [progress: { progress: number; sent: number; total: number }, place: number, ...about: About]
  'on-change': [result: unknown, place: number, ...about: About]
  'on-uploaded': About
  'on-remove': [place: number, ...about: About]
  'update:isDeleteVisiable': [visible: boolean]
  'update:confirmDeleteFlag': [confirmed: boolean]
}
