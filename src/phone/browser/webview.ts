import type { WebViews } from '../webview'

/** Pages of others may do all but take the place of the app, for which one tap on a link would do. */
const SANDBOX =
  'allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-downloads'

/**
 * The page in the frame posts to `window.parent` and listens to "message" events. Both sides name the
 * other's origin, so no third page can listen or speak.
 */
export const webview: WebViews = {
  available: true,
  open(element, { url, title = '', uses = [], onMessage, onLoad }) {
    const frame = document.createElement('iframe')
    frame.title = title
    frame.allow = ['fullscreen', ...uses].join('; ')
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
    let origin = ''
    let loaded = false
    let waiting: unknown[] = []

    function load(address: string): void {
      loaded = false
      const target = new URL(address, location.href)
      // A script would run in the app's own name.
      const opens = ['http:', 'https:', location.protocol].includes(target.protocol)
      origin = opens ? target.origin : ''
      if (origin === location.origin) frame.removeAttribute('sandbox')
      else frame.setAttribute('sandbox', SANDBOX)
      frame.src = opens ? address : 'about:blank'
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
