import { inject } from 'vue'
import { colon } from '@/core/locale/i18n'
import { useUsersStore } from '@/core/session/users-store'
import { pageKey, showToast, type PageInstance } from '@/runtime'

/** Says once what a page is about, such as a plant's name: whatever is told of it elsewhere is called by that. */
export function useSubject(subject: () => string | undefined): void {
  const page = inject(pageKey, undefined)
  if (page) page.subject = subject
}

/** A device's page says what it is about by its address. The title is the same for every device. */
const subjectOf = ({ subject, params, title }: PageInstance) =>
  subject?.() || String(params.sn || params.pn || title || '')

/** Whether somebody else has signed in since the page was opened. */
export function isOfOther(page: PageInstance | undefined): boolean {
  const { token } = page?.session ? useUsersStore() : {}
  return Boolean(token) && token !== page!.session
}

/**
 * Tells of a page's work, or of a `part` of it: who has left the page reads what it is about, and nobody else anything. An empty
 * text is something that the user knows already.
 */
export function tellOf(page: PageInstance | undefined, text: string, part = ''): void {
  if (!text || isOfOther(page)) return
  const name = page && !page.visible.value ? [subjectOf(page), part].filter(Boolean).join(' ') : ''
  showToast(name ? `${name}${colon()}${text}` : text)
}
