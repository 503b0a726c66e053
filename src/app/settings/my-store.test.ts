/*
 * Follows one settings store through a plain read, a read of the defaults and a refusal, with the
 * code and the value changed between the calls.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { Refused } from '@/core/http/envelope'
import { useMyStore } from './my-store'

it('keeps the settings that it has when the cloud refuses, or only tells the defaults', async () => {
  setActivePinia(createPinia())
  const sent: string[] = []
  let code = 10000
  let coalSave = 0.4
  installEndpoints(
    async (path) => {
      sent.push(path)
      return { code, result: { coalSave } } as never
    },
    () => undefined,
  )
  const my = useMyStore()
  expect(await my.getAppGeneralSetting()).toEqual({ coalSave: 0.4 })
  coalSave = 0.3
  // The defaults go to the caller alone; the store still holds 0.4, as the check after the refusal
  // shows.
  expect(await my.getAppGeneralSetting(true)).toEqual({ coalSave: 0.3 })
  code = 10001
  // The refusal throws before the store is written.
  await expect(my.getAppGeneralSetting()).rejects.toThrow(Refused)
  expect(my.appGeneralSetting).toEqual({ coalSave: 0.4 })
  expect(sent.map((path) => path.split('?')[1])).toEqual(['isReset=false', 'isReset=true', 'isReset=false'])
})
