import { colon } from '@/core/locale/i18n'
import { router } from './router'

/** Titles by page path, also of pages that were left. */
const titles = new Map<string, string>()

export const setPageTitle = (path: string, title: string): void => void titles.set(path, title)

/** What is told of a page's work: who has left the page reads what it is about. */
export function fromPage(text: string, path?: string): string {
  const title = path && path !== router.currentPath() && titles.get(path)
  return title ? `${title}${colon()}${text}` : text
}
