/*
 * Sends fields and files as one form by `XMLHttpRequest` and resolves whatever the status. It runs
 * inside `task`, which supplies the signal and turns the plain errors from here into its own
 * `PhoneError`s.
 */
import { readJson, type HttpReply, type HttpUpload } from '../http'
import { readFile } from './file-store'

/** ms without a sign after which a line counts as dead. A large file may take its time. */
const SILENCE = 120_000

/** `fetch` tells no progress of what it sends. */
export async function upload(options: HttpUpload, signal: AbortSignal): Promise<HttpReply> {
  const { url, name, fields = {}, headers = {}, onProgress } = options
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  // Takes one file or a list; strings are paths in the file store.
  for (const file of [options.file].flat()) {
    const blob = typeof file === 'string' ? await readFile(file) : file
    const ownName = blob instanceof File ? blob.name : undefined
    form.append(name, blob, options.fileName ?? ownName ?? String(file).split('/').pop())
  }
  // Reading the files takes time, and a signal aborted meanwhile would no longer call the listener
  // added below.
  if (signal.aborted) throw new Error('aborted')

  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', url)
    for (const [header, value] of Object.entries(headers)) {
      // The browser adds the boundary that parts the fields.
      if (header.toLowerCase() !== 'content-type') request.setRequestHeader(header, value)
    }
    let watch: ReturnType<typeof setTimeout> | undefined
    const listen = () => {
      clearTimeout(watch)
      watch = setTimeout(() => request.abort(), SILENCE)
    }
    request.upload.onprogress = (event) => {
      listen()
      onProgress?.(event.loaded, event.total)
    }
    // Comes after success, error and abort alike, so no timer is left behind.
    request.onloadend = () => clearTimeout(watch)
    // Header lines are cut at the first colon and space, so later ones stay in the value.
    request.onload = () =>
      resolve({
        status: request.status,
        headers: Object.fromEntries(
          request
            .getAllResponseHeaders()
            .trim()
            .split('\r\n')
            .map((line) => line.split(/: (.*)/s).slice(0, 2)),
        ),
        body: readJson(request.responseText),
      })
    request.onerror = () => reject(new Error('unreachable'))
    request.onabort = () => reject(new Error('aborted'))
    signal.addEventListener('abort', () => request.abort())
    // Starts the clock before any progress, for a line that is dead from the outset.
    listen()
    request.send(form)
  })
}
