import type { AttachmentType } from '@/core/enums'
import { useUsersStore } from '@/core/session/users-store'
import { phone, type HttpTask } from '@/phone'
import { wireHeaders } from './client'
import { ResponseCode, type ApiEnvelope } from './envelope'
import { cloudHeaders, cloudUrl } from './http-client'

/** Where the current site takes files. */
export const uploadAddress = (): string => `${cloudUrl()}/manage/fileUpload/ossUpload`

export interface FileToStore {
  /** A path of `phone.files` or `phone.media`, or the file itself. */
  file: string | Blob
  /** Folder in the storage, with a slash at its end. */
  folder: string
  /**
   * Only for files that were named to be the only ones. Never the name of what was picked: the next "image.jpg" would take
   * the place of this one, whoever sends it.
   */
  name?: string
  /** Extension of a name that is made up; by default that of the path. */
  extension?: string
  url?: string
  /** Field name of the file. */
  field?: string
  headers?: Record<string, unknown>
  timeout?: number
  onProgress?: (sent: number, total: number) => void
}

/** What the cloud says of a stored file; `result` is its address. */
export interface StoredFile extends Partial<ApiEnvelope<string>> {
  type?: AttachmentType
  fileCover?: string
}

const delivered = new Set([200, 201, 204])

export const extensionOf = (name: string): string => (name.split('.').pop() ?? '').trim().toLowerCase()

/** Several files of one user can start in the same millisecond. */
function newName(extension: string): string {
  const random = String(Math.random()).slice(2, 10)
  return `${useUsersStore().userInformation.id ?? ''}-${Date.now()}${random}.${extension}`
}

/** Stores a file in the cloud. It goes past the HTTP client: its owner shows how far it is and what fails. */
export function uploadFile(given: FileToStore): { stored: Promise<StoredFile>; abort: HttpTask['abort'] } {
  const { file, folder, extension = typeof file === 'string' ? extensionOf(file) : '' } = given
  const task = phone.http.upload({
    url: given.url ?? uploadAddress(),
    name: given.field ?? 'file',
    file,
    headers: wireHeaders({ ...cloudHeaders(), ...given.headers }),
    fields: { path: folder, fileName: given.name || newName(extension) },
    timeout: given.timeout,
    onProgress: given.onProgress,
  })
  return { stored: readAnswer(task), abort: () => task.abort() }
}

async function readAnswer(task: HttpTask): Promise<StoredFile> {
  const { status, body } = await task.reply
  const answer: StoredFile = typeof body === 'object' && body ? body : {}
  // A refusal comes as a delivered answer, too.
  const isRefused = answer.code !== undefined && answer.code !== ResponseCode.SUCCESS
  if (!delivered.has(status) || isRefused) {
    throw Object.assign(new Error(`Upload answered ${status}.`), answer)
  }
  return answer
}

/** A form that takes files along. Like every upload it goes past the HTTP client: the caller tells what fails. */
export async function postWithFiles<T>(
  path: string,
  fields: Record<string, string>,
  { name, files }: { name: string; files: (string | Blob)[] },
  permissionCode: string,
): Promise<ApiEnvelope<T>> {
  const { body } = await phone.http.upload({
    url: cloudUrl() + path,
    headers: wireHeaders({ ...cloudHeaders(), permissionCode }),
    fields,
    name,
    file: files,
  }).reply
  return body as ApiEnvelope<T>
}
