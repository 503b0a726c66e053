import type { Capability } from './capability'

export interface DownloadOptions {
  headers?: Record<string, string>
  /** ms without a single byte; 60000 by default. */
  timeout?: number
  /** `total` is 0 while the server does not say it. */
  onProgress?: (received: number, total: number) => void
}

export interface DownloadedFile {
  /** HTTP status; the file holds the body whatever it is, so test it. */
  status: number
  /** A temporary file of `phone.files`: `files.save` keeps it. */
  path: string
  size: number
}

export interface DownloadTask {
  readonly done: Promise<DownloadedFile>
  /** `done` rejects as cancelled, and nothing is left on the phone. */
  stop(): void
}

export interface Downloads extends Capability {
  start(url: string, options?: DownloadOptions): DownloadTask
}
