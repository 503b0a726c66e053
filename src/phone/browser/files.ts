import type { Files } from '../files'
import { handOver, pickFiles } from './dom'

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
  async address(path) {
    const url = URL.createObjectURL(await (await store()).readFile(path))
    return { url, free: () => URL.revokeObjectURL(url) }
  },
  async pick({ extensions = [], count = 1 } = {}) {
    const chosen = await pickFiles({
      accept: extensions.map((extension) => `.${extension}`).join(),
      multiple: count > 1,
    })
    const { keepPicked } = await store()
    return chosen.slice(0, count).map(keepPicked)
  },
  async open(path, name = path.split('/').pop() ?? '') {
    handOver(await (await store()).readFile(path), name)
  },
  async cacheSize() {
    const cached = await (await store()).listFiles('cache/')
    return cached.reduce((sum, file) => sum + file.size, 0)
  },
  clearCache: async () => (await store()).clearCache(),
}
