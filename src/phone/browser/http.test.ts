/*
 * Runs requests and downloads against a real local HTTP server, with an IndexedDB in memory for
 * the files. The path of a request decides how the server behaves, and `heard` notes what arrived
 * with those it answers in full.
 */
import 'fake-indexeddb/auto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { PhoneError } from '../capability'
import { downloads } from './downloads'
import { files } from './files'
import { http } from './http'

const heard: { method?: string; type?: string; body: string }[] = []
const server = createServer(async (request, response) => {
  // Stays open without an answer until the client gives up.
  if (request.url === '/never') return
  // Promises 100 bytes and sends 10, so a download makes progress but can't end.
  if (request.url === '/half')
    return void response.writeHead(200, { 'content-length': '100' }).write('half of it')
  let body = ''
  for await (const chunk of request) body += chunk
  heard.push({ method: request.method, type: request.headers['content-type'], body })
  if (request.url === '/text') response.writeHead(404, { 'X-Reason': 'gone' }).end('no JSON')
  else response.end('{"code":10000}')
})
let origin = ''
beforeAll(async () => {
  // Port 0 lets the system choose a free one, which the next line reads back.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  vi.stubGlobal('location', { href: origin })
})
// Emptied in place, since the server's handler goes on writing to this same array.
beforeEach(() => void (heard.length = 0))
afterAll(() => {
  // `/never` and `/half` leave connections open, and `close` alone would wait for them.
  server.closeAllConnections()
  server.close()
})

test('bodies go as the caller gave them, and any status is a reply', async () => {
  const json = await http.request({ url: `${origin}/json`, method: 'POST', body: { a: [1] } }).reply
  expect(json).toMatchObject({ status: 200, body: { code: 10000 } })
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' }
  const text = await http.request({ url: `${origin}/text`, method: 'POST', headers, body: 'a=1' }).reply
  expect(text).toMatchObject({ status: 404, body: 'no JSON', headers: { 'x-reason': 'gone' } })
  // The object went out as JSON with the type added; the string kept its text and the caller's
  // type.
  expect(heard).toEqual([
    { method: 'POST', type: 'application/json', body: '{"a":[1]}' },
    { method: 'POST', type: 'application/x-www-form-urlencoded', body: 'a=1' },
  ])
})

test('each failure has its own text', async () => {
  const url = `${origin}/never`
  await expect(http.request({ url, timeout: 20 }).reply).rejects.toThrow(/^request:fail timeout$/)
  // No timeout here, so the abort is the one thing that can end it.
  const task = http.request({ url })
  task.abort()
  await expect(task.reply).rejects.toThrow(/^request:fail abort$/)
  await expect(http.request({ url: 'http://127.0.0.1:1/' }).reply).rejects.toThrow(
    'request:fail abort statusCode:-1',
  )
})

test('a download is a file that can be kept; one that was stopped leaves nothing', async () => {
  const { path, status, size } = await downloads.start(`${origin}/fw/P%C3%A4ck.binw?v=1`).done
  // 14 is the length of `{"code":10000}`.
  expect({ status, size }).toEqual({ status: 200, size: 14 })
  // The name is decoded from the address, without the query.
  expect(path).toMatch(/^cache\/.+\/Päck\.binw$/)
  const saved = await files.save(path)
  expect(saved).toMatch(/^saved\/\d+\.binw$/)
  expect(new TextDecoder().decode(await files.read(saved))).toBe('{"code":10000}')
  // Saving moves the file, so its old path is gone.
  await expect(files.read(path)).rejects.toThrow(PhoneError)

  // The first progress stops the download while the server still owes 90 bytes.
  const half = downloads.start(`${origin}/half`, { onProgress: () => half.stop() })
  await expect(half.done).rejects.toMatchObject({ kind: 'cancelled' })
  // The one file left is the saved one: no trace of the stopped download.
  expect((await files.list()).map((file) => file.path)).toEqual([saved])
})
