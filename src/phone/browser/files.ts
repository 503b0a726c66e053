/*
 * Offers the file store as the `Files` capability. The store is imported when a method first needs
 * it, so asking for `available` loads nothing.
 */
import type { Files } from '../files'
import { handOver } from './dom'

const store = () => import('./file-store')

export const files: Files = {
  get available() {
    return typeof indexedDB !== 'undefined'
  },
  write: async (path, data) => (await store()).writeFile(path, data),
  read: async (path) => new Uint8Array(await (await (await store()).readFile(path)).arrayBuffer()),
  exists: async (path) => Boolean(await (await store()).findFile(path)),
  list: async (start) => (await store()).listFiles(start),
  remove: async (path) => (await store()).removeFile(path),
  save: async (path) => (await store()).saveFile(path),
  // The name defaults to the last part of the path: `cache/7/a.pdf` is handed over as `a.pdf`.
  async open(path, name = path.split('/').pop() ?? '') {
    handOver(await (await store()).readFile(path), name)
  },
  async cacheSize() {
    const cached = await (await store()).listFiles('cache/')
    return cached.reduce((sum, file) => sum + file.size, 0)
  },
  clearCache: async () => (await store()).clearCache(),
}
