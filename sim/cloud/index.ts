/*
 * Serves the HTTP requests of the simulated cloud. handleCloud first takes the /sim paths that
 * steer the world a request belongs to, then lets a waiting fault delay or replace the reply, then
 * serves geolocation, maps, stored files, help and web pages. What is left goes to answer, which
 * finds the user by token, builds the Call and asks a route or the demo. The steering paths return
 * before takeFault, so they neither use up a fault nor suffer one.
 */
import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import qs from 'qs'
import { ResponseCode } from '@/core/http/envelope'
import { plantTime } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { cities } from '@sim/maps/cities'
import { Refusal, type Call } from './call'
import { demoOf, needsSignIn, routeOf } from './endpoints'
import { takeFault, type Fault } from './faults'
import { refuseGuest } from './guests'
import { isUnmeasured, newcomersAnswer } from './newcomers'
import { moveRows, type Move } from './moves'
import { paymentsOf, takePayment } from './payments'
import { helpFile } from './routes/help'
import { storedFile } from './storage'
import { resetWorld, worldOf, type World } from './world'
import type { Course } from './work'

/**
 * Refusals and server errors also go out with HTTP status 200: the app reads the outcome from the
 * code in the envelope. Only callers that pass a status differ.
 */
function sendJson(response: ServerResponse, body: unknown, status = 200): void {
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
  })
  response.end(JSON.stringify(body))
}

const envelope = (code: number, message: string, result: unknown = null) => ({
  success: code === ResponseCode.SUCCESS,
  message,
  code,
  result,
  timestamp: Date.now(),
})

