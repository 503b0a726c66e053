import type { WebViews } from '../webview'

/**
 * The page in the frame posts to `window.parent` and listens to "message" events. Both sides name the
 * other's origin, so no third page can listen or speak.
 */
export const webview: WebViews = {
  available: true,
  open(element, { url, title = '', onMessage, onLoad }) {
    const frame = document.createElement('iframe')
    frame.title = title
    frame.allow = 'geolocation; microphone; fullscreen'
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
    let origin = ''
    let loaded = false
    let waiting: unknown[] = []

    function load(address: string): void {
      loaded = false
      origin = new URL(address, location.href).origin
      frame.src = address
    }
    function receive(event: MessageEvent): void {
      if (event.source === frame.contentWindow && event.origin === origin) onMessage?.(event.data)
    }
    frame.addEventListener('load', () => {
      loaded = true
      const messages = waiting
      waiting = []
      for (const message of messages) frame.contentWindow?.postMessage(message, origin)
      onLoad?.()
    })
    window.addEventListener('message', receive)
    load(url)
    element.append(frame)

    return {
      post(message) {
        if (loaded) frame.contentWindow?.postMessage(message, origin)
        else waiting.push(message)
      },
      load,
      close() {
        window.removeEventListener('message', receive)
        frame.remove()
      },
    }
  },
}
