/*
 * Follows a submit from the tap to its end: the overlay and busy flag while it runs, the single
 * message for a failure, and the event for a page that the user has left. The first test runs
 * without a page, the second provides one, as only then are changes counted and the late event
 * sent. Both read the shared toast to see what the user was told.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { pageEvents } from '@/core/events'
import { accepted, type ApiEnvelope } from '@/core/http/envelope'
import { takeOver } from '@/core/http/telling'
import { HttpFailure, PhoneError } from '@/phone'
import { hideToast, pageKey } from '@/runtime'
import { createPage } from '@/runtime/page-instance'
import { loading, toast } from '@/runtime/overlays'
import { CHANGED_LATE, isSending, useSubmit } from './submit'
import { deviceFailure } from './tell-failure'

const config = { method: 'post', path: '/order' } as const
const known = { message: HttpFailure.TIMEOUT, config }
// Marks this very object as told. The table also has an equal but separate object, which still
// gets its message.
takeOver(known)
const layout = (key: string) => `solvane.app.common.layout.${key}`
class Silence extends Error {}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.stubGlobal('reportError', vi.fn())
  // Gives a text for `Silence` alone; the other errors take their usual way.
  deviceFailure.text = (error) => (error instanceof Silence ? 'The device is silent' : undefined)
})
afterEach(() => {
  // The toast is shared, so one left standing would be read as the next case's message.
  hideToast()
  vi.unstubAllGlobals()
})

it.each([
  ['a bug', new TypeError('x is undefined'), layout('createFailed'), 1],
  ['a device', new Silence(), 'The device is silent', 0],
  ['a phone', new PhoneError('failed', 'No space'), layout('createFailed'), 0],
  ['a change of mind', new PhoneError('cancelled', 'Closed'), undefined, 0],
  ['the cloud, told by nobody', { message: HttpFailure.TIMEOUT, config }, layout('networkError'), 0],
  ['the cloud, told already', known, undefined, 0],
])('a submit that fails for %s tells it once', async (_, error, text, reports) => {
  const { submit, busy } = useSubmit(() => Promise.reject(error))
  const run = submit()
  // Holds before the run is awaited, since `submit` sets both ahead of its first await. A second
  // tap in the same moment is therefore ignored.
  expect([busy.value, Boolean(loading.value)]).toEqual([true, true])
  expect(await run).toBeUndefined()
  expect([busy.value, Boolean(loading.value)]).toEqual([false, false])
  expect(toast.value?.text).toBe(text)
  expect(reportError).toHaveBeenCalledTimes(reports)
})

it('tells a refusal that ends its work, once, and by the name of what its page is about', async () => {
  const page = createPage({ name: 'Limit', route: { path: 'pages/limit' }, params: { sn: 'INV1' } }, {}, true)
  const reads = vi.fn<() => void>()
  const stop = pageEvents.on(CHANGED_LATE, reads)
  const { submit } = createApp({})
    .provide(pageKey, page)
    .runWithContext(() =>
      useSubmit(async (reply: object, leave?: () => void) => {
        leave?.()
        expect(isSending(page)).toBe(true)
        accepted(reply as ApiEnvelope)
      }),
    )
  // Gives the text of this run, but the count of late events over all runs so far.
  const after = async (...args: Parameters<typeof submit>) => {
    await submit(...args)
    const text = toast.value?.text
    hideToast()
    return [text, reads.mock.calls.length]
  }
  const refusal = { code: 60099, message: 'Not allowed today' }
  expect(await after(refusal)).toEqual(['Not allowed today', 0])
  // Whoever else waited for this answer has told it.
  expect(await after(refusal)).toEqual([undefined, 0])
  expect(await after({ code: 60099 })).toEqual([layout('serverError'), 0])

  const leave = () => void (page.visible.value = false)
  // Hiding the page during the work stands for a user who left. The text then begins with the
  // page's `sn`, and the late event comes once the count of running changes is back at zero.
  expect(await after({ ...refusal }, leave)).toEqual([expect.stringMatching(/^INV1.*Not allowed today$/), 1])
  // The work itself has led on: what stands there has just been read.
  page.hasLedOn = true
  // Still 1 from the run before: with `hasLedOn` set, leaving sends no further event.
  expect((await after({ ...refusal }, leave))[1]).toBe(1)
  stop()
  expect(isSending(page)).toBe(false)
})
