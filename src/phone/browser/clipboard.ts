/*
 * Copies text with the clipboard API, or else by way of a text field that can't be seen.
 */
import { unsupported } from '../capability'
import type { Clipboard } from '../clipboard'

export const clipboard: Clipboard = {
  available: true,
  async write(text) {
    // Missing on pages that came over plain HTTP.
    if (navigator.clipboard) return navigator.clipboard.writeText(text)
    const area = document.createElement('textarea')
    area.value = text
    area.style.cssText = 'position:fixed;opacity:0'
    document.body.append(area)
    // `execCommand` copies the current selection, so the field must be in the page and selected
    // first.
    area.select()
    const copied = document.execCommand('copy')
    area.remove()
    if (!copied) throw unsupported('This browser copies nothing.')
  },
}
