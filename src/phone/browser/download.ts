/*
 * Downloads an address into the app's file store, telling the progress on the way. The request
 * hangs on an inner abort controller, which fires when the caller stops or when nothing has been
 * heard for too long. The whole body is held in memory before it is written.
 */
import { PhoneError } from '../capability'
import type { DownloadedFile, DownloadOptions } from '../downloads'
import { HttpFailure } from '../http'
import { removeFile, writeFile } from './file-store'

let count = 0

export async function download(
  url: string,
  signal: AbortSignal,
  { headers, timeout = 60_000, onProgress }: DownloadOptions = {},
): Promise<DownloadedFile> {
  const silence = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const heard = () => {
    // The limit is for silence, not for the whole download: each part that arrives starts the time
    // anew.
    clearTimeout(timer)
    timer = setTimeout(() => silence.abort(), timeout)
  }
  const stop = () => silence.abort()
  signal.addEventListener('abort', stop)
  heard()
  // A signal that was aborted earlier sends no event any more.
  if (signal.aborted) stop()
  try {
    const reply = await fetch(url, { headers, signal: silence.signal })
    // 0 tells `onProgress` that the size is unknown.
    const total = Number(reply.headers.get('content-length')) || 0
    const chunks: BlobPart[] = []
    let received = 0
    const reader = reply.body?.getReader()
    for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
      heard()
      chunks.push(part.value)
      received += part.value.length
      onProgress?.(received, total)
    }
    const type = reply.headers.get('content-type') ?? ''
    const name = new URL(url, location.href).pathname.split('/').pop() || 'file'
    const path = `cache/download-${Date.now()}-${++count}/${decodeName(name)}`
    clearTimeout(timer)
    await writeFile(path, new Blob(chunks, { type }))
    // Stopping can't interrupt the write, so the finished file is removed again.
    if (signal.aborted) {
      await removeFile(path)
      throw new Error('stopped')
    }
    // An error status such as 404 doesn't reject: its body is saved too, and the caller must look
    // at `status`.
    return { status: reply.status, path, size: received }
  } catch (error) {
    if (silence.signal.aborted && !signal.aborted) throw new PhoneError('failed', HttpFailure.TIMEOUT)
    throw error
  } finally {
    clearTimeout(timer)
    signal.removeEventListener('abort', stop)
  }
}

function decodeName(name: string): string {
  try {
    // "a%2Fb.txt" becomes "a_b.txt", so a decoded slash makes no further folder. A name with a
    // broken escape, such as "50%.txt", stays as it is.
    return decodeURIComponent(name).replaceAll('/', '_')
  } catch {
    return name
  }
}
