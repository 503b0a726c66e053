import { settings } from './settings'

/** Address of a file that comes with the app. Pictures are named .png in many records but drawn as .svg. */
export function staticUrl(path: string): string {
  if (!/^\/?static\//.test(path)) return path
  return settings.base + path.replace(/^\//, '').replace(/\.(png|jpg|gif)$/, '.svg')
}
