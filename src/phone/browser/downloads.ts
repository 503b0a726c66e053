/*
 * Starts a download as a task that can be stopped, importing the code for it on demand.
 */
import type { Downloads } from '../downloads'
import { task } from './http'

export const downloads: Downloads = {
  available: true,
  start(url, options) {
    const { reply, abort } = task(async (signal) =>
      (await import('./download')).download(url, signal, options),
    )
    return { done: reply, stop: abort }
  },
}
