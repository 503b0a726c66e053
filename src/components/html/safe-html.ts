import DOMPurify from 'dompurify'

/** A text from outside may show, not ask: whoever reads it must not sign in to it. */
const FORBID_TAGS = ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog']

/** Turns a text from outside into nodes that run nothing. They go into the page as they are, never as text again. */
export const safeHtml = (html: string): DocumentFragment | null =>
  DOMPurify.sanitize(html, { USE_PROFILES: { html: true }, FORBID_TAGS, RETURN_DOM_FRAGMENT: true })
