// The app around this page. Anybody can write a page's address, so what must be trusted comes as a message.

const query = new URLSearchParams(location.search)
export const parameter = (name) => query.get(name)

const listeners = {}

/** Calls back with what the app posts under a name. */
export const on = (name, listener) => void (listeners[name] = listener)

addEventListener('message', ({ source, origin, data }) => {
  if (source !== parent || parent === window || origin !== location.origin) return
  for (const [name, content] of Object.entries(data ?? {})) listeners[name]?.(content)
})

export const post = (message) => parent.postMessage(message, location.origin)

/** The cloud's API, as the user who is signed in to the app. */
export async function request(path, body, { token, timeout }) {
  const abort = new AbortController()
  const timer = timeout && setTimeout(() => abort.abort(), timeout)
  try {
    const reply = await fetch(parameter('baseUrl') + path, {
      method: 'POST',
      signal: abort.signal,
      headers: {
        'Content-Type': 'application/json',
        lang: parameter('lang') ?? 'zh_CN',
        Token: token,
        userId: parameter('userId') ?? '',
      },
      body: JSON.stringify(body),
    })
    return await reply.json()
  } finally {
    clearTimeout(timer)
  }
}

/** Counts one use of the provider's maps; nobody waits for it. */
export function recordUse({ token, script }) {
  const body = { googleUrl: script, application: 100, url: parameter('route') }
  request('/analysis/analysisGoogleMapTrackModel/googleMapTrack', body, { token }).catch(() => undefined)
}
