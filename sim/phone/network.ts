/*
 * Routes the phone's HTTP requests and TCP connections to simulated servers, depending on the
 * network it is on at that moment. A request goes to the joined network's own server first, then
 * to the simulated cloud, and to the real HTTP client when there is no cloud. The world object is
 * read anew on each call, so changes to it count from the next request on. Only `join` tells
 * listeners of a change and ends open TCP connections.
 */
import {
  HttpFailure,
  PhoneError,
  readJson,
  type Files,
  type Http,
  type HttpReply,
  type Network,
  type NetworkStatus,
  type Tcp,
} from '@/phone'
import { task } from '@/phone/browser/http'
import { createListeners } from '@/phone/browser/listeners'
import type { SimHttpReply, SimHttpRequest, SimHttpServer, SimNetwork, SimWorld } from './world'

/**
 * Being joined takes more than the name in `world.joined`: WiFi must be on, and a network of that
 * name must be listed and not away. Otherwise the phone falls back to mobile data, if it has any.
 */
const joined = (world: SimWorld): SimNetwork | undefined =>
  world.wifiOn ? world.networks.find(({ SSID, isOff }) => SSID === world.joined && !isOff?.()) : undefined

/**
 * Bytes and text stay as they are, the rest becomes JSON. A missing body turns into the JSON text
 * of an empty string, which is two quote characters and not zero bytes.
 */
const bytesOf = (body: unknown): Uint8Array =>
  body instanceof Uint8Array
    ? body
    : new TextEncoder().encode(typeof body === 'string' ? body : JSON.stringify(body ?? ''))

/**
 * Takes the reply through bytes and back, as a wire would, so a JSON reply never hands the app the
 * server's own object. A body of {a: 1} asked for as bytes arrives as the 7 bytes of {"a":1}.
 */
function deliver(reply: SimHttpReply, type: 'json' | 'text' | 'bytes' = 'json'): HttpReply {
  const bytes = bytesOf(reply.body)
  const text = new TextDecoder().decode(bytes)
  const body = type === 'bytes' ? bytes : type === 'text' ? text : readJson(text)
  return { status: reply.status ?? 200, headers: reply.headers ?? {}, body }
}

