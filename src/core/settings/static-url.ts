import { settings } from './settings'

/** Address of a file that comes with the app. Pictures are named .png in many records but drawn as .svg. */
export function staticUrl(path: string): string {
  if (!/^\/?static\//.test(path)) return path
  return settings.base + path.replace(/^\//, '').replace(/\.(png|jpg|gif)$/, '.svg')
}

/** A JSON file by its address; one that comes with the app by its `staticUrl`. */
export async function fetchJson<Content>(address: string): Promise<Content> {
  const reply = await fetch(address)
  if (!reply.ok) throw new Error(`${address} answered ${reply.status}.`)
  return (await reply.json()) as Content
}