async function readBytes(request: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

async function readBody(request: IncomingMessage, query: string): Promise<unknown> {
  const bytes = await readBytes(request)
  const type = request.headers['content-type'] ?? ''
  const fields = qs.parse(query)
  if (type.startsWith('multipart/')) {
    // Response parses the form, for which it needs the original content type with the boundary in
    // it.
    const form = await new Response(new Uint8Array(bytes), { headers: { 'Content-Type': type } }).formData()
    // Object.fromEntries keeps only the last value of a repeated name, so those names are
    // collected here and put back as arrays: two parts named file give { file: [a, b] }.
    const several = [...new Set(form.keys())].filter((name) => form.getAll(name).length > 1)
    return {
      ...fields,
      ...Object.fromEntries(form),
      ...Object.fromEntries(several.map((name) => [name, form.getAll(name)])),
    }
  }
  // Fields of the body win over query fields of the same name, here as in the other branches.
  if (type.includes('form-urlencoded')) return { ...fields, ...qs.parse(bytes.toString()) }
  // JSON.parse throws on an empty string, so a request without a body counts as {}.
  const json = bytes.length ? (JSON.parse(bytes.toString()) as unknown) : {}
  // An array has no place for named fields, so the query is dropped beside it.
  return Array.isArray(json) ? json : { ...fields, ...(json as object) }
}

const isEnvelope = (value: unknown): value is { code: number; result: unknown } =>
  typeof value === 'object' && value !== null && 'code' in value && 'result' in value

async function answer(request: IncomingMessage, world: World, path: string, query: string): Promise<unknown> {
  const token = String(request.headers.token ?? '')
  const lang = String(request.headers.lang ?? 'en_US')
  // The time set through /sim/clock stands still until it is set again; without one the real clock
  // counts.
  const now = world.time ? new Date(world.time) : new Date()
  const say = (chinese: string, english: string) => (chineseOrEnglish(lang) === 'zh_CN' ? chinese : english)
  const user = world.users.find(({ id }) => id === world.tokens.get(token))
  // On a path that needs no sign-in an unknown token is no error: the call goes on with a user
  // whose id is empty.
  if (!user && needsSignIn(path)) {
    return envelope(ResponseCode.TOKEN_INVALID, say('登录已失效', 'Please sign in again'))
  }
  try {
    // Read within the try, so that malformed JSON ends as a server error in an envelope and not as
    // an unhandled rejection.
    const body = await readBody(request, query)
    // Without arguments this asks the demo for the request's own path and body. A demo reply in an
    // envelope is unwrapped: success gives its result, any other code gives undefined, which ends
    // below as "No data".
    const demo: Call['demo'] = async <T>(of = path, asked: unknown = body) => {
      const reply = await demoOf(of)?.(asked as never, { lang, now })
      return (
        isEnvelope(reply) ? (reply.code === ResponseCode.SUCCESS ? reply.result : undefined) : reply
      ) as T
    }
    const call: Call = {
      path,
      body,
      world,
      user: user ?? ({ id: '' } as Call['user']),
      token,
      permissionCode: String(request.headers.permissioncode ?? ''),
      lang,
      zone: String(request.headers.systemtimezone ?? ''),
      now,
      origin: `http://${request.headers.host}`,
      demo,
    }
    const route = routeOf(path)
    if (!route && !demoOf(path)) {
      return envelope(ResponseCode.FAIL, `The simulated cloud has no answer for ${path}.`)
    }
    // Throws for a guest, and so must come before ask, which may already change the world.
    await refuseGuest(call)
    const ask = (asked: Call) => (route ? route(asked as Call<never>) : demo())
    // A device without measurements wins over the newcomer's rules. Its null is a success with an
    // empty result, unlike undefined.
    const result = isUnmeasured(call)
      ? null
      : await (user?.isNewcomer ? newcomersAnswer(call, ask) : ask(call))
    // Only undefined means that nothing was found; null, 0 and an empty list are valid results.
    if (result === undefined) return envelope(ResponseCode.FAIL, say('没有数据', 'No data'))
    const reply = envelope(ResponseCode.SUCCESS, say('操作成功', 'Operate Successfully'), result)
    // Replaces the real time from envelope with the time of this call, so that the timestamp
    // follows a clock that was set.
    return { ...reply, timestamp: plantTime(now) }
  } catch (error) {
    // A Refusal is an expected answer with its own code and texts. Anything else is logged and
    // reported without details.
    if (error instanceof Refusal) return envelope(error.code, say(error.chinese, error.english))
    console.error(`[cloud] ${path}`, error)
    return envelope(ResponseCode.INTERNAL_SERVER_ERROR, say('服务器错误', 'Server error'))
  }
}

/** The line breaks within the answer: a browser sends a request again by itself when not a word of one has come. */
function cut(response: ServerResponse): void {
  // Promises 99 bytes but sends one, so the client can tell that the answer is incomplete.
  response.writeHead(200, { 'Content-Type': 'application/json', 'Content-Length': 99 })
  // The connection is destroyed only in the callback of write, once the byte has been handed on;
  // destroying it at once could lose the byte.
  response.write('{', () => response.destroy())
}

/** True when the fault was the whole answer. */
async function suffer(fault: Fault, response: ServerResponse): Promise<boolean> {
  if (fault.delay) await wait(fault.delay)
  // A slow fault is only its delay. For an unheard one the request is still carried out in full,
  // and handleCloud cuts the reply afterwards.
  if (fault.kind === 'slow' || fault.kind === 'unheard') return false
  if (fault.kind === 'broken') cut(response)
  else if (fault.kind === 'tokenInvalid')
    sendJson(response, envelope(ResponseCode.TOKEN_INVALID, 'Token invalid'))
  else if (fault.kind === 'answer') {
    // A given body goes out as it is, without an envelope around it; otherwise message and result
    // are wrapped as a success.
    sendJson(response, fault.body ?? envelope(ResponseCode.SUCCESS, fault.message ?? '', fault.result))
  } else {
    sendJson(response, envelope(fault.code ?? ResponseCode.FAIL, fault.message ?? 'Refused'))
  }
  return true
}

/** The platform's cloud of both sites, its object storage and the geolocation service. See README.md. */
export async function handleCloud(request: IncomingMessage, response: ServerResponse): Promise<void> {
  // request.url holds only path and query, and URL needs some base to parse them; the host is not
  // used.
  const url = new URL(request.url ?? '/', 'http://cloud')
  const path = decodeURIComponent(url.pathname)
  if (path === '/sim/reset') {
    resetWorld(request)
    return sendJson(response, {})
  }
  const world = worldOf(request)
  if (path === '/sim/faults') {
    world.faults.push(JSON.parse((await readBytes(request)).toString()) as Fault)
    return sendJson(response, {})
  }
  if (path === '/sim/work') {
    const course = JSON.parse((await readBytes(request)).toString()) as Course
    // Kept by kind, so a later course replaces an earlier one of the same kind.
    world.work.courses.set(course.kind, course)
    return sendJson(response, {})
  }
  if (path === '/sim/moves') {
    moveRows(world, JSON.parse((await readBytes(request)).toString()) as Move)
    return sendJson(response, {})
  }
  if (path === '/sim/clock') {
    // A body without a time brings back the real clock.
    world.time = (JSON.parse((await readBytes(request)).toString()) as { time: string }).time
    return sendJson(response, {})
  }
  if (path === '/sim/wallet') {
    // Any method but POST only lists the payments; a POST adds one and then returns the list with
    // it.
    if (request.method === 'POST') takePayment(world, JSON.parse((await readBytes(request)).toString()))
    return sendJson(response, paymentsOf(world))
  }
  const fault = takeFault(world.faults, path)
  // True means that the reply is already sent, and a second one would fail.
  if (fault && (await suffer(fault, response))) return

  if (path === '/sim/geolocation') {
    // The browser's language stands for the place.
    const china = /^zh/i.test(request.headers['accept-language'] ?? '')
    return sendJson(
      response,
      china ? { country: 'China', countryCode: 'CN' } : { country: 'Germany', countryCode: 'DE' },
    )
  }
  if (path === '/sim/maps/maps.js') {
    response.writeHead(200, { 'Content-Type': 'text/javascript' })
    response.write(`const cities = ${JSON.stringify(cities)}\n`)
    // The script follows the cities constant in the same response and can therefore use it. It is
    // read anew for each request.
    response.end(readFileSync(new URL('../maps/maps.js', import.meta.url)))
    return
  }
  if (path.startsWith('/sim/storage/')) {
    const file = storedFile(world, path.slice('/sim/storage/'.length))
    if (!file) return sendJson(response, {}, 404)
    // With nosniff the browser keeps to the stored type instead of guessing one from the bytes.
    response.writeHead(200, { 'Content-Type': file.type, 'X-Content-Type-Options': 'nosniff' })
    response.end(file.bytes)
    return
  }
  if (path.startsWith('/sim/help/')) {
    const file = helpFile(url)
    response.writeHead(file ? 200 : 403, { 'Content-Type': file?.type ?? 'text/plain' })
    response.end(file?.bytes)
    return
  }
  // The pattern admits two names only, so no other part of the path can reach the file name read
  // below.
  const offer = /^\/china\/(app-files|h5)\//.exec(path)
  if (offer) {
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' })
    response.end(readFileSync(new URL(`./web-pages/${offer[1]}.html`, import.meta.url)))
    return
  }
  // Drops the site's prefix, so that both sites share their routes: /china/api/sys/x,
  // /intl/api/sys/x and /api/sys/x all become /sys/x.
  const api = /^(?:\/china|\/intl)?\/api(\/.*)/.exec(path)
  if (!api) return sendJson(response, envelope(ResponseCode.URL_NOT_FOUND, 'Not found'), 404)
  const reply = await answer(request, world, api[1]!, url.search.slice(1))
  // By now the world has changed as asked; only the client does not learn of it.
  if (fault?.kind === 'unheard') cut(response)
  else sendJson(response, reply)
}
