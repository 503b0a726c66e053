/*
 * Runs third-party sign-in on a simulated phone with stubbed endpoints, and checks where each
 * failure ends up. A refusal by the phone becomes undefined, with a toast unless the user
 * cancelled, while a failed request rejects through to the caller.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { PhoneError } from '@/phone'
import { hideToast } from '@/runtime'
import { toast } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { identify, loginAs } from './third-party'

test('WeChat is blamed for what WeChat refused, not for a lost line to the cloud', async () => {
  setActivePinia(createPinia())
  const { signIn } = await startSimPhone({ system: 'android' })
  installEndpoints(
    () => Promise.reject(new Error('offline')),
    () => undefined,
  )
  // The phone's part succeeds here. The rejection comes from the request for the openid, which
  // `identify` makes outside `authorised`, so no toast appears.
  await expect(identify('weixin')).rejects.toThrow('offline')
  expect(toast.value).toBeUndefined()

  signIn.weixin = () => Promise.reject(new PhoneError('failed', 'no'))
  expect(await identify('weixin')).toBeUndefined()
  expect(toast.value).toBeDefined()

  // The toast is shared state: the one from the refusal above would fail the last check.
  hideToast()
  signIn.weixin = () => Promise.reject(new PhoneError('cancelled', 'by the user'))
  expect(await identify('weixin')).toBeUndefined()
  expect(toast.value).toBeUndefined()
})

test('the cloud gets each field of an Apple identity, also those that Apple left out', async () => {
  setActivePinia(createPinia())
  await startSimPhone({ system: 'ios' })
  let sent: unknown
  installEndpoints(
    async (_path, body) => {
      // JSON drops undefined fields, so `email` and `code` must really be empty strings to match
      // below.
      sent = JSON.parse(JSON.stringify(body))
      return { success: true, message: '', code: 10000, result: null, timestamp: 0 }
    },
    () => undefined,
  )
  await loginAs((await identify('apple'))!)
  expect(sent).toMatchObject({ openid: 'simulated-apple-id', email: '', phone: '', code: '' })
})
