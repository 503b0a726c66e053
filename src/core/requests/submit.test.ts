import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import type { ApiEnvelope } from '@/core/http/envelope'
import { leaveUntold, takeUntold } from '@/core/http/untold'
import { HttpFailure, PhoneError } from '@/phone'
import { hideToast, showToast } from '@/runtime'
import { loading, toast } from '@/runtime/overlays'
import { resultOr } from './reading'
import { deviceFailure, useSubmit } from './submit'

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
  ['ended the work', () => resultOr({ code: 10001 } as ApiEnvelope, null), 'Name in use'],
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
