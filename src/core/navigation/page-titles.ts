import { colon } from '@/core/locale/i18n'
import type { PageInstance } from '@/runtime'

/** What is told of a page's work: who has left the page reads what it is about. */
export const fromPage = (text: string, page: PageInstance | undefined): string =>
  page?.title && !page.visible.value ? `${page.title}${colon()}${text}` : text
