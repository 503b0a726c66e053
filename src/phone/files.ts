import type { Capability } from './capability'

export interface StoredFile {
  path: string
  size: number
  /** Epoch ms. */
  savedAt: number
}

/**
 * The app's own files. A path is "<folder>/<name>": "documents/" holds what the app writes, "saved/" what it
 * downloaded and keeps, "cache/" what may go at any time.
 */
export interface Files extends Capability {
  write(path: string, data: Uint8Array | Blob | string): Promise<void>
  /** Rejects when there is no such file. */
  read(path: string): Promise<Uint8Array>
  exists(path: string): Promise<boolean>
  /** Files whose path starts so; all without it. */
  list(start?: string): Promise<StoredFile[]>
  /** A missing file is no failure. */
  remove(path: string): Promise<void>
  /** Moves a temporary file into "saved/" under a new unique name with its extension; gives the new path. */
  save(path: string): Promise<string>
  /** Hands the file to the phone's application for its type; in a browser the user gets it as a download. */
  open(path: string, name?: string): Promise<void>
  /** Bytes that "cache/" and the runtime's own cache take. */
  cacheSize(): Promise<number>
  clearCache(): Promise<void>
}
