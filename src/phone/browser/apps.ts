/*
 * Reaches other apps by the means of a web page: links that are clicked without being shown, a new
 * window and the browser's share sheet. What fails comes back as a `PhoneError` or as unsupported.
 */
import { PhoneError, unsupported } from '../capability'
import type { Apps } from '../apps'
import { listen } from './dom'

export const apps: Apps = {
  /** No browser tells whether an app took the address; the page going to the background is the sign of it. */
  open(url) {
    return new Promise((resolve, reject) => {
      // Runs once, by whichever comes first: the page losing focus or being hidden, or two seconds
      // passing, when the timer hands in `false`. It ends both the timer and the listeners.
      const settle = (opened: boolean) => {
        clearTimeout(timer)
        stop()
        if (opened) resolve()
        else reject(new PhoneError('failed', `No app opens ${url.split(':')[0]}:`))
      }
      const timer = setTimeout(settle, 2000, false)
      const stop = listen(window, ['blur', 'visibilitychange'], () => settle(true))
      const link = document.createElement('a')
      link.href = url
      link.click()
    })
  },
  async openBrowser(url) {
    window.open(url, '_blank', 'noopener')
  },
  openInApp: () => Promise.reject(unsupported('A browser opens no given app.')),
  isInstalled: () => undefined,
  async call(phoneNumber) {
    const link = document.createElement('a')
    // Keeps digits and dialling signs only: "+1 (555) 010-99" becomes "+155501099".
    link.href = `tel:${phoneNumber.replace(/[^\d+*#,;]/g, '')}`
    link.click()
  },
  async share(content) {
    if (!('share' in navigator)) throw unsupported('This browser shares nothing.')
    try {
      await navigator.share(content)
    } catch (error) {
      // Browsers report a closed share sheet as an `AbortError`, which must not look like a
      // failure.
      const cancelled = error instanceof DOMException && error.name === 'AbortError'
      throw new PhoneError(cancelled ? 'cancelled' : 'failed', String(error))
    }
  },
}
