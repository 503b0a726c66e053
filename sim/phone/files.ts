/*
 * Keeps files in a map from path to bytes and time of writing, gone with the object. Bytes are
 * copied on the way in and out, so callers cannot change a stored file through their arrays.
 */
import { PhoneError, type Files } from '@/phone'

/** Files in memory, for tests. */
export function memoryFiles(): Files {
  const stored = new Map<string, { data: Uint8Array; savedAt: number }>()
  let count = 0
  const read = (path: string) => {
    const file = stored.get(path)
    if (!file) throw new PhoneError('failed', `No such file: ${path}`)
    return file.data
  }
  const files: Files = {
    available: true,
    async write(path, data) {
      const bytes = new Uint8Array(await new Blob([data as BlobPart]).arrayBuffer())
      stored.set(path, { data: bytes, savedAt: Date.now() })
    },
    read: async (path) => read(path).slice(),
    exists: async (path) => stored.has(path),
    list: async (start = '') =>
      [...stored]
        .filter(([path]) => path.startsWith(start))
        .map(([path, { data, savedAt }]) => ({ path, size: data.length, savedAt })),
    remove: async (path) => void stored.delete(path),
    async save(path) {
      // The count keeps two saves in one millisecond apart, and the ending stays: "cache/a.pdf"
      // gives "saved/", time, count, ".pdf".
      const saved = `saved/${Date.now()}${++count}${/\.\w+$/.exec(path)?.[0] ?? ''}`
      // A missing file throws here, before anything is stored or deleted.
      await files.write(saved, read(path))
      stored.delete(path)
      return saved
    },
    open: async (path) => void read(path),
    cacheSize: async () => (await files.list('cache/')).reduce((sum, { size }) => sum + size, 0),
    async clearCache() {
      for (const { path } of await files.list('cache/')) stored.delete(path)
    },
  }
  return files
}