/** Whom a request reaches over the network that the phone is on. */
export function createNetwork(world: SimWorld, files: Files, real: Http) {
  const changes = createListeners<NetworkStatus>()
  const lost = createListeners<undefined>()

  const status = (): NetworkStatus => {
    const networkType = joined(world) ? 'wifi' : world.mobileData ? '4g' : 'none'
    return { isConnected: networkType !== 'none', networkType }
  }

  function needInternet(url: URL): void {
    const network = joined(world)
    const internet = network ? network.internet !== false : world.mobileData
    // A module has this address on its own access point. In the developer's network a real inverter may answer there.
    if (!internet || url.hostname === '192.168.4.1') throw new PhoneError('failed', HttpFailure.UNREACHABLE)
  }

  /** Undefined: the internet, with nobody there to play it. */
  function serverOf(url: URL): SimHttpServer | undefined {
    const network = joined(world)
    const own = network?.http?.[url.host]
    if (own) return own
    needInternet(url)
    return world.cloud
  }

  async function ask(
    server: SimHttpServer,
    url: URL,
    request: Omit<SimHttpRequest, 'path'>,
    signal: AbortSignal,
  ) {
    // Lets an abort or a time-out win over a server that never answers. The server isn't stopped
    // by it; its late answer is dropped.
    const aborted = new Promise<never>((_, reject) => {
      // A signal that is already aborted fires no further event, so the listener alone would miss
      // it.
      if (signal.aborted) reject(new Error('aborted'))
      signal.addEventListener('abort', () => reject(new Error('aborted')))
    })
    return Promise.race([server({ ...request, path: url.pathname + url.search }), aborted])
  }

  // Relative addresses are resolved against the page, or against a fixed base where there is no
  // page, as in tests outside a browser.
  const address = (url: string) => new URL(url, globalThis.location?.href ?? 'http://app.local')

  const http: Http = {
    request(request) {
      const url = address(request.url)
      let server: SimHttpServer | undefined
      try {
        server = serverOf(url)
      } catch (error) {
        // The failure has to come out of the task's reply like other failed requests, not as an
        // exception from `request` itself.
        return task(() => Promise.reject(error))
      }
      if (!server) return real.request(request)
      const { body, method = 'GET', responseType, timeout } = request
      // These bodies are sent untouched. Anything else becomes JSON, and gets the matching content
      // type unless the caller has set one.
      const raw = body === undefined || typeof body === 'string' || body instanceof Uint8Array
      const headers = new Headers(request.headers)
      if (!raw && !headers.has('content-type')) headers.set('content-type', 'application/json')
      const sent = { method: method.toUpperCase(), headers, body: raw ? body : JSON.stringify(body) }
      return task(async (signal) => deliver(await ask(server, url, sent, signal), responseType), timeout)
    },
    upload(upload) {
      return task(async (signal) => {
        const url = address(upload.url)
        // Being inside the task, an unreachable address rejects the reply without the try block
        // that `request` needs.
        const server = serverOf(url)
        if (!server) return real.upload(upload).reply
        const { name, fields = {} } = upload
        const body = new FormData()
        for (const [field, value] of Object.entries(fields)) body.append(field, value)
        let size = 0
        // Accepts one file or a list. A file given by its path is read from the phone's storage
        // and, without `fileName`, named after the last part: "logs/wave.csv" is sent as
        // "wave.csv".
        for (const file of [upload.file].flat()) {
          const blob = typeof file === 'string' ? new Blob([(await files.read(file)) as BlobPart]) : file
          body.append(name, blob, upload.fileName ?? String(file).split('/').pop())
          size += blob.size
        }
        // Progress is told once, as complete, before the server is asked. The size counts the
        // files but not the form fields.
        upload.onProgress?.(size, size)
        return deliver(
          await ask(server, url, { method: 'POST', headers: new Headers(upload.headers), body }, signal),
        )
      }, upload.timeout)
    },
  }

  const tcp: Tcp = {
    available: true,
    async connect({ address, port }) {
      const server = joined(world)?.tcp?.[`${address}:${port}`]
      if (!server) throw new PhoneError('failed', `Nobody answers at ${address}:${port}.`)
      const toPhone = createListeners<Uint8Array>()
      const toDevice = createListeners<Uint8Array>()
      const phoneHears = createListeners<undefined>()
      const deviceHears = createListeners<undefined>()
      let open = true
      // Shared by both ends and by the loss of the network. The flag is cleared before anyone is
      // told, so a listener that closes again does nothing and each end hears of it once.
      const close = () => {
        if (!open) return
        open = false
        stop()
        phoneHears.tell(undefined)
        deviceHears.tell(undefined)
      }
      // Must stand before the server gets its socket, because a server may close at once and
      // `close` needs `stop`.
      const stop = lost.on(close)
      server({
        // As over the air, nothing arrives while the sender is still at work.
        send: (bytes) => void queueMicrotask(() => open && toPhone.tell(bytes.slice())),
        close,
        onData: toDevice.on,
        onClose: deviceHears.on,
      })
      return {
        async write(bytes) {
          if (!open) throw new PhoneError('failed', 'The connection is closed.')
          // The device gets a copy, so it may change the bytes in place, as the test's server does
          // with `reverse`, without touching the caller's array.
          toDevice.tell(bytes.slice())
        },
        close,
        onMessage: (listener) => void toPhone.on(listener),
        onClose: (listener) => void phoneHears.on(listener),
      }
    },
  }

  const network: Network = { type: async () => status().networkType, onChange: changes.on }

  return {
    http,
    tcp,
    network,
    /** Throws as a request does that finds nobody. */
    needInternet: (url: string) => needInternet(address(url)),
    ssid: () => joined(world)?.SSID,
    join(ssid?: string): void {
      // The name is set first so that listeners already see the new network. Connections are lost
      // on each join, even to the same network, and the status is told last. An unknown name
      // leaves the phone without WiFi.
      world.joined = ssid
      lost.tell(undefined)
      changes.tell(status())
    },
  }
}
