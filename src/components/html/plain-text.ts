/** The words of a text from outside, for a line in a list. Nothing of it runs or loads. */
export function plainText(html: string | null | undefined): string {
  if (!html) return ''
  // Else the last word of a paragraph would run into the first of the next.
  const spaced = html.replace(/<br|<\/(p|div|li|tr|td|h\d)>/gi, ' $&')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  for (const hidden of body.querySelectorAll('style, script')) hidden.remove()
  return (body.textContent ?? '').replace(/\s+/g, ' ').trim()
}
