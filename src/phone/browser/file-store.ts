/*
 * Keeps files by path in IndexedDB, and picked ones in a map in memory. Reading and removing try
 * the map first and fall back to the database, while listing sees the database alone. Paths under
 * `cache/` may be cleared at once; `saveFile` moves a file out of their reach to `saved/`.
 */
import { createStore, del, entries, get, set, type UseStore } from 'idb-keyval'
import { PhoneError } from '../capability'
import type { StoredFile } from '../files'
import type { MediaFile } from '../media'

interface Entry {
  data: Blob
  savedAt: number
}

let store: UseStore | undefined
/**
 * Opened at the first call and then shared, so importing the module touches no database.
 */
const files = () => (store ??= createStore('solvane-files', 'files'))

/** Files that the user picked live as long as the app runs: copying a long video would cost him its size. */
const picked = new Map<string, File>()
let pickedCount = 0

export function keepPicked(file: File): Omit<MediaFile, 'url'> {
  // The counter keeps picks of the same name apart: `picked/1/a.jpg`, `picked/2/a.jpg`.
  const path = `picked/${++pickedCount}/${file.name}`
  picked.set(path, file)
  return { path, name: file.name, size: file.size, type: file.type }
}

export async function writeFile(path: string, data: Uint8Array | Blob | string): Promise<void> {
  const blob = data instanceof Blob ? data : new Blob([data as BlobPart])
  await set(path, { data: blob, savedAt: Date.now() } satisfies Entry, files())
}

export async function findFile(path: string): Promise<Blob | undefined> {
  return picked.get(path) ?? (await get<Entry>(path, files()))?.data
}

export async function readFile(path: string): Promise<Blob> {
  const file = await findFile(path)
  if (!file) throw new PhoneError('failed', `No such file: ${path}`)
  return file
}

export async function listFiles(start = ''): Promise<StoredFile[]> {
  const all = await entries<string, Entry>(files())
  return all
    .filter(([path]) => path.startsWith(start))
    .map(([path, { data, savedAt }]) => ({ path, size: data.size, savedAt }))
}

export async function removeFile(path: string): Promise<void> {
  if (!picked.delete(path)) await del(path, files())
}

let savedCount = 0

export async function saveFile(path: string): Promise<string> {
  const data = await readFile(path)
  const extension = /\.\w+$/.exec(path)?.[0] ?? ''
  // The padded counter parts saves within one millisecond: at 1700000000000 the first save of
  // `cache/x/a.jpg` becomes `saved/1700000000000001.jpg`.
  const saved = `saved/${Date.now()}${String(++savedCount % 1000).padStart(3, '0')}${extension}`
  await writeFile(saved, data)
  // Comes after the write, so a failed copy leaves the source in place.
  await removeFile(path)
  return saved
}

export async function clearCache(): Promise<void> {
  const cached = await listFiles('cache/')
  await Promise.all(cached.map((file) => removeFile(file.path)))
}
