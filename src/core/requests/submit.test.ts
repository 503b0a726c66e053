import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { pageEvents } from '@/core/events'
import type { ApiEnvelope } from '@/core/http/envelope'
import { leaveUntold, takeUntold } from '@/core/http/untold'
import { HttpFailure, PhoneError } from '@/phone'
import { hideToast, pageKey, showToast } from '@/runtime'
import { createPage } from '@/runtime/page-instance'
import { loading, toast } from '@/runtime/overlays'
import { resultOr } from './reading'
import { CHANGED_LATE, deviceFailure, isSending, useSubmit } from './submit'

const config = { method: 'post', path: '/order' } as const
const layout = (key: string) => `solvane.app.common.layout.${key}`
class Silence extends Error {}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.stubGlobal('reportError', vi.fn())
  deviceFailure.text = (error) => (error instanceof Silence ? 'The device is silent' : undefined)
})
afterEach(() => {
  hideToast()
  vi.unstubAllGlobals()
})

it.each([
  ['a bug', new TypeError('x is undefined'), layout('createFailed'), 1],
  ['a device', new Silence(), 'The device is silent', 0],
  ['a phone', new PhoneError('failed', 'No space'), layout('createFailed'), 0],
  ['a change of mind', new PhoneError('cancelled', 'Closed'), undefined, 0],
  ['the cloud, told by nobody', { message: HttpFailure.TIMEOUT, config }, layout('networkError'), 0],
  ['the cloud, told already', { message: HttpFailure.TIMEOUT, config, told: true }, undefined, 0],
])('a submit that fails for %s tells it once', async (_, error, text, reports) => {
  const { submit, busy } = useSubmit(() => Promise.reject(error))
  const run = submit()
  expect([busy.value, Boolean(loading.value)]).toEqual([true, true])
  expect(await run).toBeUndefined()
  expect([busy.value, Boolean(loading.value)]).toEqual([false, false])
  expect(toast.value?.text).toBe(text)
  expect(reportError).toHaveBeenCalledTimes(reports)
})

it.each([
  ['nobody has told', () => {}, 'Name in use'],
  [
    'ended the work',
    () => resultOr({ code: 10001, message: 'Name in use' } as ApiEnvelope, null),
    'Name in use',
  ],
  ['stands beside its field', () => void takeUntold(), undefined],
  ['was told in other words', () => showToast('Choose another name'), 'Choose another name'],
])('a refusal that %s', async (_, deal, text) => {
  leaveUntold('An older one')
  // Still there, and tapped through.
  showToast('Could not be saved', { mask: false })
  await useSubmit(async () => {
    leaveUntold('Name in use')
    deal()
  }).submit()
  expect(toast.value?.text).toBe(text)
})

it('who has left hears a refusal that was meant for a field, and what he looks at is read again', async () => {
  const page = createPage({ name: 'Form', route: { path: 'pages/form' }, params: {} }, {}, true)
  const reads = vi.fn<() => void>()
  const stop = pageEvents.on(CHANGED_LATE, reads)
  let answer = (): void => undefined
  const { submit } = createApp({})
    .provide(pageKey, page)
    .runWithContext(() =>
      useSubmit(async () => {
        await new Promise<void>((resolve) => (answer = resolve))
        leaveUntold('Name in use', { besideField: true })
      }),
    )
  const finish = async (run: Promise<unknown>) => {
    expect(isSending(page)).toBe(true)
    answer()
    await run
    return [isSending(page), toast.value?.text, reads.mock.calls.length]
  }
  expect(await finish(submit())).toEqual([false, undefined, 0])
  const late = submit()
  page.visible.value = false
  // What he did there meanwhile must not hide it.
  showToast('Copied')
  expect(await finish(late)).toEqual([false, 'Name in use', 1])
  stop()
})
